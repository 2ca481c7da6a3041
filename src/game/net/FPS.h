#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// The frame rate and memory overlay for testers. It survives scene changes.
class FPS : public Component {
    EXPOSE(FPS, Component)
public:
    static Ref<FPS> instance();  // none when it is not wanted; it may be hidden
    static void AddFPSView();
    static void RemoveFPSView();
    static void ToogleFPSView();
    static void ShowOverlay();
    static void HideOverlay();

    const std::string& text() const { return tx; }

    void OnFrame() override;
    void OnOverlay() override;

private:
    std::string Describe(float p_current) const;

    std::string tx;
    float lastInterval = Clock::realTime();  // when it was measured last
    int frames = 0;                          // since then
    float framesav = 0;                      // the sum of all results
    int framesavtick = 0;                    // and their number
};

}  // namespace game
