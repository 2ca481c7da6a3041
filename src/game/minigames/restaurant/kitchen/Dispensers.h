#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/resources/Templates.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class IngredientsVO;

// Gives an endless supply of one ingredient. The ids of the pieces begin with the name of its object.
class IngredientsSlot : public KitchenObject {
    EXPOSE(IngredientsSlot, KitchenObject, ingredientsData)
public:
    static constexpr float REACH = 3;

    Shared<IngredientsVO> ingredientsData;

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;
};

// An endless stack of pizza boxes, bowls or plates, whose ids begin with the name of its object.
class StackSlot : public KitchenObject {
    EXPOSE(StackSlot, KitchenObject, item, sound)
public:
    static constexpr float REACH = 4;

    TemplatePath item;
    std::string sound = "cooking_grabplate";  // played when somebody takes an item

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;
};

// A box of water, flour, salt or rice. It pours into the mixer, or into the rice pot.
class IngredientsItem2 : public KitchenObject {
    EXPOSE(IngredientsItem2, KitchenObject, ingredientsData, anim, PourOut, StopAnim)
public:
    static constexpr float REACH = 2.5f;

    Shared<IngredientsVO> ingredientsData;  // of "Water", "Flour", "Salt" or "Rice"
    Ref<ClipPlayer> anim;                   // its clip calls PourOut and StopAnim

    bool isActive = false;        // whether it is pouring
    std::string CurrentUsername;  // the player for whom it pours
    double pourTime = 0;          // when it began to pour

    const std::string& ingredient() const;
    void PlayAnim(const std::string& p_userName);
    void PourOut();
    void StopAnim() { isActive = false; }

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;

private:
    bool CanPour() const;
};

}  // namespace game::restaurant
