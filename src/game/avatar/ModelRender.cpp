/*
 * Dresses one model: it keeps the parts of the body and the worn parts by slot and copies what is
 * worn onto the model's bones. Init stores the holder and registers the body parts, whose BONE
 * entry fills the bone list that Attach searches by name, so it has to come before AddPart.
 * AddPart clears the slots, registers a private copy of the part and leaves the copying of its
 * objects to AddRenderer. A worn part counts as shown when its renderers and originals are equal
 * in number, and both ShowAround and Shape go by that. ShowAround works out visibility anew after
 * a change, and Shape does the same for blend shapes. The Update functions turn a slot, a list of
 * parts or a list of renderers into renderers and write to their materials or weights.
 */
#include "game/avatar/ModelRender.h"

#include <algorithm>

#include "engine/data/Find.h"
#include "engine/data/Text.h"
#include "engine/object/LiveList.h"
#include "engine/render/Material.h"

namespace game {

namespace {

// The part's own type comes first and can appear twice: type A with allParts {A, B} gives A, A, B.
// That does no harm, as the second removal finds an empty slot and the second assignment stores
// the same part. An allParts with a single entry is ignored.
std::vector<ModelPartType> PlacesOf(const ModelPart& p_part) {
    std::vector<ModelPartType> places{p_part.type};
    if (p_part.isGroupParts()) places.insert(places.end(), p_part.allParts.begin(), p_part.allParts.end());
    return places;
}

constexpr float WHOLE = 100;  // the full weight of a blend shape

void SetActive(const ModelPart& p_part, bool p_isShown) {
    for (SceneObject& object : LiveList(p_part.renderers)) object.SetActive(p_isShown);
}

void SetActive(const ModelRender::Parts& p_parts, const ModelRender::Slots& p_types, bool p_isShown) {
    for (const ModelPartType type : p_types)
        if (const auto part = FindAt(p_parts, type)) SetActive(*part, p_isShown);
}

// The result tells whether there were renderers in the list, not whether their materials have a
// property of that name.
bool SetColor(const ModelRender::Renderers& p_renderers, std::string_view p_name, const Color& p_color) {
    for (SurfaceRenderer& renderer : LiveList(p_renderers)) renderer.OwnMaterial().SetColor(p_name, p_color);
    return !p_renderers.empty();
}

bool SetTexture(const ModelRender::Renderers& p_renderers, std::string_view p_name, const Shared<Texture>& p_texture) {
    for (SurfaceRenderer& renderer : LiveList(p_renderers)) renderer.OwnMaterial().SetTexture(p_name, p_texture);
    return !p_renderers.empty();
}

// The prefix plus a letter makes the property name: "_Color" leads to "_ColorR", "_Decal" to
// "_DecalR". Channels whose flag is off keep their color, and the result is true even when all
// three flags are off, as long as there are renderers.
bool SetColors(const ModelRender::Renderers& p_renderers, const std::string& p_prefix, const PartSetColors& p_colors) {
    if (p_colors.isChangeRed) SetColor(p_renderers, p_prefix + "R", p_colors.colorR);
    if (p_colors.isChangeGreen) SetColor(p_renderers, p_prefix + "G", p_colors.colorG);
    if (p_colors.isChangeBlue) SetColor(p_renderers, p_prefix + "B", p_colors.colorB);
    return !p_renderers.empty();
}

// Green and blue are switched on by listing their types, red by ruling out the types without it.
// GREEN_BLUE_COLOR therefore gives green and blue only, while MAT_COLOR, which names no channel,
// gives red. A new type that is not listed here would also change red.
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
    // Nothing is cleared here. A model that replaces another needs Reset first, or else LoadBones
    // would keep the old bones wherever the names are equal.
    holder = &p_holder;
    AddDefaultRenderer(p_parts);
}

void ModelRender::AddDefaultRenderer(const PartList& p_parts) {
    for (const auto& part : p_parts) AddDefaultRenderer(part);
}

// A part without objects is ignored, so it cannot push out one that has them. Replacing a part
// changes only the map: the objects of the former one are neither hidden nor destroyed, and if it
// was a group it stays listed in its other slots.
void ModelRender::AddDefaultRenderer(const Shared<ModelPart>& p_part) {
    if (!p_part || p_part->renderers.empty()) return;
    if (p_part->type == ModelPartType::BONE) LoadBones(*p_part->renderers[0]);
    for (const ModelPartType place : PlacesOf(*p_part)) defaultParts[place] = p_part;
}

// This bypasses RemovePart, so body parts that a worn item had hidden are not shown again and
// pressed blend shapes are not reset. A group comes by once for each of its slots, hence the test
// of each object before it is destroyed.
void ModelRender::CallDestroy(bool p_destroyHolder) {
    for (const auto& [type, part] : parts)
        for (const Ref<SceneObject>& object : part->renderers)
            if (object) object->Destroy();
    parts.clear();
    defaultParts.clear();
    bones.clear();
    if (p_destroyHolder && holder) holder->Destroy();
    holder = nullptr;
    // Without this, UpdateBody would take the same body type on the next model for no change and
    // would not apply it.
    body = BodyType::NONE;
}

// The walk visits a parent before its children and goes on below objects that are not bones.
// Without p_override the first of two equal names wins, with it the last.
void ModelRender::LoadBones(SceneObject& p_root, bool p_override) {
    const std::string name = ToLower(p_root.name);
    if (IsBone(name) && (p_override || !bones.contains(name))) bones[name] = &p_root;
    for (const auto& child : p_root.children()) LoadBones(*child, p_override);
}

// The words may stand anywhere in the name, so "left_joint_02" counts as a bone. They match only
// lower case, which LoadBones provides.
bool ModelRender::IsBone(std::string_view p_name) const {
    const auto has = [&](const char* p_word) { return p_name.find(p_word) != std::string_view::npos; };
    return has("bip") || has("joint") || has("character1");
}

Ref<SceneObject> ModelRender::FindBone(std::string_view p_name) const { return FindAt(bones, ToLower(p_name)); }

// ---- Worn parts

Shared<ModelPart> ModelRender::GetPart(ModelPartType p_type) const { return FindAt(parts, p_type); }
Shared<ModelPart> ModelRender::GetDefaultPart(ModelPartType p_type) const { return FindAt(defaultParts, p_type); }

// With nulls included, the entry at index i belongs to p_types[i]; without them the list can be
// shorter and that link is lost. A group appears once for each of its slots that is asked for.
ModelRender::PartList ModelRender::GetParts(const Slots& p_types, bool p_dontIncludeNull) const {
    PartList list;
    for (const ModelPartType type : p_types)
        if (IsHasPart(type) || !p_dontIncludeNull) list.push_back(GetPart(type));
    return list;
}

// An object without a surface renderer adds nothing, so the indices need not match those of the
// part's renderers.
ModelRender::Renderers ModelRender::GetRenderers(const ModelPart& p_part) {
    Renderers renderers;
    for (const SceneObject& object : LiveList(p_part.renderers))
        if (const Ref<SurfaceRenderer> renderer = object.GetInChildren<SurfaceRenderer>()) renderers.push_back(renderer);
    return renderers;
}

std::vector<Ref<SkinnedRenderer>> ModelRender::ConvertRendererToSkinnedMeshRenderer(const Renderers& p_renderers) {
    std::vector<Ref<SkinnedRenderer>> skinned;
    for (const Ref<SurfaceRenderer>& renderer : p_renderers)
        if (const Ref<SkinnedRenderer> found = renderer.As<SkinnedRenderer>()) skinned.push_back(found);
    return skinned;
}

// Finds the renderers of a template whose ModelPartInfo lists none.
static void ListSeen(const SceneObject& p_object, std::vector<Ref<SceneObject>>& p_seen) {
    // The search goes no deeper once a child has a renderer: what lies below it comes along when
    // Attach copies that child, and listing it too would put it on the model twice.
    for (const auto& child : p_object.children())
        if (child->Get<Renderer>()) p_seen.push_back(child.get());
        else ListSeen(*child, p_seen);
}

Shared<ModelPart> ModelRender::AddPart(const Ref<SceneObject>& p_template, const Ref<SceneObject>& p_below, bool p_overwrite, bool p_addToRender) {
    const Ref<ModelPartInfo> info = p_template ? p_template->Get<ModelPartInfo>() : nullptr;
    if (!info || !info->part) return nullptr;
    // Works on a copy, so that the objects found by ListSeen are not written into the part that
    // the template shares.
    ModelPart part = *info->part;
    if (part.renderers.empty()) ListSeen(*p_template, part.renderers);
    return AddPart(part, p_below, p_overwrite, p_addToRender);
}

Shared<ModelPart> ModelRender::AddPart(const ModelPart& p_part, const Ref<SceneObject>& p_below, bool p_overwrite, bool p_addToRender) {
    // MakeRoom refuses before it removes anything, so a null result leaves the model as it was.
    if (!holder || !MakeRoom(p_part, p_overwrite, p_addToRender)) return nullptr;
    const Shared<ModelPart> part = std::make_shared<ModelPart>(p_part);
    // From here on, renderers holds only this model's copies, and Attach fills it. With two
    // template objects the part now has 2 originals and 0 renderers, which isRendered() reads as
    // not shown.
    if (!part->renderers.empty()) part->originals = std::exchange(part->renderers, {});  // one that is not shown has them already
    // The slots must be filled before AddRenderer, since ShowAround and Shape find the worn parts
    // through this map.
    for (const ModelPartType place : PlacesOf(*part)) parts[place] = part;
    if (p_addToRender) AddRenderer(*part, p_below);
    return part;
}

// A null entry counts as a failure, and an empty list returns false. Parts that were added before
// the failure stay on.
bool ModelRender::AddParts(const PartList& p_parts, bool p_overwrite, bool p_addToRender) {
    const auto add = [&](const auto& p_part) { return p_part && AddPart(*p_part, nullptr, p_overwrite, p_addToRender); };
    return !p_parts.empty() && std::ranges::all_of(p_parts, add);
}

// Takes off what is worn in the slots of the new part. Returns false when that may not be replaced.
bool ModelRender::MakeRoom(const ModelPart& p_part, bool p_overwrite, bool p_removeInRender) {
    // Only the slot of the part's own type decides whether it is refused; whatever a group finds
    // in its other slots is taken off without these checks.
    const Shared<ModelPart> worn = GetPart(p_part.type);
    if (worn.get() == &p_part) return false;
    // Without p_overwrite a group is refused even when its slots are free.
    if (!p_overwrite && (worn || p_part.isGroupParts())) return false;
    // A locked group keeps out single parts only; another group may still replace it.
    if (worn && worn->isGroupParts() && !worn->isAllowSinglePartReplace && !p_part.isGroupParts()) return false;
    // RemovePart takes off whole groups, so a single part that lands on one slot of a group clears
    // the other slots as well. When the new part is added without being shown, the objects of the
    // old one stay in the scene too.
    for (const ModelPartType place : PlacesOf(p_part)) RemovePart(place, p_removeInRender);
    return true;
}

void ModelRender::AddRenderer(ModelPart& p_worn, const Ref<SceneObject>& p_below) {
    if (!p_worn.renderers.empty()) return;  // it is shown already
    // A group spans several slots, so p_below is ignored for it and what finds no bone goes
    // directly below the model.
    const Ref<SceneObject>& below = p_below && !p_worn.isGroupParts() ? p_below : holder;
    for (const Ref<SceneObject>& original : p_worn.originals) p_worn.renderers.push_back(&Attach(*original, p_worn, below));
    // A worn skeleton only adds names that are not known yet; bones that the model already has
    // stay in use.
    if (Contains(PlacesOf(p_worn), ModelPartType::BONE) && !p_worn.renderers.empty()) LoadBones(*p_worn.renderers[0]);
    ShowAround(p_worn);
    // The part's own presses take effect only here. While Attach runs, its count is still short,
    // with two originals 0 of 2 and then 1 of 2, so Shape passes over it.
    if (!p_worn.presses.empty()) Shape(*holder);
}

// Copies an object onto the bone of the same name, or else onto the bone named like its parent.
SceneObject& ModelRender::Attach(const SceneObject& p_original, const ModelPart& p_part, const Ref<SceneObject>& p_below) const {
    // A skeleton is not hung on a bone, even if one has its name: it goes below the given object
    // and keeps its own name.
    const bool isSkeleton = p_part.type == ModelPartType::BONE;
    const Ref<SceneObject> sameBone = isSkeleton ? nullptr : FindBone(p_original.name);
    const Ref<SceneObject> parent = p_original.parent();
    // An object "Hat" whose parent is "Bip001 Head" goes onto that bone when there is no bone
    // "hat". If neither name is known, it goes below p_below.
    const Ref<SceneObject> bone = isSkeleton || sameBone || !parent ? sameBone : FindBone(parent->name);
    SceneObject& copy = p_original.Instantiate(bone ? *bone : *p_below);
    // A copy that sits on the bone of its own name takes the name of the part; otherwise that bone
    // would have a child with the same name as itself.
    copy.name = sameBone ? p_part.name : p_original.name;
    copy.SetLayer(holder->layer, SceneObject::Below::ALL);
    if (isSkeleton) return copy;
    // Swaps a bone of the template for the model's bone of the same name, or for null when the
    // model has none. Entries are replaced in place, because the weights of a skinned mesh refer
    // to bones by index, so the length and order of the list must not change.
    const auto find = [&](Ref<SceneObject>& p_bone) {
        if (p_bone) p_bone = FindBone(p_bone->name);
    };
    for (const Ref<SkinnedRenderer>& renderer : copy.GetAllInChildren<SkinnedRenderer>()) {
        std::ranges::for_each(renderer->bones, find);
        find(renderer->rootBone);
    }
    // Brings the new copy in line with the body type and with the parts that are already shown;
    // UpdateBody does not run again for it.
    Shape(copy);
    return copy;
}

// The local Shared keeps the part alive after its map entries are gone. Erasing comes first, so
// that ShowAround, called through RemoveRenderer, no longer finds the part in its slots and can
// bring back the body part there.
void ModelRender::RemovePart(ModelPartType p_type, bool p_removeInRender, bool p_checkPartGroup) {
    const Shared<ModelPart> part = GetPart(p_type);
    if (!part) return;
    std::erase_if(parts, [&](const auto& p_entry) { return p_checkPartGroup ? p_entry.second == part : p_entry.first == p_type; });
    if (p_removeInRender) RemoveRenderer(*part);
}

// Compares the part itself, not just its type, so a newer item in the same slot is not taken off
// by mistake.
void ModelRender::RemovePart(const Shared<ModelPart>& p_part, bool p_removeInRender) {
    if (p_part && GetPart(p_part->type) == p_part) RemovePart(p_part->type, p_removeInRender);
}

void ModelRender::RemoveRenderer(ModelPart& p_worn) const {
    for (SceneObject& object : LiveList(p_worn.renderers)) object.Destroy();
    // Empties the list before ShowAround, which then no longer counts a part with originals as
    // shown, even if it keeps its slots.
    p_worn.renderers.clear();
    ShowAround(p_worn);
    if (p_worn.presses.empty()) return;
    // Shape only ever raises the presses of worn parts, so they have to be set back to 0 here,
    // before the call below raises those that are still needed.
    for (const Ref<SkinnedRenderer>& renderer : holder->GetAllInChildren<SkinnedRenderer>())
        for (const std::string& shape : p_worn.presses) renderer->SetBlendShape(shape, 0);
    Shape(*holder);  // another worn part may call for the same blend shape
}

void ModelRender::ShowRenderer(const Slots& p_types) const { SetActive(parts, p_types, true); }
void ModelRender::HideRenderer(const Slots& p_types) const { SetActive(parts, p_types, false); }
void ModelRender::ShowDefaultRenderer(const Slots& p_types) const { SetActive(defaultParts, p_types, true); }
void ModelRender::HideDefaultRenderer(const Slots& p_types) const { SetActive(defaultParts, p_types, false); }
void ModelRender::ShowMissingDefaultRenders() const {
    // The skeleton is left out because the other parts hang on its bones. A body part listed under
    // several slots is switched once for each, and the last slot in the map's order decides.
    for (const auto& [type, own] : defaultParts)
        if (type != ModelPartType::BONE) SetActive(*own, IsHasPart(type));
}

// Derives visibility from all worn parts instead of undoing a single change, so the order in which
// items are put on and taken off does not matter. It has to run after parts and renderers are up
// to date.
void ModelRender::ShowAround(const ModelPart& p_changed) const {
    const auto isAnyWorn = [&](const auto& p_condition) {
        return std::ranges::any_of(parts, [&](const auto& p_entry) { return p_entry.second->isRendered() && p_condition(*p_entry.second); });
    };
    // One hidden slot is enough to hide a whole group. A part does not cover itself, even if its
    // hideParts name one of its own slots.
    const auto isCovered = [&](const ModelPart& p_part) {
        const auto places = PlacesOf(p_part);
        return isAnyWorn([&](const ModelPart& p_other) {
            return &p_other != &p_part && std::ranges::any_of(places, [&](auto p_place) { return Contains(p_other.hideParts, p_place); });
        });
    };
    std::vector<ModelPartType> places = PlacesOf(p_changed);
    places.insert(places.end(), p_changed.hideParts.begin(), p_changed.hideParts.end());
    places.insert(places.end(), p_changed.showParts.begin(), p_changed.showParts.end());
    for (const ModelPartType place : places) {
        const auto worn = GetPart(place);
        // For worn parts only isHidden and covering count; showParts has no say here.
        if (worn) SetActive(*worn, !worn->isHidden && !isCovered(*worn));
        if (const auto own = GetDefaultPart(place); own && place != ModelPartType::BONE) {
            // A request through showParts outweighs everything else: the body part appears even if
            // it is marked hidden, replaced or covered.
            const bool isWanted = isAnyWorn([&](const ModelPart& p_part) { return Contains(p_part.showParts, place); });
            // Checks all slots of the body part, so one that fills two is hidden by an item in
            // either. With a shown item on HEAD the own head is hidden; once the item's renderers
            // are gone, the own head returns, unless it is hidden or covered.
            const bool isReplaced = std::ranges::any_of(PlacesOf(*own), [&](auto p_place) {
                const auto part = GetPart(p_place);
                return part && part->isRendered();
            });
            SetActive(*own, isWanted || (!own->isHidden && !isReplaced && !isCovered(*own)));
        }
    }
}

// ---- Colors, textures and blend shapes

ModelRender::Renderers ModelRender::FindRenderers(const Target& p_target, bool p_isWornOnly) const {
    if (const auto* renderers = std::get_if<Renderers>(&p_target)) return *renderers;
    const auto* slot = std::get_if<ModelPartType>(&p_target);
    Renderers found;
    // With both get_if calls null only a PartList is left, so std::get cannot throw. p_isWornOnly
    // matters for a slot alone: a list is used as given, which is how UpdateSkinTexture reaches
    // parts of the body.
    for (const auto& part : slot ? PartList{GetPart(*slot), p_isWornOnly ? nullptr : GetDefaultPart(*slot)} : std::get<PartList>(p_target))
        if (part) std::ranges::copy(GetRenderers(*part), std::back_inserter(found));
    return found;
}

bool ModelRender::UpdatePartTexture(const Target& p_target, const Shared<Texture>& p_texture) {
    return SetTexture(FindRenderers(p_target, true), "_MainTex", p_texture);
}
bool ModelRender::UpdatePartMaterial(const Target& p_target, const Shared<Material>& p_material) {
    const Renderers renderers = FindRenderers(p_target, true);
    // Replaces the whole list, so a renderer with several materials ends up with one. Colors and
    // textures set on the former materials are not carried over and have to be set afterwards.
    for (SurfaceRenderer& renderer : LiveList(renderers)) renderer.materials = {p_material};
    return !renderers.empty();
}
bool ModelRender::UpdatePartColor(const Target& p_target, const Color& p_color) { return SetColor(FindRenderers(p_target), "_Color", p_color); }
bool ModelRender::UpdatePartRedColor(const Target& p_target, const Color& p_color) { return SetColor(FindRenderers(p_target), "_ColorR", p_color); }
bool ModelRender::UpdatePartGreenColor(const Target& p_target, const Color& p_color) { return SetColor(FindRenderers(p_target), "_ColorG", p_color); }
bool ModelRender::UpdatePartBlueColor(const Target& p_target, const Color& p_color) { return SetColor(FindRenderers(p_target), "_ColorB", p_color); }
bool ModelRender::UpdatePartRGBColors(const Target& p_target, const PartSetColors& p_colors) {
    return SetColors(FindRenderers(p_target), "_Color", p_colors);
}
bool ModelRender::UpdatePartRGBColors(const Target& p_target, const Color& p_red, const Color& p_green, const Color& p_blue) {
    // ChannelsOf does not read the slot, so NONE merely fills the field; the target is passed
    // separately.
    return UpdatePartRGBColors(p_target, ChannelsOf({ModelPartSetColor::RGB_COLOR, ModelPartType::NONE, p_red, p_green, p_blue}));
}
bool ModelRender::UpdateDecalTexture(const Target& p_target, const Shared<Texture>& p_texture) {
    return SetTexture(FindRenderers(p_target), "_DecalTex", p_texture);
}
bool ModelRender::UpdateDecalRGBColors(const Target& p_target, const PartSetColors& p_colors) {
    return SetColors(FindRenderers(p_target), "_Decal", p_colors);
}

// A single color always goes to the first channel.
bool ModelRender::UpdatePartColor(const ModelPartCustomColor& p_color) {
    switch (p_color.type) {
        case ModelPartSetColor::MAT_COLOR: return UpdatePartColor(p_color.part, p_color.color());
        case ModelPartSetColor::RED_COLOR: return UpdatePartRedColor(p_color.part, p_color.color());
        case ModelPartSetColor::GREEN_COLOR: return UpdatePartGreenColor(p_color.part, p_color.color());
        case ModelPartSetColor::BLUE_COLOR: return UpdatePartBlueColor(p_color.part, p_color.color());
        // Only the named channels change: RED_BLUE_COLOR writes "_ColorR" and "_ColorB" and leaves
        // "_ColorG" alone.
        case ModelPartSetColor::RED_GREEN_COLOR:
        case ModelPartSetColor::RED_BLUE_COLOR:
        case ModelPartSetColor::GREEN_BLUE_COLOR:
        case ModelPartSetColor::RGB_COLOR: return UpdatePartRGBColors(p_color.part, ChannelsOf(p_color));
        default: return false;
    }
}

// The weight is clamped, since other clients send it too.
bool ModelRender::UpdatePartBlendshape(const Target& p_target, int p_index, float p_strength) {
    if (p_index < 0) return false;
    bool isAny = false;
    for (const Ref<SkinnedRenderer>& renderer : ConvertRendererToSkinnedMeshRenderer(FindRenderers(p_target))) {
        // Meshes differ in their number of shapes, so the index is checked for each: 5 is skipped
        // on a mesh with five shapes, where 4 is the last.
        if (!renderer->mesh || static_cast<std::size_t>(p_index) >= renderer->mesh->blendShapes.size()) continue;
        // A strength of 150 becomes 100, and -150 becomes -100.
        renderer->SetBlendShape(static_cast<std::size_t>(p_index), std::clamp(p_strength, -WHOLE, WHOLE));
        isAny = true;
    }
    return isAny;
}

void ModelRender::UpdateBody(BodyType p_body) {
    // Without a holder the new type is not even stored, so a call before Init has no effect. An
    // unchanged type skips the walk through the model.
    if (holder && std::exchange(body, p_body) != p_body) Shape(*holder);
}

// Applies the blend shapes that the body type and the worn parts call for.
void ModelRender::Shape(SceneObject& p_object) const {
    for (const Ref<SkinnedRenderer>& renderer : p_object.GetAllInChildren<SkinnedRenderer>()) {
        // Written in both cases, so that changing from FEMALE to another type sets the weight back
        // to 0.
        renderer->SetBlendShape("Female", body == BodyType::FEMALE ? WHOLE : 0);
        for (const auto& [type, part] : parts)
            if (part->isRendered())
                for (const std::string& shape : part->presses) renderer->SetBlendShape(shape, WHOLE);
    }
}

// ---- Skin and head

ModelRender::PartList ModelRender::GetSkinParts() const {
    PartList list;
    // Worn parts come first, then those of the body, and a group is listed once although it fills
    // several slots. Hidden parts are included, so they have the right skin when they appear
    // again.
    for (const Parts* all : {&parts, &defaultParts})
        for (const auto& [type, part] : *all)
            if (part->isIncludeSkin && !Contains(list, part)) list.push_back(part);
    return list;
}
void ModelRender::UpdateSkinTexture(const Shared<Texture>& p_texture) { UpdatePartTexture(GetSkinParts(), p_texture); }
void ModelRender::UpdateSkinColor(const Color& p_color) { UpdatePartColor(GetSkinParts(), p_color); }
void ModelRender::UpdateSkinRedColor(const Color& p_color) { UpdatePartRedColor(GetSkinParts(), p_color); }
void ModelRender::UpdateSkinRGBColor(const PartSetColors& p_colors) { UpdatePartRGBColors(GetSkinParts(), p_colors); }

ModelRender::PartList ModelRender::GetHeadParts() const {
    PartList list;
    for (const auto& part : {GetPart(ModelPartType::HEAD), GetDefaultPart(ModelPartType::HEAD), GetDefaultPart(ModelPartType::PET_EYES)})
        if (part && (part->type == ModelPartType::HEAD || part->type == ModelPartType::PET_EYES)) list.push_back(part);
    return list;
}
void ModelRender::UpdateHeadTexture(const Shared<Texture>& p_texture) { UpdatePartTexture(GetHeadParts(), p_texture); }
void ModelRender::UpdateHeadDecalTexture(const Shared<Texture>& p_texture) { UpdateDecalTexture(GetHeadParts(), p_texture); }
void ModelRender::UpdateHeadDecalRGBColor(const PartSetColors& p_colors) { UpdateDecalRGBColors(GetHeadParts(), p_colors); }
void ModelRender::UpdateHeadDecalRGBColor(const ModelPartCustomColor& p_color) { UpdateHeadDecalRGBColor(ChannelsOf(p_color)); }

}  // namespace game
