#pragma once

#include <string>
#include <string_view>

#include "engine/object/Callback.h"

namespace engine {

// The progress of an asynchronous scene load.
struct SceneLoading : Record {
    std::string name;
    float progress = 0;   // 0 to 1; held back, it stays at 0.9
    bool isHeld = false;  // ready, but the present scene stays until this is cleared
    bool isDone = false;
    bool isFailed = false;  // its file is faulty, or somebody has asked for another scene meanwhile
};

// Loads scenes: "ScreenHome" is assets/Scenes/ScreenHome.json, in the same form as a template. A scene replaces all objects but the kept ones
// (SceneObject::isKept).
class Scenes {
public:
    // At the end of this frame. An unknown or faulty scene throws, and the present one stays.
    static void Load(const std::string& p_name);
    static Shared<SceneLoading> LoadInBackground(const std::string& p_name);  // an unknown one throws, a faulty one is reported later

    static const std::string& active();  // empty before the first one
    static bool Has(const std::string& p_name);
    static int NumberOf(std::string_view p_name);          // its place in assets/Scenes.json, -1 when that does not list it
    static inline Signal<const std::string&> EventLoaded;  // after the creation steps of its objects, and before their start steps

private:
    friend class Frame;
    static void Switch();
    static void Read();
};

}  // namespace engine
