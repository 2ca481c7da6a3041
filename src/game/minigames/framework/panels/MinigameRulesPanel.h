#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/panels/MinigameSounds.h"
#include "game/ui/BasePanel.h"

namespace game {

// How a mode is won, and which controls do what.
class MinigameRulesPanel : public BasePanel {
    EXPOSE(MinigameRulesPanel, BasePanel, lblTitle, lblDescription, sounds)
public:
    Ref<Label> lblTitle, lblDescription;
    MinigameSounds sounds;

    using BasePanel::Show;
    virtual void Show(const Shared<MinigameModeVO>& p_mode);
    void OnUIClickClose() override;
};

}  // namespace game
