#pragma once

#include <string>
#include <vector>

#include "engine/ui/Widget.h"

namespace engine {

// A picture of the interface by its name: one of the shapes in assets/Shapes.json, or else an icon. Its colour tints it.
class Sprite : public Widget {
    EXPOSE(Sprite, Widget, spriteName, fill, isRadial, isFlipped)
public:
    std::string spriteName;
    float fill = 1;  // how much of it shows, from the left, or clockwise from the top when it is radial
    bool isRadial = false;
    bool isFlipped = false;  // left and right

    void MakePixelPerfect();  // takes the size that the picture has by itself
    void Draw(Brush& p_brush) const override;

    static bool IsKnown(std::string_view p_name);
    static std::vector<std::string> ListNames(std::string_view p_part = "");  // of all sprites with that in their name, sorted
    static Vector2 SizeOf(std::string_view p_name);
};

// Shows a texture: a photo, or what another camera sees.
class Picture : public Widget {
    EXPOSE(Picture, Widget, texture, radius)
public:
    Shared<Texture> texture;
    float radius = 0;  // of its corners

    void Draw(Brush& p_brush) const override;
};

}  // namespace engine
