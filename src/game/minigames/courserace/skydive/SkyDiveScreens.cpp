/*
 * Shows the race's meter, notes, buttons and gear choice. Each page of the equipment panel holds
 * one pick; TakePicks turns these into equippedItems, which the preview adds to its model and
 * SavePicks stores as a list of ids joined by commas. LoadPicks goes the other way, from the
 * stored ids to the pages and then to equippedItems. The view controller links the panels, so that
 * a changed pick shows on the preview.
 */
#include "game/minigames/courserace/skydive/SkyDiveScreens.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/core/StorageManager.h"
#include "game/data/ItemManager.h"
#include "game/minigames/courserace/skydive/SkyDiveCharacter.h"

namespace game::skydive {

REGISTER(SkyDivePlayPanel)
REGISTER(SkyDiveMobileControlsPanel)
REGISTER(SkyDiveEquipmentPanel)
REGISTER(SkyDiveViewController)
REGISTER(SkyDiveRoomPanel)
REGISTER(SkyDivePlayerPreviewPanel)
REGISTER(SkyDiveRulesPanel)
REGISTER(SkyDiveStartGamePanel)
REGISTER(SkyDiveLobbyPanel)
REGISTER(SkyDiveEquipmentItem)
REGISTER(SkyDivePlayerResultItem)
REGISTER(SkyDiveCompletePanel)

// ---- In the air

void SkyDivePlayPanel::SetScoreText(float p_score) { scoreText->text = FormatScore(p_score); }

// Moves the meter only a part of the way on each call, so it must be called again and again to
// reach its value.
void SkyDivePlayPanel::SetMeterValue(float p_value) {
    constexpr float FILL_PART = 0.1f, ICON_PART = 0.12f, FULL = 0.98f;
    if (p_value > 1) return;
    // With a value of 0.5, an empty meter goes to 0.05 and then to 0.095. Such steps only creep up
    // on 1, so from 0.98 the meter counts as full.
    const float fill = Lerp(meterFill->fill, p_value, FILL_PART);
    meterFill->fill = fill >= FULL ? 1 : fill;
    const Vector3 goal = Lerp(meterPosStart->localPosition(), meterPosEnd->localPosition(), p_value);
    meterIcon->SetLocalPosition(Lerp(meterIcon->localPosition(), goal, ICON_PART));
}

void SkyDivePlayPanel::ShowParachuteAlert() {
    constexpr float SECONDS = 2.5f;
    parachuteAlert->SetActive(true);
    CallLater(SECONDS, Call<&SkyDivePlayPanel::HideParachuteAlert>(this));
}

void SkyDivePlayPanel::ShowPowerUp(const std::vector<Shared<SkyDivePowerUpVO>>& p_powerUps, PowerUp_Name p_name) {
    constexpr float SECONDS = 2;
    const auto shown = std::ranges::find_if(p_powerUps, [&](const auto& p_powerUp) { return p_powerUp->powerUpName == p_name; });
    // A power-up that is not in the list leaves the present note as it is.
    if (shown == p_powerUps.end()) return;
    lblPowerUp->text = (*shown)->displayName;
    lblPowerUpHint->text = (*shown)->description;
    powerUpNote->SetActive(false);  // so that the pop animation starts again
    powerUpNote->SetActive(true);
    // Without this, the hiding planned for an earlier note would cut this one short: for notes at
    // 0 and 1.5 seconds, the second would vanish at 2 and not at 3.5.
    CancelCall(Call<&SkyDivePlayPanel::HidePowerUp>(this));
    CallLater(SECONDS, Call<&SkyDivePlayPanel::HidePowerUp>(this));
}

// ---- Controls

void SkyDiveMobileControlsPanel::Show() {
    BasePanel::Show();
    btn_Dive->SetActive(true);
    btn_Parachute->SetActive(false);
}

void SkyDiveMobileControlsPanel::HideButtons() {
    btn_Dive->SetActive(false);
    btn_Parachute->SetActive(false);
}

void SkyDiveMobileControlsPanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    EventPressDoDive_UI = EventReleaseDoDive_UI = EventPressUseParachute_UI = nullptr;
}

// ---- Gear

void SkyDiveEquipmentPanel::TakePicks() {
    // Drops what is no longer picked on any page and then appends what is new, so items that stay
    // keep their order. With A and B equipped and B and C picked, the result is B, C.
    std::erase_if(equippedItems, [this](const auto& p_item) { return !Contains(pages, p_item, &MinigameEquipmentPage::pick); });
    // One item can be the pick of several pages, but is equipped once.
    for (const MinigameEquipmentPage& page : pages)
        if (page.pick && !Contains(equippedItems, page.pick)) equippedItems.push_back(page.pick);
}

void SkyDiveEquipmentPanel::LoadPicks() {
    equippedItems.clear();
    for (MinigameEquipmentPage& page : pages) page.pick = nullptr;
    if (!StorageManager::GetBool(SavedEquipAvailable)) return;
    const std::string saved = StorageManager::GetString(SavedEquipList);
    for (const std::string_view id : Split(saved, ",")) {
        const auto item = ItemManager::GetItem<AccessoriesVO>(std::string(id));
        if (!SkyDiveCharacterController::IsGear(item)) continue;
        // An item becomes the pick of each page whose part it has. If two saved items share a
        // page, the later one takes it.
        for (MinigameEquipmentPage& page : pages)
            if (item->IsHasPart(page.type)) page.pick = item;
        // Called after each item and not once at the end, so that equippedItems follows the saved
        // order and not that of the pages.
        TakePicks();
    }
}

void SkyDiveEquipmentPanel::SavePicks() {
    std::vector<std::string> ids;
    for (const auto& item : equippedItems) ids.push_back(item->id);
    if (ids.empty()) return;  // what was saved before stays
    // LoadPicks reads the list only if this flag is set.
    StorageManager::SetBool(SavedEquipAvailable, true);
    StorageManager::SetString(SavedEquipList, Join(ids, ","));
}

void SkyDiveEquipmentPanel::RemoveMainPlayerSavedEquipment() {
    StorageManager::SetBool(SavedEquipAvailable, false);
    StorageManager::SetString(SavedEquipList, "");
}

std::vector<Shared<AccessoriesVO>> SkyDiveEquipmentPanel::ListItems() const {
    std::vector<Shared<AccessoriesVO>> items = MinigameEquipmentPanel::ListItems();
    // The same test as in LoadPicks, so what can be picked here can also be loaded again.
    std::erase_if(items, [](const auto& p_item) { return !SkyDiveCharacterController::IsGear(p_item); });
    return items;
}

void SkyDivePlayerPreviewPanel::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    MinigamePlayerPreviewPanel::LoadCharacter(p_avatar);
    // The parts go on after the base class has loaded the character that they are added to.
    if (equipmentPanel) characterModel->AddParts(equipmentPanel->equippedItems);
}

// ---- All screens

void SkyDiveViewController::Init(MinigameController& p_controller) {
    MatchViewControl::Init(p_controller);
    equipmentPanel->AddTo(*this);
    equipmentPanel->OnEventSelectWeapon =
        equipmentPanel->OnEventRemoveWeapon = {this, [this](const auto&) {
                                                   // The picks must be taken first, because the preview
                                                   // dresses its model from equippedItems. Setting the
                                                   // same avatar data again refreshes it.
                                                   equipmentPanel->TakePicks();
                                                   playerPreviewPanel->SetAvatarData(playerPreviewPanel->avatarData);
                                               }};
}

void SkyDiveViewController::HideAllPanels() {
    MatchViewControl::HideAllPanels();
    mobileControlsPanel->Hide();
    equipmentPanel->Hide();
}

}  // namespace game::skydive
