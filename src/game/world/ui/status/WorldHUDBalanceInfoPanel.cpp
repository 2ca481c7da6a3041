#include "game/world/ui/status/WorldHUDBalanceInfoPanel.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(WorldHUDBalanceInfoPanel)

void WorldHUDBalanceInfoPanel::Init() {
    Parent::Init();
    SetCoin(PlayerManager::playerData()->coins);
}

void WorldHUDBalanceInfoPanel::AddEvents() {
    Listen(PlayerManager::EVENT_UPDATE_PLAYER_COIN, Call<&WorldHUDBalanceInfoPanel::EventUpdateCoin>(this));
    Listen(WorldUIEventId::SHOW_COIN_BALANCE, Call<&WorldHUDBalanceInfoPanel::EventShow>(this));
}

void WorldHUDBalanceInfoPanel::SetCoin(int p_coins) {
    if (lblBalance) lblBalance->text = ToText(p_coins);
}

void WorldHUDBalanceInfoPanel::EventShow(const EventObject& p_event) {
    EventShowCoinBalance(p_event.data.As<PanelState>(), p_event.data2.Is<float>() ? p_event.data2.As<float>() : 0);
}

void WorldHUDBalanceInfoPanel::EventShowCoinBalance(PanelState p_show, float p_delayHide) {
    if (p_show != PanelState::SHOW && (p_show != PanelState::TOGGLE || isShow())) return Hide();
    Show();
    CancelCalls();
    if (p_delayHide > 0) CallLater(p_delayHide, Call<&WorldHUDBalanceInfoPanel::Hide>(this));
}

}  // namespace game
