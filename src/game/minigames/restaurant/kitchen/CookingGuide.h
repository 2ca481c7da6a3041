#pragma once

#include <string>

#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class MenuIngredientsVO;
class MixedItem;
class TraySlot;

// The next thing to do, and the object to touch for it, unless that is obvious.
struct NextStep {
    NextStep() = default;
    NextStep(const char* p_text) : text(p_text) {}
    NextStep(std::string p_text, const Ref<KitchenObject>& p_place = nullptr) : text(std::move(p_text)), place(p_place) {}

    std::string text;
    Ref<KitchenObject> place;
};

// Knows how each dish is made, and finds the next step from the food that is in the kitchen.
class CookingGuide {
public:
    explicit CookingGuide(const ReceipeController& p_kitchen) : kitchen(p_kitchen) {}

    Shared<MenuIngredientsVO> FindBegunDish() const;  // the dish that is closest to completion; in an empty kitchen the first on the menu
    NextStep FindNext(const MenuIngredientsVO& p_dish, int p_earlier = 0) const;  // after that many others of the same dish

private:
    // How to get an ingredient. Without a text it is ready at its place; with neither text nor place somebody is already preparing it.
    struct Supply : NextStep {
        bool isBegun = true;  // somebody has already worked on it
    };
    Supply FindSupply(const MenuIngredientsVO& p_dish, const std::string& p_ingredient) const;
    Ref<KitchenObject> FindPrepared(const Ref<TraySlot>& p_tray) const;  // the tray, or a piece for it that somebody has dropped elsewhere
    Supply FindChopped(const std::string& p_ingredient) const;
    Supply FindSkewer(const std::string& p_ingredient) const;
    Supply FindRice() const;
    Supply FindNoodles() const;
    Supply FindDough() const;
    Supply FindMixing() const;

    template <class T, class Condition> Ref<T> FindFood(const Condition& p_isWanted) const;
    Ref<MixedItem> FindBase(const MenuIngredientsVO& p_dish) const;  // the plate, bowl or dough on which the dish is put together
    std::string LabelOf(const std::string& p_ingredient) const;      // the text on its crate, in lower case

    const ReceipeController& kitchen;
};

}  // namespace game::restaurant
