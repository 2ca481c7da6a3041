#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/ShadowCascade.h"

namespace engine {

// A depth texture that holds the shadow maps of all cascades, side by side.
class ShadowMap {
public:
    void Use(int p_size);  // what is drawn from now on goes into it, and shaders see it
    void Clear(int p_cascade) const;
    void Draw(const std::vector<DrawList::Draw>& p_casters, int p_cascade) const;
    void Copy(const ShadowMap& p_from, int p_cascade, std::uint64_t p_cells) const;  // see ShadowCascade::CellsOf

private:
    GLuint framebuffer = 0, texture = 0;
    int size = 0;  // of each cascade, in pixels
};

// Shadow caching: what resting things cast is drawn once, and kept for as long as they rest and the camera stays about there. Each picture begins
// with that, and only what moves is drawn over it.
class ShadowCache {
public:
    // Cascades with a margin around what the camera sees, which stay in place until it leaves them.
    const std::vector<ShadowCascade>& Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size);
    void Draw(const DrawList& p_drawList, int p_size);

    RestingCasters casters;

private:
    static constexpr std::uint64_t NOTHING = ~std::uint64_t{0};  // in place of a checksum

    Matrix plane;  // of the cascades
    std::vector<ShadowCascade> cascades;
    std::vector<std::uint64_t> covered;  // the cells of each cascade in which something moved in the last picture
    ShadowMap resting, all;
};

}  // namespace engine
