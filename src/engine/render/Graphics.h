#pragma once

// Shared by the source files of this module; only they see OpenGL.

#include <epoxy/gl.h>

#include <map>
#include <string>

#include "engine/maths/Color.h"
#include "engine/maths/Matrix.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shaders.h"
#include "engine/render/Texture.h"

namespace engine {

class Camera;

// A linked shader program. Both sources are prefixed with the common header in Graphics.cpp.
class Program {
public:
    Program(const std::string& p_name, const std::string& p_vertexText, const std::string& p_fragmentText);  // throws with the compiler's message
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program();

    void Use() const;
    int Place(std::string_view p_name) const;  // the location of a uniform, -1 for an unknown one
    void Set(std::string_view p_name, float p_value) const;
    void Set(std::string_view p_name, int p_value) const;
    void Set(std::string_view p_name, const Vector2& p_value) const;
    void Set(std::string_view p_name, const Vector3& p_value) const;
    void Set(std::string_view p_name, const Color& p_value) const;
    void Set(std::string_view p_name, const Texel& p_value) const;
    void Set(std::string_view p_name, const Matrix& p_value) const;
    void Set(std::string_view p_name, const std::vector<Color>& p_values) const;

private:
    GLuint id;
    mutable std::map<std::string, int, std::less<>> places;
};

// The texture units of textures that do not belong to the material.
enum TextureUnit { THINGS_UNIT = 8, SHAPES_UNIT, SHADOW_UNIT, NOISE_UNIT, DEPTH_UNIT, SURFACES_UNIT };

// A render target (framebuffer): the screen's, or that of a camera with a target texture.
class Canvas {
public:
    Canvas(int p_width, int p_height, int p_samples);
    Canvas(int p_width, int p_height);  // the window itself, whose depths cannot be read
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;
    ~Canvas();

    const int width, height, samples;

    void Use() const;  // makes it the target of all further drawing
    void CopyToTexture(GLuint p_texture) const;
    void CopyToWindow(int p_bottom);  // above a black bar of so many pixels
    bool isWindow() const { return framebuffer == 0; }
    void ShowColor(int p_unit);  // binds a texture with everything that has been drawn so far
    // Binds a texture with the depths of everything that has been drawn so far. For a finished canvas that needs no copy.
    void ShowDepth(int p_unit, bool p_isFinished = false);
    // Draws the picture of another canvas, scaled to this one, with a form of the shader "Picture". The blur is in pixels of the other canvas.
    void Take(Canvas& p_other, const std::string& p_form, float p_blur = 0);
    void TakeSmoothed(Canvas& p_other);  // draws a finished canvas with anti-aliasing, and copies its depths for shaders
    Image Read() const;

private:
    void CopyTo(GLuint p_framebuffer, int p_bottom = 0) const;  // resolves multisampling
    GLuint PictureFor(const Canvas& p_other);

    GLuint framebuffer = 0, color = 0, depth = 0;
    GLuint colorTexture = 0, ownDepthTexture = 0;  // replace `color` and `depth` when the canvas is not multisampled
    GLuint depthCopy = 0, depthTexture = 0, colorCopy = 0;
    std::unique_ptr<Canvas> plain;  // the resolved picture, for CopyToWindow
};

void FitPart(std::unique_ptr<Canvas>& p_canvas, const Canvas& p_whole, int p_part);  // makes a canvas whose sides are p_part times shorter

Canvas& ScreenCanvas();  // the current target of cameras without a texture

// With dynamic resolution, cameras of the world draw into a smaller canvas. The last of them scales it up to the screen, and then draws its labels
// and sprites at full resolution.
bool IsLastBeforeUpscaling(const Camera& p_camera);
void UpscaleWorld();

// A data texture for shaders: vec4s in rows of 1024.
class TexelTable {
public:
    TexelTable() = default;
    TexelTable(const TexelTable&) = delete;
    TexelTable& operator=(const TexelTable&) = delete;
    ~TexelTable();

    void Fill(std::vector<Texel>& p_texels, int p_unit);  // pads the last row
    void Use(int p_unit) const;

private:
    GLuint id = 0;
};

// A texture array: textures of one size that a shader selects by index.
class TextureStack {
public:
    explicit TextureStack(const std::vector<Shared<Texture>>& p_textures);  // a missing texture is white
    TextureStack(const TextureStack&) = delete;
    TextureStack& operator=(const TextureStack&) = delete;
    ~TextureStack();

    void Use(int p_unit) const;

private:
    GLuint id = 0;
};

// The settings of one graphics quality level.
struct Quality {
    int samples;                    // per pixel, for multisampling
    int shadowMaps;                 // at most ShadowCascade::MAX_COUNT
    int shadowSize;                 // of each shadow map, in pixels
    float resolution;               // of the world, as a fraction of the screen's
    float anisotropy;               // the maximum for anisotropic filtering
    bool hasEffects;                // ambient occlusion and glow
    float lodError = 1;             // the greatest error of a simplified mesh, in pixels
    bool isSoftwareWindow = false;  // a window without a graphics card: see "Without a graphics card" in docs/rendering.md

    static const Quality& Now();
};

struct Texture::State {
    Image image;
    GLuint id = 0;
    bool isChanged = true;           // since the last upload
    std::unique_ptr<Canvas> canvas;  // for a camera that draws into the texture

    GLuint Use(int p_unit, bool p_isRepeated = false);  // binds the texture, and uploads it first if it has changed
    Canvas& OpenCanvas();                               // for drawing into the texture; keeps its content
    void CloseCanvas();
    ~State();
};

struct Mesh::State {
    explicit State(const Mesh& p_mesh);
    ~State();

    static State& Of(const Mesh& p_mesh);  // creates it, or updates it after a change

    void Draw(int p_count) const;

    const Mesh* const owner;  // a copied mesh shares the state of the original until it is drawn
    const int version;
    int vertexCount = 0;
    TexelTable shapes;

private:
    GLuint array = 0, vertexBuffer = 0, indexBuffer = 0;
    int indexCount = 0;
};

}  // namespace engine
