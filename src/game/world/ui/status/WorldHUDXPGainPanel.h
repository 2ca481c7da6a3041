#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/progression/ProgressionManager.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The banner of the current experience boost, with a bar for the time that has passed. It is shown exactly while there is one.
class WorldHUDXPGainPanel : public WorldBasePanel {
    EXPOSE(WorldHUDXPGainPanel, WorldBasePanel, vfx, progress, lblHeader, lblContent)
public:
    Ref<SceneObject> vfx;
    Ref<ProgressBar> progress;
    Ref<Label> lblHeader, lblContent;
    bool hasXPGain = false;
    double startTime = 0, endTime = 0;  // seconds of real time

    void Init() override;
    void AddEvents() override;
    void Show() override;
    void Hide() override;

    void SetBoostExp(const Shared<BoostExpData>& p_boost);
    void SetHeader(const std::string& p_key);
    void SetMultiplier(double p_multiplier) { SetContent(p_multiplier == 3 ? "TRIPPLE XP" : "DOUBLE XP"); }
    void SetContent(const std::string& p_key);
    void SetTimer(double p_start, double p_end);
    void SetProgress(float p_value);
    void ReloadProgress();

    void OnFrame() override { ReloadProgress(); }
};

}  // namespace game
