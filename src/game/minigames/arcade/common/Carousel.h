#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Touches.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade {

// Something to choose for a game, such as a ship. What is not free has to be bought first, with the game's own coins.
class CarouselItem : public Component {
    EXPOSE(CarouselItem, Component, itemName, storedKey, price, isFree)
public:
    std::string itemName;
    std::string storedKey;  // of the setting that is 1 once it has been bought; none: its name in capitals
    int price = 0;
    bool isFree = false;

    bool IsUnlocked() const;
    bool Unlock(CoinManager& p_coins);  // false without enough coins; what is there already costs nothing

private:
    std::string key() const { return storedKey.empty() ? ToUpper(itemName) : storedKey; }
};

// Shows such things side by side or on a ring. The player swipes or steps through them, buys one, and chooses one.
class Carousel : public Component {
    EXPOSE(Carousel, Component, style, container, templates, coins, choiceKey, stage, lblName, lblCoins, lblPrice, selectButton, unlockButton,
           lockButton, unlockEffect, spacing, forward, minScale, maxScale, heading, rotateSpeed, Step, OnUIClickSelect, OnUIClickUnlock)
public:
    enum class Style { LINE, CIRCLE };
    Signal<int> EventSelect;  // carries the index of the chosen item

    Style style = Style::LINE;
    Ref<SceneObject> container;  // of the copies, with its origin where the front one stands
    std::vector<Ref<CarouselItem>> templates;
    Ref<CoinManager> coins;
    std::string choiceKey;  // of the stored choice
    Ref<TouchArea> stage;   // to swipe on
    Ref<Label> lblName, lblCoins, lblPrice;
    Ref<SceneObject> selectButton, unlockButton, lockButton;  // one of them is seen; the last says that there are not enough coins
    Ref<SceneObject> unlockEffect;                            // optional: switched on when something has been bought
    float spacing = 3;                                        // from one to the next
    float forward = 2;                                        // by which the front one is nearer
    float minScale = 1, maxScale = 1.5f;                      // of the others and of the front one
    float heading = 0;                                        // of those that do not turn, in degrees
    float rotateSpeed = 30;                                   // of the front one, in degrees a second

    int SelectedIndex() const { return choice().GetIndex(templates.size()); }
    Ref<CarouselItem> Selected() const;  // its template

    int front() const;  // the number of the front one
    void Step(int p_by);
    void StartRotateCurrentCharacter();  // the front one turns by itself; it does so whenever another one has come
    void StopRotateCurrentCharacter(bool p_resetRotation);
    void OnUIClickSelect();
    void OnUIClickUnlock();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

protected:
    StoredNumber choice() const { return {.key = choiceKey}; }
    bool isFrontUnlocked() const { return items[static_cast<std::size_t>(front())]->IsUnlocked(); }
    virtual void ShowFront();

private:
    int Wrap(int p_index) const;
    void SnapTo(float p_goal);
    void Drag(const Vector2& p_delta);
    void Place(SceneObject& p_item, float p_offset) const;

    std::vector<Ref<CarouselItem>> items;  // the copies
    float scroll = 0, goal = 0;            // the number that is in front, and will be
    float turn = 0;                        // of the front one, in degrees
    bool isRotating = true, isResetting = false;
    int shown = -1;  // of which the buttons are
};

}  // namespace game::arcade
