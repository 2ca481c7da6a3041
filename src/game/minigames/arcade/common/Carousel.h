#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Touches.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade {

// An item to choose for a game, such as a ship. Items that are not free must first be bought with the game's own coins.
class CarouselItem : public Component {
    EXPOSE(CarouselItem, Component, itemName, storedKey, price, isFree)
public:
    std::string itemName;
    std::string storedKey;  // the setting that is 1 once the item has been bought; by default its name in capitals
    int price = 0;
    bool isFree = false;

    bool IsUnlocked() const;
    bool Unlock(CoinManager& p_coins);  // false if there are not enough coins; an unlocked item costs nothing

protected:
    StoredNumber owned() const { return {.key = storedKey.empty() ? ToUpper(itemName) : storedKey, .most = 1}; }
};

// Shows items side by side or on a ring. The player swipes or steps through them, buys them, and chooses one.
class Carousel : public Component {
    EXPOSE(Carousel, Component, scrollerStyle, container, templates, coins, choiceKey, stage, lblName, totalCoins, priceText, selectButon,
           unlockButton, lockButton, unlockEffect, characterSpace, moveForwardAmount, minScale, maxScale, heading, rotateSpeed, snapTime,
           swipeThresholdY, clickSound, ChangeItem, OnUIClickSelect, OnUIClickUnlock)
public:
    enum class ScrollerStyle { Line, Circle };
    Signal<int> EventSelect;  // carries the index of the chosen item

    ScrollerStyle scrollerStyle = ScrollerStyle::Line;
    Ref<SceneObject> container;  // the parent of the copies; the front item is at its origin
    std::vector<Ref<CarouselItem>> templates;
    Ref<CoinManager> coins;
    std::string choiceKey;  // the setting that stores the choice
    Ref<TouchArea> stage;   // the area for swipes
    Ref<Label> lblName, totalCoins, priceText;
    Ref<SceneObject> selectButon, unlockButton, lockButton;  // one of them is shown; lockButton means that there are not enough coins
    Ref<SceneObject> unlockEffect;                           // optional: switched on when an item has been bought
    float characterSpace = 3;                                // the distance between two items
    float moveForwardAmount = 2;                             // the distance by which the front item is nearer
    float minScale = 1, maxScale = 1.5f;                     // of the other items, and of the front one
    float heading = 0;                                       // degrees; of items that do not turn
    float rotateSpeed = 30;                                  // degrees per second; of the front item
    float snapTime = 0.3f;                                   // seconds in which the nearest item comes to the front
    float swipeThresholdY = 0;                               // a drag that goes farther up or down does not scroll; 0: however far
    std::string clickSound;

    int SelectedIndex() const { return choice().GetIndex(templates.size()); }
    Ref<CarouselItem> Selected() const;  // the template of the chosen item

    int front() const;  // the index of the front item
    void ChangeItem(int p_by);
    void StartRotateCurrentCharacter();  // lets the front item turn; also called at the end of each movement
    void StopRotateCurrentCharacter(bool p_resetRotation);
    void OnUIClickSelect();
    void OnUIClickUnlock();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

protected:
    StoredNumber choice() const { return {.key = choiceKey}; }
    bool isFrontUnlocked() const { return listCharacter[static_cast<std::size_t>(front())]->IsUnlocked(); }
    virtual void ShowFront();
    void ReturnToChoice() { scroll = goal = static_cast<float>(SelectedIndex()); }  // otherwise the item that was last in front stays there

    Color lockColor{0, 0, 0};        // of items that must first be bought
    bool isTurningTogether = false;  // all items have the same heading, which goes on from one to the next

private:
    int Wrap(int p_index) const;
    void SnapAndRotate(float p_goal);
    void Drag(const Vector2& p_delta);
    void EndDrag();
    void TurnItems();
    void MoveAndScale(SceneObject& p_item, float p_offset, float p_turn) const;

    std::vector<Ref<CarouselItem>> listCharacter;  // the copies
    std::vector<float> turns;                      // degrees; of each item
    float scroll = 0, goal = 0;                    // the index that is in front now, and the one that it moves to
    float snapSpeed = 0;                           // items per second
    bool isSnapping = false;
    Vector2 swipe;  // the finger's way since the items last followed it
    bool hasSwiped = false;
    bool isCurrentCharacterRotating = true, isResetting = false;
    int shown = -1;  // the index for which the buttons are shown
};

}  // namespace game::arcade
