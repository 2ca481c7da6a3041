/*
 * Turns names into layered looks and draws these into a batch. The first lookup builds a book from
 * the JSON file; later ones share it, and it grows by a look of one layer when a name turns out to
 * be an icon. Drawing goes through the layers in order, fits each into the place, tints it and
 * hands it on as a shape or as a glyph of the icon font. Sprite names read from data pass through
 * the same lookup.
 */
#include "engine/ui/SpriteLook.h"

#include <algorithm>
#include <map>

#include "engine/data/JsonFile.h"
#include "engine/object/Register.h"
#include "engine/render/QuadBatch.h"
#include "engine/resources/Described.h"
#include "engine/text/Font.h"

namespace engine {

REGISTER(SpriteLayer)
REGISTER(SpriteLook)

static constexpr const char* FILE_NAME = "assets/Shapes.json";

namespace {

class LookBook {
public:
    LookBook() {
        const auto content = ReadJson<Table>(FILE_NAME);
        InFile(FILE_NAME, [&] {
            for (const auto& [name, look] : content) {
                if (look.Is<std::string>()) otherNames[name] = look.As<std::string>();
                else InPlace(name, look.line, [&, &name = name, &look = look] { ReadField(look, OwnFileScope(), looks[name]); });
            }
            // Checked after all looks are read, since another name may stand before the look it
            // means. FindOwn does not follow other names, so they cannot be chained.
            for (const auto& [name, meant] : otherNames)
                if (!FindOwn(meant)) throw DataError(Text("there is no sprite ", meant), 0, name);
        });
    }

    // Tries other names first, then looks and icons, then what follows the last slash: "a/b/close"
    // goes straight on to "close", without trying "b/close".
    const SpriteLook* Find(const std::string& p_name) {
        if (const auto meant = otherNames.find(p_name); meant != otherNames.end()) return FindOwn(meant->second);
        if (const SpriteLook* own = FindOwn(p_name)) return own;
        const auto slash = p_name.rfind('/');
        return slash == p_name.npos ? nullptr : Find(p_name.substr(slash + 1));
    }

private:
    const SpriteLook* FindOwn(const std::string& p_name) {
        if (const auto found = looks.find(p_name); found != looks.end()) return &found->second;
        if (p_name.empty() || icons.NumberOf(p_name) == 0) return nullptr;
        // A map never moves its elements, so pointers handed out earlier stay valid when an icon
        // is added here.
        SpriteLook& look = looks[p_name];
        look.layers.emplace_back().icon = p_name;
        return &look;
    }

    const Font& icons = *Font::Find("icons").front();
    std::map<std::string, SpriteLook> looks;
    std::map<std::string, std::string> otherNames;
};

}  // namespace

static LookBook& book() {
    // Reading the file must not look up a SpriteName, as that would enter this initialisation
    // again; the icon of a layer is therefore a plain string.
    static auto& book = *new LookBook;
    return book;
}

const SpriteLook* SpriteLook::Find(std::string_view p_name) { return book().Find(std::string(p_name)); }

void ReadField(const Value& p_value, const Scope&, SpriteName& p_field) {
    p_field = p_value.As<std::string>();
    if (!p_field.empty() && !SpriteLook::Find(p_field))
        throw DataError(Text("there is no sprite ", p_field, ", neither in ", FILE_NAME, " nor as an icon"));
}

static Color Tint(const Color& p_color, const Color& p_tint, bool p_isTinted) {
    // An untinted layer keeps its own color, but still fades with the alpha of the tint.
    if (!p_isTinted) return {p_color.r, p_color.g, p_color.b, p_color.a * p_tint.a};
    return {p_color.r * p_tint.r, p_color.g * p_tint.g, p_color.b * p_tint.b, p_color.a * p_tint.a};
}

// Draws an icon. Its square extends below the baseline of text by an eighth.
static void DrawIcon(QuadBatch& p_batch, const std::string& p_icon, const Rectangle& p_place, const SpriteLook::Manner& p_manner,
                     const Gradient& p_colors) {
    const Font& font = *Font::Find("icons").front();
    // The glyph is rasterised at no more than LARGEST pixels. Dividing by the reduced `pixels`
    // below still gives the full size in units, so a larger icon is stretched.
    const float size = std::min(p_place.width(), p_place.height()), pixels = std::min(p_manner.pixels, Font::LARGEST / size);
    const Font::Picture& picture = font.Draw(font.NumberOf(p_icon), size * pixels);
    const Vector2 corner = p_batch.Snap(p_place.center() - Vector2{size, size} / 2) + (picture.corner / pixels + Vector2{0, size / 8});
    const Vector2 drawn = Vector2{static_cast<float>(picture.mask.width), static_cast<float>(picture.mask.height)} / pixels;
    Rectangle place{corner.x, corner.y, corner.x + drawn.x, corner.y + drawn.y};
    const Vector2 middle = p_place.center();
    // Exchanging the edges around the middle is what mirrors the image: with the middle at 50,
    // edges at 40 and 70 become 60 and 30.
    if (p_manner.isMirrored) place = {2 * middle.x - place.left, place.bottom, 2 * middle.x - place.right, place.top};
    if (p_manner.isUpsideDown) place = {place.left, 2 * middle.y - place.bottom, place.right, 2 * middle.y - place.top};
    p_batch.Draw(picture.mask, place, p_colors);
}

void SpriteLook::Draw(QuadBatch& p_batch, const Rectangle& p_place, const Manner& p_manner) const {
    // The smaller ratio counts: a look of 64 by 64 in a place of 128 by 96 gets 1.5, for its
    // distances as well as for radius, border and softness.
    const float scale = isScaled ? std::min(p_place.width() / size.x, p_place.height() / size.y) : 1;
    for (const SpriteLayer& layer : layers) {
        const Rectangle place{p_place.left + layer.left * scale, p_place.bottom + layer.bottom * scale, p_place.right - layer.right * scale,
                              p_place.top - layer.top * scale};
        Color top = Tint(layer.color, p_manner.tint, layer.isTinted);
        Color bottom = layer.bottomColor ? Tint(*layer.bottomColor, p_manner.tint, layer.isTinted) : top;
        if (p_manner.isUpsideDown) std::swap(top, bottom);
        if (!layer.icon.empty()) DrawIcon(p_batch, layer.icon, place, p_manner, Gradient::Down(top, bottom));
        else
            p_batch.Draw({.place = place,
                          .radius = layer.radius * scale,
                          .top = top,
                          .bottom = bottom,
                          .border = layer.border * scale,
                          .borderColor = Tint(layer.borderColor, p_manner.tint, layer.isTinted),
                          .softness = layer.softness * scale});
    }
}

}  // namespace engine
