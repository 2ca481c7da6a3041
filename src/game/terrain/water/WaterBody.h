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
    float waterSurfaceY = 20;  // in the world; that of its box, if it has one

    int UpdateFPS = 30;
    bool Multithreading = true;
    int DisplacementResolution = 128;  // cells along each side
    float Damping = 0.005f;
    float Speed = 1.5f;
    bool UseProjectedWaves = false;     // the ripples stay where they are while the water moves
    Shared<Texture> CutOutTexture;      // its dark parts hold the water still
    float textureColorMultiplier = 10;  // metres for a ripple's height of 1

    // Gerstner waves: what floats on them also moves a little to and fro.
    struct Wave {
        float amplitude, frequency, steepness, speed;
        Vector2 direction;
    };
    using Waves = std::array<Wave, 4>;
    Waves waves{};  // begin as those that Water.frag draws, whenever it is enabled

    void ReloadWaterSurfaceY();  // from the top of its box

    // How far a point of the surface is moved by waves and ripples, and its height.
    Vector3 GetOffsetByPosition(const Vector3& p_point) const;
    static Vector3 GerstnerOffset4(float p_x, float p_z, const Waves& p_waves);  // by the waves alone
    float GetTextureHeightByPosition(float p_x, float p_z) const;                // by the ripples alone

    void CreateRippleByPosition(const Vector3& p_position, float p_velocity);
    void SetRippleTexture(int p_x, int p_z, float p_strength);
    void RippleTextureRecalculate();  // one step of the ripples

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct Cell {
        float height = 0, velocity = 0;
    };

    static inline int enabledCount = 0;  // ripples are drawn as long as there is any water

    void InitializeRipple();
    void UpdateRipples(std::stop_token p_stop);
    void StepRipples();
    void UpdateProjector();
    int FindCell(float p_x, float p_z) const;  // -1 outside

    mutable std::mutex mutex;              // the worker holds it while it is at the ripples; the main thread holds it to touch the cells or the place
    int size = 0;                          // of the ripples' grid, in cells
    std::vector<Cell> cells;               // from corner to corner, along x first
    std::vector<float> cutOutTextureGray;  // what is left of a ripple's height in a cell, 0 to 1; empty when nothing holds the water still
    Vector3 movedObjPos, scaleBounds;
    Vector2 projectorPosition;  // cells by which the ripples have been moved
    float updateTimer = 0;
    std::jthread thread;
};

}  // namespace game
