// Loads the textures in assets/Pictures: image files, and vector drawings written as JSON.
#include <map>

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/models/Drawing.h"
#include "engine/render/Texture.h"

namespace engine {

// The map holds textures weakly, so one that nobody uses is freed and loaded again on the next
// call. The endings are tried in order: if a path has both a .json and a .png, the drawing wins.
Shared<Texture> Texture::Find(const std::string& p_path) {
    static auto& found = *new std::map<std::string, std::weak_ptr<Texture>>;
    if (const std::shared_ptr<Texture> texture = found[p_path].lock()) return texture;
    for (const std::string_view ending : {".json", ".png", ".jpg"}) {
        const std::string file = Text("assets/Pictures/", p_path, ending);
        if (!Files::Exists(file)) continue;
        const Shared<Texture> texture = std::make_shared<Texture>(InFile(file, [&] {
            const std::string content = Files::Read(file);
            return ending == ".json" ? Drawing::Make(ParseJson(content).As<Table>()) : Image::Decode(content);
        }));
        // Without a slash, rfind returns npos, and adding 1 wraps to 0, so the whole path becomes
        // the id.
        texture->id = p_path.substr(p_path.rfind('/') + 1);
        found[p_path] = texture;
        return texture;
    }
    return nullptr;
}

}  // namespace engine
