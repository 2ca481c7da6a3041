/*
 * Copies masks into pages in main memory and later uploads them as the layers of one array
 * texture. Add only writes to the newest page and marks the rows it touched; OpenGL is not used
 * until Use, which sends those rows and binds the texture. A mask thus shows up only if Use runs
 * between Add and the draw call. Once the last page has been started, MakeRoom drops all pages and
 * raises the generation, after which masks from before must no longer be drawn.
 */
#include "engine/render/GlyphAtlas.h"

#include <algorithm>

#include "engine/render/Graphics.h"

namespace engine {

namespace {

constexpr int SIDE = 1024, MAX_PAGES = 8;
constexpr int GAP = 1;  // pixels between masks, so that filtering does not mix neighbours

struct Page {
    std::vector<std::uint8_t> pixels = std::vector<std::uint8_t>(SIDE * SIDE);
    int x = GAP, y = GAP, rowHeight = 0;              // the place for the next mask
    // The initial values are an empty range: the first min and max replace both, and Use skips
    // pages whose last row is negative.
    int firstChangedRow = SIDE, lastChangedRow = -1;  // since the last upload
};

std::vector<Page> pages;
bool isFull = false;
int clearings = 0;

// Packs masks in rows.
bool FindPlace(Page& p_page, int p_width, int p_height) {
    // For example, a mask 30 wide at x = 1000 would end at 1031, beyond 1024, so it starts a new
    // row below the tallest mask of this one.
    if (p_page.x + p_width + GAP > SIDE) {
        p_page.x = GAP;
        p_page.y += p_page.rowHeight + GAP;
        p_page.rowHeight = 0;
    }
    return p_page.x + p_width + GAP <= SIDE && p_page.y + p_height + GAP <= SIDE;
}

}  // namespace

std::optional<Mask> GlyphAtlas::Add(int p_width, int p_height, const std::vector<std::uint8_t>& p_pixels) {
    // A mask whose longer side exceeds 1022 can never fit, so it is refused without marking the
    // atlas as full.
    if (isFull || std::max(p_width, p_height) + 2 * GAP > SIDE) return std::nullopt;
    if (pages.empty() || !FindPlace(pages.back(), p_width, p_height)) {
        isFull = pages.size() == MAX_PAGES;
        if (isFull) return std::nullopt;
        pages.emplace_back();
    }
    Page& page = pages.back();
    for (int row = 0; row < p_height; ++row)
        std::copy_n(&p_pixels[static_cast<std::size_t>(row * p_width)], p_width,
                    &page.pixels[static_cast<std::size_t>((page.y + row) * SIDE + page.x)]);
    page.firstChangedRow = std::min(page.firstChangedRow, page.y);
    page.lastChangedRow = std::max(page.lastChangedRow, page.y + p_height - 1);

    const auto side = static_cast<float>(SIDE);
    const auto left = static_cast<float>(page.x), top = static_cast<float>(page.y);
    // The bottom edge comes before the top one, since rows are stored top first: a mask of 20 by
    // 30 pixels at (1, 1) gets {1, 31, 21, 1} / 1024.
    const Rectangle part{left / side, (top + static_cast<float>(p_height)) / side, (left + static_cast<float>(p_width)) / side, top / side};
    page.x += p_width + GAP;
    page.rowHeight = std::max(page.rowHeight, p_height);
    return Mask{static_cast<int>(pages.size()) - 1, part, p_width, p_height};
}

int GlyphAtlas::generation() { return clearings; }

// The last page is only for masks that are added while a frame is being drawn, which would be missing in it otherwise.
void GlyphAtlas::MakeRoom() {
    if (pages.size() < MAX_PAGES) return;
    pages.clear();
    isFull = false;
    ++clearings;
}

void GlyphAtlas::Use(int p_unit) {
    static GLuint texture = 0;
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(p_unit));
    if (texture == 0) {
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
        glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_R8, SIDE, SIDE, MAX_PAGES);
        for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D_ARRAY, side, GL_CLAMP_TO_EDGE);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
    }
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (std::size_t i = 0; i < pages.size(); ++i) {
        Page& page = pages[i];
        if (page.lastChangedRow < 0) continue;
        // Whole rows are sent, so the source is one contiguous block: changes in rows 1 to 30 and
        // 32 to 50 become one upload of 50 rows.
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, page.firstChangedRow, static_cast<GLint>(i), SIDE, page.lastChangedRow - page.firstChangedRow + 1,
                        1, GL_RED, GL_UNSIGNED_BYTE, &page.pixels[static_cast<std::size_t>(page.firstChangedRow * SIDE)]);
        page.firstChangedRow = SIDE;
        page.lastChangedRow = -1;
    }
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

}  // namespace engine
