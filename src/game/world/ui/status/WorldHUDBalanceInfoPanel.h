#pragma once

#include "engine/ui/Label.h"
#include "game/core/WorldUIEventId.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The local player's coins. Coins gained since the last display are shown beside them for a while, also after a game.
class WorldHUDBalanceInfoPanel : public WorldBasePanel {
    EXPOSE(WorldHUDBalanceInfoPanel, WorldBasePanel, lblBalance, gainPlate, lblGain)
public:
    Ref<Label> lblBalance;
    Ref<SceneObject> gainPlate;  // optional
    Ref<Label> lblGain;

    void Init() override;
    void AddEvents() override;
    void SetCoin(int p_coins);
    void EventShowCoinBalance(PanelState p_show, float p_delayHide);  // hides again after that many seconds, if above 0

private:
    void EventUpdateCoin(int p_coins, int p_before);
    void EventWorldReady();
    int CountGain();  // returns the coins gained since the last call
    void ShowGain(int p_coins);
    void HideGain() { gainPlate->SetActive(false); }

    bool isReady = false;  // the clouds have opened
    int gain = 0;          // the number that is shown
};

}  // namespace game
