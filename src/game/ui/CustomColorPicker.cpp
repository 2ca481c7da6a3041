/*
 * Turns a touch on a wheel or strip into a color by reading the pixel under it. A press stores the
 * finger, OnFrame samples the texture while that finger is found, and a release forgets it. Each
 * sample goes through SetColor, which updates the value, the widgets and the listeners. SetColor
 * also works backwards for a strip: with no finger on it, the indicator moves to the pixel that is
 * most like the color.
 */
#include "game/ui/CustomColorPicker.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(CustomColorPicker)
REGISTER(AvatarCreatorColorSlider)

// Returns the color at a position of the rainbow, from 0 to 1, mixed with white.
static Color FromRainbow(float p_place, float p_strength) {
    const auto part = [&](float p_offset) {
        // The distance runs from 3 at a channel's peak down to 0 on the opposite side. From 2 up
        // the channel is full, up to 1 it is at its lowest, and it is linear between. Place 0 with
        // strength 1 gives 1, 0, 0, which is red; strength 0.5 gives 1, 0.5, 0.5.
        const float distance = std::abs(std::fmod(p_place + p_offset, 1.f) * 6 - 3);
        return 1 - p_strength * (1 - std::clamp(distance - 1, 0.f, 1.f));
    };
    return {part(0), part(2 / 3.f), part(1 / 3.f)};
}

static Image MakeWheel() {
    constexpr int SIZE = 512;
    Image image(SIZE, SIZE);
    for (int y = 0; y < SIZE; ++y)
        for (int x = 0; x < SIZE; ++x) {
            const Vector2 offset{(static_cast<float>(x) + 0.5f) / SIZE * 2 - 1, (static_cast<float>(y) + 0.5f) / SIZE * 2 - 1};
            // The angle becomes a place from -0.5 to 0.5. Adding 1 keeps it positive, since fmod
            // keeps the sign of its argument: a quarter turn backwards is -0.25, and then 0.75
            // after fmod. The corners outside the circle get the full strength of the rim.
            image.Set(x, y, FromRainbow(std::atan2(offset.y, offset.x) / (2 * std::numbers::pi_v<float>)+1, std::min(1.f, offset.length())));
        }
    return image;
}

// The list must not be empty. With three colors, place 0.75 becomes 1.5, halfway between the
// second and the third. The limit on the second index matters for a list of one color, which has
// no next one.
static Color FromList(const std::vector<Color>& p_colors, float p_place) {
    const float place = p_place * static_cast<float>(p_colors.size() - 1);
    const auto first = static_cast<std::size_t>(place);
    return Lerp(p_colors[first], p_colors[std::min(first + 1, p_colors.size() - 1)], place - static_cast<float>(first));
}

static Image MakeStrip(const std::vector<Color>& p_colors) {
    constexpr int SIZE = 360;
    Image image(SIZE, 1);
    for (int x = 0; x < SIZE; ++x) {
        const float place = static_cast<float>(x) / SIZE;
        image.Set(x, 0, p_colors.empty() ? FromRainbow(place, 1) : FromList(p_colors, place));
    }
    return image;
}

void CustomColorPicker::Init() {
    // OnStart calls this too, so a picker that its owner has already set up is left alone. The
    // flag is set before SetColor runs below, which needs it to place the indicator.
    if (std::exchange(isInitted, true)) return;
    if (!uiColorTexture->texture)
        uiColorTexture->texture = std::make_shared<Texture>(areaType == ColorPickerAreaType::WHEEL ? MakeWheel() : MakeStrip(colors));
    ShowIndicator(false);
    // The initial color is not a choice of the player, so the listeners are not told.
    SetColor(value, false);
}

// Returns the position on a strip, relative to its center, whose color is most similar.
static float FindPlace(const Color& p_color, const Picture& p_strip) {
    const Texture& picture = *p_strip.texture;
    const auto difference = [&](int p_x) {
        const Color color = picture.At(p_x, picture.height() / 2);
        return Vector3{color.r - p_color.r, color.g - p_color.g, color.b - p_color.b}.squaredLength();
    };
    // Alpha is not compared, and of equally similar pixels the leftmost wins.
    int best = 0;
    for (int x = 1; x < picture.width(); ++x)
        if (difference(x) < difference(best)) best = x;
    // This reverses the mapping in GetHorizontalColorAtMousePos. On a strip 200 wide with 360
    // pixels, pixel 0 gives -100 and pixel 359 gives 100.
    return (static_cast<float>(best) / static_cast<float>(picture.width() - 1) - 0.5f) * p_strip.size.x;
}

void CustomColorPicker::SetColor(const Color& p_color, bool p_throwChangeEvent) {
    value = p_color;
    // While a finger is down, the indicator follows the finger; the search could make it jump to
    // another pixel of a similar color. Before Init there may be no texture to search.
    if (isInitted && indicator && areaType == ColorPickerAreaType::HORIZONTAL && finger == Touches::NOBODY)
        indicator->SetLocalPosition({uiColorTexture->object().localPosition().x + FindPlace(p_color, *uiColorTexture), 0, 0});
    if (spriteColor) spriteColor->color = {p_color.r, p_color.g, p_color.b};  // a color that was never chosen is transparent
    if (isChangeIndicatorColor && indicator) indicator->Get<Widget>()->color = p_color;
    if (p_throwChangeEvent) EventOnChangeColor(p_color);
}

void CustomColorPicker::OnPressColorTexture() {
    // Kept until the release, which must be ignored together with its press, or it would hide the
    // picker and call EventOnRelease.
    isIgnored = Touches::isDoubleTap();
    if (isIgnored) return;
    finger = Touches::current();
    ShowIndicator(true);
}

void CustomColorPicker::OnReleaseColorTexture() {
    if (isIgnored) return;
    finger = Touches::NOBODY;
    ShowIndicator(false);
    if (isHideAfterReleaseMouse) Hide();
    EventOnRelease();
}

void CustomColorPicker::OnFrame() {
    // EventOnChangeColor is called in each of these frames, even if the finger rests.
    if (Input::FindTouch(finger)) GetSetColorAtMousePos();
}

Color CustomColorPicker::GetColorAtMousePos() {
    const TouchPoint* touch = Input::FindTouch(finger);
    const Vector2 point = Touches::ToPlane(object(), touch ? touch->position : Input::mousePosition());
    return areaType == ColorPickerAreaType::WHEEL ? GetWheelColorAtMousePos(point) : GetHorizontalColorAtMousePos(point);
}

void CustomColorPicker::ShowIndicator(bool p_show) {
    if (isAutoHideIndicator && indicator) indicator->SetActive(p_show);
}

// Returns the color of the wheel at a point, or for a point outside the nearest color on its rim.
Color CustomColorPicker::GetWheelColorAtMousePos(const Vector2& p_point) {
    const float radius = uiColorTexture->size.x / 2;
    // Shortens the offset but keeps its direction: with a radius of 100 and a border of 3, a
    // finger at 200, 0 counts as 97, 0. This takes the wheel to be centered on the picker and as
    // high as it is wide.
    const Vector2 point = p_point.normalized() * std::min(p_point.length(), radius - border);
    if (indicator) indicator->SetLocalPosition({point.x, point.y, 0});
    const Texture& picture = *uiColorTexture->texture;
    // Maps the range from -radius to radius to the pixels: 97 of 100 on 512 pixels is 504.32, so
    // pixel 504. A positive border keeps the result below p_pixels.
    const auto pixel = [radius](float p_place, int p_pixels) { return Truncate((p_place + radius) / (2 * radius) * static_cast<float>(p_pixels)); };
    return picture.At(pixel(point.x, picture.width()), pixel(point.y, picture.height()));
}

Color CustomColorPicker::GetHorizontalColorAtMousePos(const Vector2& p_point) {
    // A strip 200 wide at x 50 reaches from -50 to 150. A finger at 180 is held at 150, which is
    // part 1 and reads the last pixel.
    const float left = uiColorTexture->object().localPosition().x - uiColorTexture->size.x / 2;
    const float x = std::clamp(p_point.x, left, left + uiColorTexture->size.x);
    if (indicator) indicator->SetLocalPosition({x, indicator->localPosition().y, indicator->localPosition().z});
    const Texture& picture = *uiColorTexture->texture;
    const float part = (x - left) / uiColorTexture->size.x;
    return picture.At(static_cast<int>(Round(part * static_cast<float>(picture.width() - 1))), picture.height() / 2);
}

void AvatarCreatorColorSlider::OnReleaseColorTexture() {
    // A release that the base class ignores makes no sound either.
    if (!isIgnored) Audio::Play("dari_avatarmanage_slider");
    Parent::OnReleaseColorTexture();
}

}  // namespace game
