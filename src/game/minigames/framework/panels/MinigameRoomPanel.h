#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/panels/MinigameSounds.h"
#include "game/ui/BasePanel.h"

namespace game {

// One card of the mode carousel.
class ModeSelection : public Component {
    EXPOSE(ModeSelection, Component, modeIcon, lblName, lblPlayers, selectedLook)
public:
    Ref<Sprite> modeIcon;
    Ref<Label> lblName, lblPlayers;
    Ref<SceneObject> selectedLook;

    Shared<MinigameModeVO> modeVO;
    bool isSelected = false;

    void SetMode(const Shared<MinigameModeVO>& p_mode);
    void Select(bool p_isSelected, bool p_animate);
};

// A game's first screen: a vertical carousel of its modes. The first touch brings a mode to the front, the second one chooses it.
class MinigameRoomPanel : public BasePanel {
    EXPOSE(MinigameRoomPanel, BasePanel, modeContainer, modeCard, modeSpacing, firstModeIndex, disabledModes, isCarouselFixed, lblGame, lblMode,
           lblDescription, iconStage, sounds, OnUIClickGameMode, OnUIClickPlay, OnUIClickRules, OnUIClickEquip, OnUIClickBack)
public:
    Callback<void(const Shared<MinigameModeVO>&)> OnEventGameMode, OnEventRules;
    Callback<void()> OnEventEquip, OnEventBack;

    Ref<SceneObject> modeContainer;  // slides up and down with the cards
    Ref<SceneObject> modeCard;       // copied for each mode
    float modeSpacing = 132;
    int firstModeIndex = 0;                // the mode that is in front whenever the panel opens
    std::vector<MODE_TYPE> disabledModes;  // listed, but locked in this game
    bool isCarouselFixed = false;          // the cards stay where they are, and only grow and shrink
    Ref<Label> lblGame, lblMode, lblDescription;
    Ref<Sprite> iconStage;
    MinigameSounds sounds;

    std::vector<Ref<ModeSelection>> listGameModes;
    int currentGameModeIndex = 0;

    void SetGame(const MinigameVO& p_game, const std::vector<Shared<MinigameModeVO>>& p_modes);
    void Show() override;
    void SetMode(int p_index, bool p_animate);  // an index outside the list changes nothing
    void DisableMode(MODE_TYPE p_type);         // the cards of that type accept no touches any more
    virtual void SetDetails(const MinigameModeVO& p_mode);

    void OnUIClickGameMode(Ref<SceneObject> p_card);
    void OnUIClickPlay();
    void OnUIClickRules();
    void OnUIClickEquip();
    void OnUIClickBack();

private:
    Shared<MinigameModeVO> currentMode() const;
};

}  // namespace game
