#pragma once

#include <optional>
#include <string>

#include "engine/camera/VirtualCamera.h"

namespace engine {

// One input axis of a camera.
struct CameraAxis {
    EXPOSE(CameraAxis, void, value, inputAxis, speed, isInverted)
public:
    float value = 0;
    std::string inputAxis;  // the axis of Input that drives it; empty: only code does
    float inputValue = 0;   // input from code, -1 to 1
    float speed = 1;        // change of the value per second at full input
    bool isInverted = false;
};

// How an axis returns to its rest value after a while without input.
struct Recentering {
    EXPOSE(Recentering, void, isEnabled, wait, time)
public:
    bool isEnabled = false;
    float wait = 1, time = 2;  // seconds
};

// One ring of an orbit camera: a height and a radius around its target.
struct Orbit {
    EXPOSE(Orbit, void, height, radius, aim)
public:
    float height = 0, radius = 1;
    Aim aim;
};

// An orbit camera: the player turns it around its target, on three rings and anywhere between them.
class FreeLookCamera final : public VirtualCamera {
    EXPOSE(FreeLookCamera, VirtualCamera, orbits, horizontal, vertical, heading, headingRecentering, verticalRecentering, damping)
public:
    enum class Heading {
        TRAILING,  // the camera is drawn along by its target; the horizontal value rotates it by that many degrees, and is used up
        ABSOLUTE,  // the horizontal value is the heading of the camera in the world, in degrees
    };

    FreeLookCamera();

    std::vector<Orbit> orbits{{4.5f, 1.75f, {}}, {2.5f, 3, {}}, {0.4f, 1.3f, {}}};  // the top, the middle and the bottom one
    CameraAxis horizontal, vertical;                                                // the vertical value goes from 0 at the bottom to 1 at the top
    Heading heading = Heading::TRAILING;
    Recentering headingRecentering, verticalRecentering;  // to behind the target, and to the middle ring
    float damping = 0.1f;
    float shoulder = 0;  // metres by which the view is shifted to the right, or to the left beside a wall, for aiming; with any, a trailing camera
                         // keeps its heading
    float addedHeight = 0, addedRadius = 0;  // metres added to all rings, for a target inside something large, such as the driver of a bus

    void RecenterHeading();  // starts at once, even if recentering is disabled
    void RecenterVertical();
    Vector3 wantedPlace() const { return PlaceOn(OrbitAt(vertical.value)); }  // on the rings, before camera collision
    void ForcePlace(const Vector3& p_position, const Quaternion& p_rotation) override;

private:
    struct Return {  // the progress of recentering an axis
        float sinceInput = 0;
        bool isAsked = false;
        float PartOf(const Recentering& p_recentering, float p_left, float p_seconds);  // the fraction of the remaining way for this frame
    };

    void Begin() override;
    Vector3 Move(float p_seconds) override;
    Quaternion Turn(const Vector3& p_position, float p_seconds) override;
    Vector3 FindMotif() const override;
    Vector3 right() const;
    float FindShoulder() const;
    void TurnRound(float p_seconds);
    void TurnAside();
    void Rise(float p_seconds);
    Orbit OrbitAt(float p_vertical) const;
    Vector3 PlaceOn(const Orbit& p_orbit) const;

    Vector3 middle;                                 // the center of the rings
    Vector3 place;                                  // on the rings, before camera collision
    float shift = 0;                                // the current shift to the shoulder; to the left below 0
    float angle = 0;                                // the heading in degrees
    float lastHorizontal = 0, lastVertical = 0.5f;  // the values of the axes after the last frame
    std::optional<Vector3> turnedAt;                // where the target was when the player last turned the camera
    Return headingReturn, verticalReturn;
};

}  // namespace engine
