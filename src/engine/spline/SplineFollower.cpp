/*
 * Places objects on a spline at a fraction of its length. A follower advances its fraction over
 * time, while a positioner keeps its own and reacts to changes of its fields or of the curve.
 */
#include "engine/spline/SplineFollower.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(SplineFollower)
REGISTER(SplineProjector)
REGISTER(SplinePositioner)

void SplineFollower::OnStart() { Place(); }

void SplineFollower::OnFrame() {
    if (!isFollowing) return;
    // Turns a way into a fraction: at speed 2, a frame of 0.5 seconds on a curve of length 10 adds
    // 0.1.
    if (const float length = spline->length(); length > 0) percent = std::clamp(percent + speed * Clock::delta() / length, 0.0, 1.0);
    Place();
}

void SplineFollower::SetPercent(double p_percent) {
    percent = p_percent;
    Place();
}

void SplineFollower::Place() {
    const Spline::Place place = spline->At(percent);
    object().SetPlace(place.position, place.rotation * Quaternion::FromEuler(rotationOffset));
}

void SplinePositioner::OnEnable() { OnChange(); }

void SplinePositioner::OnChange() {
    const Ref<Spline>& chosen = spline;
    if (!chosen || !isOn()) return;
    const auto place = Call<&SplinePositioner::Place>(this);
    // OnChange runs repeatedly, so this check keeps the handler from being added twice to the same
    // spline.
    if (!chosen->EventRebuilt.Has(place)) chosen->EventRebuilt.Add(place);
    Place();
}

void SplinePositioner::Place() {
    const Ref<Spline>& chosen = spline;
    const Spline::Place place = chosen->At(percent);
    object().SetPlace(place.position, place.rotation);
}

}  // namespace engine
