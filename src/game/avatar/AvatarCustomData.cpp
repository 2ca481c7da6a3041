#include "game/avatar/AvatarCustomData.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "game/data/ItemManager.h"

namespace game {

REGISTER(BlendShapeValue)
REGISTER(BlendShapeGroupValue)

static void ReadColor(const Table& p_table, const char* p_key, Color& p_color) {
    if (p_table.Has(p_key)) p_color = Color::FromRGB(p_table.Get<int>(p_key));
}

// ---- The colors of a part

void AvatarCustomPartColor::SetRedColor(const Color& p_color) {
    colorR = p_color;
    type = ModelPartSetColor::RED_COLOR;
}
void AvatarCustomPartColor::SetGreenColor(const Color& p_color) {
    colorG = p_color;
    type = ModelPartSetColor::GREEN_COLOR;
}
void AvatarCustomPartColor::SetBlueColor(const Color& p_color) {
    colorB = p_color;
    type = ModelPartSetColor::BLUE_COLOR;
}

Table AvatarCustomPartColor::ToTable() const {
    using enum ModelPartSetColor;
    Table table{{"t", type}, {"p", part}, {"c", colorR.rgb()}};
    if (type == GREEN_COLOR || type == RED_GREEN_COLOR || type == GREEN_BLUE_COLOR || type == RGB_COLOR) table["cg"] = colorG.rgb();
    if (type == BLUE_COLOR || type == RED_BLUE_COLOR || type == GREEN_BLUE_COLOR || type == RGB_COLOR) table["cb"] = colorB.rgb();
    return table;
}

void AvatarCustomPartColor::Load(const Table& p_table) {
    type = p_table.Get<ModelPartSetColor>("t");
    part = p_table.Get<ModelPartType>("p");
    ReadColor(p_table, "c", colorR);
    ReadColor(p_table, "cg", colorG);
    ReadColor(p_table, "cb", colorB);
}

// ---- Blend shapes

static auto WithIndex(int p_index) {
    return [p_index](const BlendShapeValue& p_value) { return p_value.index == p_index; };
}

void BlendShapeGroupValue::Merge(const BlendShapeValue& p_value) {
    const auto found = std::find_if(blendshapes.begin(), blendshapes.end(), WithIndex(p_value.index));
    if (found == blendshapes.end()) blendshapes.push_back(p_value);
    else found->value = p_value.value;
}

void BlendShapeGroupValue::Merge(const BlendShapeGroupValue& p_group) {
    for (const BlendShapeValue& value : p_group.blendshapes) Merge(value);
}

void BlendShapeGroupValue::Remove(int p_index) {
    const auto found = std::find_if(blendshapes.begin(), blendshapes.end(), WithIndex(p_index));
    if (found != blendshapes.end()) blendshapes.erase(found);
}

Value::List BlendShapeGroupValue::ToList() const {
    Value::List list;
    for (const auto& [index, value] : blendshapes) list.push_back(Table{{"i", index}, {"v", value}});
    return list;
}

// A weight that is no number would tear the whole head apart.
void BlendShapeGroupValue::Load(const Value::List& p_list) {
    blendshapes.clear();
    for (const Value& entry : p_list) {
        const Table& shape = entry.As<Table>();
        if (const auto value = shape.Get<float>("v"); std::isfinite(value)) blendshapes.push_back({shape.Get<int>("i"), value});
    }
}

// ---- The whole

void AvatarCustomData::Reset() {
    skin = facePaint = nullptr;
    headBlendshape.blendshapes.clear();
}

static auto WithPart(ModelPartType p_part) {
    return [p_part](const AvatarCustomPartColor& p_color) { return p_color.part == p_part; };
}

const AvatarCustomPartColor* AvatarCustomData::GetPartColor(ModelPartType p_part) const {
    const auto found = std::find_if(partsColor.begin(), partsColor.end(), WithPart(p_part));
    return found == partsColor.end() ? nullptr : &*found;
}

Color AvatarCustomData::GetColor(ModelPartType p_part) const {
    switch (p_part) {
        case ModelPartType::HAIR: return hairColor;
        case ModelPartType::LIP: return lipColor;
        case ModelPartType::EYES: return eyesColor;
        case ModelPartType::EYEBROW: return eyebrowColor;
        case ModelPartType::FACE_PAINT:
            return facePaint && facePaintColor.type == ModelPartSetColor::NONE ? facePaint->color() : facePaintColor.colorR;
        default: break;
    }
    const AvatarCustomPartColor* color = GetPartColor(p_part);
    return color ? color->colorR : Color();
}

AvatarCustomPartColor& AvatarCustomData::PartColor(ModelPartType p_part) {
    const auto found = std::find_if(partsColor.begin(), partsColor.end(), WithPart(p_part));
    return found == partsColor.end() ? partsColor.emplace_back(AvatarCustomPartColor{.part = p_part}) : *found;
}

void AvatarCustomData::SetPartColor(ModelPartType p_part, const Color& p_color) {
    switch (p_part) {
        case ModelPartType::HAIR: hairColor = p_color; break;
        case ModelPartType::LIP: lipColor = p_color; break;
        case ModelPartType::EYES: eyesColor = p_color; break;
        case ModelPartType::EYEBROW: eyebrowColor = p_color; break;
        default: PartColor(p_part).SetRedColor(p_color);
    }
}

void AvatarCustomData::SetPartColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue) {
    PartColor(p_part) = {ModelPartSetColor::RGB_COLOR, p_part, p_red, p_green, p_blue};
}

void AvatarCustomData::RemovePartColor(ModelPartType p_part) {
    const auto last = std::find_if(partsColor.rbegin(), partsColor.rend(), WithPart(p_part));
    if (last != partsColor.rend()) partsColor.erase(std::next(last).base());
}

void AvatarCustomData::RemovePartColor(const std::vector<ModelPartType>& p_parts) {
    for (const ModelPartType part : p_parts) RemovePartColor(part);
}

static std::string IdOf(const Shared<AvatarSkinVO>& p_skin) { return p_skin ? p_skin->id : ""; }

Table AvatarCustomData::ToTable() const {
    Table table{{"s", IdOf(skin)},      {"f", IdOf(facePaint)},         {"fc", facePaintColor.ToTable()},
                {"b", bodyType},        {"h", hairColor.rgb()},         {"eb", eyebrowColor.rgb()},
                {"e", eyesColor.rgb()}, {"l", lipColor.rgb()},          {"w", weight},
                {"t", height},          {"bs", headBlendshape.ToList()}};
    Value::List colors;  // also when there are none, or whoever has seen others would keep them
    for (const AvatarCustomPartColor& color : partsColor)
        if (color.type != ModelPartSetColor::NONE) colors.push_back(color.ToTable());
    table["pc"] = std::move(colors);
    return table;
}

void AvatarCustomData::Load(const Table& p_table) {
    if (p_table.Has("s")) skin = ItemManager::GetItem<AvatarSkinVO>(p_table.Get<std::string>("s"));
    if (p_table.Has("f")) facePaint = ItemManager::GetItem<AvatarSkinVO>(p_table.Get<std::string>("f"));
    if (p_table.Has("fc")) facePaintColor.Load(p_table.Get<Table>("fc"));
    bodyType = p_table.Get("b", bodyType);
    ReadColor(p_table, "h", hairColor);
    ReadColor(p_table, "eb", eyebrowColor);
    ReadColor(p_table, "e", eyesColor);
    ReadColor(p_table, "l", lipColor);
    weight = p_table.Get("w", weight);
    height = p_table.Get("t", height);
    if (p_table.Has("bs")) headBlendshape.Load(p_table.Get<Value::List>("bs"));
    if (!p_table.Has("pc")) return;
    partsColor.clear();
    for (const Value& color : p_table.Get<Value::List>("pc")) partsColor.emplace_back().Load(color.As<Table>());
}

}  // namespace game
