/*
 * Draws named looks and plain textures as widgets, searching for the look again at each paint, so
 * that a new spriteName shows at the next one.
 */
#include "engine/ui/Sprite.h"

#include <set>

#include "engine/data/Log.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(Sprite)
REGISTER(Picture)

void Sprite::MakePixelPerfect() { size = SizeOf(spriteName); }

Vector2 Sprite::SizeOf(std::string_view p_name) {
    const SpriteLook* look = SpriteLook::Find(p_name);
    return look ? look->size : Vector2();
}

static void WarnOnce(const std::string& p_name) {
    static std::set<std::string> warned;
    if (!p_name.empty() && warned.insert(p_name).second) WriteLog(LogLevel::WARNING, Text("there is no sprite ", p_name));
}

void Sprite::Paint(QuadBatch& p_batch) const {
    const SpriteLook* look = SpriteLook::Find(spriteName);
    if (!look) return WarnOnce(spriteName);
    if (fill <= 0) return;
    // Cuts all layers of the look together. The batch keeps this setting, so without the reset
    // below it would also cut what is drawn after it.
    p_batch.SetFill(place(), fill, isRadial);
    look->Draw(p_batch, place(), {shownColor(), rendered.Of(p_batch.pixelsPerUnit()), isFlipped, isUpsideDown});
    p_batch.SetFill({}, 1, false);
}

void Picture::Paint(QuadBatch& p_batch) const {
    if (texture) p_batch.Draw(texture, place(), {0, 0, 1, 1}, color, radius);
}

}  // namespace engine
