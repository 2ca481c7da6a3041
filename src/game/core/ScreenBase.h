#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// The entry point of a scene: each has one screen. The first one of a run starts the whole client.
class ScreenBase : public Component {
    EXPOSE(ScreenBase, Component)
public:
    static constexpr int ORDER = -200;  // it starts what all others read

    static inline Ref<ScreenBase> current;  // the one created last

    virtual void AddEvents() {}
    virtual void RemoveEvents() {}
    virtual void CallDestroy();  // before another scene takes its place, and when the game ends
    virtual void ToggleDisableTestUI();

    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override;

private:
    bool toggleTestUI = true;
};

}  // namespace game
