#pragma once

#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "game/avatar/AvatarItems.h"

namespace game {

// Which color channels of a part are set.
enum class ModelPartSetColor {
    NONE,
    MAT_COLOR,
    RED_COLOR,
    GREEN_COLOR,
    BLUE_COLOR,
    RED_GREEN_COLOR,
    RED_BLUE_COLOR,
    GREEN_BLUE_COLOR,
    RGB_COLOR,
};

inline constexpr Color NO_COLOR{0, 0, 0, 0};

// The colors that a player has chosen for one part of a model.
struct ModelPartCustomColor {
    ModelPartSetColor type = ModelPartSetColor::NONE;
    ModelPartType part = ModelPartType::NONE;
    Color colorR = NO_COLOR, colorG = NO_COLOR, colorB = NO_COLOR;

    const Color& color() const { return colorR; }

    // Each setter makes its channel the only one that is set.
    void SetRedColor(const Color& p_color);
    void SetGreenColor(const Color& p_color);
    void SetBlueColor(const Color& p_color);
};

// A part's colors in wire form: "t" the type, "p" the part, "c", "cg" and "cb" the channels.
struct AvatarCustomPartColor : ModelPartCustomColor {
    Table ToSFSObject() const;
    void Load(const Table& p_table);
};

struct BlendShapeValue {
    EXPOSE(BlendShapeValue, void, index, value)
public:
    int index = 0;  // of the blend shape on the mesh of the head
    float value = 0;
};

// Blend shapes that belong together: those of a whole face, or of one of the noses to choose from.
struct BlendShapeGroupValue {
    EXPOSE(BlendShapeGroupValue, void, icon, blendshapes)
public:
    std::string icon;  // for a group that the avatar editor offers
    std::vector<BlendShapeValue> blendshapes;

    void Merge(const BlendShapeValue& p_value);  // replaces the value with the same index
    void Merge(const BlendShapeGroupValue& p_group);
    void Remove(int p_index);
    void Clear() { blendshapes.clear(); }

    Value::List ToSFSArray() const;
    void Load(const Value::List& p_list);
};

// The customization of one avatar: its skin, face and colors.
struct AvatarCustomData {
    Shared<AvatarSkinVO> skin, facePaint;
    BodyType bodyType = BodyType::NONE;
    BlendShapeGroupValue headBlendshape;
    float height = 0, weight = 0;
    Color hairColor = NO_COLOR, eyebrowColor = NO_COLOR, eyesColor = NO_COLOR, lipColor = NO_COLOR;
    AvatarCustomPartColor facePaintColor{{.part = ModelPartType::FACE_PAINT}};
    std::vector<AvatarCustomPartColor> partsColor;

    void Reset();  // resets skin, face paint and face; the colors stay

    Color GetColor(ModelPartType p_part) const;                             // the first color; white when none is set
    const AvatarCustomPartColor* GetPartColor(ModelPartType p_part) const;  // null when none is set
    void SetPartColor(ModelPartType p_part, const Color& p_color);
    void SetPartColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue);
    void RemovePartColor(ModelPartType p_part);
    void RemovePartColor(const std::vector<ModelPartType>& p_parts);

    Table ToSFSObject() const;
    void Load(const Table& p_table);  // a key that is missing or has the wrong type leaves its field unchanged

private:
    AvatarCustomPartColor& PartColor(ModelPartType p_part);
};

}  // namespace game
