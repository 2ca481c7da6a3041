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
    float sun = 1;  // how strong it is
    Color skyColor = Color::FromRGB(0xB4CDF7);
    Color groundColor = Color::FromRGB(0xC2A98C);
    float fill = 1;                 // how strongly the sky and the ground light what the sun does not reach
    Shared<Material> sky;           // of the shader "Sky"
    std::optional<Color> fogColor;  // that of the sky's horizon without one
    float fogStart = 40, fogEnd = 450;
    bool hasShadows = true;

    static Ref<Daylight> Main();
    void CopyAtmosphere(const Daylight& p_other);  // the ambient light, the sky and the fog; not the sun

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
