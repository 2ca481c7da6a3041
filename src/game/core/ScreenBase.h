#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// The entry point of a scene. Each scene has one screen; the first screen of a run initialises the whole client.
class ScreenBase : public Component {
    EXPOSE(ScreenBase, Component)
public:
    static constexpr int ORDER = -200;  // runs before all other components, which need what it initialises

    static inline Ref<ScreenBase> current;  // the latest screen

    virtual void AddEvents() {}
    virtual void RemoveEvents() {}
    virtual void CallDestroy();  // called before the scene changes, and when the game ends
    virtual void ToggleDisableTestUI();

    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override;

private:
    bool toggleTestUI = true;
};

}  // namespace game
