#include "game/tools/scripts/FollowScripts.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetLocomotion.h"

namespace game {

REGISTER(ParticleFollowShip)
REGISTER(DebugFollow)
REGISTER(WaterParkTrackVO)
REGISTER(SplineCopy)

void ParticleFollowShip::OnFrame() {
    constexpr float AT_REST = 0.001f;  // metres per second
    if (!m_target) return;
    const auto part = [](float p_smooth) { return std::min(1.f, Clock::delta() * p_smooth); };
    object().SetPosition(Lerp(object().position(), m_target->object().position(), part(m_positionSmooth)));
    object().SetRotation(Slerp(object().rotation(), m_target->object().rotation(), part(m_rotationSmooth)));
    ParticleSystem& particles = *object().Get<ParticleSystem>();
    particles.enabled = m_target->moveSpeed > AT_REST;
    particles.stretch = Lerp(m_particleScaleRange.x, m_particleScaleRange.y, m_target->movePower);
}

void DebugFollow::OnFrame() {
    if (target && controller && controller->locomotion) controller->locomotion->SetMoveTo(target->position(), false);
}

void SplineCopy::Copy(const Spline& p_spline) {
    currentPoints.clear();
    for (std::size_t i = 0; i < p_spline.points.size(); ++i) currentPoints.push_back(p_spline.GetPoint(i));
}

void SplineCopy::OnFrame() {
    if (trackVO && Input::IsDown(KeyCode::Q)) mainSpline->SetPoints(trackVO->points);
}

}  // namespace game
