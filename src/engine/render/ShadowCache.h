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
    void Use(int p_size);  // makes it the target of further drawing, and binds it for shaders
    void Clear(int p_cascade) const;
    void Draw(const std::vector<DrawList::Draw>& p_casters, int p_cascade) const;
    void Copy(const ShadowMap& p_from, int p_cascade, std::uint64_t p_cells) const;  // copies some cells; see ShadowCascade::CellsOf

private:
    GLuint framebuffer = 0, texture = 0;
    int size = 0;  // of each cascade, in pixels
};

// Shadow caching: the shadows of resting things are drawn once, and kept for as long as they rest and the camera stays nearby. Each frame copies
// them, and adds the shadows of moving things.
class ShadowCache {
public:
    // Returns cascades with a margin around the camera's view, which stay in place until the view leaves them.
    const std::vector<ShadowCascade>& Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size);
    void Draw(const DrawList& p_drawList, int p_size);

    RestingCasters casters;

private:
    static constexpr std::uint64_t NOTHING = ~std::uint64_t{0};  // in place of a checksum, marks a cascade without valid shadows

    Matrix plane;  // the plane of the cascades
    std::vector<ShadowCascade> cascades;
    std::vector<std::uint64_t> covered;  // the cells of each cascade that had moving shadows in the last frame
    ShadowMap resting, all;
};

}  // namespace engine
