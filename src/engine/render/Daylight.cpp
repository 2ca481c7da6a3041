/*
 * Keeps the enabled daylights in the order in which they were enabled, so that the newest and the
 * oldest are the two ends of one list.
 */
#include "engine/render/Daylight.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Daylight)

static auto& daylights = *new std::vector<Daylight*>;

Ref<Daylight> Daylight::Main() { return daylights.empty() ? nullptr : daylights.back(); }
Ref<Daylight> Daylight::First() { return daylights.empty() ? nullptr : daylights.front(); }

void Daylight::CopyAtmosphere(const Daylight& p_other) {
    skyColor = p_other.skyColor;
    groundColor = p_other.groundColor;
    fill = p_other.fill;
    sky = p_other.sky;
    fogColor = p_other.fogColor;
    fogStart = p_other.fogStart;
    fogEnd = p_other.fogEnd;
}

void Daylight::OnEnable() { daylights.push_back(this); }
// Erasing keeps the order of the others, so the daylight enabled before a disabled newest one
// counts again.
void Daylight::OnDisable() { std::erase(daylights, this); }

}  // namespace engine
