// Steps that move the player through the world with the left stick, around obstacles.

#include "engine/navigation/NavigationMesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/spline/Spline.h"
#include "game/core/LayerHelper.h"
#include "playthrough/client/Visibility.h"
#include "playthrough/client/Vocabulary.h"
#include "playthrough/steps/Hands.h"

namespace playthrough {

namespace {

float FlatDistance(const Vector3& p_one, const Vector3& p_other) { return Distance(p_one.flat(), p_other.flat()); }

LayerMask LayersThatBlock(const SceneObject& p_walker) {
    LayerMask layers;
    for (int layer = 0; layer < 32; ++layer)
        if (Physics::MayTouch(layer, p_walker.layer)) layers.Add(layer);
    layers.Remove(game::LayerHelper::LAYER_MAIN_PLAYER);
    layers.Remove(game::LayerHelper::LAYER_PLAYER);
    return layers;
}

// Returns the corners of a path towards a goal, as far as a temporary navigation mesh reaches. The object of the mesh stays inactive, so the game's
// own agents do not use it.
std::vector<Vector3> PlanPath(const SceneObject& p_walker, const Vector3& p_goal, float p_margin) {
    constexpr float LONGEST_LEG = 48;  // metres; farther from the player the ground has no colliders yet
    const Vector3 from = p_walker.position(), to = MoveTowards(from, p_goal, LONGEST_LEG);
    SceneObject& planner = SceneObject::Make("Path planner");
    planner.SetActive(false);
    planner.SetPosition((from + to) / 2);
    NavigationMesh& mesh = planner.Add<NavigationMesh>();
    mesh.layers = LayersThatBlock(p_walker);
    mesh.radius = 0.5f;
    mesh.stepHeight = 0.4f;
    mesh.size = Max(to - from, from - to) + Vector3::ONE * (2 * p_margin);
    mesh.Rescan();
    std::vector<Vector3> corners = mesh.FindPath(from, to);
    planner.DestroyNow();
    return corners;
}

// A walk to a target. If the planned path ends short of the goal, it plans again with more room for detours. Finally it goes straight ahead, and
// jumps over obstacles.
class Walk {
public:
    Walk(const Target& p_target, bool p_isEntering) : target(p_target), isEntering(p_isEntering) {}

    Task Run() {
        constexpr float MARGINS[] = {8, 24, 56, 8, 24};
        co_await Retry([this] { walker = &Target::Me(), goalObject = target.isPoint() ? nullptr : &target.object(); });
        lastPosition = walker->position();
        for (std::size_t setbacks = 0; !hasArrived();) {
            if (setbacks == std::size(MARGINS))
                throw std::runtime_error(Text("The player gets no nearer than ", ToWord(remaining()), " m to ", ToWord(goal().center()), "."));
            const float before = remaining();
            std::vector<Vector3> corners = PlanPath(*walker, goal().center(), MARGINS[setbacks]);
            const bool isLastResort = setbacks >= 3;
            const bool leadsThere = !corners.empty() && DistanceToGoal(corners.back()) < std::max(1.f, before - 24);
            if (leadsThere || isLastResort) {
                corners.push_back(MoveTowards(corners.empty() ? walker->position() : corners.back(), goal().center(), isLastResort ? 48 : 2));
                for (const Vector3& corner : corners) co_await Approach(corner);
            }
            if (!hasArrived() && remaining() > before - 1) ++setbacks;
        }
        stick.Tilt({});
        co_await WaitTicks(TICKS_PER_SECOND / 3);
    }

private:
    Bounds goal() const { return goalObject ? BoundsOf(*goalObject) : target.bounds(); }

    float DistanceToGoal(const Vector3& p_point) const {
        const Bounds bounds = goal();
        return FlatDistance(p_point, isEntering ? bounds.center() : Max(bounds.min, Min(bounds.max, p_point)));
    }
    float remaining() const { return DistanceToGoal(walker->position()); }

    // Returns whether the walk is complete. A player who walks into a door or a coin has also arrived when the door has teleported them, or the coin
    // has disappeared.
    bool hasArrived() const {
        const bool isGone = !walker || isCarriedOff || (!target.isPoint() && (!goalObject || !goalObject->isActive()));
        if (isGone && !isEntering) throw std::runtime_error("The player or the goal has left the place on the way.");
        return isGone || remaining() < (isEntering || target.isPoint() ? 0.4f : 1.2f);
    }

    Task Approach(Vector3 p_corner) {
        constexpr int TICKS_TO_JUMP = 15, TICKS_TO_GIVE_UP = 45;
        float nearest = 1e9f;
        for (int stalled = 0; stalled < TICKS_TO_GIVE_UP && !hasArrived(); ++stalled) {
            const float distance = FlatDistance(walker->position(), p_corner);
            if (distance < 0.3f) break;
            if (distance < nearest - 0.1f) {
                nearest = distance;
                stalled = 0;
            }
            if (stalled == TICKS_TO_JUMP)
                for (const bool isDown : {true, false}) Input::PressKey(KeyCode::SPACE, isDown);
            Steer((p_corner - walker->position()).flat().normalized() * std::clamp(remaining() / 4, 0.2f, 1.f));
            co_await NextTick();
            isCarriedOff = walker && Distance(std::exchange(lastPosition, walker->position()), walker->position()) > 3;
        }
    }

    // Tilts the stick in a direction. Its axes take a moment to return to 0, so near the goal it is only tilted a little.
    void Steer(const Vector3& p_direction) const {
        const Vector3 right = Camera::Main()->object().right();
        stick.Tilt({Dot(p_direction, right), Dot(p_direction, Cross(right, Vector3::UP))});
    }

    const Target target;
    const bool isEntering;
    const Stick stick{true};
    Ref<SceneObject> walker, goalObject;
    Vector3 lastPosition;
    bool isCarriedOff = false;
};

Task WalkThere(Target p_target, bool p_isEntering) {
    Walk walk(p_target, p_isEntering);
    co_await walk.Run();
}

}  // namespace

static Task WalkTo(Target p_target) { return WalkThere(p_target, false); }
STEP("walk to $target", WalkTo)

static Task WalkInto(Target p_target) { return WalkThere(p_target, true); }
STEP("walk into $target", WalkInto)

// Drives or flies along a closed spline. The stick is pushed forwards, and sideways towards the spline.
static Task SteerAlong(Target p_road, Check p_check) {
    const Stick stick(true);
    const auto steer = [&] {
        constexpr float AHEAD = 14, FULL = 0.35f;  // metres; and the sideways direction at which the stick is pushed fully aside
        if (Succeeds(p_check)) return;             // at the end of a race the driver may not exist any more
        const SceneObject& driver = Target::Me();
        const Spline& road = *p_road.object().Get<Spline>();
        const double percent = road.FindNearest(driver.position()) + AHEAD / road.length();
        const Vector3 offset = road.At(percent - std::floor(percent)).position - driver.position();
        stick.Tilt({std::clamp(Dot(offset.normalized(), driver.right()) / FULL, -1.f, 1.f), 1});
        p_check();
    };
    co_await Retry(steer);
}
STEP("steer along $target until $check...", SteerAlong)

}  // namespace playthrough
