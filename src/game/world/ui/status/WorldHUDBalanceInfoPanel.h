#pragma once

#include "engine/ui/Label.h"
#include "game/core/WorldUIEventId.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

// The local player's coins.
class WorldHUDBalanceInfoPanel : public WorldBasePanel {
    EXPOSE(WorldHUDBalanceInfoPanel, WorldBasePanel, lblBalance)
public:
    Ref<Label> lblBalance;

    void Init() override;
    void AddEvents() override;
    void SetCoin(int p_coins);
    void EventShowCoinBalance(PanelState p_show, float p_delayHide);  // hides again after that many seconds, if above 0

private:
    void EventUpdateCoin(const EventObject& p_event) { SetCoin(p_event.data.As<int>()); }
    void EventShow(const EventObject& p_event);
};

}  // namespace game
