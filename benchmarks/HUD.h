#pragma once

#include "engine/Frame.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "game/data/ItemManager.h"

namespace game {

// Creates the HUD of a realm, without the realm. The screen is tiny, so that drawing does not count.
inline void MakeHUD() {
    Screen::OpenHidden(16, 9);
    ItemManager::Initialise();
    Templates::Parse("Screen", R"({
        "layer": "UI", "InputController": {},
        "/Eye": { "Camera": { "layers": ["UI"], "isInterface": true, "isOrthographic": true, "halfHeight": 540, "nearest": -5000, "farthest": 5000 } },
        "/HUD": { "use": "UI/HUD/WorldMainHUD" },
    })")
        .Instantiate();
    Frame::Run(0.02f);
}

inline void DestroyHUD() {
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}

}  // namespace game
