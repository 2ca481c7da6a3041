#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class InputController;

// The base of the markers that help the player aim in the world.
class WorldIndicator : public Component {
    EXPOSE(WorldIndicator, Component)
public:
    bool isShow() const { return object().isActive(); }
    virtual void Show(bool p_show) { object().SetActive(p_show); }
    virtual void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ACTIVE); }
};

// Marks the builder's grid under the touch.
class WorldBuilderGridIndicator : public WorldIndicator {
    EXPOSE(WorldBuilderGridIndicator, WorldIndicator)
public:
    void UpdateIndicator(const InputController& p_input);
};

}  // namespace game
