/*
 * Fills the cards of a pet's actions and keeps their look and enabled state in step with the
 * training. A page gives each card a callback on its action, so that new progress runs through
 * Refresh to the card's bar, text and marks. While a behaviour runs, pages and panels disable the
 * other cards; EnableItems and EnableButtons later work the state out again from the action data
 * instead of restoring an earlier one.
 */
#include "game/pets/ui/PetActionLists.h"

#include <cmath>
#include <map>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/pets/PetManager.h"

namespace game {

REGISTER(PetActionItem)
REGISTER(PetActionPage)
REGISTER(PetActionPanel)

// ---- A card

void PetActionItem::OnCreate() {
    Show_ProgressHolder(false);
    Show_ProgressFull(false);
}

void PetActionItem::Show_ProgressHolder(bool p_show) const {
    if (progressHolder) progressHolder->SetActive(p_show);
}
void PetActionItem::Show_ProgressFull(bool p_show) const {
    if (progressFull) progressFull->SetActive(p_show);
}

void PetActionItem::SetName(const std::string& p_name) {
    itemName = p_name;
    if (actionName) actionName->text = p_name;
}

bool PetActionItem::ShowTraining() {
    // Needs both the bar and the badge; with either missing, nothing changes and the result is
    // false. The bar's own value decides which of the two is shown, so it has to be set before
    // this runs.
    if (!sliderTrainingProgress || !completeIcon) return false;
    const bool isComplete = sliderTrainingProgress->value >= 1;
    completeIcon->object().SetActive(isComplete);
    sliderTrainingProgress->object().SetActive(!isComplete);
    return true;
}

void PetActionItem::EnableItem() {
    BasePageItem::EnableItem();
    if (actionName) actionName->alpha = 1;
    ShowTraining();
}

void PetActionItem::DisableItem() {
    Show_ProgressFull(false);
    // A card with a bar and a badge stays enabled here, and so does a training card. Only a plain
    // command card is really disabled and dimmed.
    if (ShowTraining() || isTraining) return;
    BasePageItem::DisableItem();
    if (actionName) actionName->alpha = 0.5f;
}

void PetActionItem::UpdateTrainingProgress(float p_progress) {
    // A share of the last stage's progress, where 1 means fully trained. If the last stage stood
    // at 200, a progress of 50 would give 0.25 and the text "25%". The list of stages must not be
    // empty.
    currentProgress = p_progress / PetManager::stageProgresses.back();
    if (sliderTrainingProgress) sliderTrainingProgress->Set(currentProgress, false);
    SetProgressText(p_progress);
    // At 0 and from 1 on, the progress holder is hidden, as there is nothing under way.
    const bool isUnderWay = currentProgress > 0 && currentProgress < 1;
    if (isUnderWay) Show_ProgressFull(false);
    Show_ProgressHolder(isUnderWay);
    ShowTraining();
}

void PetActionItem::SetProgressText(float p_progress) {
    if (progressText) progressText->text = Text(std::lround(p_progress / PetManager::stageProgresses.back() * 100), "%");
}

// The pet can do it. What every pet knows from the start can still be trained, so the bar goes on showing the progress.
void PetActionItem::CompletedTraining() {
    Show_ProgressHolder(false);
    Show_ProgressFull(true);
    if (!isTraining) return;
    // Calls the base class directly, because this class's own DisableItem leaves training cards
    // enabled.
    BasePageItem::DisableItem();
    if (actionName) actionName->alpha = 0.5f;
}

void PetActionItem::OnSelect() {
    if (disabled) return;
    BasePageItem::OnSelect();
    PlaySelectSFX();
}

void PetActionItem::PlaySelectSFX() const {
    static const std::map<std::string_view, std::string_view> SOUNDS{
        {"DroneActionFetch", "drone_roll"},
        {"DroneActionRollOver", "drone_roll"},
        {"DroneActionGuard", "drone_onguard"},
        {"DroneActionMakeNoise", "drone_beep"},
        {"DroneActionSleep", "drone_sleep"},
        {"PetActionFetch", "petsystem_commands_exclamationpoint"},
        {"PetActionRollOver", "petsystem_commands_exclamationpoint"},
        {"PetActionGuard", "petsystem_commands_onguard"},
        {"PetActionMakeNoise", "petsystem_commands_speak"},
        {"PetActionSleep", "petsystem_pet_sleep"},
    };
    // An id that is not in the table plays nothing.
    if (const auto sound = SOUNDS.find(dataObject.As<PetActionData>()->id); sound != SOUNDS.end()) Audio::Play(sound->second);
}

// ---- A page

// "RollOver" is shown as "Roll over".
static std::string ToWords(const std::string& p_name) {
    std::string words;
    for (const char sign : p_name) {
        // Only the capitals A to Z after the first character start a new word, so "MakeNoise"
        // becomes "Make noise" and a run such as "ABTest" becomes "A b test".
        const bool isNewWord = !words.empty() && sign >= 'A' && sign <= 'Z';
        if (isNewWord) words += ' ';
        words += isNewWord ? static_cast<char>(sign - 'A' + 'a') : sign;
    }
    return words;
}

void PetActionPage::AddItem(const Shared<PetActionData>& p_action) {
    const auto card = AddCard<PetActionItem>(p_action);
    if (!card) return;
    card->SetIcon(p_action->spriteName);
    card->SetName(p_action->actionVO ? ToWords(p_action->actionVO->actionName) : "");
    // The callback is stored in the action itself, so it captures a plain pointer. A shared one
    // would make the action keep itself alive.
    PetActionData* action = p_action.get();
    action->onUpdateProgress = {card.Get(), [this, card, action] { Refresh(*card, *action); }};
    Refresh(*card, *action);
}

// A card with a bar shows the progress of the training. A card without one can only be chosen when the action has been learnt.
void PetActionPage::Refresh(PetActionItem& p_card, const PetActionData& p_action) const {
    p_card.UpdateTrainingProgress(p_action.trainingProgress);
    if (p_action.isCompletedTraining) {
        p_card.CompletedTraining();
        p_card.EnableItem();
    } else p_card.DisableItem();
}

static bool MustNotInterrupt(const BasePageItem& p_card, const PetActionVO& p_running) {
    // Only a running behaviour blocks other cards. The card of the running action is left as it
    // is.
    return p_running.triggerType == AnimationTriggerType::behaviour && p_card.dataObject.As<PetActionData>()->id != p_running.id;
}

void PetActionPage::DisableItems(const PetActionVO& p_running) {
    for (BasePageItem& card : LiveList(pageItems))
        if (MustNotInterrupt(card, p_running)) card.DisableItem();
}

void PetActionPage::EnableItems() {
    for (BasePageItem& card : LiveList(pageItems)) {
        const Shared<PetActionData> action = card.dataObject.As<PetActionData>();
        if (action->isLock) {
            card.DisableItem();
            continue;
        }
        card.EnableItem();
        // Has to follow EnableItem, because on a training card it disables the card again.
        if (action->isCompletedTraining) dynamic_cast<PetActionItem&>(card).CompletedTraining();
    }
}

// ---- The panel

std::vector<Ref<PetActionItem>> PetActionPanel::Cards() const {
    // Gathers the cards of all pages. Callers use the results without a check, so each card must
    // be a PetActionItem.
    std::vector<Ref<PetActionItem>> cards;
    for (const BasePageContainer& page : LiveList(pageContainers))
        for (BasePageItem& card : LiveList(page.pageItems)) cards.push_back(Ref<BasePageItem>(&card).As<PetActionItem>());
    return cards;
}

void PetActionPanel::DisableButtons(const PetActionVO& p_running) {
    for (const Ref<PetActionItem>& card : Cards())
        if (MustNotInterrupt(*card, p_running)) card->DisableItem();
}

void PetActionPanel::EnableButtons() {
    for (const Ref<PetActionItem>& card : Cards()) {
        const Shared<PetActionData> action = card->dataObject.As<PetActionData>();
        if (action->isLock || !action->isCompletedTraining) card->DisableItem();
        else card->EnableItem();
    }
}

void PetActionPanel::EnableAll() {
    // Takes no account of locks or training, unlike EnableButtons.
    for (const Ref<PetActionItem>& card : Cards()) card->EnableItem();
}

}  // namespace game
