/*
 * Loads font files and turns them into shaped glyphs, polygons and bitmaps. Each font opens its
 * file twice: HarfBuzz shapes text in font units, while FreeType supplies character numbers,
 * outlines and rasterised pixels. Fonts are loaded by style name on first request and kept from
 * then on. Bitmaps go into the shared glyph atlas, and each font remembers where its own are until
 * the atlas starts a new generation.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include <hb.h>

#include <algorithm>
#include <map>
#include <unordered_map>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/data/Files.h"
#include "engine/data/Style.h"

namespace engine {

// Shared by the faces and the stroker, and never closed. If the start fails, the exception leaves
// the static unset, so the next call tries again.
static FT_Library library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("FreeType does not start");
        return made;
    }();
    return library;
}

struct Font::State {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    // The first is the number of font units in an em; the other two are in ems.
    float unitsPerSize = 1, capitalHeight = 0, penWidth = 0;
    // The key packs glyph number, size and subpixel position, as Draw builds it.
    std::unordered_map<std::uint64_t, Picture> pictures;
    int generation = 0;  // the generation of the glyph atlas that the masks belong to
};

// The map is never destroyed and its nodes do not move, so a returned reference stays valid. A
// name is stored only after its fonts have loaded, so an exception leaves nothing half-filled
// behind. The first file is opened without a check, which makes its absence an error.
const std::vector<std::unique_ptr<const Font>>& Font::Find(std::string_view p_name) {
    static auto& found = *new std::map<std::string, std::vector<std::unique_ptr<const Font>>, std::less<>>;
    if (const auto known = found.find(p_name); known != found.end()) return known->second;
    constexpr float PEN = 0.03f;  // in ems; rounds the outlines of icons, and makes them as bold as the letters
    std::vector<std::unique_ptr<const Font>> fonts;
    for (const std::string& file : FindStyle<std::vector<std::string>>("fonts", p_name))
        if (fonts.empty() || Files::Exists(file))  // without the others, a system only lacks their characters
            fonts.push_back(std::make_unique<Font>(file, p_name == "icons" ? PEN : 0));
    return found[std::string(p_name)] = std::move(fonts);
}

Font::Font(const std::string& p_file, float p_penWidth) : state(std::make_unique<State>()) {
    state->penWidth = p_penWidth;
    if (FT_New_Face(library(), p_file.c_str(), 0, &state->face) != 0) throw DataError(Text("there is no font ", p_file));
    state->unitsPerSize = state->face->units_per_EM;
    hb_blob_t* content = hb_blob_create_from_file(p_file.c_str());
    hb_face_t* face = hb_face_create(content, 0);
    state->shaper = hb_font_create(face);
    // The font holds its own reference to the face, and the face to the blob, so both local ones
    // can be released here.
    hb_face_destroy(face);
    hb_blob_destroy(content);
    // Measured in unscaled font units, so it does not depend on the size that Draw sets on the
    // face.
    if (FT_Load_Char(state->face, 'H', FT_LOAD_NO_SCALE) == 0)
        state->capitalHeight = static_cast<float>(state->face->glyph->metrics.horiBearingY) / state->unitsPerSize;
}

Font::~Font() {
    hb_font_destroy(state->shaper);
    FT_Done_Face(state->face);
}

int Font::NumberOf(char32_t p_character) const { return static_cast<int>(FT_Get_Char_Index(state->face, p_character)); }
int Font::NumberOf(const std::string& p_name) const { return static_cast<int>(FT_Get_Name_Index(state->face, p_name.c_str())); }

float Font::capitalHeight() const { return state->capitalHeight; }

std::vector<Font::Glyph> Font::Shape(std::u32string_view p_text, bool p_isRightToLeft) const {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(p_text.data()), static_cast<int>(p_text.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer);
    // This comes after the guess, which also picks a direction from the script; the caller's
    // direction has to win.
    hb_buffer_set_direction(buffer, p_isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_shape(state->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // HarfBuzz scales a new font to its units per em, so this division gives ems.
    const auto part = [this](hb_position_t p_units) { return static_cast<float>(p_units) / state->unitsPerSize; };
    std::vector<Glyph> glyphs;
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({static_cast<int>(infos[i].codepoint),
                          static_cast<int>(infos[i].cluster),
                          part(places[i].x_advance),
                          {part(places[i].x_offset), part(places[i].y_offset)}});
    hb_buffer_destroy(buffer);
    // HarfBuzz returns glyphs from left to right even for right-to-left text; reversing them
    // restores reading order.
    if (p_isRightToLeft) std::ranges::reverse(glyphs);
    return glyphs;
}

namespace {

// Collects the contours of a glyph, with curves flattened into a few straight lines.
struct ContourCollector {
    std::vector<std::vector<Vector2>> contours;
    float unitsPerSize = 1;

    // Adds a Bezier curve of any degree that starts at the last point.
    static int Add(void* p_self, std::initializer_list<const FT_Vector*> p_points) {
        constexpr float TOLERANCE = 0.012f;  // in ems
        auto& self = *static_cast<ContourCollector*>(p_self);
        std::vector<Vector2>& contour = self.contours.back();
        // Begins with the contour's last point, or with nothing when the contour is new and the
        // point only starts it.
        std::vector<Vector2> controls(contour.end() - !contour.empty(), contour.end());
        for (const FT_Vector* point : p_points)
            controls.push_back(Vector2{static_cast<float>(point->x), static_cast<float>(point->y)} / self.unitsPerSize);
        // For a quadratic curve this is its greatest distance from the chord; for a cubic one it
        // is only an estimate from the first three points.
        const float bulge = controls.size() > 2 ? (controls[1] - (controls[0] + controls[2]) / 2).length() / 2 : 0;
        // The error shrinks with the square of the number of lines: a bulge of 0.1 gives the root
        // of 8.3, about 2.9, so 3 lines.
        const float steps = std::max(std::ceil(std::sqrt(bulge / TOLERANCE)), 1.f);
        for (float step = 1; step < steps; ++step) {
            std::vector<Vector2> points = controls;
            // De Casteljau's scheme: each pass blends neighbours and drops one point, until the
            // point on the curve is left.
            for (; points.size() > 1; points.pop_back())
                for (std::size_t i = 0; i + 1 < points.size(); ++i) points[i] = points[i] + (points[i + 1] - points[i]) * (step / steps);
            contour.push_back(points[0]);
        }
        contour.push_back(controls.back());
        return 0;
    }
};

}  // namespace

std::vector<std::vector<Vector2>> Font::Outline(int p_number) const {
    if (FT_Load_Glyph(state->face, static_cast<FT_UInt>(p_number), FT_LOAD_NO_SCALE) != 0) return {};
    using Point = const FT_Vector*;
    const FT_Outline_Funcs calls{
        [](Point p_to, void* p_self) {
            static_cast<ContourCollector*>(p_self)->contours.emplace_back();
            return ContourCollector::Add(p_self, {p_to});
        },
        [](Point p_to, void* p_self) { return ContourCollector::Add(p_self, {p_to}); },
        [](Point p_control, Point p_to, void* p_self) {
            return ContourCollector::Add(p_self, {p_control, p_to});
        },
        [](Point p_first, Point p_second, Point p_to, void* p_self) {
            return ContourCollector::Add(p_self, {p_first, p_second, p_to});
        },
        0,
        0,
    };
    FT_Outline& outline = state->face->glyph->outline;
    // Makes filled contours clockwise, whichever convention the font file follows. It changes only
    // the loaded glyph, which the next load overwrites.
    if (FT_Outline_Get_Orientation(&outline) == FT_ORIENTATION_POSTSCRIPT) FT_Outline_Reverse(&outline);
    ContourCollector collector{{}, state->unitsPerSize};
    FT_Outline_Decompose(&outline, &calls, &collector);
    for (std::vector<Vector2>& contour : collector.contours) contour.pop_back();  // the last point repeats the first one
    return collector.contours;
}

// Replaces the glyph with its outer border, grown by the radius in 1/64 pixel, and frees the
// original.
static void Stroke(FT_Glyph& p_glyph, float p_radius) {
    static const FT_Stroker pen = [] {
        FT_Stroker made = nullptr;
        FT_Stroker_New(library(), &made);
        return made;
    }();
    FT_Stroker_Set(pen, static_cast<FT_Fixed>(p_radius), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&p_glyph, pen, 0, 1);
}

static Font::Picture ToPicture(const FT_BitmapGlyphRec& p_glyph) {
    const FT_Bitmap& bitmap = p_glyph.bitmap;
    const auto width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (width == 0 || height == 0) return {};
    std::vector<std::uint8_t> pixels;
    // Rows are copied one by one because the pitch, the distance between their starts, may differ
    // from the width.
    for (int row = 0; row < height; ++row)
        pixels.insert(pixels.end(), bitmap.buffer + row * bitmap.pitch, bitmap.buffer + row * bitmap.pitch + width);
    const auto mask = GlyphAtlas::Add(width, height, pixels);
    // FreeType measures top upwards from the baseline: top 10 and height 12 put the lower edge at
    // -2.
    return mask ? Font::Picture{*mask, {static_cast<float>(p_glyph.left), static_cast<float>(p_glyph.top - height)}} : Font::Picture();
}

// Glyphs are rasterised at four subpixel positions across, which keeps their spacing even, and on whole pixels vertically.
const Font::Picture& Font::Draw(int p_number, float p_pixels, float p_part) const {
    // Masks of an older generation are no longer valid. Clearing also ends the life of references
    // that Draw returned earlier, so callers must not keep them.
    if (std::exchange(state->generation, GlyphAtlas::generation()) != GlyphAtlas::generation()) state->pictures.clear();
    // Sizes are in 1/64 pixel. The largest is 384 * 64 = 24576, which shifted by 2 stays below the
    // 24 bits under the glyph number, so keys cannot collide.
    const auto size = static_cast<std::uint64_t>(std::clamp(p_pixels, 1.f, LARGEST) * 64 + 0.5f),
               quarter = static_cast<std::uint64_t>(p_part * 4) & 3;
    // The empty picture is stored first, so a glyph that fails or has no pixels is not tried again
    // on every call.
    const auto [place, isNew] = state->pictures.try_emplace(static_cast<std::uint64_t>(p_number) << 24 | size << 2 | quarter);
    Picture& picture = place->second;
    if (!isNew) return picture;

    const FT_Face face = state->face;
    // At 72 dots per inch a point equals a pixel.
    FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(size), 72, 72);
    // Light hinting adjusts only heights, which leaves the subpixel positions across intact.
    const FT_Int32 manner = state->penWidth > 0 ? FT_LOAD_NO_HINTING : FT_LOAD_TARGET_LIGHT;
    if (FT_Load_Glyph(face, static_cast<FT_UInt>(p_number), manner | FT_LOAD_NO_BITMAP) != 0) return picture;
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return picture;
    // Half the width goes to each side: 0.03 ems at 50 pixels is 0.03 * 3200 / 2 = 48, or 0.75
    // pixels.
    if (state->penWidth > 0) Stroke(glyph, state->penWidth * static_cast<float>(size) / 2);
    FT_Vector start{static_cast<FT_Pos>(quarter * 16), 0};
    // On success the outline is freed and glyph points to the bitmap; on failure it still holds
    // the outline. The call below frees either.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &start, 1) == 0) picture = ToPicture(*reinterpret_cast<FT_BitmapGlyph>(glyph));
    FT_Done_Glyph(glyph);
    return picture;
}

}  // namespace engine
