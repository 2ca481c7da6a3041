#include "game/minigames/arcade/common/Carousel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(CarouselItem)
REGISTER(Carousel)

// ---- The items

bool CarouselItem::IsUnlocked() const { return isFree || owned().Get() == 1; }

bool CarouselItem::Unlock(CoinManager& p_coins) {
    if (IsUnlocked()) return true;
    if (!p_coins.Spend(price)) return false;
    owned().Set(1);
    StoredSettings::SaveInBackground();  // also saves the coins, which have changed with it
    return true;
}

// ---- The carousel

void Carousel::OnCreate() {
    for (const Ref<CarouselItem>& original : templates) {
        SceneObject& copy = original->object().Instantiate(*container);
        copy.SetActive(true);
        copy.SetLayer(container->layer, SceneObject::Below::ALL);
        items.push_back(copy.Get<CarouselItem>());
    }
    turns.resize(items.size());
    stage->EventDrag.Add(Call<&Carousel::Drag>(this));
    stage->EventDragEnd.Add({this, [this] { SnapTo(std::round(scroll)); }});
}

void Carousel::OnEnable() {
    scroll = goal = static_cast<float>(SelectedIndex());
    shown = -1;
    StartRotateCurrentCharacter();
}

Ref<CarouselItem> Carousel::Selected() const {
    if (templates.empty()) return nullptr;
    return templates[static_cast<std::size_t>(SelectedIndex())];
}

int Carousel::front() const { return Wrap(static_cast<int>(std::lround(scroll))); }

int Carousel::Wrap(int p_index) const {
    const int count = static_cast<int>(items.size());
    return style == Style::CIRCLE ? (p_index % count + count) % count : std::clamp(p_index, 0, count - 1);
}

void Carousel::Step(int p_by) {
    const float next = std::round(goal) + static_cast<float>(p_by);
    SnapTo(style == Style::CIRCLE ? next : static_cast<float>(Wrap(static_cast<int>(next))));
}

void Carousel::SnapTo(float p_goal) {
    goal = p_goal;
    isSnapping = true;
    StopRotateCurrentCharacter(true);
    Audio::Play("tick");
}

void Carousel::Drag(const Vector2& p_delta) {
    constexpr float UNITS_PER_ITEM = 320;
    scroll -= p_delta.x / UNITS_PER_ITEM;
    if (style == Style::LINE) scroll = std::clamp(scroll, 0.f, static_cast<float>(items.size() - 1));
    goal = scroll;
    isSnapping = false;
    StopRotateCurrentCharacter(true);
}

void Carousel::OnFrame() {
    constexpr float ITEMS_PER_SECOND = 4;
    if (items.empty()) return;
    scroll = MoveTowards(scroll, goal, ITEMS_PER_SECOND * Clock::realDelta());
    if (isSnapping && scroll == goal) {
        isSnapping = false;
        StartRotateCurrentCharacter();
    }
    TurnItems();
    const auto count = static_cast<float>(items.size());
    for (std::size_t i = 0; i < items.size(); ++i) {
        float offset = static_cast<float>(i) - scroll;
        if (style == Style::CIRCLE) offset -= count * std::round(offset / count);
        Place(items[i]->object(), offset, turns[i]);
    }
    if (shown != front()) ShowFront();
}

void Carousel::TurnItems() {
    constexpr float RESET_SPEED = 180;  // degrees a second
    for (std::size_t i = 0; i < turns.size(); ++i) {
        const bool isFront = static_cast<int>(i) == front();
        if (isTurningTogether || (isFront && isRotating)) turns[i] = std::fmod(turns[i] + rotateSpeed * Clock::realDelta(), 360.f);
        else if (!isFront || isResetting) turns[i] = MoveTowards(turns[i], 0, RESET_SPEED * Clock::realDelta());
    }
}

void Carousel::StartRotateCurrentCharacter() { isRotating = true; }

void Carousel::StopRotateCurrentCharacter(bool p_resetRotation) {
    isRotating = false;
    isResetting = p_resetRotation;
}

void Carousel::Place(SceneObject& p_item, float p_offset, float p_turn) const {
    constexpr float IN_SIGHT = 1.3f;
    p_item.SetActive(std::abs(p_offset) < IN_SIGHT);
    const float near = std::max(0.f, 1 - 2 * std::abs(p_offset));
    Vector3 place{p_offset * spacing, 0, -forward * near};
    if (style == Style::CIRCLE) {
        const float angle = p_offset * 2 * std::numbers::pi_v<float> / static_cast<float>(items.size());
        const float radius = spacing * static_cast<float>(items.size()) / (2 * std::numbers::pi_v<float>);
        place = {std::sin(angle) * radius, 0, (1 - std::cos(angle)) * radius - forward * near};
    }
    p_item.SetLocalPlace(place, Quaternion::About(Vector3::UP, heading + p_turn), Vector3::ONE * Lerp(minScale, maxScale, near));
}

void Carousel::ShowFront() {
    constexpr Color LOCKED{0.3f, 0.33f, 0.45f};
    shown = front();
    const CarouselItem& item = *items[static_cast<std::size_t>(shown)];
    const bool isUnlocked = isFrontUnlocked(), isAffordable = coins->Coins() >= item.price;
    lblName->text = item.itemName;
    lblCoins->text = ToText(coins->Coins());
    lblPrice->text = isUnlocked ? "" : ToText(item.price);
    lblPrice->object().parent()->SetActive(!isUnlocked);
    selectButton->SetActive(isUnlocked);
    unlockButton->SetActive(!isUnlocked && isAffordable);
    lockButton->SetActive(!isUnlocked && !isAffordable);
    for (const Ref<CarouselItem>& each : items)
        for (const Ref<MeshRenderer>& part : each->object().GetAllInChildren<MeshRenderer>())
            part->OwnMaterial().color = each->IsUnlocked() ? Color() : LOCKED;
}

void Carousel::OnUIClickSelect() {
    Audio::Play(clickSound);
    choice().Set(front());
    StoredSettings::SaveInBackground();
    EventSelect(front());
}

void Carousel::OnUIClickUnlock() {
    Audio::Play(clickSound);
    if (!items[static_cast<std::size_t>(front())]->Unlock(*coins)) return;
    Audio::Play("unlock");
    if (unlockEffect) {
        unlockEffect->SetActive(false);
        unlockEffect->SetActive(true);
    }
    ShowFront();
}

}  // namespace game::arcade
