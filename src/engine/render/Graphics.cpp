/*
 * Wraps the OpenGL objects that rendering passes share: shader programs, canvases to draw into,
 * and textures that hold tables or stacks of images. A canvas without multisampling keeps its
 * color and depth in textures that shaders can read directly, while a multisampled one has
 * renderbuffers, which are first resolved into copies that are made when needed. Passes from
 * canvas to canvas fetch the source's picture, bind the target and then draw one triangle over its
 * viewport. The functions leave bindings, the viewport and depth state changed, so the order of
 * their calls matters.
 */
#include "engine/render/Graphics.h"

#include <bit>
#include <vector>

#include "engine/data/Text.h"
#include "engine/render/DrawCalls.h"
#include "engine/render/Screen.h"

namespace engine {

static constexpr const char* START = "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n";

// Both stages get START in front, as the version has to come first in a shader, so the given text
// must not contain one. FRAGMENT is defined only for the fragment stage, which lets the same text
// serve both stages. Throws with the compiler's log on failure.
static GLuint Compile(GLenum p_kind, const std::string& p_name, const std::string& p_text) {
    const GLuint shader = glCreateShader(p_kind);
    const char* parts[] = {START, p_kind == GL_FRAGMENT_SHADER ? "#define FRAGMENT\n" : "", p_text.c_str()};
    glShaderSource(shader, 3, parts, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (isCompiled) return shader;
    char words[2000] = "";
    glGetShaderInfoLog(shader, sizeof words, nullptr, words);
    throw std::runtime_error(Text("the shader ", p_name, ": ", words));
}

Program::Program(const std::string& p_name, const std::string& p_vertexText, const std::string& p_fragmentText) : id(glCreateProgram()) {
    const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, p_name, p_vertexText), Compile(GL_FRAGMENT_SHADER, p_name, p_fragmentText)};
    for (const GLuint shader : shaders) glAttachShader(id, shader);
    glLinkProgram(id);
    // The shaders are still attached, so this only marks them; OpenGL frees them along with the
    // program.
    for (const GLuint shader : shaders) glDeleteShader(shader);
    GLint isLinked = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char words[2000] = "";
        glGetProgramInfoLog(id, sizeof words, nullptr, words);
        throw std::runtime_error(Text("the shader ", p_name, ": ", words));
    }
    // Programs that do not use the block have no index for it and are skipped. The others read it
    // from binding point 0.
    if (const GLuint frame = glGetUniformBlockIndex(id, "Frame"); frame != GL_INVALID_INDEX) glUniformBlockBinding(id, frame, 0);
    // Uniforms are set on the program in use, so this has to come before the samplers are
    // assigned.
    Use();
    // Samplers keep their units for the life of the program. A name that the program lacks has the
    // location -1, which OpenGL ignores.
    const std::pair<const char*, TextureUnit> units[] = {{"things", THINGS_UNIT}, {"shapes", SHAPES_UNIT}, {"shadowMap", SHADOW_UNIT},
                                                         {"noise", NOISE_UNIT},   {"depths", DEPTH_UNIT},  {"surfaces", SURFACES_UNIT}};
    for (const auto& [name, unit] : units) Set(name, unit);
}

Program::~Program() { glDeleteProgram(id); }

void Program::Use() const { glUseProgram(id); }

// Remembers locations by name, including -1 for absent uniforms, so OpenGL is asked only once for
// each name.
int Program::Place(std::string_view p_name) const {
    const auto found = places.find(p_name);
    if (found != places.end()) return found->second;
    return places[std::string(p_name)] = glGetUniformLocation(id, std::string(p_name).c_str());
}

// All setters act on the program in use, so Use has to be called on this one first.
void Program::Set(std::string_view p_name, float p_value) const { glUniform1f(Place(p_name), p_value); }
void Program::Set(std::string_view p_name, int p_value) const { glUniform1i(Place(p_name), p_value); }
void Program::Set(std::string_view p_name, const Vector2& p_value) const { glUniform2f(Place(p_name), p_value.x, p_value.y); }
void Program::Set(std::string_view p_name, const Vector3& p_value) const { glUniform3f(Place(p_name), p_value.x, p_value.y, p_value.z); }
// Four floats are read from the address of the first member, so the members of Color, and of Texel
// below, have to stay adjacent and in order.
void Program::Set(std::string_view p_name, const Color& p_value) const { glUniform4fv(Place(p_name), 1, &p_value.r); }
void Program::Set(std::string_view p_name, const Texel& p_value) const { glUniform4fv(Place(p_name), 1, &p_value.x); }
void Program::Set(std::string_view p_name, const Matrix& p_value) const { glUniformMatrix4fv(Place(p_name), 1, GL_FALSE, p_value.cells.data()); }
// Fills a uniform array from its first element. The list must not be empty, since its front is
// accessed.
void Program::Set(std::string_view p_name, const std::vector<Color>& p_values) const {
    glUniform4fv(Place(p_name), static_cast<GLsizei>(p_values.size()), &p_values.front().r);
}

static GLuint MakePicture(int p_width, int p_height) {
    GLuint texture = 0;
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // Reserves all mipmap levels, because this kind of storage cannot grow when Take generates
    // them later: 1920 by 1080 gives 1 + 10 = 11 levels.
    glTexStorage2D(GL_TEXTURE_2D, 1 + static_cast<GLsizei>(std::log2(std::max(p_width, p_height))), GL_RGBA8, p_width, p_height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

// The format equals that of the multisampled depth buffer, which a depth blit requires. Depth
// textures that are read without comparison cannot be filtered linearly, hence GL_NEAREST.
static GLuint MakeDepths(int p_width, int p_height) {
    GLuint texture = 0;
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, p_width, p_height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    return texture;
}

// Draws a texture over the whole viewport.
static void DrawPicture(GLuint p_texture, const std::string& p_form, float p_blur = 0) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, p_texture);
    const Program& program = FindProgram("Picture", p_form);
    program.Use();
    program.Set("picture", 0);
    if (p_blur > 0) program.Set("blur", p_blur);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// The same, for a form of the shader that also writes depths.
static void DrawDepths(GLuint p_texture, const std::string& p_form) {
    // OpenGL writes depths only while the depth test is enabled, so it is turned on with a
    // function that lets every pixel pass. Afterwards the test stays on, with writing turned off.
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_ALWAYS);
    glDepthMask(GL_TRUE);
    DrawPicture(p_texture, p_form);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_FALSE);
}

// With zero samples, color and depth become textures that later passes can read; otherwise they
// are multisampled renderbuffers. The new framebuffer stays bound.
Canvas::Canvas(int p_width, int p_height, int p_samples) : width(p_width), height(p_height), samples(p_samples) {
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    const auto add = [&](GLuint& p_buffer, GLenum p_format, GLenum p_place) {
        glGenRenderbuffers(1, &p_buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, p_buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, p_samples, p_format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, p_place, GL_RENDERBUFFER, p_buffer);
    };
    if (samples == 0) {
        colorTexture = MakePicture(width, height);
        ownDepthTexture = MakeDepths(width, height);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colorTexture, 0);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, ownDepthTexture, 0);
    } else {
        add(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
        add(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    }
}

Canvas::Canvas(int p_width, int p_height) : width(p_width), height(p_height), samples(0) {}

// OpenGL ignores the name 0 when deleting, so buffers that were never created need no check.
Canvas::~Canvas() {
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &color);
    glDeleteRenderbuffers(1, &depth);
    glDeleteFramebuffers(1, &depthCopy);
    glDeleteTextures(1, &depthTexture);
    glDeleteTextures(1, &colorTexture);
    glDeleteTextures(1, &ownDepthTexture);
    glDeleteTextures(1, &colorCopy);
}

// The viewport is not part of a framebuffer, so it has to be set again with each change of canvas.
void Canvas::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, width, height);
}

// Resolves the samples if there are several, which OpenGL allows only between areas of equal size.
// Both framebuffer bindings are changed.
void Canvas::CopyTo(GLuint p_framebuffer, int p_bottom) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, p_framebuffer);
    glBlitFramebuffer(0, 0, width, height, 0, p_bottom, width, p_bottom + height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Wraps the texture in a temporary framebuffer. Deleting that one while it is bound puts the
// window's framebuffer in its place for drawing, so callers need Use before they draw into a
// canvas.
void Canvas::CopyToTexture(GLuint p_texture) const {
    GLuint copy = 0;
    glGenFramebuffers(1, &copy);
    glBindFramebuffer(GL_FRAMEBUFFER, copy);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, p_texture, 0);
    CopyTo(copy);
    glDeleteFramebuffers(1, &copy);
}

// Multisampled canvases are resolved into a plain one first, since the window may have another format. A plain one is drawn rather than copied: with
// software rendering, a copy waits until everything has been drawn.
void Canvas::CopyToWindow(int p_bottom) {
    if (isWindow()) return;
    // The picture then does not cover the bottom of the window, which would keep old contents
    // without clearing.
    if (p_bottom > 0) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    if (samples == 0) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glViewport(0, p_bottom, width, height);
        glDisable(GL_DEPTH_TEST);
        BindEmptyVertexArray();
        return DrawPicture(colorTexture, "");
    }
    if (!plain) plain = std::make_unique<Canvas>(width, height, 0);
    CopyTo(plain->framebuffer);
    plain->CopyTo(0, p_bottom);
}

// As in CopyToWindow, depths with one sample are drawn rather than copied.
void Canvas::ShowDepth(int p_unit, bool p_isFinished) {
    // A texture must not be read while it is attached to the framebuffer being drawn into with
    // depth writes, so an unfinished canvas shows a copy of its depths.
    const bool isCopied = samples > 0 || !p_isFinished;
    if (isCopied && depthCopy == 0) {
        depthTexture = MakeDepths(width, height);
        glGenFramebuffers(1, &depthCopy);
        glBindFramebuffer(GL_FRAMEBUFFER, depthCopy);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depthTexture, 0);
    }
    // The viewport is not set here, so the canvas's own has to be in force already, as it is after
    // Use.
    if (isCopied && samples == 0) {
        glBindFramebuffer(GL_FRAMEBUFFER, depthCopy);
        BindEmptyVertexArray();
        DrawDepths(ownDepthTexture, "DEPTH");
    } else if (isCopied) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, depthCopy);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    }
    // Comes after the copying, which itself binds textures to unit 0. Use then returns to this
    // canvas, as the copying may have bound other framebuffers.
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(p_unit));
    glBindTexture(GL_TEXTURE_2D, isCopied ? depthTexture : ownDepthTexture);
    Use();
}

// Returns a texture with the canvas's picture. It is a copy if the canvas is multisampled, or if the picture is to be drawn into the canvas itself.
GLuint Canvas::PictureFor(const Canvas& p_other) {
    // Reading a canvas's texture while drawing into the same canvas is undefined in OpenGL, so
    // that case falls through to the copy. Its storage is kept, but its contents are renewed with
    // each call.
    if (colorTexture != 0 && &p_other != this) return colorTexture;
    if (colorCopy == 0) colorCopy = MakePicture(width, height);
    CopyToTexture(colorCopy);
    return colorCopy;
}

// For a multisampled canvas this shows a copy of the present state, so later drawing does not
// appear in it. Making the copy changes the framebuffer binding, so call Use before drawing on.
void Canvas::ShowColor(int p_unit) {
    const GLuint picture = colorTexture != 0 ? colorTexture : PictureFor(*this);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(p_unit));
    glBindTexture(GL_TEXTURE_2D, picture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

// Leaves the texture bound to unit 0, where the mipmap generation in Take expects it.
static void FilterPicture(GLuint p_texture, GLint p_filter) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, p_texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, p_filter);
}

void Canvas::Take(Canvas& p_other, const std::string& p_form, float p_blur) {
    // The picture has to be fetched before Use, since making a copy binds other framebuffers.
    const GLuint picture = p_other.PictureFor(*this);
    FilterPicture(picture, p_blur > 0 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    if (p_blur > 0) glGenerateMipmap(GL_TEXTURE_2D);

    Use();
    glDisable(GL_DEPTH_TEST);
    DrawPicture(picture, p_form, p_blur);
}

// Also copies the depths, against which labels are tested: after several passes have drawn into a texture, the software renderer waits for all
// pending drawing before each read of it.
void Canvas::TakeSmoothed(Canvas& p_other) {
    const GLuint picture = p_other.PictureFor(*this);
    // This call ends by binding the other canvas, so Use has to follow it. Both the picture and
    // these depths are in place when the smoothing shader runs.
    p_other.ShowDepth(DEPTH_UNIT, true);
    FilterPicture(picture, GL_LINEAR);
    Use();
    BindEmptyVertexArray();
    DrawDepths(picture, "SMOOTHED");
    // Replaces the other canvas's depths on the unit with those just written.
    ShowDepth(DEPTH_UNIT, true);
}

Image Canvas::Read() const {
    // Pixels cannot be read from a multisampled framebuffer, so they go through a plain canvas.
    // OpenGL delivers the bottom row first.
    const Canvas plain(width, height, 0);
    CopyTo(plain.framebuffer);
    Image picture(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, plain.framebuffer);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    // Also reports an error left over from earlier OpenGL calls, not just from this reading.
    if (const GLenum error = glGetError()) throw std::runtime_error(Text("OpenGL reports error ", static_cast<int>(error)));
    return picture;
}

void FitPart(std::unique_ptr<Canvas>& p_canvas, const Canvas& p_whole, int p_part) {
    // Rounds up, so that the part covers the whole: a width of 1366 with p_part 4 gives 342 rather
    // than 341. The canvas is replaced, and its contents lost, only when the size changes.
    const int width = (p_whole.width + p_part - 1) / p_part, height = (p_whole.height + p_part - 1) / p_part;
    if (!p_canvas || p_canvas->width != width || p_canvas->height != height) p_canvas = std::make_unique<Canvas>(width, height, 0);
}

TexelTable::~TexelTable() {
    // Without an open screen there may be no OpenGL context left to delete from.
    if (id != 0 && Screen::isOpen()) glDeleteTextures(1, &id);
}

void TexelTable::Fill(std::vector<Texel>& p_texels, int p_unit) {
    constexpr std::size_t ROW = 1024;
    // Rounds up to full rows: 3000 texels take 3 rows, while 4000 take 4, which the next line
    // raises to 5.
    std::size_t rows = (p_texels.size() + ROW - 1) / ROW;
    if (std::has_single_bit(rows)) ++rows;  // the software renderer compiles all shaders anew for a texture whose height is a power of two
    // The upload reads full rows, so the caller's own vector is padded. Texel n lies in column n %
    // 1024 of row n / 1024.
    p_texels.resize(rows * ROW);
    if (id == 0) glGenTextures(1, &id);
    Use(p_unit);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, ROW, static_cast<GLsizei>(rows), 0, GL_RGBA, GL_FLOAT, p_texels.data());
}

TextureStack::TextureStack(const std::vector<Shared<Texture>>& p_textures) {
    constexpr int SIZE = 256;
    glGenTextures(1, &id);
    Use(SURFACES_UNIT);
    // Nine levels lead from 256 pixels down to 1. All layers of an array texture share one size,
    // so every image is resized to it.
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 9, GL_RGBA8, SIZE, SIZE, static_cast<GLsizei>(p_textures.size()));
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    for (std::size_t i = 0; i < p_textures.size(); ++i) {
        Image picture(SIZE, SIZE);
        // A missing texture becomes an opaque white layer, which keeps layer numbers equal to the
        // indices in the list.
        if (p_textures[i]) picture = p_textures[i]->image().Resized(SIZE, SIZE);
        else picture.pixels.assign(picture.pixels.size(), 255);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, static_cast<int>(i), SIZE, SIZE, 1, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    }
    glGenerateMipmap(GL_TEXTURE_2D_ARRAY);
}

TextureStack::~TextureStack() { glDeleteTextures(1, &id); }

void TextureStack::Use(int p_unit) const {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(p_unit));
    glBindTexture(GL_TEXTURE_2D_ARRAY, id);
}

void TexelTable::Use(int p_unit) const {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(p_unit));
    glBindTexture(GL_TEXTURE_2D, id);
}

}  // namespace engine
