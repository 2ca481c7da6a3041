#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"
#include "game/world/map/MapDestinationVO.h"

namespace game {

// A pin on the map. Its object's name tells WorldTeleportController where it leads. One that leads to a destination takes its name, icon
// and color from there; the others have their own.
class WorldMapPointIndicator : public Component {
    EXPOSE(WorldMapPointIndicator, Component, defaultName, defaultIcon, iconIndicator, bgPanel, nameTooltip, tooltip)
public:
    std::string defaultName;
    SpriteName defaultIcon;
    Ref<Sprite> iconIndicator, bgPanel;
    Ref<Label> nameTooltip;
    Ref<SceneObject> tooltip;

    void Init();  // hides the pin of a destination that is not available
    void Reset();
    const std::string& GetLocationName() const { return nameTooltip->text; }

private:
    Shared<MapDestinationVO> destination;
};

}  // namespace game
