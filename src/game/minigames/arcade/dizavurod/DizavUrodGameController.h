#pragma once

#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/dizavurod/ZODShop.h"

namespace game::arcade::dizavurod {

class DizavUrodGameHandler : public GameGatewayHandler {
    EXPOSE(DizavUrodGameHandler, GameGatewayHandler)
};

// Robot rush in the arcade, with a choice of robots. The ZODGameController has the rules of a round.
class DizavUrodGameController : public ArcadeGameController {
    EXPOSE(DizavUrodGameController, ArcadeGameController, shop, ShowShop)
public:
    Ref<ZODShop> shop;

    void ShowShop() { shop->Show(); }
    void ShowQuitPanel() override;

protected:
    void GameReadyToStart() override { viewControl->ShowPlayPanel(); }  // the played time includes the title screen
    bool ConditionTriggerQuit() const override;
};

}  // namespace game::arcade::dizavurod
