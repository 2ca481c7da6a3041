/*
 * Turns touches and values into the looks and states of interface controls. The button and the
 * press effect ask the touch area on their object for its state in each frame and ease towards the
 * matching look. The slider is driven by events instead: it subscribes to its touch area on
 * creation, and presses and drags run through Set, which stores the value and notifies listeners.
 * Thumbs and bars are placed from the stored value during the frame, so a value set by code shows
 * up in the same way.
 */
#include "engine/ui/Controls.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(Button)
REGISTER(PressScale)
REGISTER(Toggle)
REGISTER(Slider)
REGISTER(ProgressBar)

// ---- Button

void Button::OnChange() {
    // The two are equal just when the look contradicts the component's state, so other changes do
    // not restart anything.
    if (isLookDisabled == enabled) ShowState(enabled, false);
    const Ref<Sprite> sprite = object().Get<Sprite>();
    if (!sprite) return;
    if (!normalSprite->empty()) sprite->spriteName = normalSprite;
    if (const Color wanted = defaultColor; wanted != Color()) sprite->color = wanted;
}

// Calls OnFrame directly, so that the new look also arrives when the component is disabled.
void Button::ShowState(bool p_normal, bool p_immediately) {
    isLookDisabled = !p_normal;
    isAtOnce |= p_immediately || !enabled;  // a disabled component could not animate the change
    OnFrame();
}

void Button::ShowPressed(bool p_pressed, bool p_immediately) {
    isLookPressed = p_pressed;
    isAtOnce |= p_immediately;
    OnFrame();
}

// The order decides: disabled beats pressed, and pressed beats hovered. The alpha is the strength
// of the tint.
Color Button::FindShade() const {
    const Ref<TouchArea> area = object().Get<TouchArea>();
    if (isLookDisabled) return {0.84f, 0.87f, 0.92f, 0.85f};
    if (isLookPressed || (area && area->isPressed())) return {0.05f, 0.1f, 0.3f, 0.14f};
    if (area && area->isHovered()) return {1, 1, 1, 0.18f};
    return {0, 0, 0, 0};
}

void Button::OnFrame() {
    const Ref<Widget> widget = object().Get<Widget>();
    if (!widget) return;
    // The exponential makes the speed independent of the frame rate: at 1/60 s, about 39% of the
    // remaining way is covered. Reading the flag also clears it.
    const float part = std::exchange(isAtOnce, false) ? 1 : 1 - std::exp(-30 * Clock::realDelta());
    const Color shade = FindShade();
    // An invisible shade takes the new hue first, so that it fades in without a trace of the old
    // one. Fading out keeps the hue and lowers the alpha alone.
    if (widget->shade.a < 0.01f) widget->shade = {shade.r, shade.g, shade.b, 0};
    widget->shade = Lerp(widget->shade, shade.a == 0 ? Color{widget->shade.r, widget->shade.g, widget->shade.b, 0} : shade, part);
    widget->alphaBelow = Lerp(widget->alphaBelow, isLookDisabled ? 0.6f : 1, part);
    if (label) label->shade = {0.15f, 0.2f, 0.36f, isLookDisabled ? 1.f : 0.f};
}

// An underdamped spring. At rest it does not write the scale, so that others can change it.
void PressScale::OnFrame() {
    const Ref<TouchArea> area = object().Get<TouchArea>();
    const bool isPressed = area && area->isPressed();
    if (!isPressed && scale == 1) return;
    // Long frames are cut to 0.04 s, because a large step would make the spring overshoot ever
    // further.
    const float time = std::min(Clock::realDelta(), 0.04f);
    if (isPressed) {
        scale = MoveTowards(scale, pressedScale, 1.5f * time);
        speed = 0;
    } else {
        speed += ((1 - scale) * 500 - speed * 24) * time;
        scale += speed * time;
        // Both conditions are needed, since a swinging spring also passes 1 at full speed.
        if (std::abs(scale - 1) < 1e-3f && std::abs(speed) < 0.02f) scale = 1;
    }
    object().SetLocalScale(restScale * scale);
}

// ---- Toggle

void Toggle::OnStart() {
    // Setting the present state still updates the mark and switches off others in the group.
    Set(isSet, false);
    PlaceThumb(true);
}

void Toggle::Set(bool p_isSet, bool p_notify) {
    const bool isOther = std::exchange(isSet, p_isSet) != p_isSet;
    if (mark) mark->SetActive(isSet);
    // The state is stored before this loop. The others are set to off, so their calls do not
    // search the group again, and they notify before this toggle does.
    if (isSet && group != 0)
        for (const Ref<Toggle>& other : SceneObject::FindAll<Toggle>())
            if (other->group == group && other.Get() != this && other->isSet) other->Set(false, p_notify);
    if (!isOther || !p_notify) return;
    change(object(), isSet);
    EventChange(isSet);
}

void Toggle::PlaceThumb(bool p_immediately) {
    const Ref<Widget> track = object().Get<Widget>();
    if (!thumb || !track) return;
    // A track of 60 by 30 puts the thumb at 15 or -15. The snap below 0.3 ends the otherwise
    // endless approach.
    const float distance = (track->size.x - track->size.y) / 2, wanted = isSet ? distance : -distance;
    const Vector3& at = thumb->localPosition();
    if (at.x == wanted) return;
    const float next = Lerp(at.x, wanted, 1 - std::exp(-22 * Clock::realDelta()));
    thumb->SetLocalPosition({p_immediately || std::abs(next - wanted) < 0.3f ? wanted : next, at.y, at.z});
}

// ---- Slider

void Slider::OnCreate() {
    const Ref<TouchArea> area = object().Get<TouchArea>();
    if (!area) return;
    area->EventPress.Add(Call<&Slider::OnPress>(this));
    area->EventDrag.Add(Call<&Slider::FollowFinger>(this));
    area->EventRelease.Add(Call<&Slider::NotifyRelease>(this));
}

void Slider::Set(float p_value, bool p_notify) {
    // With 4 steps, 0.6 becomes 2.4, then 2, and is stored as 0.5. Dragging within one step
    // therefore notifies nobody.
    const float kept = std::clamp(p_value, 0.f, 1.f),
                stepped = steps > 0 ? Round(kept * static_cast<float>(steps)) / static_cast<float>(steps) : kept;
    if (std::exchange(value, stepped) == stepped || !p_notify) return;
    change(object(), value);
    EventChange(value);
}

// The distance that the center of the thumb travels, from one round end of the track to the other.
static float TrackLengthOf(const Widget& p_track, bool p_isVertical) {
    return p_isVertical ? p_track.size.y - p_track.size.x : p_track.size.x - p_track.size.y;
}

void Slider::OnPress() {
    if (!Touches::isDoubleTap()) FollowFinger();
}

void Slider::FollowFinger() {
    const TouchPoint* touch = Input::FindTouch(Touches::current());
    const Ref<Widget> track = object().Get<Widget>();
    if (!enabled || !touch || !track) return;
    const Vector2 at = Touches::ToPlane(object(), touch->position);
    // Positions count from the middle of the track. On one of 200 by 20 the thumb travels 180, so
    // x = 45 gives 0.75. The minimum of 1 prevents a division by zero on a square track.
    Set((isVertical ? at.y : at.x) / std::max(1.f, TrackLengthOf(*track, isVertical)) + 0.5f);
}

void Slider::NotifyRelease() {
    if (!enabled) return;
    release(object(), value);
    EventRelease();
}

void Slider::OnLateFrame() {
    const Ref<Widget> track = object().Get<Widget>();
    const float distance = track ? TrackLengthOf(*track, isVertical) : 0, at = (value - 0.5f) * distance;
    if (thumb) thumb->SetLocalPosition(isVertical ? Vector3{0, at, 0} : Vector3{at, 0, 0});
    // The bar ends at the center of the thumb, which stays half a track height away from the ends:
    // with 200 by 20 and 0.75, the fill is (45 + 90 + 10) / 200 = 0.725.
    if (bar && !isVertical && track) bar->fill = track->size.x > 0 ? (at + distance / 2 + track->size.y / 2) / track->size.x : value;
    else if (bar) bar->fill = value;
}

void ProgressBar::OnLateFrame() {
    if (bar) bar->fill = std::clamp(value, 0.f, 1.f);
}

}  // namespace engine
