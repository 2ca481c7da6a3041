/*
 * Keeps the coin label up to date and shows recent gains on a plate beside it. Until
 * EventWorldReady, coin events change the label only; the first CountGain after that covers the
 * whole difference, so coins earned in between appear as one sum.
 */
#include "game/world/ui/status/WorldHUDBalanceInfoPanel.h"

#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(WorldHUDBalanceInfoPanel)

void WorldHUDBalanceInfoPanel::Init() {
    Parent::Init();
    SetCoin(PlayerManager::playerData()->coins);
}

void WorldHUDBalanceInfoPanel::AddEvents() {
    Listen(PlayerManager::EVENT_UPDATE_PLAYER_COIN, Call<&WorldHUDBalanceInfoPanel::EventUpdateCoin>(this));
    Listen(WorldEventId::WORLD_READY, Call<&WorldHUDBalanceInfoPanel::EventWorldReady>(this));
    Listen(WorldUIEventId::SHOW_COIN_BALANCE, Call<&WorldHUDBalanceInfoPanel::EventShowCoinBalance>(this));
}

void WorldHUDBalanceInfoPanel::SetCoin(int p_coins) {
    if (lblBalance) lblBalance->text = ToText(p_coins);
}

void WorldHUDBalanceInfoPanel::EventUpdateCoin(int p_coins, int) {
    SetCoin(p_coins);
    if (isReady) ShowGain(CountGain());
}

void WorldHUDBalanceInfoPanel::EventWorldReady() {
    isReady = true;
    ShowGain(CountGain());
}

// The statics outlive the panel, so a new panel still knows the last count. With 100 stored and
// 130 now it returns 30, and 0 on the next call. A change of username also gives 0, but stores the
// new count.
int WorldHUDBalanceInfoPanel::CountGain() {
    static std::string player;
    static int coins = 0;
    const auto& data = PlayerManager::playerData();
    const int before = std::exchange(coins, data->coins);
    return std::exchange(player, data->username) == data->username ? data->coins - before : 0;
}

void WorldHUDBalanceInfoPanel::ShowGain(int p_coins) {
    constexpr float SECONDS = 4;
    if (!gainPlate || p_coins <= 0) return;
    // A gain of 5 while "+20" is still up shows "+25", and the four seconds start again.
    gain = gainPlate->isActive() ? gain + p_coins : p_coins;
    lblGain->text = Text("+", gain);
    gainPlate->SetActive(true);
    CancelCall(Call<&WorldHUDBalanceInfoPanel::HideGain>(this));
    CallLater(SECONDS, Call<&WorldHUDBalanceInfoPanel::HideGain>(this));
}

void WorldHUDBalanceInfoPanel::EventShowCoinBalance(PanelState p_show, float p_delayHide) {
    if (p_show != PanelState::SHOW && (p_show != PanelState::TOGGLE || isShow())) return Hide();
    Show();
    CancelCalls();
    // The cancelled calls include the pending HideGain, so the plate is hidden here.
    if (gainPlate) HideGain();
    if (p_delayHide > 0) CallLater(p_delayHide, Call<&WorldHUDBalanceInfoPanel::Hide>(this));
}

}  // namespace game
