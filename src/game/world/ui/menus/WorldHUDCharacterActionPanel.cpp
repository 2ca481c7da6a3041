/*
 * Turns a choice in the action menu into records for the session, messages to the server and
 * events for the avatar. Gestures pass through PlayExpression and SendCharacterExpression, social
 * activities through SocialGameActionDAO, and a snack moves from the inventory into the player's
 * hand. The menu has two pages, and ShowSnacks switches between them. While the snacks are in use,
 * OnLateFrame asks in each frame for the menu to stay open.
 */
#include "game/world/ui/menus/WorldHUDCharacterActionPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Names.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/character/HoldItemDAO.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/ui/photo/TakePhotographs.h"

namespace game {

REGISTER(WorldHUDCharacterActionPanel)

void WorldHUDCharacterActionPanel::Init() {
    snackList->Init();
    snackList->EventSelectItem = Call<&WorldHUDCharacterActionPanel::TakeSnack>(this);
    Parent::Init();
}

void WorldHUDCharacterActionPanel::AddEvents() { ReloadOn({PlayerManager::EVENT_INVENTORY_ITEM_UPDATE}); }

void WorldHUDCharacterActionPanel::Reload() {
    // An inventory change is ignored while the snack page is hidden, because ShowSnacks switches
    // the list anew whenever the page opens.
    if (snackPage->isActive()) snackList->RebuildList();
}

void WorldHUDCharacterActionPanel::ShowMenu(bool p_show) {
    Parent::ShowMenu(p_show);
    // Opening and closing both return to the gestures, so the menu does not reopen on the snacks.
    // With false, ShowSnacks returns before it plays its sound.
    ShowSnacks(false);
    if (p_show) NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_MAINHUD);
}

// ---- Gestures and dances

// The avatar's animator plays the sound of the gesture, for everybody near, and that of the last one ends here.
void WorldHUDCharacterActionPanel::PlayExpression(Expression p_expression) {
    // Stopping comes before sending, since the other order could cut off the sound of the new
    // gesture.
    Audio::StopCategory("SFX");
    SendCharacterExpression(p_expression);
    Audio::Play("dari_menu_selectdance");
    if (p_expression == Expression::MOONWALK) InitiateFlashDance();
}

void WorldHUDCharacterActionPanel::SendCharacterExpression(Expression p_expression) {
    // The session receives the enumerator's name, the avatar's action its number as text. Renaming
    // an enumerator therefore changes the first, and giving it another value changes the second.
    GameSessionManager::UpdateActionsData(std::string(NameOf(p_expression)));
    WorldHandlerPlayer::SendCharacterAction(CharacterActionDAO::DO_EXPRESSION, ToText(static_cast<int>(p_expression)), true);
    ShowMenu(false);
}

// ---- Social activities

void WorldHUDCharacterActionPanel::OnUIClickActionPlayCatch() {
    SocialGameActionDAO::Perform(SocialGameActionDAO::HOST_BASEBALL);
    Audio::Play("game_ui_playcatch");
    ShowMenu(false);
    // Keeps the player from hosting a second game until the button is enabled again, as
    // OnUIClickCancelPlayCatch does.
    EnablePlayCatchBtn(false);
}

void WorldHUDCharacterActionPanel::OnUIClickCancelPlayCatch() {
    SocialGameActionDAO::Perform(SocialGameActionDAO::LEAVE_BASEBALL);
    Audio::Play("game_ui_exit");
    ShowCatchExitUI(false);
    EnablePlayCatchBtn(true);
}

void WorldHUDCharacterActionPanel::OnUIClickSnowAngel() {
    SocialGameActionDAO::Perform(SocialGameActionDAO::MAKE_SNOWANGEL);
    ShowMenu(false);
}

void WorldHUDCharacterActionPanel::OnUIClickBtnCamera() {
    Audio::Play("dari_menu_select");
    // If the scene has a TakePhotographs, it handles the click and the polaroid panel is not
    // requested.
    if (const auto rideCamera = SceneObject::FindFirst<TakePhotographs>()) return rideCamera->OnUIClickTakePhoto();
    EventManager::DispatchEvent(WorldUIEventId::SHOW_POLAROID_PANEL, PanelState::SHOW);
}

// ---- Snacks

void WorldHUDCharacterActionPanel::ShowSnacks(bool p_show) {
    gesturePage->SetActive(!p_show);
    snackPage->SetActive(p_show);
    if (!p_show) return;
    snacksShownAt = Clock::realTime();
    snackList->SwitchList("snacks", true);
    Audio::Play("dari_menu_select");
}

// The list can be scrolled, so only a touch beside it closes it. The double tap that opens it does not.
void WorldHUDCharacterActionPanel::OnLateFrame() {
    const auto isOnList = [this](const TouchPoint& p_touch) {
        // The test uses the point where the touch began, so a scroll that starts on the list and
        // slides off it still counts as being on the list.
        const Ref<TouchArea> area = Touches::Find(p_touch.start);
        return area && area->object().IsBelow(*snackPage);
    };
    if (Clock::realTime() - snacksShownAt < Touches::DOUBLE_TAP_TIME || std::ranges::any_of(Input::touches(), isOnList)) KeepMenuOpen();
    Parent::OnLateFrame();
}

void WorldHUDCharacterActionPanel::TakeSnack(WorldQuickInventoryItemUI& p_snack, bool) {
    const Shared<HoldItemDAO> held = HoldItemDAO::GetNewDAO();
    // From here on the item is read from held and not from p_snack: an inventory update makes
    // Reload rebuild the list, and with it the entry that p_snack refers to.
    held->itemVO = p_snack.itemData;
    PlayerInventory::instance().RemoveItem(held->itemVO, 1, false);
    SFSManager::handlerExtension().SendUseItem(held->itemVO->id);
    EventManager::DispatchEvent(WorldEventId::TRIGGER_HOLD_ITEM, nullptr, held, true);
    ShowMenu(false);
}

}  // namespace game
