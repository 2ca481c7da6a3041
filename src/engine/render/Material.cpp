/*
 * Stores and looks up the named values of a material, and loads materials from data. "_Color" and
 * "_MainTex" are kept in fields of their own, other names in one map for each type. Keywords are
 * shared by all materials.
 */
#include "engine/render/Material.h"

#include "engine/object/Register.h"
#include "engine/render/Shaders.h"

namespace engine {

REGISTER(Material)

template <class T> static T Get(const Material::Named<T>& p_values, std::string_view p_name, const T& p_default) {
    const auto found = p_values.find(p_name);
    return found == p_values.end() ? p_default : found->second;
}

float Material::GetFloat(std::string_view p_name, float p_default) const { return Get(floats, p_name, p_default); }
Color Material::GetColor(std::string_view p_name, const Color& p_default) const {
    // The field always has a value, so p_default is not used for "_Color".
    return p_name == "_Color" ? color : Get(colors, p_name, p_default);
}
Shared<Texture> Material::GetTexture(std::string_view p_name) const { return p_name == "_MainTex" ? texture : Get(textures, p_name, {}); }

void Material::SetFloat(std::string_view p_name, float p_value) { floats[std::string(p_name)] = p_value; }

void Material::SetColor(std::string_view p_name, const Color& p_value) {
    if (p_name == "_Color") color = p_value;
    else colors[std::string(p_name)] = p_value;
}

void Material::SetTexture(std::string_view p_name, Shared<Texture> p_value) {
    // A null texture clears the field, or removes the entry under any other name, so that
    // GetTexture returns null again.
    if (p_name == "_MainTex") texture = std::move(p_value);
    else if (p_value) textures[std::string(p_name)] = std::move(p_value);
    else std::erase_if(textures, [p_name](const auto& p_entry) { return p_entry.first == p_name; });
}

Shared<Material> Material::Copy() const {
    auto copy = std::make_shared<Material>();
    *copy = *this;
    // The assignment also copied the owner, but the copy does not belong to that renderer.
    copy->owner = nullptr;
    return copy;
}

// Never deleted, so it stays usable while other static objects are destroyed.
static auto& keywordStates = *new std::map<std::string, bool>;

void Material::SetKeyword(const std::string& p_name, bool p_isOn) { keywordStates[p_name] = p_isOn; }
const std::map<std::string, bool>& Material::keywords() { return keywordStates; }

void Material::Init() { Shader::Find(shader); }

void ReadField(const Value& p_value, const Scope& p_scope, Shared<Material>& p_field) {
    if (!p_value.Is<Table>()) return ReadField<Material>(p_value, p_scope, p_field);
    p_field = std::make_shared<Material>();
    ReadField(p_value, p_scope, *p_field);
    // Comes last, since it looks up the shader name that the table may just have set.
    p_field->Init();
}

}  // namespace engine
