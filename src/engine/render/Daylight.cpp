#include "engine/render/Daylight.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Daylight)

static auto& daylights = *new std::vector<Daylight*>;

Ref<Daylight> Daylight::Main() { return daylights.empty() ? nullptr : daylights.back(); }

void Daylight::OnEnable() { daylights.push_back(this); }
void Daylight::OnDisable() { std::erase(daylights, this); }

}  // namespace engine
