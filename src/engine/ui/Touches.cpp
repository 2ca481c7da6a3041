#include "engine/ui/Touches.h"

#include <algorithm>

#include "engine/input/PlayKeys.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/Controls.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/TextField.h"

namespace engine {

REGISTER(TouchArea)

static constexpr float STILL = 24;                             // units of the interface by which a finger moves before it drags
static constexpr float SLIP = 60;                              // how far it may slip on a button that cannot be dragged, and still click
static constexpr float SWIPE_LENGTH = 60, SWIPE_TIME = 0.35f;  // the least length of a swipe, and its greatest duration in seconds

// ---- Areas

static auto& areas = *new std::vector<TouchArea*>;  // the enabled ones

void TouchArea::OnEnable() {
    listIndex = areas.size();
    areas.push_back(this);
    fingers = pointers = 0;
    enabledAt = Clock::realTime();
}

void TouchArea::OnDisable() {
    areas[listIndex] = areas.back();
    areas[listIndex]->listIndex = listIndex;
    areas.pop_back();
    fingers = pointers = 0;
}

bool TouchArea::isEnabled() const {
    const Ref<Button> button = object().Get<Button>();
    return isOn() && (!button || button->enabled);
}

bool TouchArea::handlesDrags() const {
    const auto isNamed = [](const Action& p_action) { return !p_action.operation.empty(); };
    return !EventDragStart.isEmpty() || !EventDrag.isEmpty() || isNamed(dragStart) || isNamed(drag) || isNamed(swipeLeft) || isNamed(swipeRight) ||
           isNamed(swipeUp) || isNamed(swipeDown);
}

Rectangle TouchArea::place() const {
    const Ref<Widget> widget = object().Get<Widget>();
    return size.x > 0 || !widget ? Rectangle::Around({}, size) : widget->place();
}

// Calls the operation that a file names, and the listeners. Returns false when there are none.
template <class... Args>
static bool NotifyArea(const Ref<TouchArea>& p_area, const Action& p_action, const Signal<Args...>& p_signal, std::type_identity_t<Args>... p_args) {
    bool isHandled = !p_signal.isEmpty();
    if (!p_action.operation.empty()) Guard(*p_area, [&] { isHandled |= p_action(p_area->object()); });
    if (p_area) p_signal(p_args...);
    return isHandled;
}

// ---- Hit testing

Vector2 Touches::ToPlane(const SceneObject& p_object, const Vector2& p_pixels) {
    const Ref<Camera> camera = Camera::Of(p_object.layer);
    if (!camera) return {};
    const Ray ray = camera->ScreenToRay(p_pixels);
    const Vector3 origin = p_object.ToLocal(ray.origin), offset = p_object.VectorToLocal(ray.direction);
    const float distance = offset.z == 0 ? 0 : -origin.z / offset.z;
    return {origin.x + offset.x * distance, origin.y + offset.y * distance};
}

static bool IsHit(const TouchArea& p_area, const Vector2& p_pixels) {
    const SceneObject& object = p_area.object();
    if (object.scale().x == 0 || !p_area.place().Contains(Touches::ToPlane(object, p_pixels))) return false;
    const Ref<SceneObject> parent = object.parent();
    for (Ref<ClipPanel> panel = parent ? parent->GetInParents<ClipPanel>() : nullptr; panel; panel = panel->clipPanel())
        if (panel->isClipping() && !panel->window().Contains(Touches::ToPlane(panel->object(), p_pixels))) return false;
    const Ref<Widget> widget = object.GetInParents<Widget>();
    return !widget || widget->shownAlpha() > 0;
}

Ref<TouchArea> Touches::Find(const Vector2& p_pixels) {
    const std::vector<Camera*> cameras = Camera::InOrder();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        if (!(*camera)->isInterface || (*camera)->target) continue;
        std::vector<Component*> hit;
        for (TouchArea* area : areas)
            if ((*camera)->layers.Has(area->object().layer) && IsHit(*area, p_pixels)) hit.push_back(area);
        if (hit.empty()) continue;
        SortFromBottom(hit);
        return static_cast<TouchArea*>(hit.back());
    }
    return nullptr;
}

// ---- Fingers

// A finger or the mouse.
struct Touches::Pointer {
    int finger = 0;
    Ref<TouchArea> over, begun, pressed;  // `pressed` is the area where the touch began, unless that is disabled
    Ref<ScrollView> scroller;             // the scroll view that the finger drags
    Vector2 start, last;                  // in units of the interface
    float farthest = 0;                   // its greatest distance from the start
    bool isDragging = false;
    bool isDoubleTap = false;

    Vector2 swipeStart, swiped;
    double swipeSince = 0;
};

static int currentFinger = Touches::NOBODY;

int Touches::current() { return currentFinger; }

namespace {
struct Place {
    int finger;
    bool isOver, hasClicked;
};
std::vector<Place> places;  // the touch areas of this frame
}  // namespace

bool Touches::isOverInterface() {
    return std::ranges::any_of(places, [](const Place& p_place) { return p_place.isOver; });
}

bool Touches::IsOverInterface(int p_finger) {
    return std::ranges::any_of(places, [p_finger](const Place& p_place) { return p_place.finger == p_finger && p_place.isOver; });
}

bool Touches::HasClicked(int p_finger) {
    return std::ranges::any_of(places, [p_finger](const Place& p_place) { return p_place.finger == p_finger && p_place.hasClicked; });
}

static Vector2 ToUnits(const Vector2& p_pixels) {
    const Ref<Camera> camera = Camera::Of(FindLayer("UI"));
    const Vector3 point = camera ? camera->ScreenToWorld({p_pixels.x, p_pixels.y, 0}) : Vector3();
    return {point.x, point.y};
}

void Touches::Dispatch() {
    static std::vector<Pointer> pointers;
    struct Seen {
        TouchPoint touch;
        bool isFinger;
    };
    std::vector<Seen> seen;
    for (const TouchPoint& touch : Input::touches()) seen.push_back({touch, true});
    if (Input::isMouseHovering() && !Input::FindTouch(0)) seen.push_back({{0, TouchPhase::STATIONARY, Input::mousePosition()}, false});

    places.clear();
    for (const Seen& one : seen) places.push_back({one.touch.finger, bool(Find(one.touch.position)), false});
    PlayKeys::SetMouseOverInterface(IsOverInterface(0));

    for (const Seen& one : seen) {
        const TouchPoint& touch = one.touch;
        auto pointer = std::ranges::find_if(pointers, [&](const Pointer& p_pointer) { return p_pointer.finger == touch.finger; });
        if (pointer == pointers.end()) pointer = pointers.insert(pointers.end(), {touch.finger});
        currentFinger = touch.finger;
        const bool isGone = one.isFinger && !touch.isDown() && !(touch.finger == 0 && Input::isMouseHovering());
        Follow(*pointer, touch.position, true);
        if (one.isFinger && touch.phase == TouchPhase::BEGAN) Begin(*pointer, touch.position);
        if (one.isFinger) Move(*pointer, ToUnits(touch.position));
        if (one.isFinger && !touch.isDown()) End(*pointer);
        if (isGone) Follow(*pointer, touch.position, false);
        if (isGone) pointers.erase(pointer);
    }
    currentFinger = NOBODY;
    if (const Vector2 wheel = Input::mouseWheel(); wheel.y != 0)
        if (const Ref<TouchArea> area = Find(Input::mousePosition()))
            if (const Ref<ScrollView> view = area->object().GetInParents<ScrollView>()) view->Scroll(wheel.y);
}

// Updates which area the pointer is over, and notifies the old and the new one.
void Touches::Follow(Pointer& p_pointer, const Vector2& p_position, bool p_isOver) {
    const Ref<TouchArea> now = p_isOver ? Find(p_position) : nullptr, before = p_pointer.over;
    if (now == before) return;
    p_pointer.over = now;
    if (before && before->isOn()) {
        if (before->pointers > 0) --before->pointers;
        NotifyArea(before, before->leave, before->EventLeave);
    }
    if (now) {
        ++now->pointers;
        NotifyArea(now, now->enter, now->EventEnter);
    }
}

// ---- Double taps

static constexpr double NEVER = 1e9;

// Where, on what and when the last touch began.
static auto& lastArea = *new Ref<TouchArea>;
static bool hadArea = false;
static Vector2 lastStart;              // in units of the interface
static double lastStartAt = NEVER;     // seconds of real time
static bool isDoubleTapPress = false;  // while the press event of the rest of a double tap is dispatched
static double ignoredSince = NEVER;    // when the first of the touches began that are being ignored as the rest of a double tap

bool Touches::isDoubleTap() { return isDoubleTapPress; }

// An area appears when it is enabled, or when what covered it is gone.
bool Touches::IsDoubleTap(const TouchArea& p_area, const Vector2& p_pixels) {
    const auto isRecent = [](double p_time) { return Input::earliestTime() - p_time < DOUBLE_TAP_TIME; };
    const bool isNew = isRecent(p_area.enabledAt) && p_area.enabledAt >= lastStartAt;
    const bool isUncovered = isRecent(lastStartAt) && hadArea && (!lastArea || !lastArea->isOn());
    return (isNew || isUncovered) && (ToUnits(p_pixels) - lastStart).length() < DOUBLE_TAP_SIZE;
}

// Returns whether a touch that begins now is the rest of a double tap, and remembers it as the last one.
bool Touches::CheckDoubleTap(const Ref<TouchArea>& p_area, const Vector2& p_pixels) {
    const double now = Clock::realTime();
    const bool isDoubleTap = p_area && IsDoubleTap(*p_area, p_pixels);
    ignoredSince = isDoubleTap ? std::min(ignoredSince, now) : NEVER;
    if (isDoubleTap && now - ignoredSince < LONGEST_DOUBLE_TAP) p_area->enabledAt = now;  // ignores a third tap
    lastArea = p_area;
    hadArea = bool(p_area);
    lastStart = ToUnits(p_pixels);
    lastStartAt = now;
    return isDoubleTap;
}

// ---- From press to release

void Touches::Begin(Pointer& p_pointer, const Vector2& p_position) {
    TextField::UnfocusUnless(p_pointer.over);
    p_pointer.begun = p_pointer.over;
    p_pointer.isDoubleTap = CheckDoubleTap(p_pointer.over, p_position);
    p_pointer.start = p_pointer.last = p_pointer.swipeStart = ToUnits(p_position);
    if (!p_pointer.over) return;
    p_pointer.isDragging = false;
    p_pointer.farthest = 0;
    p_pointer.swiped = {};
    p_pointer.swipeSince = Clock::realTime();
    const Ref<ScrollView> view = p_pointer.over->object().GetInParents<ScrollView>();
    const bool isRolling = view && view->isRolling();
    if (isRolling || (view && !view->object().GetInChildren<CenterOnChild>())) view->Hold();  // a page that is being centered gets there
    if (isRolling || !p_pointer.over->isEnabled()) return;                                    // a touch that stops a list presses nothing in it
    p_pointer.pressed = p_pointer.over;
    ++p_pointer.pressed->fingers;
    isDoubleTapPress = p_pointer.isDoubleTap;
    NotifyArea(p_pointer.pressed, p_pointer.pressed->press, p_pointer.pressed->EventPress);
    isDoubleTapPress = false;  // keys press areas, too
}

void Touches::Move(Pointer& p_pointer, const Vector2& p_position) {
    const Vector2 offset = p_position - std::exchange(p_pointer.last, p_position), whole = p_position - p_pointer.start;
    p_pointer.farthest = std::max(p_pointer.farthest, whole.length());
    if (p_pointer.scroller) return p_pointer.scroller->Drag(offset);
    const Ref<TouchArea> area = p_pointer.pressed;
    if (area && !area->isOn()) Release(p_pointer);
    if (!p_pointer.begun || !p_pointer.begun->isOn()) return;
    if (area) Swipe(p_pointer, p_position);
    if (p_pointer.isDragging) {
        if (area && offset.length() > 0) NotifyArea(area, area->drag, area->EventDrag, offset);
        return;
    }
    if (whole.length() < STILL) return;
    const Ref<ScrollView> view = ScrollView::FindFor(*p_pointer.begun, whole);
    const Ref<DragScroll> drag = p_pointer.begun->object().Get<DragScroll>();
    if (!view && drag && drag->isOnlyAlong && p_pointer.over == p_pointer.begun) return;  // it may still turn into a scroll
    p_pointer.isDragging = true;
    if (view) {
        Release(p_pointer);
        p_pointer.scroller = view;
        return view->Drag(whole);
    }
    if (area) NotifyArea(area, area->dragStart, area->EventDragStart);
    if (area) NotifyArea(area, area->drag, area->EventDrag, whole);
}

// Detects swipes. A change of direction starts a new one.
void Touches::Swipe(Pointer& p_pointer, const Vector2& p_position) {
    const Vector2 offset = p_position - p_pointer.swipeStart;
    const bool isInTime = Clock::realTime() - p_pointer.swipeSince < SWIPE_TIME;
    if (offset.length() < SWIPE_LENGTH && isInTime) return;
    p_pointer.swipeStart = p_position;
    p_pointer.swipeSince = Clock::realTime();
    if (offset.length() < SWIPE_LENGTH) return;
    const bool isSideways = std::abs(offset.x) > std::abs(offset.y);
    const Vector2 direction = isSideways ? Vector2{offset.x > 0 ? 1.f : -1.f, 0} : Vector2{0, offset.y > 0 ? 1.f : -1.f};
    if (std::exchange(p_pointer.swiped, direction) == direction) return;
    TouchArea& area = *p_pointer.pressed;
    const Action& action = isSideways ? offset.x > 0 ? area.swipeRight : area.swipeLeft : offset.y > 0 ? area.swipeUp : area.swipeDown;
    NotifyArea(p_pointer.pressed, action, Signal<>());
}

void Touches::End(Pointer& p_pointer) {
    if (p_pointer.scroller) std::exchange(p_pointer.scroller, nullptr)->Release();
    const Ref<TouchArea> area = p_pointer.pressed, over = p_pointer.over;
    if (!area) return;
    const bool isNear = p_pointer.farthest < SLIP && !(p_pointer.isDragging && area->handlesDrags());
    const bool isClick = isNear && !p_pointer.isDoubleTap && area == over && area->isEnabled();
    Release(p_pointer);
    if (area && p_pointer.isDragging) NotifyArea(area, area->dragEnd, area->EventDragEnd);
    if (over && over != area && over->isEnabled()) NotifyArea(over, over->drop, over->EventDrop);
    if (!area || !isClick || (area->clicksOnce && area->isPressed())) return;  // of two fingers, the last one clicks
    if (area->clicksOnce) area->enabledAt = Clock::realTime();
    std::ranges::find(places, p_pointer.finger, &Place::finger)->hasClicked = true;
    NotifyArea(area, area->click, area->EventClick);
}

void Touches::Release(Pointer& p_pointer) {
    const Ref<TouchArea> area = std::exchange(p_pointer.pressed, nullptr);
    if (!area) return;
    if (area->fingers > 0) --area->fingers;
    if (!area->isPressed()) NotifyArea(area, area->release, area->EventRelease);
}

bool Touch(SceneObject& p_object) {
    const Ref<TouchArea> area = p_object.Get<TouchArea>();
    if (!area || !area->isEnabled()) return false;
    const int before = std::exchange(currentFinger, 0);
    bool isHandled = NotifyArea(area, area->press, area->EventPress);
    if (area) isHandled |= NotifyArea(area, area->release, area->EventRelease);
    if (area && area->isEnabled()) isHandled |= NotifyArea(area, area->click, area->EventClick);
    currentFinger = before;
    return isHandled;
}

}  // namespace engine
