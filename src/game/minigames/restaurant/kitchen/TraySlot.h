#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

// Keeps the prepared pieces of one ingredient: chopped pieces or rolls of rice. A tap takes one out.
class TraySlot : public KitchenObject {
    EXPOSE(TraySlot, KitchenObject, trayFoodName, number, txt, ViewObj)
public:
    static constexpr float REACH = 4;

    std::string trayFoodName;  // the ingredient
    int number = 0;            // in the name of its room variable
    Ref<Label> txt;            // how many there are
    Ref<SceneObject> ViewObj;  // the parent of the visible pieces, which are shown one after the other

    int count() const;
    void Store(KitchenItem& p_item);
    void ShowCount();
    void SaveState() const;  // for later arrivals

    void OnCreate() override;
    void OnStart() override { ShowCount(); }
    void Tap(const Vector3& p_at) override;
    bool CanTake(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;
    void Release(KitchenItem& p_item) override;
};

}  // namespace game::restaurant
