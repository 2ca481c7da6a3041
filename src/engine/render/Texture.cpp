/*
 * Holds a picture as pixels in memory and hands them to OpenGL when it is used for drawing. Write
 * changes the pixels and marks them, and the next Use uploads them. Cameras draw into a canvas
 * that OpenCanvas makes on demand and that must exist when CloseCanvas copies it into the OpenGL
 * texture; the pixels in memory do not follow until FinishDrawing.
 */
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/object/Register.h"
#include "engine/render/Graphics.h"
#include "engine/render/Screen.h"

namespace engine {

REGISTER(Texture)

static Image WhitePixel() {
    Image image(1, 1);
    image.Set(0, 0, {});
    return image;
}

Texture::Texture() : Texture(WhitePixel()) {}
Texture::Texture(Image p_image) : own(std::make_unique<State>()) { own->image = std::move(p_image); }
Texture::~Texture() = default;

void ReadField(const Value& p_value, const Scope&, Shared<Texture>& p_field) {
    p_field = p_value.isAbsent() ? nullptr : Texture::Find(p_value.As<std::string>());
    if (!p_field && !p_value.isAbsent()) throw DataError(Text("there is no picture ", p_value.As<std::string>()));
}

int Texture::width() const { return own->image.width; }
int Texture::height() const { return own->image.height; }
const Image& Texture::image() const { return own->image; }
Image Texture::Read() const { return own->canvas ? own->canvas->Read() : own->image; }

void Texture::FinishDrawing() {
    // Must come before the reset, since Read takes the drawn picture from the canvas.
    own->image = Read();
    own->canvas.reset();
}

// The part must lie within the picture, as nothing is clipped. A pixel has 4 bytes, so {2, 3} in a
// picture 10 wide begins at byte 128.
void Texture::Write(int p_x, int p_y, const Image& p_part) {
    Image& image = own->image;
    for (int row = 0; row < p_part.height; ++row) {
        const std::uint8_t* from = &p_part.pixels[static_cast<std::size_t>(row * p_part.width * 4)];
        std::uint8_t* to = &image.pixels[static_cast<std::size_t>(((p_y + row) * image.width + p_x) * 4)];
        // Compared before the copy, so that writing equal pixels causes no upload.
        own->isChanged |= !std::equal(from, from + p_part.width * 4, to);
        std::copy_n(from, p_part.width * 4, to);
    }
}

GLuint Texture::State::Use(int p_unit, bool p_isRepeated) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(p_unit));
    const bool isNew = id == 0;
    if (isNew) glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    // Set at each use, because the same texture may be repeated in one place and not in another.
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, p_isRepeated ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    if (!std::exchange(isChanged, false)) return id;
    if (isNew) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    } else {
        // Reuses the storage of the first upload, so the size of the image must not change.
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    }
    glGenerateMipmap(GL_TEXTURE_2D);
    return id;
}

Canvas& Texture::State::OpenCanvas() {
    if (!canvas) canvas = std::make_unique<Canvas>(image.width, image.height, Quality::Now().samples);
    return *canvas;
}

void Texture::State::CloseCanvas() {
    // Use uploads pending pixels first; later they would cover what was drawn.
    canvas->CopyToTexture(Use(0));
    glGenerateMipmap(GL_TEXTURE_2D);
}

Texture::State::~State() {
    if (id != 0 && Screen::isOpen()) glDeleteTextures(1, &id);
}

}  // namespace engine
