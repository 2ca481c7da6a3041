#pragma once

#include "engine/animation/ClipPlayer.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class IngredientsVO;

// Gives one ingredient, as much as is wanted. The ids of its pieces begin with the name of its object.
class IngredientsSlot : public KitchenObject {
    EXPOSE(IngredientsSlot, KitchenObject, ingredientsData)
public:
    static constexpr float REACH = 3;

    Shared<IngredientsVO> ingredientsData;

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;
};

// A stack of pizza boxes, bowls or plates, which never ends.
class StackSlot : public KitchenObject {
    EXPOSE(StackSlot, KitchenObject, item, sound)
public:
    static constexpr float REACH = 4;

    TemplatePath item;
    std::string sound = "cooking_grabplate";  // when somebody takes one

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;
};

// A box of water, flour, salt or rice. It pours into the mixer, or into the rice pot.
class IngredientsItem2 : public KitchenObject {
    EXPOSE(IngredientsItem2, KitchenObject, ingredient, anim, PourOut, StopAnim)
public:
    static constexpr float REACH = 2.5f;

    std::string ingredient;  // "Water", "Flour", "Salt" or "Rice"
    Ref<ClipPlayer> anim;    // has a clip "Pour", which calls PourOut and StopAnim

    bool isActive = false;        // it pours
    std::string CurrentUsername;  // for whom

    void PlayAnim(const std::string& p_userName);
    void PourOut();
    void StopAnim() { isActive = false; }

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;

private:
    bool CanPour() const;
};

}  // namespace game::restaurant
