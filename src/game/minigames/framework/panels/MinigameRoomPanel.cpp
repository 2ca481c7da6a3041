/*
 * Makes a card for each mode of the game and slides the column of cards until the chosen one is in
 * front. SetGame fills the list, and until then SetMode has nothing to select. After that SetMode
 * keeps the index, the column, the details and the look of the cards in step. A touch on a card
 * goes to SetMode, or to OnUIClickPlay if that card is already selected, which passes the mode on
 * to OnEventGameMode.
 */
#include "game/minigames/framework/panels/MinigameRoomPanel.h"

#include <algorithm>
#include <iterator>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(ModeSelection)
REGISTER(MinigameRoomPanel)

static constexpr float CAROUSEL_SECONDS = 0.3f;
static constexpr const char* LOCKED_ICON = "Icon_Lock";

// ---- A card

void ModeSelection::SetMode(const Shared<MinigameModeVO>& p_mode) {
    modeVO = p_mode;
    modeIcon->spriteName = p_mode->isDisabled ? LOCKED_ICON : p_mode->displayModeIcon;
    lblName->text = ToUpper(p_mode->displayName);
    // The lower number is left out when both are equal: 2 and 4 give "2 to 4 players", 4 and 4
    // give "4 players", 1 and 1 give "1 player".
    const std::string fewest = p_mode->minPlayers < p_mode->maxPlayers ? Text(p_mode->minPlayers, " to ") : "";
    lblPlayers->text = Text(fewest, p_mode->maxPlayers, p_mode->maxPlayers == 1 ? " player" : " players");
}

void ModeSelection::Select(bool p_isSelected, bool p_animate) {
    isSelected = p_isSelected;
    selectedLook->SetActive(p_isSelected);
    const Vector3 scale = Vector3::ONE * (p_isSelected ? 1 : 0.7f);
    // Starting from the present scale and replacing a running tween keeps the card from jumping
    // when the selection changes in the middle of an animation.
    if (p_animate) LTweenScale::Play(&object(), {.from = object().localScale(), .to = scale, .time = CAROUSEL_SECONDS, .replaceCurrentTween = true});
    else object().SetLocalScale(scale);
}

// ---- The carousel

void MinigameRoomPanel::SetGame(const MinigameVO& p_game, const std::vector<Shared<MinigameModeVO>>& p_modes) {
    lblGame->text = ToUpper(p_game.displayName);
    for (const Shared<MinigameModeVO>& mode : p_modes) {
        SceneObject& card = modeCard->Instantiate(*modeContainer);
        card.name = mode->id;
        // The card joins the list only below, so the size is still its own index. With a spacing
        // of 132 the cards lie at 0, -132, -264 and so on.
        card.SetLocalPosition({0, -modeSpacing * static_cast<float>(listGameModes.size()), 0});
        card.SetActive(true);
        listGameModes.emplace_back(card.Get<ModeSelection>())->SetMode(mode);
    }
    // Has to wait for the finished cards, because DisableMode searches them, and because a card's
    // SetMode would overwrite the lock icon.
    for (const MODE_TYPE type : disabledModes) DisableMode(type);
    SetMode(firstModeIndex, false);
}

void MinigameRoomPanel::Show() {
    BasePanel::Show();
    SetMode(firstModeIndex, true);
}

void MinigameRoomPanel::SetMode(int p_index, bool p_animate) {
    // An empty list has no valid index, so it ends here too, and currentMode() below is never null
    // for that reason.
    if (p_index < 0 || p_index >= std::ssize(listGameModes)) return;
    currentGameModeIndex = p_index;
    // Raising the column by the card's own offset brings the card to height 0: with a spacing of
    // 132, card 2 lies at -264 and the column moves to 264.
    const Vector3 from = modeContainer->localPosition(), to{from.x, modeSpacing * static_cast<float>(p_index), 0};
    // A fixed column is placed for the first mode whichever card is chosen, so only the look of
    // the cards and the details change.
    if (isCarouselFixed) modeContainer->SetLocalPosition({from.x, modeSpacing * static_cast<float>(firstModeIndex), 0});
    else if (p_animate) LTweenPosition::Play(modeContainer, {.from = from, .to = to, .time = CAROUSEL_SECONDS, .replaceCurrentTween = true});
    else modeContainer->SetLocalPosition(to);
    SetDetails(*currentMode());
    for (int index = 0; const auto& card : listGameModes) card->Select(index++ == p_index, p_animate);
}

Shared<MinigameModeVO> MinigameRoomPanel::currentMode() const {
    return listGameModes.empty() ? nullptr : listGameModes[static_cast<std::size_t>(currentGameModeIndex)]->modeVO;
}

void MinigameRoomPanel::SetDetails(const MinigameModeVO& p_mode) {
    lblMode->text = p_mode.displayName;
    iconStage->spriteName = p_mode.displayStageIcon;
    if (lblDescription) lblDescription->text = p_mode.startGameDescription;
}

void MinigameRoomPanel::DisableMode(MODE_TYPE p_type) {
    for (const Ref<ModeSelection>& card : listGameModes) {
        // The loop goes on after a match, since several modes can share a type.
        if (card->modeVO->type != p_type) continue;
        card->modeIcon->spriteName = LOCKED_ICON;
        card->object().Get<Button>()->enabled = false;
    }
}

// ---- Buttons

void MinigameRoomPanel::OnUIClickGameMode(Ref<SceneObject> p_card) {
    const auto card = std::ranges::find(listGameModes, p_card->Get<ModeSelection>());
    // A touched object whose ModeSelection is not in the list is ignored.
    if (card == listGameModes.end()) return;
    if ((*card)->isSelected) return OnUIClickPlay();
    Audio::Play(sounds.toggle);
    SetMode(static_cast<int>(card - listGameModes.begin()), true);
}

void MinigameRoomPanel::OnUIClickPlay() {
    const Shared<MinigameModeVO> mode = currentMode();
    const bool isPlayable = mode && !mode->isDisabled;
    // A missing or disabled mode gets the negative sound and no callback.
    Audio::Play(isPlayable ? sounds.select : sounds.negative);
    if (isPlayable) OnEventGameMode(mode);
}

void MinigameRoomPanel::OnUIClickRules() {
    Audio::Play(sounds.rules);
    if (currentMode()) OnEventRules(currentMode());
}

void MinigameRoomPanel::OnUIClickEquip() {
    Audio::Play(sounds.equip);
    OnEventEquip();
}

void MinigameRoomPanel::OnUIClickBack() {
    Audio::Play(sounds.back);
    OnEventBack();
}

}  // namespace game
