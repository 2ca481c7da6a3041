#include "game/avatar/ModelRender.h"

#include <algorithm>

#include "engine/data/Text.h"
#include "engine/render/Material.h"

namespace game {

namespace {

std::vector<ModelPartType> PlacesOf(const ModelPart& p_part) {
    std::vector<ModelPartType> places{p_part.type};
    if (p_part.isGroupParts()) places.insert(places.end(), p_part.allParts.begin(), p_part.allParts.end());
    return places;
}

constexpr float WHOLE = 100;  // of a blend shape

Shared<ModelPart> FindIn(const ModelRender::Parts& p_parts, ModelPartType p_type) {
    const auto found = p_parts.find(p_type);
    return found == p_parts.end() ? nullptr : found->second;
}

template <class Change> bool ForEachRenderer(const ModelRender::PartList& p_parts, const Change& p_change) {
    bool isAny = false;
    for (const auto& part : p_parts)
        for (const Ref<SurfaceRenderer>& renderer : ModelRender::GetRenderers(*part)) {
            p_change(*renderer);
            isAny = true;
        }
    return isAny;
}

bool SetColor(const ModelRender::PartList& p_parts, std::string_view p_name, const Color& p_color) {
    return ForEachRenderer(p_parts, [&](SurfaceRenderer& p_renderer) { p_renderer.OwnMaterial().SetColor(p_name, p_color); });
}

bool SetTexture(const ModelRender::PartList& p_parts, std::string_view p_name, const Shared<Texture>& p_texture) {
    return ForEachRenderer(p_parts, [&](SurfaceRenderer& p_renderer) { p_renderer.OwnMaterial().SetTexture(p_name, p_texture); });
}

bool SetColors(const ModelRender::PartList& p_parts, const std::string& p_prefix, const PartSetColors& p_colors) {
    return ForEachRenderer(p_parts, [&](SurfaceRenderer& p_renderer) {
        Material& material = p_renderer.OwnMaterial();
        if (p_colors.isChangeRed) material.SetColor(p_prefix + "R", p_colors.colorR);
        if (p_colors.isChangeGreen) material.SetColor(p_prefix + "G", p_colors.colorG);
        if (p_colors.isChangeBlue) material.SetColor(p_prefix + "B", p_colors.colorB);
    });
}

PartSetColors ChannelsOf(const ModelPartCustomColor& p_color) {
    using enum ModelPartSetColor;
    const auto isOneOf = [&](std::initializer_list<ModelPartSetColor> p_types) { return Contains(p_types, p_color.type); };
    PartSetColors colors;
    colors.isChangeGreen = isOneOf({GREEN_COLOR, RED_GREEN_COLOR, GREEN_BLUE_COLOR, RGB_COLOR});
    colors.isChangeBlue = isOneOf({BLUE_COLOR, RED_BLUE_COLOR, GREEN_BLUE_COLOR, RGB_COLOR});
    colors.isChangeRed = !isOneOf({GREEN_COLOR, BLUE_COLOR, GREEN_BLUE_COLOR});
    colors.colorR = p_color.colorR;
    colors.colorG = p_color.colorG;
    colors.colorB = p_color.colorB;
    return colors;
}

}  // namespace

// ---- The model

void ModelRender::Init(SceneObject& p_holder, const PartList& p_parts) {
    holder = &p_holder;
    for (const auto& part : p_parts) {
        if (!part || part->renderers.empty()) continue;
        if (part->type == ModelPartType::BONE) LoadBones(*part->renderers[0]);
        defaultParts[part->type] = part;
    }
}

void ModelRender::CallDestroy(bool p_destroyHolder) {
    for (const auto& [type, part] : parts)
        for (const Ref<SceneObject>& object : part->renderers)
            if (object) object->Destroy();
    parts.clear();
    defaultParts.clear();
    bones.clear();
    if (p_destroyHolder && holder) holder->Destroy();
    holder = nullptr;
    body = BodyType::NONE;
}

void ModelRender::LoadBones(SceneObject& p_root) {
    LoadBone(p_root);
    for (const auto& child : p_root.children()) LoadBones(*child);
}

void ModelRender::LoadBone(SceneObject& p_bone) {
    const std::string name = ToLower(p_bone.name);
    const auto has = [&](const char* p_word) { return name.find(p_word) != std::string::npos; };
    if (has("bip") || has("joint") || has("character1")) bones.try_emplace(name, &p_bone);
}

void PetModelRender::LoadBone(SceneObject& p_bone) { bones.try_emplace(ToLower(p_bone.name), &p_bone); }

Ref<SceneObject> ModelRender::FindBone(std::string_view p_name) const {
    const auto found = bones.find(ToLower(p_name));
    return found == bones.end() ? nullptr : found->second;
}

// ---- Worn parts

Shared<ModelPart> ModelRender::GetPart(ModelPartType p_type) const { return FindIn(parts, p_type); }
Shared<ModelPart> ModelRender::GetDefaultPart(ModelPartType p_type) const { return FindIn(defaultParts, p_type); }

std::vector<Ref<SurfaceRenderer>> ModelRender::GetRenderers(const ModelPart& p_part) {
    std::vector<Ref<SurfaceRenderer>> renderers;
    for (const Ref<SceneObject>& object : p_part.renderers)
        if (const Ref<SurfaceRenderer> renderer = object ? object->GetInChildren<SurfaceRenderer>() : nullptr) renderers.push_back(renderer);
    return renderers;
}

// Finds the renderers of a template whose ModelPartInfo lists none.
static void ListSeen(const SceneObject& p_object, std::vector<Ref<SceneObject>>& p_seen) {
    for (const auto& child : p_object.children())
        if (child->Get<Renderer>()) p_seen.push_back(child.get());
        else ListSeen(*child, p_seen);
}

Shared<ModelPart> ModelRender::AddPart(const Ref<SceneObject>& p_template, const Ref<SceneObject>& p_below, bool p_overwrite, bool p_addToRender) {
    const Ref<ModelPartInfo> info = p_template ? p_template->Get<ModelPartInfo>() : nullptr;
    if (!holder || !info || !info->part || !MakeRoom(*info->part, p_overwrite, p_addToRender)) return nullptr;
    const Shared<ModelPart> part = std::make_shared<ModelPart>(*info->part);
    for (const ModelPartType place : PlacesOf(*part)) parts[place] = part;
    if (!p_addToRender) {
        part->renderers.clear();  // they are the template's
        return part;
    }
    if (part->renderers.empty()) ListSeen(*p_template, part->renderers);
    AddRenderer(*part, p_below && !part->isGroupParts() ? p_below : holder);
    return part;
}

// Takes off what is worn in the slots of the new part. False when that may not be replaced.
bool ModelRender::MakeRoom(const ModelPart& p_part, bool p_overwrite, bool p_removeInRender) {
    const Shared<ModelPart> worn = GetPart(p_part.type);
    if (!p_overwrite && (worn || p_part.isGroupParts())) return false;
    if (worn && worn->isGroupParts() && !worn->isAllowSinglePartReplace && !p_part.isGroupParts()) return false;
    for (const ModelPartType place : PlacesOf(p_part)) RemovePart(place, p_removeInRender);
    return true;
}

// Replaces the template's objects in the part's list by copies that hang on this model.
void ModelRender::AddRenderer(ModelPart& p_part, const Ref<SceneObject>& p_below) {
    for (Ref<SceneObject>& object : p_part.renderers) object = &Attach(*object, p_part, p_below);
    if (Contains(PlacesOf(p_part), ModelPartType::BONE) && !p_part.renderers.empty()) LoadBones(*p_part.renderers[0]);
    ShowAround(p_part);
    if (!p_part.presses.empty()) Shape(*holder);
}

// Copies an object of a template onto the bone of the same name, or else the one that is named like its parent.
SceneObject& ModelRender::Attach(const SceneObject& p_original, const ModelPart& p_part, const Ref<SceneObject>& p_below) const {
    const bool isSkeleton = p_part.type == ModelPartType::BONE;
    const Ref<SceneObject> sameBone = isSkeleton ? nullptr : FindBone(p_original.name);
    const Ref<SceneObject> bone = isSkeleton || sameBone ? sameBone : FindBone(p_original.parent()->name);
    SceneObject& copy = p_original.Instantiate(bone ? *bone : *p_below);
    copy.name = sameBone ? p_part.name : p_original.name;
    copy.SetLayer(holder->layer, SceneObject::Below::ALL);
    if (isSkeleton) return copy;
    const auto find = [&](Ref<SceneObject>& p_bone) {
        if (p_bone) p_bone = FindBone(p_bone->name);
    };
    for (const Ref<SkinnedRenderer>& renderer : copy.GetAllInChildren<SkinnedRenderer>()) {
        std::ranges::for_each(renderer->bones, find);
        find(renderer->rootBone);
    }
    Shape(copy);
    return copy;
}

void ModelRender::RemovePart(ModelPartType p_type, bool p_removeInRender, bool p_checkPartGroup) {
    const Shared<ModelPart> part = GetPart(p_type);
    if (!part) return;
    std::erase_if(parts, [&](const auto& p_entry) { return p_checkPartGroup ? p_entry.second == part : p_entry.first == p_type; });
    if (p_removeInRender) RemoveRenderer(*part);
}

void ModelRender::RemovePart(const Shared<ModelPart>& p_part, bool p_removeInRender) {
    if (p_part && GetPart(p_part->type) == p_part) RemovePart(p_part->type, p_removeInRender);
}

void ModelRender::RemoveRenderer(const ModelPart& p_part) const {
    for (const Ref<SceneObject>& object : p_part.renderers)
        if (object) object->Destroy();
    ShowAround(p_part);
    if (p_part.presses.empty()) return;
    for (const Ref<SkinnedRenderer>& renderer : holder->GetAllInChildren<SkinnedRenderer>())
        for (const std::string& shape : p_part.presses) renderer->SetBlendShape(shape, 0);
    Shape(*holder);  // something else may press in the same way
}

// Shows and hides what the part that came or went has to do with: whatever something else still covers stays hidden.
void ModelRender::ShowAround(const ModelPart& p_changed) const {
    const auto isAnyWorn = [&](const auto& p_condition) {
        return std::ranges::any_of(parts, [&](const auto& p_entry) { return p_condition(*p_entry.second); });
    };
    const auto isCovered = [&](const ModelPart& p_part) {
        const auto places = PlacesOf(p_part);
        return isAnyWorn([&](const ModelPart& p_other) {
            return &p_other != &p_part && std::ranges::any_of(places, [&](auto p_place) { return Contains(p_other.hideParts, p_place); });
        });
    };
    const auto show = [](const ModelPart& p_part, bool p_isShown) {
        for (const Ref<SceneObject>& object : p_part.renderers)
            if (object) object->SetActive(p_isShown);
    };
    std::vector<ModelPartType> places = PlacesOf(p_changed);
    places.insert(places.end(), p_changed.hideParts.begin(), p_changed.hideParts.end());
    places.insert(places.end(), p_changed.showParts.begin(), p_changed.showParts.end());
    for (const ModelPartType place : places) {
        if (const auto worn = GetPart(place)) show(*worn, !worn->isHidden && !isCovered(*worn));
        if (const auto own = GetDefaultPart(place); own && place != ModelPartType::BONE) {
            const bool isWanted = isAnyWorn([&](const ModelPart& p_part) { return Contains(p_part.showParts, place); });
            show(*own, isWanted || (!own->isHidden && !IsHasPart(place) && !isCovered(*own)));
        }
    }
}

// ---- Colors, textures and blend shapes

ModelRender::PartList ModelRender::PartsAt(ModelPartType p_type) const {
    PartList list;
    for (const auto& part : {GetPart(p_type), GetDefaultPart(p_type)})
        if (part) list.push_back(part);
    return list;
}

static ModelRender::PartList Listed(const Shared<ModelPart>& p_part) { return p_part ? ModelRender::PartList{p_part} : ModelRender::PartList(); }

bool ModelRender::UpdatePartTexture(ModelPartType p_type, const Shared<Texture>& p_texture) {
    return SetTexture(Listed(GetPart(p_type)), "_MainTex", p_texture);
}
bool ModelRender::UpdatePartMaterial(ModelPartType p_type, const Shared<Material>& p_material) {
    return ForEachRenderer(Listed(GetPart(p_type)), [&](SurfaceRenderer& p_renderer) { p_renderer.materials = {p_material}; });
}
bool ModelRender::UpdatePartColor(ModelPartType p_type, const Color& p_color) { return SetColor(PartsAt(p_type), "_Color", p_color); }
bool ModelRender::UpdatePartRedColor(ModelPartType p_type, const Color& p_color) { return SetColor(PartsAt(p_type), "_ColorR", p_color); }
bool ModelRender::UpdatePartGreenColor(ModelPartType p_type, const Color& p_color) { return SetColor(PartsAt(p_type), "_ColorG", p_color); }
bool ModelRender::UpdatePartBlueColor(ModelPartType p_type, const Color& p_color) { return SetColor(PartsAt(p_type), "_ColorB", p_color); }
bool ModelRender::UpdatePartRGBColors(ModelPartType p_type, const PartSetColors& p_colors) { return SetColors(PartsAt(p_type), "_Color", p_colors); }
bool ModelRender::UpdatePartRGBColors(ModelPartType p_type, const Color& p_red, const Color& p_green, const Color& p_blue) {
    return UpdatePartColor({ModelPartSetColor::RGB_COLOR, p_type, p_red, p_green, p_blue});
}

// A single color is always the first one, whichever channel it is for.
bool ModelRender::UpdatePartColor(const ModelPartCustomColor& p_color) {
    switch (p_color.type) {
        case ModelPartSetColor::MAT_COLOR: return UpdatePartColor(p_color.part, p_color.color());
        case ModelPartSetColor::RED_COLOR: return UpdatePartRedColor(p_color.part, p_color.color());
        case ModelPartSetColor::GREEN_COLOR: return UpdatePartGreenColor(p_color.part, p_color.color());
        case ModelPartSetColor::BLUE_COLOR: return UpdatePartBlueColor(p_color.part, p_color.color());
        case ModelPartSetColor::RED_GREEN_COLOR:
        case ModelPartSetColor::RED_BLUE_COLOR:
        case ModelPartSetColor::GREEN_BLUE_COLOR:
        case ModelPartSetColor::RGB_COLOR: return UpdatePartRGBColors(p_color.part, ChannelsOf(p_color));
        default: return false;
    }
}

// Strengths come from other players, too: nobody's nose reaches across the realm.
bool ModelRender::UpdatePartBlendshape(ModelPartType p_type, int p_index, float p_strength) {
    if (p_index < 0) return false;
    bool isAny = false;
    ForEachRenderer(PartsAt(p_type), [&](SurfaceRenderer& p_renderer) {
        auto* bending = dynamic_cast<SkinnedRenderer*>(&p_renderer);
        if (!bending || !bending->mesh || static_cast<std::size_t>(p_index) >= bending->mesh->blendShapes.size()) return;
        bending->SetBlendShape(static_cast<std::size_t>(p_index), std::clamp(p_strength, -WHOLE, WHOLE));
        isAny = true;
    });
    return isAny;
}

void ModelRender::UpdateBody(BodyType p_body) {
    if (holder && std::exchange(body, p_body) != p_body) Shape(*holder);
}

// Applies the blend shapes that the body type and the worn parts call for.
void ModelRender::Shape(SceneObject& p_object) const {
    for (const Ref<SkinnedRenderer>& renderer : p_object.GetAllInChildren<SkinnedRenderer>()) {
        renderer->SetBlendShape("Female", body == BodyType::FEMALE ? WHOLE : 0);
        for (const auto& [type, part] : parts)
            for (const std::string& shape : part->presses) renderer->SetBlendShape(shape, WHOLE);
    }
}

// ---- Skin and head

ModelRender::PartList ModelRender::GetSkinParts() const {
    PartList list;
    for (const Parts* all : {&parts, &defaultParts})
        for (const auto& [type, part] : *all)
            if (part->isIncludeSkin && !Contains(list, part)) list.push_back(part);
    return list;
}
void ModelRender::UpdateSkinTexture(const Shared<Texture>& p_texture) { SetTexture(GetSkinParts(), "_MainTex", p_texture); }
void ModelRender::UpdateSkinColor(const Color& p_color) { SetColor(GetSkinParts(), "_Color", p_color); }
void ModelRender::UpdateSkinRedColor(const Color& p_color) { SetColor(GetSkinParts(), "_ColorR", p_color); }
void ModelRender::UpdateSkinRGBColor(const PartSetColors& p_colors) { SetColors(GetSkinParts(), "_Color", p_colors); }

ModelRender::PartList ModelRender::GetHeadParts() const {
    PartList list;
    for (const auto& part : {GetPart(ModelPartType::HEAD), GetDefaultPart(ModelPartType::HEAD), GetDefaultPart(ModelPartType::PET_EYES)})
        if (part && (part->type == ModelPartType::HEAD || part->type == ModelPartType::PET_EYES)) list.push_back(part);
    return list;
}
void ModelRender::UpdateHeadTexture(const Shared<Texture>& p_texture) { SetTexture(GetHeadParts(), "_MainTex", p_texture); }
void ModelRender::UpdateHeadDecalTexture(const Shared<Texture>& p_texture) { SetTexture(GetHeadParts(), "_DecalTex", p_texture); }
void ModelRender::UpdateHeadDecalRGBColor(const PartSetColors& p_colors) { SetColors(GetHeadParts(), "_Decal", p_colors); }
void ModelRender::UpdateHeadDecalRGBColor(const ModelPartCustomColor& p_color) { UpdateHeadDecalRGBColor(ChannelsOf(p_color)); }

}  // namespace game
