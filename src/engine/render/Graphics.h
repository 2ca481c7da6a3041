#pragma once

// Shared by the source files of this room; only they see OpenGL.

#include <epoxy/gl.h>

#include <map>
#include <string>

#include "engine/maths/Color.h"
#include "engine/maths/Matrix.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace engine {

// A shader, compiled for the graphics card. Both texts start with what every shader needs (see Graphics.cpp).
class Program {
public:
    Program(const std::string& p_vertexText, const std::string& p_fragmentText);  // throws with the compiler's words
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program();

    void Use() const;
    int Place(const char* p_name) const;  // of a uniform, -1 without one
    void Set(const char* p_name, float p_value) const;
    void Set(const char* p_name, int p_value) const;
    void Set(const char* p_name, const Vector2& p_value) const;
    void Set(const char* p_name, const Vector3& p_value) const;
    void Set(const char* p_name, const Color& p_value) const;
    void Set(const char* p_name, const Matrix& p_value) const;

private:
    GLuint id;
    mutable std::map<std::string, int, std::less<>> places;
};

// What can be drawn into: the picture of the screen, that of a camera with a target.
class Canvas {
public:
    Canvas(int p_width, int p_height, int p_samples);
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;
    ~Canvas();

    const int width, height;

    void Use() const;                         // what is drawn from now on goes into it
    void CopyTo(GLuint p_framebuffer) const;  // one sample to a pixel
    Image Read() const;

private:
    GLuint framebuffer = 0, color = 0, depth = 0;
};

struct Texture::State {
    Image image;
    GLuint id = 0;
    bool isChanged = true;           // since it was handed over
    std::unique_ptr<Canvas> canvas;  // of a camera that draws into it

    GLuint Use(int p_unit);  // binds it, after handing over what has changed
    ~State();
};

}  // namespace engine
