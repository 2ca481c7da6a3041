#include "engine/ui/Sprite.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Sprite)
REGISTER(Picture)

void Sprite::MakePixelPerfect() { size = SizeOf(spriteName); }

Vector2 Sprite::SizeOf(std::string_view p_name) {
    const SpriteLook* look = SpriteLook::Find(p_name);
    return look ? look->size : Vector2();
}

void Sprite::Paint(Brush& p_brush) const {
    const SpriteLook* look = SpriteLook::Find(spriteName);
    if (!look || fill <= 0) return;
    p_brush.SetFill(place(), fill, isRadial);
    look->Draw(p_brush, place(), {color, rendered.Of(p_brush.pixelsPerUnit()), isFlipped, isUpsideDown});
    p_brush.SetFill({}, 1, false);
}

void Picture::Paint(Brush& p_brush) const {
    if (texture) p_brush.Draw(texture, place(), {0, 0, 1, 1}, color, radius);
}

}  // namespace engine
