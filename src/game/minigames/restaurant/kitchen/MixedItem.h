#pragma once

#include <string>
#include <vector>

#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

// What ingredients are put together on: a plate, a bowl or a dough. Its looks and icons are objects that are named after the ingredients.
class MixedItem : public KitchenItem {
    EXPOSE(MixedItem, KitchenItem, flavorStages, ingredientsImg, uiHandlerObj)
public:
    using Names = std::vector<std::string>;

    std::vector<Ref<SceneObject>> flavorStages;    // what one sees of each ingredient
    std::vector<Ref<SceneObject>> ingredientsImg;  // only what has an icon can be put on it
    Ref<SceneObject> uiHandlerObj;                 // the icons over it

    Names ingredientsOn;  // in the order in which they were added

    bool CheckIsAvailable(const std::string& p_name) const;  // it is on already
    void SetIngredients(const Names& p_names);
    void MixedIngredients(KitchenItem& p_item, const std::string& p_userName);  // puts on what that player has brought

    bool CanTake(const KitchenItem& p_item) const override;

protected:
    virtual bool IsAllowed(const std::string& p_name) const = 0;
    virtual void SetFlavor();  // shows what is on it
    static void ShowNamed(const std::vector<Ref<SceneObject>>& p_objects, const Names& p_names);
};

// A plate for sushi or a skewer. With the second ingredient the finished dish takes the place of its parts.
class SushiPlateItem : public MixedItem {
    EXPOSE(SushiPlateItem, MixedItem, Completed)
public:
    std::vector<Ref<SceneObject>> Completed;  // likewise named

    void OnStart() override;
    bool CanTake(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;
    const char* listKey() const override;
    std::string ToRecord() const override;

protected:
    bool IsAllowed(const std::string& p_name) const override;
    void SetFlavor() override;
};

class RamenBowlItem : public MixedItem {
    EXPOSE(RamenBowlItem, MixedItem)
public:
    void OnStart() override;
    void Take(KitchenItem& p_item) override;
    const char* listKey() const override;
    std::string ToRecord() const override;

protected:
    bool IsAllowed(const std::string& p_name) const override;
};

}  // namespace game::restaurant
