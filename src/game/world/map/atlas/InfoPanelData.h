#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// The widgets of the atlas's info box.
struct InfoPanelData {
    EXPOSE(InfoPanelData, void, container, title, description, lockIcon, progressBar, btnSkip)
public:
    Ref<SceneObject> container;
    Ref<Label> title, description;
    Ref<Sprite> lockIcon, progressBar, btnSkip;
};

}  // namespace game
