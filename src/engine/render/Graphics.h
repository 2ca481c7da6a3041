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
    Program(const std::string& p_vertexText, const std::string& p_fragmentText);  // throws with the compiler's words
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program();

    void Use() const;
    int Place(std::string_view p_name) const;  // of a uniform, -1 without one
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

// The places at which shaders find the textures that are not the material's.
enum TextureUnit { THINGS_UNIT = 8, SHAPES_UNIT, SHADOW_UNIT, NOISE_UNIT, DEPTH_UNIT, SURFACES_UNIT };

// A render target (framebuffer): the screen's, or that of a camera with a target texture.
class Canvas {
public:
    Canvas(int p_width, int p_height, int p_samples);
    Canvas(int p_width, int p_height);  // the window itself, of which nobody can read the depths
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;
    ~Canvas();

    const int width, height, samples;

    void Use() const;  // what is drawn from now on goes into it
    void CopyToTexture(GLuint p_texture) const;
    void CopyToWindow(int p_bottom);  // above a black bar of so many pixels
    bool isWindow() const { return framebuffer == 0; }
    void ShowColor(int p_unit);  // lets shaders read what has been drawn so far
    // Lets shaders read how far away everything is that has been drawn so far. When the canvas is finished, that needs no copy.
    void ShowDepth(int p_unit, bool p_isFinished = false);
    // The picture of another one in its own size, by a form of the shader Picture. The blur is in pixels of that one.
    void Take(Canvas& p_other, const std::string& p_form, float p_blur = 0);
    void TakeSmoothed(Canvas& p_other);  // that of a finished one with smooth edges, and its depths, which shaders can read then
    Image Read() const;

private:
    void CopyTo(GLuint p_framebuffer, int p_bottom = 0) const;  // one sample to a pixel
    GLuint PictureFor(const Canvas& p_other);

    GLuint framebuffer = 0, color = 0, depth = 0;
    GLuint colorTexture = 0, ownDepthTexture = 0;  // in place of "color" and "depth" where a pixel has one sample
    GLuint depthCopy = 0, depthTexture = 0, colorCopy = 0;
    std::unique_ptr<Canvas> plain;  // on the way to the window
};

void FitPart(std::unique_ptr<Canvas>& p_canvas, const Canvas& p_whole, int p_part);  // makes one of so many times fewer pixels across

Canvas& ScreenCanvas();  // into which cameras without a target draw now

// With dynamic resolution the world's cameras draw into a smaller canvas. The last of them scales it up to the screen itself, and draws its
// labels and sprites after that, at full resolution.
bool IsLastBeforeUpscaling(const Camera& p_camera);
void UpscaleWorld();

// A data texture for shaders: vec4s in rows of 1024.
class TexelTable {
public:
    TexelTable() = default;
    TexelTable(const TexelTable&) = delete;
    TexelTable& operator=(const TexelTable&) = delete;
    ~TexelTable();

    void Fill(std::vector<Texel>& p_texels, int p_unit);  // fills up its last row
    void Use(int p_unit) const;

private:
    GLuint id = 0;
};

// A texture array: textures of one size that a shader selects by index.
class TextureStack {
public:
    explicit TextureStack(const std::vector<Shared<Texture>>& p_textures);  // white where there is none
    TextureStack(const TextureStack&) = delete;
    TextureStack& operator=(const TextureStack&) = delete;
    ~TextureStack();

    void Use(int p_unit) const;

private:
    GLuint id = 0;
};

// The settings of one graphics quality level.
struct Quality {
    int samples;                    // of each pixel
    int shadowMaps;                 // at most ShadowCascade::MOST
    int shadowSize;                 // of each of them, in pixels
    float resolution;               // of the world, as a part of that of the screen
    float anisotropy;               // samples at most that a texture seen at a grazing angle takes
    bool hasEffects;                // ambient occlusion and glow
    float lodError = 1;             // how many pixels a simplified mesh may stray from the original
    bool isSoftwareWindow = false;  // no graphics card, and yet it has to be fluent: see "Without a graphics card" in docs/rendering.md

    static const Quality& Now();
};

struct Texture::State {
    Image image;
    GLuint id = 0;
    bool isChanged = true;           // since it was handed over
    std::unique_ptr<Canvas> canvas;  // of a camera that draws into it

    GLuint Use(int p_unit, bool p_isRepeated = false);  // binds it, after handing over what has changed
    Canvas& OpenCanvas();                               // to draw into it; what is in it stays
    void CloseCanvas();
    ~State();
};

struct Mesh::State {
    explicit State(const Mesh& p_mesh);
    ~State();

    static State& Of(const Mesh& p_mesh);  // up to date

    void Draw(int p_count) const;

    const Mesh* const owner;  // a copied mesh starts with the state of the original
    const int version;
    int vertexCount = 0;
    TexelTable shapes;

private:
    GLuint array = 0, vertexBuffer = 0, indexBuffer = 0;
    int indexCount = 0;
};

}  // namespace engine
