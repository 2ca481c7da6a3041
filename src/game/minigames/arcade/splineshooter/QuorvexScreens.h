#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

// Fades to and fro between what the enemies are worth and the best results.
class PanelFadeToolkit : public Component {
    EXPOSE(PanelFadeToolkit, Component, HighScores, EnemyInfo)
public:
    Ref<Widget> HighScores, EnemyInfo;

    void OnEnable() override { StartRoutine(Alternate()); }

private:
    Routine Alternate();
    Routine Fade(bool p_toHighScores);
};

// The title of a scene of its own. The fire button opens the one behind it.
class SceneLogic_Start : public PanelFadeToolkit {
    EXPOSE(SceneLogic_Start, PanelFadeToolkit)
public:
    void OnFrame() override;
};

// A text that grows and fades whenever it is shown, and hides itself.
class ScaleFadeText : public Component {
    EXPOSE(ScaleFadeText, Component, MaxScale)
public:
    float MaxScale = 5;

    void OnEnable() override;
    void OnFrame() override;

private:
    float scaleMult = 1;
};

// A number with a label, which counts up or down to a new value.
class ZWLabelValueIndicator : public Component {
    EXPOSE(ZWLabelValueIndicator, Component, LabelText, ValueText, IntIncrement)
public:
    Ref<Label> LabelText, ValueText;
    int IntIncrement = 0;  // a frame; 0 does not count

    void SetLabelDisplay(const std::string& p_label) { LabelText->text = p_label; }
    void SetValue(int p_value, bool p_immediate);  // 0 is always immediate
    void SetValue(const std::string& p_text) { ValueText->text = p_text; }

    void OnFrame() override;

private:
    void ShowValue(int p_value);

    int currIntValue = 0, targetIntValue = 0;
};

}  // namespace game::arcade::splineshooter
