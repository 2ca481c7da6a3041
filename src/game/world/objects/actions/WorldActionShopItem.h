#pragma once

#include "engine/ui/Label.h"
#include "game/data/ShopManager.h"
#include "game/world/objects/actions/WorldObjectAction.h"

namespace game {

// An item on display in a store. A tap shows it in the coin shop.
class WorldActionShopItem : public WorldObjectAction {
    EXPOSE(WorldActionShopItem, WorldObjectAction, itemVO)
public:
    Shared<ItemVO> itemVO;
    Shared<ItemShopData> itemShopData;  // looked up at the first tap

    bool itemShopAvailable() const { return itemVO && itemVO->shopInfo.isAvailable; }
    float itemShopPrice() const { return itemVO ? itemVO->shopInfo.price : 0; }
    bool isNotAllowPurchase() const { return !itemShopAvailable() || itemShopPrice() <= 0; }
    std::vector<std::string> stores() const { return itemVO ? itemVO->shopInfo.stores : std::vector<std::string>(); }

    void EventOnSelect(int p_selectAgain) override;
};

// Puts the model and the price of a shop item on its stand, whatever the size of the item.
class ShopItemDisplay : public Component {
    EXPOSE(ShopItemDisplay, Component, holder, lblPrice, modelSize)
public:
    Ref<SceneObject> holder;  // the middle of the model
    Ref<Label> lblPrice;
    float modelSize = 0.7f;  // metres along its longest side

    void OnStart() override;
};

}  // namespace game
