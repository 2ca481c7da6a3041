/*
 * Shows a row or ring of items that the player can swipe through, buy and select. Copies of the
 * templates are placed around scroll, a position counted in items, which moves towards goal. Drags
 * and ChangeItem set these two, and OnFrame then moves, turns and scales the copies and refreshes
 * the labels when another item comes to the front. Purchases and the choice go to the stored
 * settings.
 */
#include "game/minigames/arcade/common/Carousel.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(CarouselItem)
REGISTER(Carousel)

// ---- The items

bool CarouselItem::IsUnlocked() const { return isFree || owned().Get() == 1; }

// An item already unlocked costs nothing again, and one is marked as owned only after the coins
// are spent.
bool CarouselItem::Unlock(CoinManager& p_coins) {
    if (IsUnlocked()) return true;
    if (!p_coins.Spend(price)) return false;
    owned().Set(1);
    StoredSettings::SaveInBackground();  // also saves the coins, which have changed with it
    return true;
}

// ---- The carousel

void Carousel::OnCreate() {
    // Copies keep the order of the templates, so one index serves templates, copies and turns.
    for (const Ref<CarouselItem>& original : templates) {
        SceneObject& copy = original->object().Instantiate(*container);
        copy.SetActive(true);
        copy.SetLayer(container->layer, SceneObject::Below::ALL);
        listCharacter.push_back(copy.Get<CarouselItem>());
    }
    turns.resize(listCharacter.size());
    ReturnToChoice();
    stage->EventDrag.Add(Call<&Carousel::Drag>(this));
    stage->EventDragEnd.Add(Call<&Carousel::EndDrag>(this));
}

void Carousel::OnEnable() {
    scroll = goal = std::round(goal);  // a drag may have been broken off
    // No item has this index, so the next frame refreshes the labels.
    shown = -1;
    StartRotateCurrentCharacter();
}

Ref<CarouselItem> Carousel::Selected() const {
    if (templates.empty()) return nullptr;
    return templates[static_cast<std::size_t>(SelectedIndex())];
}

int Carousel::front() const { return Wrap(static_cast<int>(std::lround(scroll))); }

int Carousel::Wrap(int p_index) const {
    const int count = static_cast<int>(listCharacter.size());
    // With 5 items, -1 becomes 4 on a circle but 0 on a line. The list must not be empty.
    return scrollerStyle == ScrollerStyle::Circle ? (p_index % count + count) % count : std::clamp(p_index, 0, count - 1);
}

void Carousel::ChangeItem(int p_by) {
    // Counts from the goal, not from scroll, so quick presses add up. On a circle the goal may
    // leave the range: from 4 to 5 of 5 items is one step on, not a run back to 0.
    const float next = std::round(goal) + static_cast<float>(p_by);
    SnapAndRotate(scrollerStyle == ScrollerStyle::Circle ? next : static_cast<float>(Wrap(static_cast<int>(next))));
}

void Carousel::SnapAndRotate(float p_goal) {
    goal = p_goal;
    // The speed fits the distance, so each snap takes snapTime: 2 items in 0.25 seconds need 8
    // items a second.
    snapSpeed = std::abs(goal - scroll) / snapTime;
    isSnapping = true;
    StopRotateCurrentCharacter(true);
    Audio::Play("tick");
}

void Carousel::Drag(const Vector2& p_delta) {
    constexpr float UNITS_PER_ITEM = 320, THRESHOLD_X = 5;
    swipe += p_delta;
    // Small movements add up until they count as a swipe. While the vertical total is over its
    // limit, the carousel stays put.
    if (std::abs(swipe.x) < THRESHOLD_X || (swipeThresholdY > 0 && std::abs(swipe.y) > swipeThresholdY)) return;
    hasSwiped = true;
    // The used part of the swipe is cleared. A drag of 160 units to the left moves on by half an
    // item.
    scroll -= std::exchange(swipe, {}).x / UNITS_PER_ITEM;
    if (scrollerStyle == ScrollerStyle::Line) scroll = std::clamp(scroll, 0.f, static_cast<float>(listCharacter.size() - 1));
    // Without this, OnFrame would pull the items back to the old goal.
    goal = scroll;
    isSnapping = false;
    StopRotateCurrentCharacter(true);
}

void Carousel::EndDrag() {
    swipe = {};
    // A mere tap has not swiped, so it causes neither a snap nor its sound.
    if (std::exchange(hasSwiped, false)) SnapAndRotate(std::round(scroll));
}

void Carousel::OnFrame() {
    if (listCharacter.empty()) return;
    // Real time keeps the carousel moving whatever the clock's scale. The exact comparison below
    // relies on MoveTowards ending on the goal itself.
    scroll = MoveTowards(scroll, goal, snapSpeed * Clock::realDelta());
    if (isSnapping && scroll == goal) {
        isSnapping = false;
        StartRotateCurrentCharacter();
    }
    TurnItems();
    const auto count = static_cast<float>(listCharacter.size());
    for (std::size_t i = 0; i < listCharacter.size(); ++i) {
        float offset = static_cast<float>(i) - scroll;
        // Takes the shorter way round: with 5 items and scroll at 4, item 0 has offset -4, which
        // becomes 1, just right of the front.
        if (scrollerStyle == ScrollerStyle::Circle) offset -= count * std::round(offset / count);
        MoveAndScale(listCharacter[i]->object(), offset, turns[i]);
    }
    if (shown != front()) ShowFront();
}

void Carousel::TurnItems() {
    constexpr float RESET_SPEED = 180;  // degrees a second
    for (std::size_t i = 0; i < turns.size(); ++i) {
        const bool isFront = static_cast<int>(i) == front();
        if (isTurningTogether || (isFront && isCurrentCharacterRotating)) turns[i] = std::fmod(turns[i] + rotateSpeed * Clock::realDelta(), 360.f);
        else if (!isFront || isResetting) turns[i] = MoveTowards(turns[i], 0, RESET_SPEED * Clock::realDelta());
    }
}

void Carousel::StartRotateCurrentCharacter() { isCurrentCharacterRotating = true; }

void Carousel::StopRotateCurrentCharacter(bool p_resetRotation) {
    isCurrentCharacterRotating = false;
    isResetting = p_resetRotation;
}

void Carousel::MoveAndScale(SceneObject& p_item, float p_offset, float p_turn) const {
    constexpr float IN_SIGHT = 1.3f;
    p_item.SetActive(std::abs(p_offset) < IN_SIGHT);
    // Is 1 at the front, 0.5 at a quarter of an item away and 0 from half an item on, so just the
    // front item grows and steps forward.
    const float near = std::max(0.f, 1 - 2 * std::abs(p_offset));
    Vector3 place{p_offset * characterSpace, 0, -moveForwardAmount * near};
    if (scrollerStyle == ScrollerStyle::Circle) {
        const float angle = p_offset * 2 * std::numbers::pi_v<float> / static_cast<float>(listCharacter.size());
        // The circumference is characterSpace times the count, so neighbours are that far apart
        // along the arc: 6 items at 2 units give a radius of about 1.91.
        const float radius = characterSpace * static_cast<float>(listCharacter.size()) / (2 * std::numbers::pi_v<float>);
        place = {std::sin(angle) * radius, 0, (1 - std::cos(angle)) * radius - moveForwardAmount * near};
    }
    p_item.SetLocalPlace(place, Quaternion::About(Vector3::UP, heading + p_turn), Vector3::ONE * Lerp(minScale, maxScale, near));
}

void Carousel::ShowFront() {
    shown = front();
    const CarouselItem& item = *listCharacter[static_cast<std::size_t>(shown)];
    const bool isUnlocked = isFrontUnlocked(), isAffordable = coins->Coins() >= item.price;
    lblName->text = item.itemName;
    totalCoins->text = ToText(coins->Coins());
    priceText->text = ToText(item.price);
    priceText->object().parent()->SetActive(!item.isFree);
    // Exactly one of the three buttons shows: at a price of 100, a locked item offers unlocking
    // with 100 coins and the lock with 80.
    selectButon->SetActive(isUnlocked);
    unlockButton->SetActive(!isUnlocked && isAffordable);
    lockButton->SetActive(!isUnlocked && !isAffordable);
    for (const Ref<CarouselItem>& each : listCharacter)
        for (const Ref<MeshRenderer>& part : each->object().GetAllInChildren<MeshRenderer>())
            part->OwnMaterial().color = each->IsUnlocked() ? Color() : lockColor;
}

void Carousel::OnUIClickSelect() {
    Audio::Play(clickSound);
    // The choice is stored as an index, so reordering the templates changes which item a saved
    // choice means.
    choice().Set(front());
    StoredSettings::SaveInBackground();
    EventSelect(front());
}

void Carousel::OnUIClickUnlock() {
    Audio::Play(clickSound);
    if (!listCharacter[static_cast<std::size_t>(front())]->Unlock(*coins)) return;
    Audio::Play("unlock");
    if (unlockEffect) {
        // Switching it off and on restarts an effect that is still active from an earlier
        // purchase.
        unlockEffect->SetActive(false);
        unlockEffect->SetActive(true);
    }
    // The front index has not changed, so OnFrame would not refresh the buttons, coins and
    // colours.
    ShowFront();
}

}  // namespace game::arcade
