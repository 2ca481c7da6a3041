#pragma once

#include <string>
#include <vector>

#include "engine/ui/SpriteLook.h"
#include "engine/ui/Widget.h"

namespace engine {

// A picture of the interface by its name: one of the shapes in assets/Shapes.json, or else an icon. Its color tints it.
class Sprite : public Widget {
    EXPOSE(Sprite, Widget, spriteName, fill, isRadial, isFlipped, isUpsideDown)
public:
    SpriteName spriteName;
    float fill = 1;  // how much of it shows, from the left, or clockwise from the top when it is radial
    bool isRadial = false;
    bool isFlipped = false;     // left and right
    bool isUpsideDown = false;  // top and bottom

    void MakePixelPerfect();  // takes the size that the picture has by itself

    static bool IsKnown(std::string_view p_name) { return SpriteLook::Find(p_name) != nullptr; }
    static std::vector<std::string> ListNames(std::string_view p_part = "") { return SpriteLook::ListNames(p_part); }
    static Vector2 SizeOf(std::string_view p_name);  // zero for an unknown one

private:
    void Paint(QuadBatch& p_batch) const override;
    mutable RenderedSize rendered;
};

// Shows a texture: a photo, or what another camera sees.
class Picture : public Widget {
    EXPOSE(Picture, Widget, texture, radius)
public:
    Shared<Texture> texture;
    float radius = 0;  // of its corners

private:
    void Paint(QuadBatch& p_batch) const override;
};

}  // namespace engine
