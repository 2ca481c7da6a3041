#include "game/world/map/WorldMapPointIndicator.h"

#include "engine/object/Register.h"
#include "game/world/map/WorldTeleportController.h"

namespace game {

REGISTER(WorldMapPointIndicator)

void WorldMapPointIndicator::Init() {
    destination = WorldTeleportController::FindDestination(object().name);
    if (destination) {
        object().SetActive(destination->isAvailable());
        defaultName = destination->displayName();
        defaultIcon = destination->icon;
        bgPanel->color = destination->color;
    }
    Reset();
}

void WorldMapPointIndicator::Reset() {
    nameTooltip->text = defaultName;
    iconIndicator->spriteName = defaultIcon;
}

}  // namespace game
