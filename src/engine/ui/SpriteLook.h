#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Rectangle.h"
#include "engine/object/ClassInfo.h"

namespace engine {

class QuadBatch;

// A part of a sprite: a rectangle with round corners, a circle or an icon. It fills the sprite up to the given distances from its
// edges, below 0 beyond them.
struct SpriteLayer : Record {
    EXPOSE(SpriteLayer, Record, left, right, top, bottom, radius, color, bottomColor, border, borderColor, softness, icon, isTinted)
public:
    float left = 0, right = 0, top = 0, bottom = 0;
    float radius = 0;  // of the corners; from half its height on its ends are round
    Color color;
    std::optional<Color> bottomColor;  // to which the color runs
    float border = 0;                  // its width, inside
    Color borderColor;
    float softness = 0;    // how far the edge fades out, for shadows
    std::string icon;      // in place of a shape
    bool isTinted = true;  // its color is multiplied with that of the sprite
};

// What a sprite of some name looks like. assets/Shapes.json describes it with its layers, the lowest first, or as another name for
// one of the others; every further name is an icon.
struct SpriteLook : Record {
    EXPOSE(SpriteLook, Record, size, isScaled, layers)
public:
    Vector2 size{64, 64};
    bool isScaled = false;  // drawn as in that size, and made larger or smaller as a whole; without, only what lies between its edges is
    std::vector<SpriteLayer> layers;

    // None for an unknown name. "Atlas/name" is the same as "name" where there is no other one.
    static const SpriteLook* Find(std::string_view p_name);
    static std::vector<std::string> ListNames(std::string_view p_part);  // of all with that in their name, sorted

    struct Manner {
        Color tint;
        float pixels = 1;  // of a unit, for which icons are rendered
        bool isMirrored = false, isUpsideDown = false;
    };
    void Draw(QuadBatch& p_batch, const Rectangle& p_place, const Manner& p_manner) const;
};

// The name of a sprite. Data may only name those that there are.
struct SpriteName : std::string {
    using std::string::string;
    using std::string::operator=;
    SpriteName(std::string p_name) : std::string(std::move(p_name)) {}
};
void ReadField(const Value& p_value, const Scope&, SpriteName& p_field);

// The pixel size at which glyphs are rasterised: the exact one once the size is steady, a nearby one while it animates.
class RenderedSize {
public:
    float Of(float p_shown) {
        const bool isNear = used > 0 && p_shown < used * 1.3f && p_shown > used / 1.3f;
        if (!isNear || p_shown == last) used = p_shown;
        last = p_shown;
        return used;
    }

private:
    float last = 0, used = 0;
};

}  // namespace engine
