#include "engine/ui/Sprite.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Sprite)
REGISTER(Picture)

void Sprite::MakePixelPerfect() { size = SizeOf(spriteName); }

void Sprite::Draw(Brush& p_brush) const {
    if (size.x > 0) p_brush.Draw({.place = place(), .radius = std::min(size.x, size.y) / 2, .top = color, .bottom = color});
}

bool Sprite::IsKnown(std::string_view p_name) { return !p_name.empty(); }
std::vector<std::string> Sprite::ListNames(std::string_view) { return {}; }
Vector2 Sprite::SizeOf(std::string_view) { return {64, 64}; }

void Picture::Draw(Brush& p_brush) const {
    if (texture) p_brush.Draw(texture, place(), {0, 0, 1, 1}, color);
}

}  // namespace engine
