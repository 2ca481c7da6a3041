/*
 * Runs the restaurant HUD: it sets up the child panels, reacts to two UI events, and opens or
 * closes the greeting and order panels when asked. The waiter's name is kept in the order panel
 * alone, where OpenOrderMenu sets it and CloseOrderMenu takes it out. PopupPanel works apart from
 * this and finds the game through its parents.
 */
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/framework/panels/MinigamePlayerCard.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/progression/chat/ChatMessageHistory.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"

namespace game::restaurant {

REGISTER(LocalMainbHUD)
REGISTER(PopupPanel)

void LocalMainbHUD::Init() {
    Parent::Init();
    bottomPanel->Init();
    playerCard->Init();
    // Both stay hidden until ShowLeaveBtn or ShowDropFireExtinguisher turns them on.
    for (const Ref<SceneObject>& button : {btnExitMachine, btnDropFireExtinguisher}) button->SetActive(false);
}

void LocalMainbHUD::OnEnable() { bottomPanel->ShowMenu(true); }

void LocalMainbHUD::AddEvents() {
    Listen(WorldUIEventId::SHOW_CHAT_MESSAGE_HISTORY, Call<&LocalMainbHUD::ShowChatMessageHistoryPanel>(this));
    Listen(WorldUIEventId::SHOW_PLAYER_PREVIEW, Call<&LocalMainbHUD::EventShowPlayerCard>(this));
}

void LocalMainbHUD::EventShowPlayerCard(PanelState, const Shared<UserData>& p_user) {
    // The card of another player replaces the chat history; the player's own leaves it open.
    if (!p_user->isMe) HideAllPanels();
}

void LocalMainbHUD::ShowChatMessageHistoryPanel(PanelState p_state) {
    const bool isShown = bool(chatMessageHistoryPanel);
    // States above SHOW toggle the panel, so an open one closes. SHOW with the panel already open
    // changes nothing, and the states below it close it.
    const bool isWanted = p_state > PanelState::SHOW ? !isShown : p_state == PanelState::SHOW;
    if (!isWanted) HideAllPanels();
    if (!isWanted || isShown) return;
    playerCard->Hide();
    chatMessageHistoryPanel = &ChatMessageHistory::GeneratePanel();
    chatMessageHistoryPanel->Show();
}

void LocalMainbHUD::HideAllPanels() {
    if (chatMessageHistoryPanel) chatMessageHistoryPanel->Close(true);
}

void LocalMainbHUD::OnUIClickFireExtBtn() {
    Audio::Play(gameController->kind().clickSound);
    OnClickDrop();
}

void LocalMainbHUD::OpenPreGreetingsPanel(const std::string& p_customer) {
    preGreetings->customerUsername = p_customer;
    preGreetings->Show();
}

void LocalMainbHUD::ClosePreGreetingsPanel() { preGreetings->Hide(); }

void LocalMainbHUD::OpenOrderMenu(const std::string& p_staff) {
    localHudOrderActionPanel->staffName = p_staff;
    localHudOrderActionPanel->Show();
}

std::string LocalMainbHUD::CloseOrderMenu() {
    DbLog::LogWarning(Text("CloseOrderMenu ", gameController->userName(), " ", GetStaffName()));
    localHudOrderActionPanel->Hide();
    // Empties the name while returning it, so a second call gives an empty string. The log line
    // has to come before this, as it reads the same name.
    return std::exchange(localHudOrderActionPanel->staffName, "");
}

const std::string& LocalMainbHUD::GetStaffName() const { return localHudOrderActionPanel->staffName; }

void PopupPanel::ShowMessage(const std::string& p_message) {
    label->text = p_message;
    object().SetActive(true);
}

void PopupPanel::OnClickBtn() {
    Audio::Play(object().GetInParents<RestaurantGameController>()->kind().clickSound);
    object().SetActive(false);
}

}  // namespace game::restaurant
