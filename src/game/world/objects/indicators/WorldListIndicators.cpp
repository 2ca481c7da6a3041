/*
 * Makes the three indicators of a realm, each from its own template path. Every call makes a new
 * one and nothing here keeps it, so the caller has to hold on to the result and expect null.
 */
#include "game/world/objects/indicators/WorldListIndicators.h"

#include "engine/object/Register.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"
#include "game/world/objects/indicators/WorldTerraformIndicator.h"

namespace game {

REGISTER(WorldListIndicators)

Ref<WorldTerraformIndicator> WorldListIndicators::GenerateTerraformIndicator() const {
    return GenerateIndicator<WorldTerraformIndicator>(terraformIndicator);
}

Ref<WorldBuilderGridIndicator> WorldListIndicators::GenerateBuilderGridIndicator() const {
    return GenerateIndicator<WorldBuilderGridIndicator>(builderGridIndicator);
}

Ref<SelectionBoxIndicator> WorldListIndicators::GenerateSelectionBoxIndicator() const {
    return GenerateIndicator<SelectionBoxIndicator>(selectionBoxIndicator);
}

}  // namespace game
