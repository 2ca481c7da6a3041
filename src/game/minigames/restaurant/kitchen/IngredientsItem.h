#pragma once

#include <vector>

#include "game/minigames/restaurant/kitchen/KitchenObject.h"
#include "game/minigames/restaurant/kitchen/KitchenRecords.h"

namespace game::restaurant {

class IngredientsVO;

// A piece of an ingredient, raw or chopped, or a drink or gelato that is served as it is.
class IngredientsItem : public KitchenItem {
    EXPOSE(IngredientsItem, KitchenItem, ingredientsData, stages, isAlreadyChop, isReadyToEat)
public:
    Shared<IngredientsVO> ingredientsData;
    std::vector<Ref<SceneObject>> stages;  // the looks of the ingredient, from chopped to raw
    bool isAlreadyChop = false;            // also true for an ingredient that needs no chopping
    bool isReadyToEat = false;
    float choppingProgress = 0;  // seconds of work done

    bool isChoppable() const { return !isAlreadyChop && !isReadyToEat; }
    void SetFoodStatus();  // shows the stage that fits its progress

    void OnStart() override { SetFoodStatus(); }
    std::string dishName() const override;
    std::string mixName() const override;
    std::string trayName() const override { return mixName(); }
    const char* listKey() const override { return Ingredient::LIST; }
    std::string ToRecord() const override;
};

}  // namespace game::restaurant
