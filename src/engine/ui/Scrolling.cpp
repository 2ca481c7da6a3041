/*
 * Scrolls content inside a clipping window and keeps a bar, snapping pages and reused list entries
 * in step with it. A ScrollView moves its own object, and KeepWindow shifts the panel's clipOffset
 * the opposite way, measured from the rest position that TakeRest stores. Drag moves the content
 * at once and collects the way in draggedNow, from which OnFrame works out speed; after Release,
 * OnFrame spends speed and gliding and springs back from the ends. The bar's EventChange leads to
 * MoveByBar, while ShowBar sets the bar without an event, so the two do not chase each other.
 */
#include "engine/ui/Scrolling.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Touches.h"

namespace engine {

REGISTER(ClipPanel)
REGISTER(ScrollBar)
REGISTER(ScrollView)
REGISTER(DragScroll)
REGISTER(CenterOnChild)
REGISTER(RecyclingList)

static constexpr float WHEEL_STEP = 120;

// Exponential decay: the part that is left after this frame, at a rate per second.
static float Fade(float p_rate) { return std::exp(-p_rate * Clock::realDelta()); }

Rectangle ClipPanel::shownWindow() const {
    const Rectangle own = window();
    const Ref<ClipPanel> outer = clipPanel();
    if (!outer) return own;
    const Rectangle around = outer->shownWindow();
    const auto toOwn = [&](float p_x, float p_y) { return object().ToLocal(outer->object().ToWorld({p_x, p_y, 0})); };
    const Vector3 low = toOwn(around.left, around.bottom), high = toOwn(around.right, around.top);
    // Panels that do not overlap give an empty window rather than a negative one: 0 to 100 inside
    // 150 to 300 becomes 150 to 150.
    const float left = std::max(own.left, low.x), bottom = std::max(own.bottom, low.y);
    return {left, bottom, std::max(left, std::min(own.right, high.x)), std::max(bottom, std::min(own.top, high.y))};
}

// ---- Bar

void ScrollBar::OnCreate() {
    const Ref<TouchArea> area = object().Get<TouchArea>();
    if (!area) return;
    area->EventPress.Add(Call<&ScrollBar::Grab>(this));
    area->EventDrag.Add(Call<&ScrollBar::FollowFinger>(this));
}

void ScrollBar::SetValue(float p_value, bool p_notify) {
    value = std::clamp(p_value, 0.f, 1.f);
    if (p_notify) EventChange(value);
}

// The track is vertical, or horizontal when it is wider than high.
static float LengthOf(const Widget& p_track) { return std::max(p_track.size.x, p_track.size.y); }

float ScrollBar::thumbPart() const {
    const Ref<Widget> track = object().Get<Widget>();
    return track ? std::max(part, std::min(track->size.x, track->size.y) / LengthOf(*track)) : part;
}

void ScrollBar::OnLateFrame() {
    const Ref<Widget> track = object().Get<Widget>();
    if (!thumb || !track) return;
    const bool isUpright = track->size.y >= track->size.x;
    // The thumb's middle covers only the free length: with a track of 400 and a thumb of 100,
    // value 0 gives -150, the top of an upright bar.
    const float length = LengthOf(*track), thumbLength = length * thumbPart(), distance = (length - thumbLength) * (value - 0.5f);
    thumb->size = isUpright ? Vector2{thumb->size.x, thumbLength} : Vector2{thumbLength, thumb->size.y};
    thumb->object().SetLocalPosition(isUpright ? Vector3{0, -distance, 0} : Vector3{distance, 0, 0});
}

std::optional<float> ScrollBar::FindFinger() const {
    const TouchPoint* touch = Input::FindTouch(Touches::current());
    const Ref<Widget> track = object().Get<Widget>();
    if (!touch || !track) return std::nullopt;
    const Vector2 at = Touches::ToPlane(object(), touch->position);
    return track->size.y >= track->size.x ? -at.y / track->size.y : at.x / track->size.x;
}

// A touch on the track beside the thumb brings the middle of the thumb there.
void ScrollBar::Grab() {
    // With value 0.5 and a thumb part of 0.2, a finger at 0.05 is on the thumb and keeps that
    // offset, so nothing jumps. At 0.3 it is beside it, and value becomes 0.3 / 0.8 + 0.5 = 0.875.
    const float offset = FindFinger().value_or(0) - (value - 0.5f) * (1 - thumbPart());
    grabbed = std::abs(offset) < thumbPart() / 2 ? offset : 0;
    FollowFinger();
}

// Reverses the formula in OnLateFrame. The limit of 0.99 prevents a division by zero when the
// thumb fills the track.
void ScrollBar::FollowFinger() {
    if (const std::optional<float> finger = FindFinger()) SetValue((*finger - grabbed) / (1 - std::min(thumbPart(), 0.99f)) + 0.5f, true);
}

// ---- View

void ScrollView::OnStart() {
    TakeRest();
    if (verticalBar) verticalBar->EventChange.Add(Call<&ScrollView::MoveByBar>(this));
}

void ScrollView::TakeRest() {
    const Vector3& at = object().localPosition();
    // Adding clipOffset undoes any scrolling so far. The bar's position is taken as it is, so a
    // bar that moves along needs Unroll first.
    rest = Vector2{at.x, at.y} + (panel ? panel->clipOffset : Vector2());
    if (verticalBar) barRest = {verticalBar->object().localPosition().x, verticalBar->object().localPosition().y};
    hasRest = true;
}

void ScrollView::Unroll() {
    if (!hasRest) return;
    object().SetLocalPosition({rest.x, rest.y, object().localPosition().z});
    KeepWindow();
}

static void CenterNext(CenterOnChild& p_pages, int p_step) {
    const auto& pages = p_pages.object().children();
    const auto now = std::ranges::find(pages, p_pages.centered.Get(), [](const auto& p_page) { return p_page.get(); });
    const auto next = now - pages.begin() + p_step;
    if (now != pages.end() && next >= 0 && next < std::ssize(pages)) p_pages.Center(*pages[static_cast<std::size_t>(next)]);
}

// With a list that snaps to its entries, the wheel scrolls page by page, and further steps are ignored until the page has nearly arrived.
void ScrollView::Scroll(float p_wheelSteps) {
    constexpr float NEARLY_THERE = 100;
    if (const Ref<CenterOnChild> pages = object().GetInChildren<CenterOnChild>()) {
        if (gliding.length() < NEARLY_THERE) CenterNext(*pages, p_wheelSteps > 0 ? -1 : 1);
        return;
    }
    Glide(isHorizontal ? Vector2{WHEEL_STEP * p_wheelSteps, 0} : Vector2{0, -WHEEL_STEP * p_wheelSteps});
}

void ScrollView::Pan(const Vector2& p_direction) {
    if (panel) Glide(Vector2{-p_direction.x * panel->size.x, -p_direction.y * panel->size.y} / 2);
}

void ScrollView::Move(const Vector2& p_delta) {
    object().SetLocalPosition(object().localPosition() + Vector3{p_delta.x, p_delta.y, 0});
    KeepWindow();
}

// What is left of an earlier glide is kept, so quick wheel steps add up.
void ScrollView::Glide(const Vector2& p_delta) {
    speed = {};
    gliding += p_delta;
}

void ScrollView::Reset() {
    speed = gliding = {};
    Unroll();
}

void ScrollView::Hold() { speed = gliding = {}; }

Ref<ScrollView> ScrollView::FindFor(const TouchArea& p_area, const Vector2& p_delta) {
    // A DragScroll decides alone: while it is off, not even a view above is used. With
    // isOnlyAlong, an overflowing vertical list takes a drag of {3, 5} but leaves {5, 3} to the
    // area.
    if (const Ref<DragScroll> drag = p_area.object().Get<DragScroll>()) {
        if (!drag->isOn()) return nullptr;
        const Ref<ScrollView> view = drag->scrollView ? drag->scrollView : p_area.object().GetInParents<ScrollView>();
        if (!view || !drag->isOnlyAlong) return view;
        const Vector2 along = view->Along(p_delta);
        return view->isOverflowing() && along.length() >= (p_delta - along).length() ? view : nullptr;
    }
    if (p_area.handlesDrags()) return nullptr;
    // The nearest view whose direction makes up more than half the drag's length wins. In a
    // vertical list inside a horizontal one, {10, 3} passes the inner view and reaches the outer
    // one.
    for (Ref<SceneObject> above = &p_area.object(); above; above = above->parent())
        if (const Ref<ScrollView> view = above->Get<ScrollView>(); view && view->isOn())
            if (view->Along(p_delta).length() * 2 > p_delta.length()) return view;
    return nullptr;
}

// Overscroll: beyond an end, the content follows the finger only partly.
void ScrollView::Drag(const Vector2& p_delta) {
    if (!std::exchange(isDragged, true)) {
        Hold();
        EventDragStart();
    }
    // Several fingers may call this within a frame. After 10 units from one, another with 15 adds
    // just 5, and one with 8 adds nothing.
    Vector2 offset = Along(p_delta);
    if (offset.x * draggedNow.x + offset.y * draggedNow.y > 0)  // of several fingers that drag the same way, the fastest counts
        offset = offset.length() > draggedNow.length() ? offset - draggedNow : Vector2();
    const Vector2 back = isBound ? FindOverscroll() : Vector2();
    // Moving against the way back leads further out, where 20 units of the finger move the content
    // by 7. draggedNow still counts all 20.
    const bool isBeyond = offset.x * back.x + offset.y * back.y < 0;
    Move(isBeyond ? offset * 0.35f : offset);
    draggedNow += offset;
}

void ScrollView::Release() {
    if (!hasInertia) speed = {};
    if (std::exchange(isDragged, false)) EventDragEnd();
}

void ScrollView::OnFrame() {
    const float time = std::max(Clock::realDelta(), 1e-4f);
    if (isDragged) {
        // A running average: 10 units in 0.02 seconds are 500 per second, which gives 300 after
        // one frame and 420 after two. It fades while a finger rests, so lifting it then does not
        // throw the list.
        speed = speed * 0.4f + std::exchange(draggedNow, {}) * (0.6f / time);
        return;
    }
    draggedNow = {};
    // At a rate of 14, half of a glide is done after about 0.05 seconds. Small remainders are cut
    // off below, since exponential decay does not reach zero.
    const Vector2 left = gliding * Fade(14);
    Vector2 offset = gliding - left + speed * time;
    gliding = left.length() < 0.5f ? Vector2() : left;
    speed = speed.length() < 20 ? Vector2() : speed * Fade(3.5f);
    // Beyond an end, a part of the way back is added in each frame, while the content's own
    // movement is damped. The last half unit is taken in one step.
    if (const Vector2 back = isBound ? FindOverscroll() : Vector2(); back.length() > 0) {
        offset = offset * 0.3f + (back.length() < 0.5f ? back : back * (1 - Fade(14)));
        speed = speed * Fade(20);
        gliding = gliding * Fade(20);
    }
    if (offset.length() > 0) Move(offset);
}

void ScrollView::OnLateFrame() {
    KeepWindow();
    ShowBar();
}

void ScrollView::KeepWindow() {
    // Only a panel on this very object is corrected, as it moves along with the content. Scrolling
    // 300 up puts clipOffset 300 down, so the window stays where it was.
    if (!hasRest || !panel || &panel->object() != &object()) return;
    panel->clipOffset = rest - Vector2{object().localPosition().x, object().localPosition().y};
    if (!verticalBar || !verticalBar->object().IsBelow(object())) return;
    const Vector2 at = barRest + panel->clipOffset;
    verticalBar->object().SetLocalPosition({at.x, at.y, verticalBar->object().localPosition().z});
}

// Returns the extent along the scrolling direction, which is to the right or down.
ScrollView::Span ScrollView::SpanOf(const Rectangle& p_place) const {
    return isHorizontal ? Span{p_place.left, p_place.right} : Span{-p_place.top, -p_place.bottom};
}

ScrollView::Span ScrollView::content() const {
    std::optional<Span> all;
    for (const auto& child : object().children()) {
        // The bar follows the window, so counting it would make the content seem longer when
        // scrolled.
        if (!child->isActiveSelf() || (verticalBar && child.get() == &verticalBar->object())) continue;
        const Span part = SpanOf(BoundsOf(*child));
        all = all ? Span{std::min(all->start, part.start), std::max(all->end, part.end)} : part;
    }
    return all.value_or(Span());
}

bool ScrollView::isOverflowing() const { return panel && content().length() > SpanOf(panel->window()).length() + 1; }

// Returns how far the content has been scrolled beyond an end. Content that is smaller than the window belongs at its start.
Vector2 ScrollView::FindOverscroll() const {
    if (!panel) return {};
    const Span window = SpanOf(panel->window()), inside = content();
    float distance = window.start - inside.start;
    // For content 0 to 300, a window at 50 to 150 gives max(0, 150 - 300) = 0, and one at 250 to
    // 350 is 50 past the end. Shorter content keeps the first distance, back to its start.
    if (inside.length() > window.length() && distance > 0) distance = std::max(0.f, window.end - inside.end);
    return isHorizontal ? Vector2{distance, 0} : Vector2{0, -distance};
}

void ScrollView::MoveByBar(float p_value) {
    if (!panel) return;
    speed = gliding = {};
    const Span window = SpanOf(panel->window()), inside = content();
    // With content 0 to 300, window 0 to 100 and value 0.5, distance is 0 - 0.5 * 200 - 0 = -100,
    // so a vertical list moves up by 100.
    const float distance = window.start - p_value * std::max(0.f, inside.length() - window.length()) - inside.start;
    Move(isHorizontal ? Vector2{distance, 0} : Vector2{0, -distance});
}

void ScrollView::ShowBar() {
    if (!panel || !verticalBar) return;
    const Span window = SpanOf(panel->window()), inside = content();
    const float hidden = inside.length() - window.length();
    verticalBar->part = hidden > 0 ? window.length() / inside.length() : 1;
    // Clamping in SetValue keeps the thumb at the end of its track while the content is
    // overscrolled.
    verticalBar->SetValue(hidden > 0 ? (window.start - inside.start) / hidden : 0, false);
    if (const Ref<Widget> track = verticalBar->object().Get<Widget>()) track->alpha = hidden > 1 ? 1 : 0;
}

// ---- Children

void CenterOnChild::OnFrame() {
    const Ref<ScrollView> view = object().GetInParents<ScrollView>();
    if (!view || !view->panel) return;
    // isMoving leaves out gliding, so the glide that Center starts does not count as a new
    // movement. hasSettled limits the choice below to once after each movement.
    if (view->isMoving()) {
        hasSettled = false;
        return;
    }
    if (std::exchange(hasSettled, true)) return;
    SceneObject* nearest = nullptr;
    float least = 0;
    for (const auto& child : object().children()) {
        const float distance = OffsetToMiddle(*view, *child).length();
        if (!child->isActiveSelf() || (nearest && distance >= least)) continue;
        nearest = child.get();
        least = distance;
    }
    if (nearest) Center(*nearest);
}

// Needs a view with a panel, which both callers check.
Vector2 CenterOnChild::OffsetToMiddle(const ScrollView& p_view, const SceneObject& p_child) {
    const Vector3 at = p_view.object().ToLocal(p_child.position());
    return p_view.Along(p_view.panel->window().center() - Vector2{at.x, at.y});
}

void CenterOnChild::Center(SceneObject& p_child) {
    const Ref<ScrollView> view = object().GetInParents<ScrollView>();
    if (view && view->panel) {
        view->Hold();  // stops the last glide, which would be added
        view->Glide(OffsetToMiddle(*view, p_child));
    }
    // Keeps OnFrame from choosing the nearest child while this one is still on its way. Without a
    // view nothing moves, but the event is still sent.
    hasSettled = true;
    centered = &p_child;
    EventCenter(p_child);
}

// ---- Many entries

Rectangle RecyclingList::place() const {
    constexpr float ENDLESS = 1e6f;
    // Covers all entries, not just the few children: 50 entries at 100 reach from 0 to -5000 when
    // vertical.
    const float start = count > 0 ? 0 : -ENDLESS, end = count > 0 ? spacing * static_cast<float>(count) : ENDLESS;
    return isHorizontal ? Rectangle{start, -size.y / 2, end, size.y / 2} : Rectangle{-size.x / 2, -end, size.x / 2, -start};
}

void RecyclingList::Reload() {
    // ShowEntry skips a child that already has its entry. Forgetting them all forces positions and
    // contents to be set anew, as needed after a change of count or spacing.
    shown.clear();
    OnFrame();
}

void RecyclingList::OnFrame() {
    const auto seats = static_cast<int>(object().children().size());
    const Ref<ClipPanel> panel = clipPanel();
    if (seats == 0 || !panel) return;
    const Rectangle window = panel->window();
    const Vector3 corner = object().ToLocal(panel->object().ToWorld({window.left, window.top, 0}));
    // Rounded down and not towards zero, so an endless list at -0.5 begins with entry -1. With 50
    // entries and 8 children, first is at most 42, which shows 42 to 49.
    int first = static_cast<int>(std::floor((isHorizontal ? corner.x : -corner.y) / spacing));
    if (count > 0) first = std::clamp(first, 0, std::max(0, count - seats));
    shown.resize(static_cast<std::size_t>(seats), std::nullopt);
    for (int entry = first; entry < first + seats; ++entry) ShowEntry(entry, seats);
}

// An entry always uses the same child (its index modulo the number of children), so that only entries that come into view are filled again.
void RecyclingList::ShowEntry(int p_entry, int p_seats) {
    // In C++ the remainder of a negative number is negative: with 5 children, entry -1 gives -1,
    // then 4. Going from entries 2 to 6 on to 3 to 7 refills only child 2.
    const auto seat = static_cast<std::size_t>((p_entry % p_seats + p_seats) % p_seats);
    if (std::exchange(shown[seat], p_entry) == p_entry) return;
    SceneObject& child = *object().children()[seat];
    const float distance = (static_cast<float>(p_entry) + 0.5f) * spacing;
    const Vector3 at = child.localPosition();
    child.SetLocalPosition(isHorizontal ? Vector3{distance, at.y, at.z} : Vector3{at.x, -distance, at.z});
    // With fewer entries than children, the spare children are hidden and not filled.
    child.SetActive(count == 0 || p_entry < count);
    if (child.isActiveSelf()) EventShow(child, p_entry);
}

}  // namespace engine
