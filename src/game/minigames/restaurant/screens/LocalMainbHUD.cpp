#include "game/minigames/restaurant/screens/LocalMainbHUD.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/progression/chat/ChatMessageHistory.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"

namespace game::restaurant {

REGISTER(LocalMainbHUD)
REGISTER(PopupPanel)

void LocalMainbHUD::Init() {
    Parent::Init();
    bottomPanel->Init();
    for (const Ref<SceneObject>& button : {btnExitMachine, btnDropFireExtinguisher}) button->SetActive(false);
}

void LocalMainbHUD::OnEnable() { bottomPanel->ShowMenu(true); }

void LocalMainbHUD::AddEvents() { Listen(WorldUIEventId::SHOW_CHAT_MESSAGE_HISTORY, Call<&LocalMainbHUD::EventShowChatMessageHistory>(this)); }

void LocalMainbHUD::EventShowChatMessageHistory(const EventObject& /*p_event*/) {
    if (chatMessageHistoryPanel) return chatMessageHistoryPanel->Close(true);
    chatMessageHistoryPanel = &ChatMessageHistory::GeneratePanel();
    chatMessageHistoryPanel->Show();
}

void LocalMainbHUD::OnUIClickFireExtBtn() {
    Audio::Play(gameController->Sound("ui_select"));
    EventDropFireExtinguisher();
}

void LocalMainbHUD::OpenPreGreetingsPanel(const std::string& p_customer) {
    preGreetings->customerUsername = p_customer;
    preGreetings->Show();
}

void LocalMainbHUD::ClosePreGreetingsPanel() { preGreetings->Hide(); }

void LocalMainbHUD::OpenOrderMenu(const std::string& p_staff) {
    staffName() = p_staff;
    localHudOrderActionPanel->Show();
}

std::string LocalMainbHUD::CloseOrderMenu() {
    localHudOrderActionPanel->Hide();
    return std::exchange(staffName(), "");
}

std::string& LocalMainbHUD::staffName() const { return localHudOrderActionPanel->staffName; }

void PopupPanel::ShowMessage(const std::string& p_message) {
    label->text = p_message;
    object().SetActive(true);
}

}  // namespace game::restaurant
