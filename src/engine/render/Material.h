#pragma once

#include <map>
#include <string>

#include "engine/render/Texture.h"

namespace engine {

// How a surface looks: a shader, and named values for it. A shader takes the values that it knows, "_Color" and "_MainTex" among
// them, and leaves the others alone.
class Material final : public Asset {
    EXPOSE(Material, Asset, shader, color, texture, floats, colors, textures)
public:
    std::string shader = "Lit";
    Color color;              // "_Color"
    Shared<Texture> texture;  // "_MainTex"
    Vector2 textureOffset, textureScale{1, 1};

    float GetFloat(std::string_view p_name, float p_default = 0) const;
    Color GetColor(std::string_view p_name) const;  // white without one
    Shared<Texture> GetTexture(std::string_view p_name) const;
    void SetFloat(std::string_view p_name, float p_value);
    void SetColor(std::string_view p_name, const Color& p_value);
    void SetTexture(std::string_view p_name, Shared<Texture> p_value);

    Shared<Material> Copy() const;  // of the same id

    template <class T> using Named = std::map<std::string, T, std::less<>>;
    Named<float> floats;
    Named<Color> colors;
    Named<Shared<Texture>> textures;
};

}  // namespace engine
