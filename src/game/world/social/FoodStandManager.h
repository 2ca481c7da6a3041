#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/combat/agents/AINPCController.h"
#include "game/data/ItemKinds.h"
#include "game/world/objects/actions/WorldWaterActions.h"
#include "game/world/ui/dialogs/ConfirmationPanel.h"

namespace game {

enum class FoodType { NONE, TACOS, ICECREAM, HOTDOGS, DRINKS };

// A row of a food stand's menu.
class FoodStandItem : public Component {
    EXPOSE(FoodStandItem, Component, image, displayName, price, OnUIClickThis)
public:
    Callback<void(const Shared<FoodVO>&)> OnSelectThis;
    Shared<FoodVO> foodVO;
    Ref<Picture> image;
    Ref<Label> displayName, price;

    void Setup(const Shared<FoodVO>& p_food);
    void OnUIClickThis() { OnSelectThis(foodVO); }
};

// A stand that sells snacks. Its vendor greets the local player, who chooses from a menu and gets the food into their hand once the
// server has taken the coins.
class FoodStandManager : public WorldActionAvatarTrigger {
    EXPOSE(FoodStandManager, WorldActionAvatarTrigger, stallType, maxMenuCount, menuContainer, menuList, foodStandItem, npc)
public:
    FoodType stallType = FoodType::NONE;
    int maxMenuCount = 3;
    Ref<SceneObject> menuContainer;  // moves to the screen when it is first shown
    std::vector<Shared<FoodVO>> menuList;
    std::vector<Ref<FoodStandItem>> foodStandItem;  // the rows
    Ref<AINPCController> npc;
    Shared<FoodVO> currentFoodVO;  // the one that the confirmation asks about

    static bool isAnyMenuOpen() { return openMenu && openMenu->isActive(); }
    bool isConfirmationPanelShown() const { return bool(confirmation); }

    void OnStart() override;

private:
    void OnAvatarEnter(WorldPlayerController&) override;
    void OnAvatarExit(WorldPlayerController&) override;
    void Say(const std::string& p_message) const;
    bool isVendorRight() const;
    void ShowMenu();
    void CloseMenu();
    void EventCatch(bool p_isPlaying);
    void SelectFood(const Shared<FoodVO>& p_food);
    void Purchase();
    void EndOrder();
    static void EventPaid(const Table&, const std::string& p_error);

    static inline Ref<SceneObject> openMenu;  // the one that was opened last
    EventListeners listeners;
    Ref<ConfirmationPanel> confirmation;
    Shared<FoodVO> orderedFoodVO;  // waits for the server's answer
};

}  // namespace game
