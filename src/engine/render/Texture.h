#pragma once

#include <memory>

#include "engine/object/ClassInfo.h"
#include "engine/render/Image.h"

namespace engine {

// A picture that can be drawn. "Realms/Arctic" is assets/Pictures/Realms/Arctic.png, .jpg or .json, which is a Drawing. On surfaces in the world it
// is repeated, in the interface it never is.
class Texture final : public Asset {
    EXPOSE(Texture, Asset)
public:
    Texture();  // one white pixel
    explicit Texture(Image p_image);
    ~Texture() override;

    static Shared<Texture> Find(const std::string& p_path);  // one for all who ask; none when there is no such picture

    int width() const;
    int height() const;
    const Image& image() const;  // what cameras have drawn into it is not in there
    Image Read() const;          // but here; this waits until it has been drawn
    void FinishDrawing();        // no camera will draw into it again, which frees ten times the memory that the picture needs
    Color At(int p_x, int p_y) const { return image().At(p_x, p_y); }

    void Write(int p_x, int p_y, const Image& p_part);  // replaces a part of it

    struct State;  // what the graphics library knows of it
    State& state() const { return *own; }

private:
    std::unique_ptr<State> own;
};

void ReadField(const Value& p_value, const Scope&, Shared<Texture>& p_field);  // its path

}  // namespace engine
