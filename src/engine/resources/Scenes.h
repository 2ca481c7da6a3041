#pragma once

#include <string>
#include <string_view>

#include "engine/object/Callback.h"

namespace engine {

// The progress of an asynchronous scene load.
struct SceneLoading : Record {
    std::string name;
    float progress = 0;   // 0 to 1; stays at 0.9 while isHeld is set
    bool isHeld = false;  // set it to keep the current scene until it is cleared
    bool isDone = false;
    bool isFailed = false;  // the file is faulty, or another scene has been requested meanwhile
};

// Loads scenes: "ScreenHome" is assets/Scenes/ScreenHome.json, in the same form as a template. A scene replaces all objects but the kept ones
// (SceneObject::isKept).
class Scenes {
public:
    // Takes effect at the end of this frame. An unknown or faulty scene throws, and the current one stays.
    static void Load(const std::string& p_name);
    static Shared<SceneLoading> LoadInBackground(const std::string& p_name);  // an unknown one throws, a faulty one is reported later

    static const std::string& active();  // empty before the first scene
    static bool Has(const std::string& p_name);
    static int NumberOf(std::string_view p_name);          // its index in assets/Scenes.json, or -1
    static inline Signal<const std::string&> EventLoaded;  // raised after OnCreate of its objects, and before OnStart

private:
    friend class Frame;
    static void Switch();
    static void Read();
};

}  // namespace engine
