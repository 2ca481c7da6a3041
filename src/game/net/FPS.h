#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// The frame rate and memory overlay for testers. It survives scene changes.
class FPS : public Component {
    EXPOSE(FPS, Component)
public:
    static Ref<FPS> instance();  // null unless it was added; it may be hidden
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
    double lastInterval = Clock::realTime();  // the time of the last measurement
    int frames = 0;                           // since the last measurement
    float framesav = 0;                       // the sum of all measurements
    int framesavtick = 0;                     // the number of measurements
};

}  // namespace game
