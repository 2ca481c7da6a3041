#pragma once

#include "engine/resources/Templates.h"
#include "game/world/objects/indicators/WorldIndicator.h"

namespace game {

class SelectionBoxIndicator;
class WorldTerraformIndicator;

// Creates indicators. The space realm has no templates of its own.
struct SpaceListIndicators {
    // Creates a new, hidden indicator each time. Returns null when the template has no T.
    template <class T> static Ref<T> GenerateIndicator(const std::string& p_path) {
        const Ref<SceneObject> original = Templates::Find(p_path);
        if (!original || !original->Get<T>()) return nullptr;
        const Ref<T> indicator = original->Instantiate().Get<T>();
        indicator->Show(false);
        return indicator;
    }
};

// The indicator templates of a realm.
struct WorldListIndicators : SpaceListIndicators {
    EXPOSE(WorldListIndicators, void, terraformIndicator, builderGridIndicator, selectionBoxIndicator)
public:
    TemplatePath terraformIndicator = "World/Indicators/Terraform", builderGridIndicator = "World/Indicators/BuilderGrid",
                 selectionBoxIndicator = "World/Indicators/SelectionBox";

    Ref<WorldTerraformIndicator> GenerateTerraformIndicator() const;
    Ref<WorldBuilderGridIndicator> GenerateBuilderGridIndicator() const;
    Ref<SelectionBoxIndicator> GenerateSelectionBoxIndicator() const;
};

}  // namespace game
