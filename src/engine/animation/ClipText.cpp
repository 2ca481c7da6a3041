#include "engine/animation/ClipText.h"

#include "engine/maths/SmoothStep.h"

namespace engine {

REGISTER(FootSteps)
REGISTER(ClipText)

// ---- Channels

void Channel::Add(float p_time, const Vector3& p_value) { keys[p_time] = p_value; }

// The tangent at a key: flat at a local extreme, otherwise the harmonic mean of both slopes, so that the curve never overshoots.
static float SlopeAt(float p_before, float p_after) { return p_before * p_after <= 0 ? 0 : 2 * p_before * p_after / (p_before + p_after); }

void Channel::Finish(bool p_isLooping, float p_length) {
    std::vector<std::pair<float, Vector3>> all;
    for (const float shift : p_isLooping ? std::vector{-p_length, 0.f, p_length} : std::vector{0.f})  // with the cycles before and after
        for (const auto& [time, value] : keys) all.push_back({time + shift, value});
    for (std::size_t axis = 0; axis < curves.size(); ++axis) {
        const auto value = [&](std::size_t p_key) { return (&all[p_key].second.x)[axis]; };
        const auto slope = [&](std::size_t p_from) { return (value(p_from + 1) - value(p_from)) / (all[p_from + 1].first - all[p_from].first); };
        std::vector<Curve::Key> line;
        for (std::size_t i = 0; i < all.size(); ++i) {
            const float through = i == 0 || i + 1 == all.size() ? 0 : SlopeAt(slope(i - 1), slope(i));
            line.push_back({all[i].first, value(i), through, through});
        }
        curves[axis] = Curve(std::move(line));
    }
}

Vector3 Channel::At(float p_time) const { return {curves[0].At(p_time), curves[1].At(p_time), curves[2].At(p_time)}; }

// ---- Steps

// Hermite interpolation between two values that have the same slope, for p_part from 0 to 1.
static float Swing(float p_from, float p_to, float p_slope, float p_part) {
    return Curve({{0, p_from, p_slope, p_slope}, {1, p_to, p_slope, p_slope}}).At(p_part);
}

// The foot comes down on the heel, lies flat, and leaves over the toes, about which it turns. In the air it starts and arrives as fast
// as the ground moves, so that it neither kicks nor scrapes.
FootPhase PlaceFoot(const FootSteps& p_steps, float p_round, float p_ankleToToes, float p_ankleHeight) {
    constexpr float HEEL_DOWN = 22, HEEL_UP = -48, FLAT_FROM = 0.18f, FLAT_UNTIL = 0.5f;
    const float round = p_round - std::floor(p_round), ground = p_steps.ground, carried = p_steps.length * ground;
    const auto pitchOnGround = [&](float p_part) {
        if (p_part < FLAT_FROM) return HEEL_DOWN * (1 - p_part / FLAT_FROM);
        const float leaving = std::max(p_part - FLAT_UNTIL, 0.f) / (1 - FLAT_UNTIL);
        return HEEL_UP * leaving * leaving;
    };
    // How the ankle moves when the foot turns about its heel or its toes.
    const auto turned = [&](float p_pitch) {
        const Vector3 pivot{0, -p_ankleHeight, p_pitch > 0 ? -0.04f : p_ankleToToes};
        return pivot - Quaternion::About(Vector3::RIGHT, -p_pitch) * pivot;
    };
    const auto place = [&](float p_along, float p_height, float p_pitch, float p_toes) {
        const Vector3 offset = Quaternion::About(Vector3::UP, p_steps.toward) * Vector3::FORWARD * p_along;
        return FootPhase{offset + turned(p_pitch) + Vector3::UP * p_height, p_pitch, p_toes};
    };
    if (round < ground) {
        const float part = round / ground, pitch = pitchOnGround(part) * p_steps.roll;
        return place(carried * (0.5f - part), 0, pitch, std::max(-pitch, 0.f));
    }
    const float part = (round - ground) / (1 - ground), away = std::sin(part * 3.14159f);
    const float along = Swing(-carried / 2, carried / 2, -p_steps.length * (1 - ground), part);
    const float pitch = Lerp(HEEL_UP, HEEL_DOWN, SmoothStep(part)) * p_steps.roll;
    return place(along, p_steps.lift * away, pitch, std::max(-pitch, 0.f) * (1 - part));
}

}  // namespace engine
