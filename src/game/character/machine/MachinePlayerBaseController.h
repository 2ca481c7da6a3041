#pragma once

#include "game/character/PlayerDataController.h"

namespace game {

class MachineBaseInput;
class MachineLocomotion;

// A player who drives a machine instead of walking as an avatar. Minigames with machines of their own derive from this class.
class MachinePlayerBaseController : public PlayerDataController {
    EXPOSE(MachinePlayerBaseController, PlayerDataController, character, locomotion)
public:
    Ref<SceneObject> character;  // the visible part of the machine
    Ref<MachineLocomotion> locomotion;
    Ref<MachineBaseInput> input;

    virtual void Init();
    virtual void Reset() {}  // returns the machine to its start, in games that have one
    void CallDestroy() override;

    virtual void ShowCharacter() { character->SetActive(true); }
    virtual void HideCharacter() { character->SetActive(false); }
    template <class T = MachineBaseInput> T& AddCharacterInput() {
        T& added = object().Add<T>();
        input = &added;
        return added;
    }

    void OnCreate() override { Init(); }

protected:
    bool isInit = false;
};

}  // namespace game
