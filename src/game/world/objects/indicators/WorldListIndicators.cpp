#include "game/world/objects/indicators/WorldListIndicators.h"

#include "engine/object/Register.h"
#include "game/world/objects/indicators/WorldTerraformIndicator.h"

namespace game {

REGISTER(WorldListIndicators)

Ref<WorldTerraformIndicator> WorldListIndicators::GenerateTerraformIndicator() const {
    return GenerateIndicator<WorldTerraformIndicator>(terraformIndicator);
}

Ref<WorldBuilderGridIndicator> WorldListIndicators::GenerateBuilderGridIndicator() const {
    return GenerateIndicator<WorldBuilderGridIndicator>(builderGridIndicator);
}

}  // namespace game
