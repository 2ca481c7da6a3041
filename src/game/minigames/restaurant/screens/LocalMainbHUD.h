#pragma once

#include <string>

#include "game/core/WorldUIEventId.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {
class ChatMessageHistory;
class MinigamePlayerCard;
class WorldHUDBottomPanel;
}  // namespace game

namespace game::restaurant {

class LocalHUDOrderActionPanel;
class PreGreetings;

// The HUD of a restaurant: the realm's chat, gestures and emoticons, the buttons of guests, and the two panels of an order. A tap on another player,
// or on a line that they have written, opens their card.
class LocalMainbHUD : public WorldBasePanel {
    EXPOSE(LocalMainbHUD, WorldBasePanel, bottomPanel, btnExitMachine, btnDropFireExtinguisher, preGreetings, localHudOrderActionPanel, playerCard,
           OnUIClickExitBtn, OnUIClickFireExtBtn)
public:
    Ref<WorldHUDBottomPanel> bottomPanel;
    Ref<SceneObject> btnExitMachine;           // lets the player stand up
    Ref<SceneObject> btnDropFireExtinguisher;  // shown while the player holds an extinguisher
    Ref<PreGreetings> preGreetings;
    Ref<LocalHUDOrderActionPanel> localHudOrderActionPanel;
    Ref<MinigamePlayerCard> playerCard;

    Callback<void()> OnClickExit, OnClickDrop;
    Ref<RestaurantGameController> gameController;

    void ShowLeaveBtn(bool p_show) { btnExitMachine->SetActive(p_show); }
    void ShowDropFireExtinguisher(bool p_show) { btnDropFireExtinguisher->SetActive(p_show); }

    void OpenPreGreetingsPanel(const std::string& p_customer);  // for a waiter
    void ClosePreGreetingsPanel();

    void OpenOrderMenu(const std::string& p_staff);  // for a guest
    std::string CloseOrderMenu();                    // returns who was serving the guest
    const std::string& GetStaffName() const;         // the waiter who serves the local guest, from the greeting on

    void OnUIClickExitBtn() { OnClickExit(); }
    void OnUIClickFireExtBtn();

    void OnCreate() override { Init(); }
    void OnEnable() override;
    void Init() override;
    void AddEvents() override;

    void ShowChatMessageHistoryPanel(PanelState p_state);
    void HideAllPanels();

private:
    void EventShowPlayerCard(PanelState, const Shared<UserData>& p_user);

    Ref<ChatMessageHistory> chatMessageHistoryPanel;
};

// A one-line message over the game, which stays until it is closed.
class PopupPanel : public Component {
    EXPOSE(PopupPanel, Component, label, OnClickBtn)
public:
    Ref<Label> label;

    void ShowMessage(const std::string& p_message);
    void OnClickBtn();
};

}  // namespace game::restaurant
