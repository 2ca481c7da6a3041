/*
 * Simulates ripples on a grid of cells laid over the collider's bounds, and adds them to four
 * moving waves to tell how high the water stands at a point. Enabling sets up the grid, then
 * either starts a worker thread or leaves the steps to OnLateFrame; both end in StepRipples, which
 * expects the mutex to be held. Splashes only change velocities, which the next step turns into
 * heights. The mutex is not recursive, so a method that locks it must not call another that does.
 */
#include "game/terrain/water/WaterBody.h"

#include <condition_variable>
#include <numbers>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"

namespace game {

REGISTER(WaterBody)

namespace {

// The directions are not unit vectors, so their length also scales the frequency: the third is
// about 2 long, which makes its frequency of 2 act as 4.
constexpr WaterBody::Waves WAVES{{
    {0.05f, 5, 0.5f, 1, {0.4f, -0.2f}},
    {0.05f, -7, 0.05f, 1.5f, {0.3f, 0.25f}},
    {0.02f, 2, 0.05f, 2, {0.1f, 2}},
    {0.03f, 3, 0.62f, -2, {0.3f, 0.5f}},
}};

constexpr double FULL_TURN = 2 * std::numbers::pi;
constexpr float STEP_SECONDS = 0.05f;  // seconds between two steps of the ripples without a worker thread

// The part of a ripple that reaches a neighbouring cell, and the least distance of that cell from the edge.
struct Splash {
    int x, z;
    float part;
    int margin;
};
constexpr Splash SPLASHES[] = {
    {0, 0, 1, 2},     {-1, 0, 0.8f, 2}, {1, 0, 0.8f, 2},  {0, -1, 0.8f, 2}, {0, 1, 0.8f, 2},  {-1, -1, 0.7f, 2}, {-1, 1, 0.7f, 2},
    {1, -1, 0.7f, 2}, {1, 1, 0.7f, 2},  {-2, 0, 0.5f, 3}, {2, 0, 0.5f, 3},  {0, -2, 0.5f, 3}, {0, 2, 0.5f, 3},
};

}  // namespace

void WaterBody::OnEnable() {
    if (object().Get<BoxCollider>()) ReloadWaterSurfaceY();
    waves = WAVES;
    ++enabledCount;
    Material::SetKeyword("ripples_on", true);
    InitializeRipple();
    // Started last, because InitializeRipple fills the cells without taking the lock.
    if (Multithreading) thread = std::jthread([this](std::stop_token p_stop) { UpdateRipples(p_stop); });
}

void WaterBody::OnDisable() {
    Material::SetKeyword("ripples_on", --enabledCount > 0);
    // Assigning an empty thread requests a stop and joins the old one, so the worker no longer
    // touches the cells after this line.
    thread = {};
}

void WaterBody::InitializeRipple() {
    size = DisplacementResolution;
    waveAcceleration.assign(size * size, {});
    cutOutTextureGray.clear();
    if (CutOutTexture) {
        const Image mask = CutOutTexture->image().Resized(size, size);
        for (int z = 0; z < size; ++z)
            for (int x = 0; x < size; ++x) {
                const Color color = mask.At(x, z);
                // StepRipples applies this factor on every step, so even a light grey wears a
                // ripple down quickly: 0.5 alone leaves 1/32 after five steps.
                cutOutTextureGray.push_back(0.299f * color.r + 0.587f * color.g + 0.114f * color.b);
            }
    }
    const Ref<Collider> collider = object().Get<Collider>();
    // Without a collider the size stays zero, which makes FindCell return -1 and UpdateProjector
    // do nothing.
    scaleBounds = collider ? collider->bounds().size() : Vector3();
    movedObjPos = object().position();
    projectorPosition = {};
    updateTimer = Clock::realTime() + STEP_SECONDS;
}

// Runs on a worker thread until a stop is requested, and releases the lock while it waits for its next step.
void WaterBody::UpdateRipples(std::stop_token p_stop) {
    const std::chrono::duration<float> pause(1.f / std::max(UpdateFPS, 1));
    std::condition_variable_any wake;
    // A timeout yields false and runs a step; a stop request ends the wait at once and yields
    // true.
    std::unique_lock lock(mutex);
    while (!wake.wait_for(lock, p_stop, pause, [&] { return p_stop.stop_requested(); })) StepRipples();
}

void WaterBody::OnFrame() {
    const std::lock_guard lock(mutex);
    movedObjPos = object().position();
}

void WaterBody::OnLateFrame() {
    if (Multithreading || Clock::realTime() <= updateTimer) return;
    updateTimer = Clock::realTime() + STEP_SECONDS;
    RippleTextureRecalculate();
}

void WaterBody::RippleTextureRecalculate() {
    const std::lock_guard lock(mutex);
    StepRipples();
}

void WaterBody::StepRipples() {
    if (UseProjectedWaves) UpdateProjector();
    const int count = size * size;
    const auto heightOf = [this](int p_cell) { return waveAcceleration[p_cell].height; };
    // Only velocities change in this loop, so each cell sees its neighbours' heights from the same
    // moment. A flat cell with one neighbour at 0.4 gains 0.4 * 0.25 = 0.1.
    for (int i = size + 1; i < count - size - 1; ++i)
        if (i % size != 0)
            waveAcceleration[i].velocity += (heightOf(i - 1) + heightOf(i + 1) + heightOf(i - size) + heightOf(i + size)) * 0.25f - heightOf(i);

    const float speed = Multithreading ? Speed : Speed * Clock::PHYSICS_STEP * UpdateFPS;
    for (int i = 0; i < count; ++i) {
        waveAcceleration[i].height += speed * waveAcceleration[i].velocity;
        if (!cutOutTextureGray.empty()) waveAcceleration[i].height *= cutOutTextureGray[i];
        waveAcceleration[i].height *= 1 - Damping;
        waveAcceleration[i].velocity *= 1 - Damping;
    }
}

// Shifts the ripples by the movement of the water, so that they stay at their position in the world.
void WaterBody::UpdateProjector() {
    if (scaleBounds.x <= 0 || scaleBounds.z <= 0) return;
    // The conversion to int drops fractions of a cell, which remain in the difference for a later
    // step. With 128 cells over 64 metres, a move of 1.3 metres is 2.6 cells: 2 are shifted now
    // and 0.6 is left.
    const int x = movedObjPos.x * size / scaleBounds.x - projectorPosition.x, z = movedObjPos.z * size / scaleBounds.z - projectorPosition.y;
    if (x == 0 && z == 0) return;
    projectorPosition += Vector2{float(x), float(z)};

    const int shift = z * size + x, count = size * size;
    const auto isInside = [this](int p_index) { return p_index >= 1 && p_index < size; };
    for (int i = 0; i < count; ++i) {
        const int to = shift >= 0 ? i : count - 1 - i;  // no cell is written before it has been read
        if (isInside(to % size + x) && isInside(to / size + z)) waveAcceleration[to] = waveAcceleration[to + shift];
    }
    for (int i = 0; i < size; ++i)
        waveAcceleration[i] = waveAcceleration[count - 1 - i] = waveAcceleration[i * size] = waveAcceleration[i * size + size - 1] = {};
}

void WaterBody::CreateRippleByPosition(const Vector3& p_position, float p_velocity) {
    if (const int cell = FindCell(p_position.x, p_position.z); cell >= 0) SetRippleTexture(cell % size, cell / size, p_velocity);
}

void WaterBody::SetRippleTexture(int p_x, int p_z, float p_strength) {
    const std::lock_guard lock(mutex);
    const int toEdge = std::min({p_x, p_z, size - 1 - p_x, size - 1 - p_z});
    // The margins keep splashes off the border cells, and a hit less than 2 cells from the edge
    // has no effect. A strength of 10 changes the velocity by -0.1 in the centre and by -0.08 in
    // the cells beside it.
    for (const Splash& splash : SPLASHES)
        if (toEdge >= splash.margin) waveAcceleration[(p_z + splash.z) * size + p_x + splash.x].velocity -= splash.part * p_strength / 100;
}

int WaterBody::FindCell(float p_x, float p_z) const {
    if (scaleBounds.x <= 0 || scaleBounds.z <= 0) return -1;
    // The object's position counts as the middle of the grid: with 128 cells over 64 metres, a
    // point 10 metres along x falls into column 84. Rounding down matters, since a plain cast
    // would turn -0.3 into 0 and accept a point outside.
    const float x = std::floor(((p_x - movedObjPos.x) / scaleBounds.x + 0.5f) * size),
                z = std::floor(((p_z - movedObjPos.z) / scaleBounds.z + 0.5f) * size);
    return x >= 0 && x < size && z >= 0 && z < size ? int(z) * size + int(x) : -1;
}

float WaterBody::GetTextureHeightByPosition(float p_x, float p_z) const {
    const int cell = FindCell(p_x, p_z);
    if (cell < 0) return 0;
    const std::lock_guard lock(mutex);
    return waveAcceleration[cell].height * textureColorMultiplier;
}

Vector3 WaterBody::GetOffsetByPosition(const Vector3& p_point) const {
    // The y part contains the object's own height, so it is a height in the world, while x and z
    // are mere displacements.
    return GerstnerOffset4(p_point.x, p_point.z, waves) + Vector3::UP * (object().position().y + GetTextureHeightByPosition(p_point.x, p_point.z));
}

Vector3 WaterBody::GerstnerOffset4(float p_x, float p_z, const Waves& p_waves) {
    Vector3 offset;
    for (const Wave& wave : p_waves) {
        // The time part is reduced to one turn before it becomes a float, so that the phase stays
        // precise after hours of play.
        const float phase = wave.frequency * (wave.direction.x * p_x + wave.direction.y * p_z) + std::fmod(wave.speed * Clock::time(), FULL_TURN);
        const float aside = std::cos(phase) * wave.steepness * wave.amplitude;
        offset += {aside * wave.direction.x, std::sin(phase) * wave.amplitude, aside * wave.direction.y};
    }
    return offset;
}

void WaterBody::ReloadWaterSurfaceY() {
    const BoxCollider& box = *object().Get<BoxCollider>();
    waterSurfaceY = object().ToWorld(Vector3(box.center) + Vector3::UP * (box.size->y / 2)).y;
}

}  // namespace game
