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

// One layer of a sprite: a rectangle with round corners, a circle or an icon. It fills the sprite up to the given distances from its edges; negative
// ones extend beyond them.
struct SpriteLayer : Record {
    EXPOSE(SpriteLayer, Record, left, right, top, bottom, radius, color, bottomColor, border, borderColor, softness, icon, isTinted)
public:
    float left = 0, right = 0, top = 0, bottom = 0;
    float radius = 0;  // of the corners; with half the height, the ends are round
    Color color;
    std::optional<Color> bottomColor;  // the end of a vertical gradient
    float border = 0;                  // the width of an outline, inside the edge
    Color borderColor;
    float softness = 0;    // the width over which the edge fades out, for shadows
    std::string icon;      // draws an icon in place of a shape
    bool isTinted = true;  // multiplies the color with that of the sprite
};

// The look of a sprite: its layers from bottom to top. assets/Shapes.json describes it, or gives another name for an existing one. All other names
// are icons.
struct SpriteLook : Record {
    EXPOSE(SpriteLook, Record, size, isScaled, layers)
public:
    Vector2 size{64, 64};
    bool isScaled = false;  // scales the whole image from this size; otherwise only the area between the edges is stretched
    std::vector<SpriteLayer> layers;

    // Returns nullptr for an unknown name. "Atlas/name" is the same as "name", unless it exists itself.
    static const SpriteLook* Find(std::string_view p_name);

    struct Manner {
        Color tint;
        float pixels = 1;  // pixels per unit, for which icons are rasterised
        bool isMirrored = false, isUpsideDown = false;
    };
    void Draw(QuadBatch& p_batch, const Rectangle& p_place, const Manner& p_manner) const;
};

// A sprite's name. Reading an unknown one from data throws.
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
