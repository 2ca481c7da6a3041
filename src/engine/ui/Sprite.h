#pragma once

#include <string>

#include "engine/ui/SpriteLook.h"
#include "engine/ui/Widget.h"

namespace engine {

// An image of the interface by name: a shape of assets/Shapes.json, or else an icon. The widget's color tints it.
class Sprite : public Widget {
    EXPOSE(Sprite, Widget, spriteName, fill, isRadial, isFlipped, isUpsideDown)
public:
    SpriteName spriteName;
    float fill = 1;  // the visible fraction, from the left, or clockwise from the top if it is radial
    bool isRadial = false;
    bool isFlipped = false;     // mirrored horizontally
    bool isUpsideDown = false;  // mirrored vertically

    void MakePixelPerfect();  // sets the widget's size to the natural size of the image

    static bool IsKnown(std::string_view p_name) { return SpriteLook::Find(p_name) != nullptr; }
    static Vector2 SizeOf(std::string_view p_name);  // the natural size; zero for an unknown name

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
