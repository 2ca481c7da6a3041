/*
 * Keeps the shadows of resting things in one depth texture and combines them with moving ones in a
 * second. Fit comes first: it decides which cascades can stay in place, and marks the others as
 * invalid. Draw then renders resting casters again only where their checksum has changed, restores
 * the parts of the second texture that need it, and adds the moving casters. Both calls have to
 * agree on the cascades, as the draw list is indexed by them.
 */
#include "engine/render/ShadowCache.h"

#include "engine/render/DrawCalls.h"
#include "engine/render/Material.h"

namespace engine {

void ShadowMap::Use(int p_size) {
    glActiveTexture(GL_TEXTURE0 + SHADOW_UNIT);
    // Storage made by glTexStorage2D cannot be resized, so another size needs a new texture, and
    // the old content is lost. The framebuffer is kept and gets the new texture attached.
    if (std::exchange(size, p_size) != p_size) {
        glDeleteTextures(1, &texture);
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, size * ShadowCascade::MAX_COUNT, size);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        if (framebuffer == 0) glGenFramebuffers(1, &framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture, 0);
    }
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

void ShadowMap::Clear(int p_cascade) const {
    SetBlend(Blend::SOLID);
    // glClear ignores the viewport, so only the scissor box protects the neighbouring cascades.
    glEnable(GL_SCISSOR_TEST);
    glScissor(p_cascade * size, 0, size, size);
    glClear(GL_DEPTH_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

void ShadowMap::Draw(const std::vector<DrawList::Draw>& p_casters, int p_cascade) const {
    SetBlend(Blend::SOLID);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the casters slightly away from the light, so that lit surfaces do not shadow
    // themselves.
    glPolygonOffset(1.5f, 2);
    glViewport(p_cascade * size, 0, size, size);
    for (const DrawList::Draw& draw : p_casters) DrawShadow(draw, p_cascade);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMap::Copy(const ShadowMap& p_from, int p_cascade, std::uint64_t p_cells) const {
    constexpr int CELLS = ShadowCascade::CELLS;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, p_from.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    for (int cell = 0; cell < CELLS * CELLS; ++cell) {
        if (!(p_cells >> cell & 1)) continue;
        // Bit 0 is the first cell, and bit CELLS starts the second row. Source and target share
        // these coordinates, so both maps need the same size, which has to be a multiple of CELLS
        // to be covered completely.
        const int side = size / CELLS, x = p_cascade * size + cell % CELLS * side, y = cell / CELLS * side;
        glBlitFramebuffer(x, y, x + side, y + side, x, y, x + side, y + side, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

const std::vector<ShadowCascade>& ShadowCache::Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size) {
    constexpr float MARGIN = 1.25f;
    casters.ForgetOld();
    const std::vector<ShadowCascade> needed = ShadowCascade::Fit(p_camera, p_towardsSun, p_count, p_size, MARGIN);
    const Matrix view = ShadowCascade::PlaneOf(p_camera, p_towardsSun);
    // Shadows drawn for another plane are useless, so any change discards all cascades.
    if (std::exchange(plane, view).cells != view.cells) cascades.clear();
    cascades.resize(needed.size());
    covered.resize(needed.size());
    for (std::size_t i = 0; i < needed.size(); ++i) {
        // A fifth of the radius: of 50, a view of 40 needs the inner part, which leaves 10 to move
        // before the cascade has to follow.
        const float room = needed[i].radius * (1 - 1 / MARGIN);
        if (cascades[i].grain == needed[i].grain && (cascades[i].center - needed[i].center).length() < room) continue;
        cascades[i] = needed[i];
        cascades[i].kept = NOTHING;
    }
    return cascades;
}

void ShadowCache::Draw(const DrawList& p_drawList, int p_size) {
    for (std::size_t i = 0; i < cascades.size(); ++i) {
        const DrawList::Resting& own = p_drawList.resting[i];
        if (std::exchange(cascades[i].kept, own.checksum) == own.checksum) continue;
        resting.Use(p_size);
        resting.Clear(static_cast<int>(i));
        resting.Draw(own.draws, static_cast<int>(i));
        // The resting shadows are new, so the whole cascade has to be copied below.
        covered[i] = ~std::uint64_t{0};
    }
    // Has to follow the loop, which may have left the other map bound as target and texture.
    all.Use(p_size);
    for (std::size_t i = 0; i < cascades.size(); ++i) {
        // Copies the cells where things moved in the last frame, which erases their old shadows,
        // and stores the current ones for the next. If cells 1 and 2 had movement and now 2 and 3
        // have, 1 and 2 are copied; 3 still holds only resting shadows.
        all.Copy(resting, static_cast<int>(i), std::exchange(covered[i], p_drawList.resting[i].movingCells));
        all.Draw(p_drawList.shadows[i], static_cast<int>(i));
    }
}

}  // namespace engine
