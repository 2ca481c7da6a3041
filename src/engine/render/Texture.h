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
    Texture();  // a single white pixel
    explicit Texture(Image p_image);
    ~Texture() override;

    static Shared<Texture> Find(const std::string& p_path);  // returns the shared texture, or none for an unknown path

    int width() const;
    int height() const;
    const Image& image() const;  // without what cameras have drawn into it
    Image Read() const;          // includes what cameras have drawn, and waits until that is finished
    void FinishDrawing();        // call it when no camera will draw into it again; frees ten times the memory of the picture
    Color At(int p_x, int p_y) const { return image().At(p_x, p_y); }

    void Write(int p_x, int p_y, const Image& p_part);  // replaces a part of the picture

    struct State;  // the OpenGL texture
    State& state() const { return *own; }

private:
    std::unique_ptr<State> own;
};

void ReadField(const Value& p_value, const Scope&, Shared<Texture>& p_field);  // its path

}  // namespace engine
