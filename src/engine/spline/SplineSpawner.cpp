/*
 * Instantiates count copies under this object, stepping through templates and rolls independently.
 */
#include "engine/spline/SplineSpawner.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"

namespace engine {

REGISTER(SplineSpawner)

void SplineSpawner::OnStart() {
    for (int i = 0; i < count; ++i) {
        const auto turn = static_cast<std::size_t>(i);
        // The half centres each copy in its share: 4 copies from 0 to 1 stand at 0.125, 0.375,
        // 0.625 and 0.875.
        const Spline::Place place = spline->At(from + (to - from) * (i + 0.5) / count);
        const Quaternion rotation = place.rotation * Quaternion::About(Vector3::FORWARD, rolls.empty() ? 0 : rolls[turn % rolls.size()]);
        Templates::Find(templates.at(turn % templates.size()))->Instantiate(place.position + rotation * offset, rotation, object());
    }
}

}  // namespace engine
