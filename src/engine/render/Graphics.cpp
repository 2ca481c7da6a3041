#include "engine/render/Graphics.h"

#include <vector>

namespace engine {

static constexpr const char* START = "#version 300 es\nprecision highp float;\nprecision highp int;\n";

static GLuint Compile(GLenum p_kind, const std::string& p_text) {
    const GLuint shader = glCreateShader(p_kind);
    const char* parts[] = {START, p_text.c_str()};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (isCompiled) return shader;
    char words[2000] = "";
    glGetShaderInfoLog(shader, sizeof words, nullptr, words);
    throw std::runtime_error(words);
}

Program::Program(const std::string& p_vertexText, const std::string& p_fragmentText) : id(glCreateProgram()) {
    const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, p_vertexText), Compile(GL_FRAGMENT_SHADER, p_fragmentText)};
    for (const GLuint shader : shaders) glAttachShader(id, shader);
    glLinkProgram(id);
    for (const GLuint shader : shaders) glDeleteShader(shader);
    GLint isLinked = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &isLinked);
    if (isLinked) return;
    char words[2000] = "";
    glGetProgramInfoLog(id, sizeof words, nullptr, words);
    throw std::runtime_error(words);
}

Program::~Program() { glDeleteProgram(id); }

void Program::Use() const { glUseProgram(id); }

int Program::Place(const char* p_name) const {
    const auto found = places.find(p_name);
    return found != places.end() ? found->second : places[p_name] = glGetUniformLocation(id, p_name);
}

void Program::Set(const char* p_name, float p_value) const { glUniform1f(Place(p_name), p_value); }
void Program::Set(const char* p_name, int p_value) const { glUniform1i(Place(p_name), p_value); }
void Program::Set(const char* p_name, const Vector2& p_value) const { glUniform2f(Place(p_name), p_value.x, p_value.y); }
void Program::Set(const char* p_name, const Vector3& p_value) const { glUniform3f(Place(p_name), p_value.x, p_value.y, p_value.z); }
void Program::Set(const char* p_name, const Color& p_value) const { glUniform4f(Place(p_name), p_value.r, p_value.g, p_value.b, p_value.a); }
void Program::Set(const char* p_name, const Matrix& p_value) const { glUniformMatrix4fv(Place(p_name), 1, GL_FALSE, p_value.cells.data()); }

Canvas::Canvas(int p_width, int p_height, int p_samples) : width(p_width), height(p_height) {
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    const auto add = [&](GLuint& p_buffer, GLenum p_format, GLenum p_place) {
        glGenRenderbuffers(1, &p_buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, p_buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, p_samples, p_format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, p_place, GL_RENDERBUFFER, p_buffer);
    };
    add(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    add(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

Canvas::~Canvas() {
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &color);
    glDeleteRenderbuffers(1, &depth);
}

void Canvas::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, width, height);
}

void Canvas::CopyTo(GLuint p_framebuffer) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, p_framebuffer);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Image Canvas::Read() const {
    const Canvas plain(width, height, 0);
    CopyTo(plain.framebuffer);
    Image picture(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, plain.framebuffer);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    return picture;
}

}  // namespace engine
