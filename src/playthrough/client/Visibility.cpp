/*
 * Works out from geometry whether a player could see or touch something, and at which pixel. A
 * widget is projected at its middle and compared with the clip panels, sprites and touch areas
 * there. An object in the world is tried at several points, each with a ray from the main camera,
 * and then the interface is checked too, since it lies in front of the world. Obstacles are
 * reported by throwing a NotYet, so that callers can go on to another candidate or try again in a
 * later frame. DescribeScreen runs the same checks to list what is within reach now.
 */
#include "playthrough/client/Visibility.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/resources/Scenes.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Label.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "playthrough/client/Target.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

// ---- Widgets

bool IsOnInterface(const SceneObject& p_object) {
    // A layer without a camera counts as part of the world.
    const Ref<Camera> camera = Camera::Of(p_object.layer);
    return camera && camera->isInterface;
}

std::string TextOf(const Label& p_label) {
    constexpr char32_t ICON = 0xFFFC, NO_BREAK_SPACE = 0xA0, ISOLATE = 0x2068, END_ISOLATE = 0x2069;
    std::u32string characters = p_label.paragraph().characters;
    // Icons and the marks that isolate the direction of a text are characters here, but a script's
    // author cannot see them. They go before the trimming, so that a space beside a leading icon
    // disappears as well.
    std::erase_if(characters, [](char32_t p_character) { return p_character == ICON || p_character == ISOLATE || p_character == END_ISOLATE; });
    std::ranges::replace(characters, NO_BREAK_SPACE, U' ');
    return Trim(FromCharacters(characters));
}

static Vector2 ProjectToScreen(const Ref<Camera>& p_camera, const Vector3& p_point) {
    Require(bool(p_camera), "no camera shows it");
    const Vector3 view = p_camera->WorldToViewport(p_point);
    // A point behind a perspective camera can still be projected to between 0 and 1, so its depth
    // is tested too. An orthographic camera has no such mirrored points.
    Require((view.z > 0 || p_camera->isOrthographic) && Rectangle{0, 0, 1, 1}.Contains({view.x, view.y}), "it is off the screen");
    return {view.x * static_cast<float>(Screen::width()), view.y * static_cast<float>(Screen::height())};
}

static Vector2 ProjectMiddle(const SceneObject& p_object, const Rectangle& p_place) {
    // A widget that stands in the world, such as a sign, is seen by the main camera and not by one
    // of the interface.
    const Ref<Camera> camera = IsOnInterface(p_object) ? Camera::Of(p_object.layer) : Camera::Main();
    return ProjectToScreen(camera, p_object.ToWorld({p_place.center().x, p_place.center().y, 0}));
}

static bool IsClipped(const Widget& p_widget, const Vector2& p_pixel) {
    // Clip panels can be nested, and the pixel has to be inside the window of each one that clips.
    // The pixel is converted to the plane of the panel in question, because each may be moved or
    // scaled differently.
    for (Ref<ClipPanel> panel = p_widget.clipPanel(); panel; panel = panel->clipPanel())
        if (panel->isClipping() && !panel->window().Contains(Touches::ToPlane(panel->object(), p_pixel))) return true;
    return false;
}

// Returns whether an object is drawn directly onto the screen. Maps, for example, are drawn into a texture.
static bool IsOnScreen(const SceneObject& p_object) { return IsOnInterface(p_object) && !Camera::Of(p_object.layer)->target; }

// Returns whether a sprite hides what is behind it. The shade behind a dialog does, but icons, outlines and shadows do not.
static bool Hides(const Sprite& p_sprite, const Vector2& p_pixel) {
    constexpr float DENSE = 0.35f;
    const float alpha = p_sprite.shownAlpha() * p_sprite.color.a;
    const SpriteLook* look = SpriteLook::Find(p_sprite.spriteName);
    const auto isDense = [&](const SpriteLayer& p_layer) {
        // The opacities multiply: a layer of 0.5 on a sprite shown at 0.6 gives 0.3, which is
        // below the limit and hides nothing.
        return p_layer.icon.empty() && p_layer.softness == 0 && p_layer.color.a * alpha >= DENSE;
    };
    // A sprite without a known look, a partly filled one such as a progress bar, or one scaled to
    // nothing does not count as a cover.
    return look && p_sprite.fill == 1 && p_sprite.object().scale().x != 0 && std::ranges::any_of(look->layers, isDense) &&
           IsOnScreen(p_sprite.object()) && p_sprite.place().Contains(Touches::ToPlane(p_sprite.object(), p_pixel)) && !IsClipped(p_sprite, p_pixel);
}

// Throws a NotYet if the interface covers a pixel. Without a widget, the pixel belongs to the world, which is behind the whole interface.
static void RequireUncovered(const Vector2& p_pixel, Widget* p_widget = nullptr) {
    std::vector<Component*> stack;
    if (p_widget) stack.push_back(p_widget);
    for (Widget* other : Widget::All())
        if (const auto* sprite = dynamic_cast<Sprite*>(other); sprite && other != p_widget && Hides(*sprite, p_pixel)) stack.push_back(other);
    SortFromBottom(stack);
    // Depth decides between cameras, while the stable sort keeps the order from the line above
    // within each camera. Every entry needs a camera for its layer; Hides ensures that for the
    // sprites, and the caller has to ensure it for the widget.
    std::ranges::stable_sort(stack, {}, [](const Component* p_one) { return Camera::Of(p_one->object().layer)->depth; });
    // Whatever ends up on top must be the widget itself. Without a widget, a single sprite in the
    // stack is enough to throw.
    if (!stack.empty() && stack.back() != p_widget) throw NotYet(Target::PathOf(stack.back()->object()) + " lies over it");
}

static Vector2 FindSeenPixelOfWidget(Widget& p_widget) {
    Require(p_widget.shownAlpha() * p_widget.color.a > 0.1f, "it is transparent");
    Require(p_widget.object().scale().x != 0, "it has no size");
    const Vector2 pixel = ProjectMiddle(p_widget.object(), p_widget.place());
    const bool isOnInterface = IsOnInterface(p_widget.object());
    Require(!isOnInterface || !IsClipped(p_widget, pixel), "it is scrolled out of view");
    // A widget in the world is passed as none, because it lies behind the whole interface and has
    // no place in its drawing order.
    RequireUncovered(pixel, isOnInterface ? &p_widget : nullptr);
    return pixel;
}

// Returns a point where the object can be touched. A text is touched through the element that it belongs to, everything else through its own touch
// area.
static Vector2 FindTouchablePixelOfWidget(SceneObject& p_object) {
    const Ref<TouchArea> area = p_object.GetInChildren<TouchArea>();
    const Vector2 pixel = area ? ProjectMiddle(area->object(), area->place()) : FindSeenPixel(p_object);
    const Ref<TouchArea> top = Touches::Find(pixel);
    // This has to come first, since the next lines use the touch area, even to build a message
    // that may not be needed.
    Require(bool(top), "it takes no touches");
    // Without an area of its own, the object accepts whichever one is on top at its pixel, which
    // is how a text is touched through its button.
    Require(!area || top->object().IsBelow(p_object), Target::PathOf(top->object()) + " lies over it");
    Require(top->isEnabled(), "it is disabled");
    Require(!Touches::IsDoubleTap(*top, pixel), "it has just appeared under the finger");
    return pixel;
}

// ---- The world

template <class T, class Filter> static std::vector<Bounds> ListBoundsOf(const SceneObject& p_object, Filter p_filter) {
    std::vector<Bounds> all;
    for (const Ref<T>& part : p_object.GetAllInChildren<T>())
        if (part->isOn() && p_filter(*part)) all.push_back(part->bounds());
    return all;
}

static std::vector<Bounds> ListBounds(const SceneObject& p_object) {
    // Each step is only reached if the ones before found nothing. The last one adds a box without
    // size at the object's position, so the list is never empty, which BoundsOf relies on when it
    // takes the front.
    std::vector<Bounds> all = ListBoundsOf<Collider>(p_object, [](const Collider& p_collider) { return !p_collider.isTrigger; });
    if (all.empty()) all = ListBoundsOf<Collider>(p_object, [](const Collider&) { return true; });
    if (all.empty()) all = ListBoundsOf<Renderer>(p_object, [](const Renderer&) { return true; });
    if (all.empty()) all.push_back({p_object.position(), p_object.position()});
    return all;
}

Bounds BoundsOf(const SceneObject& p_object) {
    const std::vector<Bounds> all = ListBounds(p_object);
    Bounds whole = all.front();
    for (const Bounds& part : all) whole.Include(part);
    return whole;
}

// Returns the pixel of a point in the world, or throws a NotYet if something is in front of it. The player's own body is in the way only of the
// objects of a realm, and only while it is seen.
static Vector2 FindClearPixel(const Vector3& p_point, const SceneObject* p_owner, bool p_isForTouch) {
    constexpr float TOLERANCE = 0.4f;  // metres
    // Throws if there is no main camera, so the lines below can use it without a test.
    const Vector2 pixel = ProjectToScreen(Camera::Main(), p_point);
    const Ray ray = Camera::Main()->ScreenToRay(pixel);
    const bool isBodySeen = Camera::Main()->layers.Has(game::LayerHelper::LAYER_MAIN_PLAYER);
    const bool isBodyInTheWay = p_owner && p_isForTouch && isBodySeen && game::WorldHandlerObject::current();
    // The mask always leaves out two layers. If the body is in the way, the first one is simply
    // repeated, and the body's layer stays among those that the ray can hit.
    const int ignored = isBodyInTheWay ? LAYER_IGNORE_RAYCAST : game::LayerHelper::LAYER_MAIN_PLAYER;
    const LayerMask layers = ~LayerMask{LAYER_IGNORE_RAYCAST, ignored};
    // The ray stops short of the point so that the surface it lies on is no obstacle: for a point
    // 10 metres away it is 9.6 long. Very near the camera the difference would be negative, hence
    // the lower limit.
    const Hit hit = Physics::CastRay(ray, std::max(0.01f, Distance(ray.origin, p_point) - TOLERANCE), layers, Triggers::IGNORE);
    // Parts of the object itself may be in front. A bare point has no owner, so any hit blocks it.
    if (hit && !(p_owner && hit.collider->object().IsBelow(*p_owner))) throw NotYet(Target::PathOf(hit.collider->object()) + " is in front of it");
    RequireUncovered(pixel);
    // A touch area takes the finger even where no sprite hides the world, so the check above is
    // not enough for touches.
    if (const Ref<TouchArea> area = p_isForTouch ? Touches::Find(pixel) : nullptr) throw NotYet(Target::PathOf(area->object()) + " lies over it");
    const Ref<game::InputController> input = game::InputController::instance;
    Require(!p_isForTouch || !input || !input->IsDoubleTap(pixel), "something else has just been tapped there");
    return pixel;
}

static Vector2 FindClearPixelOf(const SceneObject& p_object, bool p_isForTouch) {
    // These are fractions of half the size: the middle, then 70% of the way towards the top, the
    // sides and the bottom. Because the spots are the outer loop, the middles of all parts are
    // tried before any edge.
    constexpr Vector3 SPOTS[] = {{0, 0, 0}, {0, 0.7f, 0}, {0.7f, 0, 0}, {-0.7f, 0, 0}, {0, 0, 0.7f}, {0, 0, -0.7f}, {0, -0.7f, 0}};
    std::vector<Vector3> points;
    for (const Vector3& spot : SPOTS)
        for (const Bounds& bounds : ListBounds(p_object)) points.push_back(bounds.center() + Scale(bounds.halfSize(), spot));
    return FindFirst(points, "", [&](const Vector3& p_point) { return FindClearPixel(p_point, &p_object, p_isForTouch); });
}

// ---- Both

Vector2 FindSeenPixel(SceneObject& p_object) {
    const auto isDrawn = [](const Ref<Renderer>& p_one) {
        // Renderers that are no widgets count as drawn, but of the widgets only texts, sprites and
        // pictures do.
        return p_one->isOn() && (!p_one.As<Widget>() || p_one.As<Label>() || p_one.As<Sprite>() || p_one.As<Picture>());
    };
    std::vector<Ref<Renderer>> drawn = p_object.GetAllInChildren<Renderer>();
    std::erase_if(drawn, std::not_fn(isDrawn));
    Require(!drawn.empty(), "nothing of it is drawn");
    // An object in the world that is itself a widget goes on to the widget check below, since it
    // need not have a collider.
    if (!IsOnInterface(p_object) && !p_object.Get<Widget>()) return FindClearPixelOf(p_object, false);
    std::erase_if(drawn, [](const Ref<Renderer>& p_one) { return !p_one.As<Widget>(); });
    // One visible widget is enough, so a button counts as seen by its text even if its background
    // is covered.
    return FindFirst(drawn, "it has no widget", [](const Ref<Renderer>& p_one) { return FindSeenPixelOfWidget(*p_one.As<Widget>()); });
}

Vector2 FindSeenPixel(const Vector3& p_point) { return FindClearPixel(p_point, nullptr, false); }

Vector2 FindTouchablePixel(SceneObject& p_object) {
    return IsOnInterface(p_object) ? FindTouchablePixelOfWidget(p_object) : FindClearPixelOf(p_object, true);
}

Vector2 FindTouchablePixel(const Vector3& p_point) { return FindClearPixel(p_point, nullptr, true); }

Vector2 FindFreePixel() {
    for (const float y : {0.8f, 0.6f, 0.45f})  // near the top there are the fewest objects to pick up
        for (const float x : {0.55f, 0.7f, 0.35f}) {
            const Vector2 pixel{x * static_cast<float>(Screen::width()), y * static_cast<float>(Screen::height())};
            // Only touch areas matter here. A sprite that takes no touches may cover the pixel.
            if (!Touches::Find(pixel)) return pixel;
        }
    throw NotYet("the interface covers the world");
}

// ---- Descriptions for the author of a script

static void AddOnce(std::vector<std::string>& p_list, const std::string& p_entry) {
    if (!Contains(p_list, p_entry)) p_list.push_back(p_entry);
}

static std::string DescribeSurroundings(const SceneObject& p_player) {
    constexpr float REACH = 8;
    constexpr std::size_t MAX_COUNT = 20;
    std::vector<Ref<Collider>> near = Physics::FindInSphere(p_player.position(), REACH, ALL_LAYERS, Triggers::HIT);
    std::ranges::stable_sort(near, {}, [&](const Ref<Collider>& p_one) { return Distance(p_one->bounds().center(), p_player.position()); });
    std::vector<std::string> paths;
    for (const Ref<Collider>& collider : near)
        if (!collider->object().IsBelow(p_player) && paths.size() < MAX_COUNT) AddOnce(paths, Target::PathOf(collider->object()));
    return Text("\nThe player is at ", ToWord(p_player.position()), ", near: ", Join(paths, ", "));
}

std::string DescribeScreen() {
    std::vector<std::string> texts, areas;
    for (const Ref<Label>& label : SceneObject::FindAll<Label>())
        if (!TextOf(*label).empty() && label->isOn() && Succeeds([&] { FindSeenPixelOfWidget(*label); })) AddOnce(texts, ToWord(TextOf(*label)));
    for (const Ref<TouchArea>& area : SceneObject::FindAll<TouchArea>())
        if (Succeeds([&] { FindTouchablePixel(area->object()); })) AddOnce(areas, Target::PathOf(area->object()));
    std::string description = Text("Scene: ", Scenes::active(), "\nSeen: ", Join(texts, ", "), "\nCan be tapped: ", Join(areas, ", "));
    // Without a player's body, Me() throws before anything is appended, and the description simply
    // ends without the surroundings.
    Succeeds([&] { description += DescribeSurroundings(Target::Me()); });
    return description;
}

}  // namespace playthrough
