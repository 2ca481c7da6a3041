#pragma once

#include <map>
#include <string>

#include "engine/render/Texture.h"

namespace engine {

class Component;
enum class Blend { SOLID, TRANSLUCENT, ADDITIVE };

// A shader and named values for it. A shader reads the values that it knows, such as "_Color" and "_MainTex", and ignores the others
// (docs/rendering.md). Renderers of one mesh are instanced if their materials differ only in colors.
class Material final : public Asset {
    EXPOSE(Material, Asset, shader, blend, color, texture, textureOffset, textureScale, floats, colors, textures)
public:
    std::string shader = "Lit";
    Blend blend = Blend::SOLID;  // a translucent color has the same effect as TRANSLUCENT
    Color color;                 // "_Color"
    Shared<Texture> texture;     // "_MainTex"
    Vector2 textureOffset, textureScale{1, 1};

    float GetFloat(std::string_view p_name, float p_default = 0) const;
    Color GetColor(std::string_view p_name, const Color& p_default = {}) const;
    Shared<Texture> GetTexture(std::string_view p_name) const;
    void SetFloat(std::string_view p_name, float p_value);
    void SetColor(std::string_view p_name, const Color& p_value);
    void SetTexture(std::string_view p_name, Shared<Texture> p_value);

    Shared<Material> Copy() const;  // with the same id

    static void SetKeyword(const std::string& p_name, bool p_isOn);  // for the shaders of all materials: "ripples_on"
    static const std::map<std::string, bool>& keywords();

    void Init() override;  // throws for an unknown shader

    template <class T> using Named = std::map<std::string, T, std::less<>>;
    Named<float> floats;
    Named<Color> colors;
    Named<Shared<Texture>> textures;

    const Component* owner = nullptr;  // set when the material belongs to one renderer alone
};

void ReadField(const Value& p_value, const Scope& p_scope, Shared<Material>& p_field);  // a path, or a table of fields

}  // namespace engine
