#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

// Alternates between the points that enemies give and the best results.
class PanelFadeToolkit : public Component {
    EXPOSE(PanelFadeToolkit, Component, HighScores, EnemyInfo)
public:
    Ref<Widget> HighScores, EnemyInfo;

    void OnEnable() override { StartRoutine(Alternate()); }

private:
    Routine Alternate();
    Routine Fade(bool p_toHighScores);
};

// The title in a scene of its own. The fire button opens the next scene.
class SceneLogic_Start : public PanelFadeToolkit {
    EXPOSE(SceneLogic_Start, PanelFadeToolkit)
public:
    void OnFrame() override;
};

// A text that grows and fades out whenever it is shown, and then hides itself.
class ScaleFadeText : public Component {
    EXPOSE(ScaleFadeText, Component, MaxScale)
public:
    float MaxScale = 5;

    void OnEnable() override;
    void OnFrame() override;

private:
    float scaleMult = 1;
};

// A label for a number, which counts up or down to a new value.
class ZWLabelValueIndicator : public Component {
    EXPOSE(ZWLabelValueIndicator, Component, LabelText, ValueText, IntIncrement)
public:
    Ref<Label> LabelText, ValueText;
    int IntIncrement = 0;  // the step in each frame; with 0 it does not count

    void SetLabelDisplay(const std::string& p_label) { LabelText->text = p_label; }
    void SetValue(int p_value, bool p_immediate);  // 0 is always shown immediately
    void SetValue(const std::string& p_text) { ValueText->text = p_text; }

    void OnFrame() override;

private:
    void ShowValue(int p_value);

    int currIntValue = 0, targetIntValue = 0;
};

}  // namespace game::arcade::splineshooter
