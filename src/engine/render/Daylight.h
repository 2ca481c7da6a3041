#pragma once

#include <optional>

#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"

namespace engine {

// The lighting, fog and sky of a scene. The sun shines along its object's forward axis. The last enabled one counts; a scene without any has a
// clear late afternoon.
class Daylight final : public Component {
    EXPOSE(Daylight, Component, sunColor, sun, skyColor, groundColor, fill, sky, fogColor, fogStart, fogEnd, hasShadows)
public:
    Color sunColor = Color::FromRGB(0xFFE3B6);
    float sun = 1;  // the strength of the sunlight
    Color skyColor = Color::FromRGB(0xB4CDF7);
    Color groundColor = Color::FromRGB(0xC2A98C);
    float fill = 1;                 // the strength of the ambient light from the sky and the ground
    Shared<Material> sky;           // a material with the shader "Sky"
    std::optional<Color> fogColor;  // the default is the color of the sky's horizon
    float fogStart = 40, fogEnd = 450;
    bool hasShadows = true;

    static Ref<Daylight> Main();
    static Ref<Daylight> First();                  // that of the scene, also while another one surrounds the player
    void CopyAtmosphere(const Daylight& p_other);  // copies the ambient light, the sky and the fog, but not the sun

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
