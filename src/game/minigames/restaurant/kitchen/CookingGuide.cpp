/*
 * Works out a cook's next step purely from the food now in the kitchen, keeping no state of its
 * own between calls. FindBegunDish rates the dishes on the menu, and FindNext looks at one dish:
 * first for a pizza that is baking, then for a base, then through the ingredients that the base
 * still lacks. FindSupply sends each ingredient to the search that suits it, and these searches
 * start from the most finished stage and go back towards the crate or box. Both public methods use
 * the same searches, so a change to a Supply affects the choice of dish as well as the hint.
 */
#include "game/minigames/restaurant/kitchen/CookingGuide.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/ui/Label.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/Dispensers.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/GrillSlot.h"
#include "game/minigames/restaurant/kitchen/IngredientsItem.h"
#include "game/minigames/restaurant/kitchen/MixerControl.h"
#include "game/minigames/restaurant/kitchen/OvenSlot.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"

namespace game::restaurant {

static bool Needs(const MenuIngredientsVO& p_dish, const std::string& p_ingredient) {
    const auto isIt = [&p_ingredient](const Shared<IngredientsVO>& p_other) { return p_other->IngredientsName == p_ingredient; };
    return std::ranges::any_of(p_dish.IngredientsData, isIt);
}

// Returns the first match in the order of trackingObjects, or null. Food in somebody's hands is
// skipped. The condition runs last, only for food of type T that nobody holds, so a condition that
// counts its calls stays correct.
template <class T, class Condition> Ref<T> CookingGuide::FindFood(const Condition& p_isWanted) const {
    for (KitchenItem& item : LiveList(kitchen.trackingObjects))
        if (auto* food = dynamic_cast<T*>(&item); food && !food->isHeld() && p_isWanted(*food)) return food;
    return nullptr;
}

Shared<MenuIngredientsVO> CookingGuide::FindBegunDish() const {
    const auto partBegun = [this](const Shared<MenuIngredientsVO>& p_dish) {
        // An empty base fits several dishes at once, so it raises the share of each of them.
        const Ref<MixedItem> base = FindBase(*p_dish);
        const auto isBegun = [&](const Shared<IngredientsVO>& p_ingredient) {
            const std::string& name = p_ingredient->IngredientsName;
            return (base && base->CheckIsAvailable(name)) || FindSupply(*p_dish, name).isBegun;
        };
        const auto& ingredients = p_dish->IngredientsData;
        // The base counts as one more part. With three ingredients, two of them begun and a base
        // present, the share is (2 + 1) / (3 + 1) = 0.75. The added 1 also keeps the divisor above
        // zero.
        return static_cast<float>(std::ranges::count_if(ingredients, isBegun) + (base ? 1 : 0)) / static_cast<float>(ingredients.size() + 1);
    };
    // Of equal shares, max_element returns the first. The menu must not be empty, since the result
    // is dereferenced.
    return *std::ranges::max_element(kitchen.foodMenuController().menuIngredientsData, {}, partBegun);
}

// Each dish lists first the ingredient that takes longest, so the others are chopped meanwhile.
NextStep CookingGuide::FindNext(const MenuIngredientsVO& p_dish, int p_earlier) const {
    const auto isBaking = [&](const FoodItem& p_pizza) {
        // The countdown stands last, so only a matching pizza lowers it. With p_earlier = 1 the
        // first such pizza compares 1 with 0 and fails, and the second compares 0 with 0 and is
        // found.
        return p_pizza.station && !p_pizza.isBurned && p_pizza.FoodName == p_dish.foodName && p_earlier-- == 0;
    };
    if (FindFood<FoodItem>(isBaking)) return "it is in the oven";
    const Ref<MixedItem> base = FindBase(p_dish);
    // The kitchen decides this, not the dish: where there are dough slots, the base is a dough.
    const bool isRamen = Needs(p_dish, "Noodles"), isPizza = !kitchen.doughSlot.empty();
    const char* aim = isRamen ? " into the bowl" : isPizza ? " onto the dough" : " onto the plate";
    bool isComplete = true;
    NextStep adding;
    for (const Shared<IngredientsVO>& ingredient : p_dish.IngredientsData) {
        const std::string& name = ingredient->IngredientsName;
        if (base && base->CheckIsAvailable(name)) continue;
        isComplete = false;
        const Supply supply = FindSupply(p_dish, name);
        // The first ingredient that needs work wins at once, so the order of the list sets the
        // priority. Returning it as a NextStep drops isBegun.
        if (!supply.text.empty()) return supply;
        // An ingredient that is ready is only remembered, and only the first one, because work on
        // a later ingredient goes before adding this one.
        if (supply.place && !adding.place) adding = {Text("drag the ", LabelOf(name), aim), supply.place};
    }
    // A dough has no dish name whatever lies on it, so FindBase still finds it when all its
    // toppings are there.
    if (isComplete) return {"drag the pizza into an oven", base};
    if (!base && !isPizza) {
        // A pizza needs no stack, since its dough comes through FindSupply like an ingredient. In
        // the other kitchens the stack of that name must exist.
        const auto isIt = [isRamen](const Ref<StackSlot>& p_stack) { return p_stack->object().name == (isRamen ? "Bowls" : "Plates"); };
        return {isRamen ? "drag a bowl onto the counter" : "drag a plate onto the counter", *std::ranges::find_if(kitchen.stacks, isIt)};
    }
    // Without a base there is nothing to drag onto, so even a ready ingredient has to wait.
    return base && adding.place ? adding : "wait a moment for the rest";
}

Ref<MixedItem> CookingGuide::FindBase(const MenuIngredientsVO& p_dish) const {
    return FindFood<MixedItem>([&](const MixedItem& p_item) {
        // Compares two truths, so a bowl is refused for a dish without noodles just as a plate is
        // for one with them.
        const bool isFitting = Needs(p_dish, "Noodles") == bool(dynamic_cast<const RamenBowlItem*>(&p_item));
        const auto isNeeded = [&p_dish](const std::string& p_name) { return Needs(p_dish, p_name); };
        // One foreign ingredient rules a base out, while an empty one passes all_of. A base that
        // already has a dish name is finished and must not be offered again.
        return isFitting && p_item.dishName().empty() && std::ranges::all_of(p_item.ingredientsOn, isNeeded);
    });
}

std::string CookingGuide::LabelOf(const std::string& p_ingredient) const {
    const Ref<IngredientsSlot> crate = kitchen.FindIngredientSlot(p_ingredient);
    // The crate's object must have a Label among its children. What has no crate is made in the
    // kitchen and gets its word below.
    if (crate) return ToLower(crate->object().GetInChildren<Label>()->text);
    return p_ingredient == "RiceCooked" ? "rice" : "noodles";
}

// ---- Ingredients

CookingGuide::Supply CookingGuide::FindSupply(const MenuIngredientsVO& p_dish, const std::string& p_ingredient) const {
    if (p_ingredient == "RiceCooked") return FindRice();
    if (p_ingredient == "Noodles") return FindNoodles();
    if (p_ingredient == "Dough") return FindDough();
    // A dish with a single ingredient is taken for a skewer. The names above are tested first, so
    // they never get here.
    return p_dish.IngredientsData.size() == 1 ? FindSkewer(p_ingredient) : FindChopped(p_ingredient);
}

Ref<KitchenObject> CookingGuide::FindPrepared(const Ref<TraySlot>& p_tray) const {
    if (p_tray->count() > 0) return p_tray;
    // Asks the tray itself which piece belongs to it, so the hint agrees with what the tray
    // accepts.
    return FindFood<KitchenItem>([&p_tray](const KitchenItem& p_piece) { return p_tray->CanTake(p_piece); });
}

CookingGuide::Supply CookingGuide::FindChopped(const std::string& p_ingredient) const {
    const Ref<TraySlot> tray = kitchen.FindTray(p_ingredient);
    const Ref<IngredientsSlot> crate = kitchen.FindIngredientSlot(p_ingredient);
    if (!tray) return {{"", crate}, false};  // an ingredient without a tray needs no knife
    if (const Ref<KitchenObject> prepared = FindPrepared(tray)) return {{"", prepared}};
    const auto isIt = [&](const IngredientsItem& p_piece) {
        return p_piece.place.As<ChoppingBoardSlot>() && p_piece.ingredientsData->IngredientsName == p_ingredient;
    };
    // A raw piece counts only while it lies on a board. The empty Supply then makes FindNext go on
    // to the other ingredients.
    if (FindFood<IngredientsItem>(isIt)) return {};
    return {{Text("drag ", LabelOf(p_ingredient), " to a board"), crate}, false};
}

CookingGuide::Supply CookingGuide::FindSkewer(const std::string& p_ingredient) const {
    const auto isIt = [&](const GrilledItem& p_skewer) { return !p_skewer.isBurned && p_skewer.foodIngredients.front() == p_ingredient; };
    // On the grill it must be waited for; off the grill it is ready for the plate. Burnt skewers
    // are passed over, so a new one is begun.
    if (const Ref<GrilledItem> skewer = FindFood<GrilledItem>(isIt)) return skewer->station ? Supply() : Supply{{"", skewer}};
    Supply chopped = FindChopped(p_ingredient);
    // A chopped piece would count as ready for the plate, but here it must be grilled first, so it
    // gets a text. The other results of FindChopped pass unchanged.
    if (chopped.text.empty() && chopped.place) chopped.text = Text("drag the ", LabelOf(p_ingredient), " onto a grill");
    return chopped;
}

// Whether another cook is rolling it at this moment.
static bool IsInOtherHands(const ReceipeController& p_kitchen, const KitchenItem& p_food) {
    const Ref<WorkSlot> slot = p_food.place.As<WorkSlot>();
    // Food outside a work slot gives false, and so does food that this player is rolling, so the
    // hint to keep pressing stays.
    return slot && slot->isWorking && !p_kitchen.IsMe(p_food.CurrentUsername);
}

CookingGuide::Supply CookingGuide::FindRice() const {
    // Points at the slot on which the rice lies, or at the rice itself if it lies on none.
    const auto placeOf = [](const Ref<RiceItem>& p_rice) { return p_rice->place ? p_rice->place : Ref<KitchenObject>(p_rice); };
    if (const Ref<RiceItem> rolled = FindFood<RiceItem>([](const RiceItem& p_rice) { return !p_rice.mixName().empty(); }))
        return {{"", placeOf(rolled)}};
    const Ref<RiceItem> rice = FindFood<RiceItem>([](const RiceItem& p_rice) { return !p_rice.isBurned; });
    if (!rice) {
        const auto isIt = [](const Ref<IngredientsItem2>& p_box) { return p_box->ingredient() == "Rice"; };
        return {{"tap the rice box", *std::ranges::find_if(kitchen.boxes, isIt)}, false};
    }
    // Rice on a station is cooking, and rice that another cook rolls is taken care of, so both
    // mean waiting.
    if (rice->station || IsInOtherHands(kitchen, *rice)) return {};
    if (rice->place.As<AssemblyMatSlot>()) return {{"press and hold the rice to roll it", rice->place}};
    return {{"drag the rice onto a bamboo mat", placeOf(rice)}};
}

CookingGuide::Supply CookingGuide::FindNoodles() const {
    // Burnt noodles are ignored, which leads back to mixing a new portion.
    const Ref<NoodleItem> noodles = FindFood<NoodleItem>([](const NoodleItem& p_noodles) { return !p_noodles.isBurned; });
    if (!noodles) return FindMixing();
    if (noodles->station) return {};
    return {{noodles->isCooked ? "" : "drag the noodles into the blue pot", noodles}};
}

CookingGuide::Supply CookingGuide::FindDough() const {
    // A rolled dough is left out: it carries "Dough" itself, so if it fitted this dish, FindNext
    // would not ask for one.
    const Ref<DoughItem> dough = FindFood<DoughItem>([](const DoughItem& p_dough) { return !p_dough.isReadyToCook; });
    if (dough && IsInOtherHands(kitchen, *dough)) return {};
    return dough ? Supply{{"press and hold the dough to roll it out", dough->place}} : FindMixing();
}

CookingGuide::Supply CookingGuide::FindMixing() const {
    const auto canPour = [this](const Ref<IngredientsItem2>& p_box) { return kitchen.mixer->CanPour(p_box->ingredient() + "Box"); };
    const auto box = std::ranges::find_if(kitchen.boxes, canPour);
    // If no box can pour, there is nothing to tap and the Supply stays empty, which counts as
    // begun.
    if (box == kitchen.boxes.end()) return {};
    // Mixing counts as begun as soon as one ingredient is in the mixer.
    return {{"tap water, flour and salt", *box}, kitchen.mixer->ingredientsOn != MixerControl::Flags{}};
}

}  // namespace game::restaurant
