#pragma once

#include "game/net/SFSSyncTransformProcess.h"

namespace game {

class CharacterLocomotion;

// Lets a character walk by itself to the places that are received, and eases it only over the last bit.
class SFSSyncPlayerLocomotionProcess : public SFSSyncTransformProcess {
    EXPOSE(SFSSyncPlayerLocomotionProcess, SFSSyncTransformProcess)
public:
    void SetLocomotion(Ref<CharacterLocomotion> p_locomotion) { locomotion = p_locomotion; }
    void CallDestroy() override;

protected:
    void ProcessPosition() override;
    void ProcessTarget() override;

private:
    Ref<CharacterLocomotion> locomotion;
};

}  // namespace game
