#pragma once

#include <array>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/render/Texture.h"
#include "game/Engine.h"

namespace game {

// A volume of water: a trigger on the layer "Water", whose object stands at the surface. It answers height and wave queries, and simulates ripples
// on a thread of its own.
class WaterBody : public Component {
    EXPOSE(WaterBody, Component, waterSurfaceY, UpdateFPS, Multithreading, DisplacementResolution, Damping, Speed, UseProjectedWaves, CutOutTexture,
           textureColorMultiplier)
public:
    float waterSurfaceY = 20;  // in world space; the top of the box collider, if there is one

    int UpdateFPS = 30;
    bool Multithreading = true;
    int DisplacementResolution = 128;  // cells along each side
    float Damping = 0.005f;
    float Speed = 1.5f;
    bool UseProjectedWaves = false;     // the ripples stay at their position when the water moves
    Shared<Texture> CutOutTexture;      // suppresses the ripples where it is dark
    float textureColorMultiplier = 10;  // the height of a ripple of 1, in metres

    // Gerstner waves. Floating objects also move a little horizontally.
    struct Wave {
        float amplitude, frequency, steepness, speed;
        Vector2 direction;
    };
    using Waves = std::array<Wave, 4>;
    Waves waves{};  // initialised with the waves of Water.frag each time it is enabled

    void ReloadWaterSurfaceY();  // reads the top of the box collider

    // The displacement of a point on the surface by waves and ripples.
    Vector3 GetOffsetByPosition(const Vector3& p_point) const;
    static Vector3 GerstnerOffset4(float p_x, float p_z, const Waves& p_waves);  // only by the waves
    float GetTextureHeightByPosition(float p_x, float p_z) const;                // only by the ripples

    void CreateRippleByPosition(const Vector3& p_position, float p_velocity);
    void SetRippleTexture(int p_x, int p_z, float p_strength);
    void RippleTextureRecalculate();  // calculates one step of the ripples

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct Cell {
        float height = 0, velocity = 0;
    };

    static inline int enabledCount = 0;  // ripples are rendered while there is any water

    void InitializeRipple();
    void UpdateRipples(std::stop_token p_stop);
    void StepRipples();
    void UpdateProjector();
    int FindCell(float p_x, float p_z) const;  // -1 outside

    mutable std::mutex mutex;              // protects the cells and the position of the ripples, which the worker thread changes
    int size = 0;                          // the size of the ripple grid, in cells
    std::vector<Cell> waveAcceleration;    // the height and velocity of each cell, row by row along x
    std::vector<float> cutOutTextureGray;  // the remaining part of a ripple's height for each cell, 0 to 1; empty without a CutOutTexture
    Vector3 movedObjPos, scaleBounds;
    Vector2 projectorPosition;  // the offset of the ripples, in cells
    double updateTimer = 0;
    std::jthread thread;
};

}  // namespace game
