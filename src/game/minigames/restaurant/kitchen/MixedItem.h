#pragma once

#include <string>
#include <vector>

#include "game/minigames/restaurant/kitchen/KitchenObject.h"
#include "game/minigames/restaurant/kitchen/KitchenRecords.h"

namespace game::restaurant {

class MenuIngredientsVO;

// An item on which ingredients are put together: a plate, a bowl or a dough. Looks and icons are objects named after the ingredients. Those of
// finished dishes, which replace all parts, are named after the dish.
class MixedItem : public KitchenItem {
    EXPOSE(MixedItem, KitchenItem, parts, flavorStages, Completed, ingredientsImg, uiHandlerObj)
public:
    using Names = std::vector<std::string>;

    Ref<SceneObject> parts;
    std::vector<Ref<SceneObject>> flavorStages, Completed;
    std::vector<Ref<SceneObject>> ingredientsImg;  // only ingredients with an icon can be added
    Ref<SceneObject> uiHandlerObj;                 // the icons over it

    Names ingredientsOn;             // in the order in which they were added
    Shared<MenuIngredientsVO> dish;  // what they make; null if that is not on the menu

    bool CheckIsAvailable(const std::string& p_name) const;  // whether the ingredient has already been added
    bool HasAllFor(const MenuIngredientsVO& p_dish) const;   // also true with more ingredients than that dish has
    void SetIngredients(const Names& p_names);
    void MixedIngredients(KitchenItem& p_item, const std::string& p_userName);  // adds the item that the player has brought
    virtual void PlayAdded(const std::string& p_name) const;                    // the sound of that ingredient, which is the last one

    bool CanTake(const KitchenItem& p_item) const override;
    bool IsHinted(const KitchenItem& p_item) const override;  // only if it can still become a dish with the item
    std::string dishName() const override;

protected:
    virtual bool IsAllowed(const std::string& p_name) const = 0;
    virtual void SaveAdded(const std::string& /*p_id*/) const {}  // called on the client of the player who has brought that item
    virtual std::size_t completeSize() const { return 2; }        // the number of ingredients from which on it sounds complete

private:
    void SetFlavor();

    std::string lastCook;  // the player who added something last
};

// A plate for sushi or skewers.
class SushiPlateItem : public MixedItem {
    EXPOSE(SushiPlateItem, MixedItem)
public:
    static constexpr const char* TEMPLATE = "Games/Restaurant/Items/SushiPlate";

    bool CanTake(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;
    const char* listKey() const override { return FoodPlate::LIST; }
    std::string ToRecord() const override;

protected:
    bool IsAllowed(const std::string& p_name) const override;
};

class RamenBowlItem : public MixedItem {
    EXPOSE(RamenBowlItem, MixedItem)
public:
    static constexpr const char* TEMPLATE = "Games/Restaurant/Items/RamenBowl";

    void Take(KitchenItem& p_item) override;
    const char* listKey() const override { return FoodBowl::LIST; }
    std::string ToRecord() const override;

protected:
    bool IsAllowed(const std::string& p_name) const override;
    std::size_t completeSize() const override { return 4; }
};

}  // namespace game::restaurant
