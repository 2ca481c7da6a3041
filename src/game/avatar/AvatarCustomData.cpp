/*
 * Stores how one avatar looks and turns it into tables and back. Hair, lips, eyes, eyebrows and
 * face paint have color fields of their own, and the other parts share the list partsColor, which
 * is searched by part. ToSFSObject writes the whole look, and the Load methods pass each entry
 * through the Read helpers, which touch a field only if the value has a usable type. Loading over
 * existing data therefore merges single fields, while a valid list replaces the old one
 * completely.
 */
#include "game/avatar/AvatarCustomData.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"

namespace game {

REGISTER(BlendShapeValue)
REGISTER(BlendShapeGroupValue)

// ---- Reading. These tables come from other players: values of the wrong type count as missing.

template <class T> static void ReadWhole(const Value& p_value, T& p_field) {
    // T is an enum in the calls below, and it arrives as an int. Anything else leaves the field as
    // it was.
    if (p_value.Is<int>()) p_field = p_value.As<T>();
}

// Takes integers as well as floating-point numbers, so 1 is read as 1.0. NaN stands for a value
// that is no number, and isfinite rejects it together with a NaN or infinity that was sent. The
// result tells whether p_field was written.
static bool ReadFraction(const Value& p_value, float& p_field) {
    const float number = p_value.Visit([]<class T>(const T& p_held) {
        // Must be if constexpr: the cast would not compile for strings or tables. NAN is a float,
        // so the lambda returns the same type for whatever the value holds.
        if constexpr (std::is_arithmetic_v<T>) return static_cast<float>(p_held);
        else return NAN;
    });
    if (std::isfinite(number)) p_field = number;
    return std::isfinite(number);
}

// The color travels as one int, as rgb() writes it. Zero is a color too and overwrites the field;
// only a value that is no int keeps the old color.
static void ReadColor(const Value& p_value, Color& p_field) {
    if (p_value.Is<int>()) p_field = Color::FromRGB(p_value.As<int>());
}

static void ReadSkin(const Value& p_value, Shared<AvatarSkinVO>& p_field) {
    if (p_value.Is<std::string>()) p_field = ItemManager::GetItem<AvatarSkinVO>(p_value.As<std::string>());
}

// ---- The colors of a part

void ModelPartCustomColor::SetRedColor(const Color& p_color) {
    colorR = p_color;
    type = ModelPartSetColor::RED_COLOR;
}
void ModelPartCustomColor::SetGreenColor(const Color& p_color) {
    // colorR keeps its old value here, and ToSFSObject still sends it, because red is written for
    // every type.
    colorG = p_color;
    type = ModelPartSetColor::GREEN_COLOR;
}
void ModelPartCustomColor::SetBlueColor(const Color& p_color) {
    colorB = p_color;
    type = ModelPartSetColor::BLUE_COLOR;
}

Table AvatarCustomPartColor::ToSFSObject() const {
    using enum ModelPartSetColor;
    Table table{{Key::AVATAR_CUSTOM_TYPE, type}, {Key::AVATAR_CUSTOM_PART, part}, {Key::AVATAR_CUSTOM_COLOR, colorR.rgb()}};
    // Green and blue are sent only if the type includes them: RED_GREEN_COLOR passes this test but
    // not the next one, so the table gets "c" and "cg" without "cb".
    if (type == GREEN_COLOR || type == RED_GREEN_COLOR || type == GREEN_BLUE_COLOR || type == RGB_COLOR)
        table[Key::AVATAR_CUSTOM_COLOR_G] = colorG.rgb();
    if (type == BLUE_COLOR || type == RED_BLUE_COLOR || type == GREEN_BLUE_COLOR || type == RGB_COLOR)
        table[Key::AVATAR_CUSTOM_COLOR_B] = colorB.rgb();
    return table;
}

// A channel without a key keeps its value. For an entry just added to a list that is NO_COLOR, but
// facePaintColor is loaded in place and keeps its earlier color.
void AvatarCustomPartColor::Load(const Table& p_table) {
    ReadWhole(p_table.Find(Key::AVATAR_CUSTOM_TYPE), type);
    ReadWhole(p_table.Find(Key::AVATAR_CUSTOM_PART), part);
    ReadColor(p_table.Find(Key::AVATAR_CUSTOM_COLOR), colorR);
    ReadColor(p_table.Find(Key::AVATAR_CUSTOM_COLOR_G), colorG);
    ReadColor(p_table.Find(Key::AVATAR_CUSTOM_COLOR_B), colorB);
}

// ---- Blend shapes

static auto WithIndex(int p_index) {
    // Captures the index by value, since the returned lambda outlives the parameter.
    return [p_index](const BlendShapeValue& p_value) { return p_value.index == p_index; };
}

// Merging index 4 with 0.9 into {1: 0.2, 4: 0.5} gives {1: 0.2, 4: 0.9}; index 7 would be
// appended. The order of the existing entries does not change.
void BlendShapeGroupValue::Merge(const BlendShapeValue& p_value) {
    const auto found = std::ranges::find_if(blendshapes, WithIndex(p_value.index));
    if (found == blendshapes.end()) blendshapes.push_back(p_value);
    else found->value = p_value.value;
}

// The values of p_group win over those already here. Its icon is not taken over.
void BlendShapeGroupValue::Merge(const BlendShapeGroupValue& p_group) {
    for (const BlendShapeValue& value : p_group.blendshapes) Merge(value);
}

void BlendShapeGroupValue::Remove(int p_index) {
    const auto found = std::ranges::find_if(blendshapes, WithIndex(p_index));
    // An unknown index changes nothing. The test is needed because erasing end() is undefined.
    if (found != blendshapes.end()) blendshapes.erase(found);
}

Value::List BlendShapeGroupValue::ToSFSArray() const {
    Value::List list;
    // The binding unpacks exactly two members, so a new field in BlendShapeValue must be added
    // here too.
    for (const auto& [index, value] : blendshapes)
        list.push_back(Table{{Key::AVATAR_BLEND_SHAPE_INDEX, index}, {Key::AVATAR_BLEND_SHAPE_VALUE, value}});
    return list;
}

void BlendShapeGroupValue::Load(const Value::List& p_list) {
    // The list replaces the old shapes instead of merging with them; icon stays.
    Clear();
    for (const Value& entry : p_list) {
        if (!entry.Is<Table>()) continue;
        const Value& index = entry.As<Table>().Find(Key::AVATAR_BLEND_SHAPE_INDEX);
        // An entry counts only if both its index and its value are usable. One bad entry is
        // skipped and the rest are still read.
        if (float value = 0; index.Is<int>() && ReadFraction(entry.As<Table>().Find(Key::AVATAR_BLEND_SHAPE_VALUE), value))
            blendshapes.push_back({index.As<int>(), value});
    }
}

// ---- AvatarCustomData

void AvatarCustomData::Reset() {
    // Body type, height and weight stay as well, so a Load that follows keeps them where its table
    // has no such key.
    skin = facePaint = nullptr;
    headBlendshape.Clear();
}

static auto WithPart(ModelPartType p_part) {
    return [p_part](const AvatarCustomPartColor& p_color) { return p_color.part == p_part; };
}

// The pointer leads into partsColor and is valid only until an entry is added or removed.
const AvatarCustomPartColor* AvatarCustomData::GetPartColor(ModelPartType p_part) const {
    const auto found = std::ranges::find_if(partsColor, WithPart(p_part));
    return found == partsColor.end() ? nullptr : &*found;
}

Color AvatarCustomData::GetColor(ModelPartType p_part) const {
    switch (p_part) {
        case ModelPartType::HAIR: return hairColor;
        case ModelPartType::LIP: return lipColor;
        case ModelPartType::EYES: return eyesColor;
        case ModelPartType::EYEBROW: return eyebrowColor;
        case ModelPartType::FACE_PAINT:
            // The condition covers both tests: the paint shows its own color until facePaintColor
            // has a type other than NONE.
            return facePaint && facePaintColor.type == ModelPartSetColor::NONE ? facePaint->color() : facePaintColor.colorR;
        default: break;
    }
    const AvatarCustomPartColor* color = GetPartColor(p_part);
    return color ? color->colorR : Color();
}

// Finds the entry of a part or adds one. A new entry has type NONE, which ToSFSObject leaves out,
// so the caller has to set a color. Use the reference at once, since the next added entry may move
// the list.
AvatarCustomPartColor& AvatarCustomData::PartColor(ModelPartType p_part) {
    const auto found = std::ranges::find_if(partsColor, WithPart(p_part));
    return found == partsColor.end() ? partsColor.emplace_back(AvatarCustomPartColor{{.part = p_part}}) : *found;
}

void AvatarCustomData::SetPartColor(ModelPartType p_part, const Color& p_color) {
    switch (p_part) {
        case ModelPartType::HAIR: hairColor = p_color; break;
        case ModelPartType::LIP: lipColor = p_color; break;
        case ModelPartType::EYES: eyesColor = p_color; break;
        case ModelPartType::EYEBROW: eyebrowColor = p_color; break;
        // Also turns a part that had three channels into RED_COLOR, after which green and blue are
        // no longer sent.
        default: PartColor(p_part).SetRedColor(p_color);
    }
}

void AvatarCustomData::SetPartColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue) {
    // Overwrites the whole entry, so the part has to be given again. The values follow the order
    // of the fields in ModelPartCustomColor.
    PartColor(p_part) = {{ModelPartSetColor::RGB_COLOR, p_part, p_red, p_green, p_blue}};
}

void AvatarCustomData::RemovePartColor(ModelPartType p_part) {
    // Searches from the back and removes at most one entry, the last one for this part.
    const auto last = std::find_if(partsColor.rbegin(), partsColor.rend(), WithPart(p_part));
    // The base of a reverse iterator lies one element behind the one it refers to. For a match at
    // position 1, last.base() is position 2, and std::next(last).base() is position 1, which erase
    // needs.
    if (last != partsColor.rend()) partsColor.erase(std::next(last).base());
}

void AvatarCustomData::RemovePartColor(const std::vector<ModelPartType>& p_parts) {
    for (const ModelPartType part : p_parts) RemovePartColor(part);
}

static std::string IdOf(const Shared<AvatarSkinVO>& p_skin) { return p_skin ? p_skin->id : ""; }

Table AvatarCustomData::ToSFSObject() const {
    Table table{{Key::AVATAR_SKIN, IdOf(skin)},
                {Key::AVATAR_FACE_PAINT, IdOf(facePaint)},
                {Key::AVATAR_FACE_PAINT_COLOR, facePaintColor.ToSFSObject()},
                {Key::AVATAR_BODY_TYPE, bodyType},
                {Key::AVATAR_HAIR, hairColor.rgb()},
                {Key::AVATAR_EYEBROW, eyebrowColor.rgb()},
                {Key::AVATAR_EYE, eyesColor.rgb()},
                {Key::AVATAR_LIP, lipColor.rgb()},
                {Key::AVATAR_WEIGHT, weight},
                {Key::AVATAR_HEIGHT, height},
                {Key::AVATAR_BLEND_SHAPE, headBlendshape.ToSFSArray()}};
    Value::List colors;  // sent even when empty, or clients that know earlier colors would keep them
    for (const AvatarCustomPartColor& color : partsColor)
        if (color.type != ModelPartSetColor::NONE) colors.push_back(color.ToSFSObject());
    table[Key::AVATAR_CUSTOM_PARTS_COLOR] = std::move(colors);
    return table;
}

void AvatarCustomData::Load(const Table& p_table) {
    ReadSkin(p_table.Find(Key::AVATAR_SKIN), skin);
    ReadSkin(p_table.Find(Key::AVATAR_FACE_PAINT), facePaint);
    if (const Value& color = p_table.Find(Key::AVATAR_FACE_PAINT_COLOR); color.Is<Table>()) facePaintColor.Load(color.As<Table>());
    ReadWhole(p_table.Find(Key::AVATAR_BODY_TYPE), bodyType);
    ReadColor(p_table.Find(Key::AVATAR_HAIR), hairColor);
    ReadColor(p_table.Find(Key::AVATAR_EYEBROW), eyebrowColor);
    ReadColor(p_table.Find(Key::AVATAR_EYE), eyesColor);
    ReadColor(p_table.Find(Key::AVATAR_LIP), lipColor);
    ReadFraction(p_table.Find(Key::AVATAR_WEIGHT), weight);
    ReadFraction(p_table.Find(Key::AVATAR_HEIGHT), height);
    if (const Value& shapes = p_table.Find(Key::AVATAR_BLEND_SHAPE); shapes.Is<Value::List>()) headBlendshape.Load(shapes.As<Value::List>());
    const Value& colors = p_table.Find(Key::AVATAR_CUSTOM_PARTS_COLOR);
    if (!colors.Is<Value::List>()) return;
    // Cleared only once a list has arrived: an empty list removes all colors, a missing key keeps
    // them.
    partsColor.clear();
    for (const Value& color : colors.As<Value::List>())
        if (color.Is<Table>()) partsColor.emplace_back().Load(color.As<Table>());
}

}  // namespace game
