#pragma once

// Components without behaviour. They are registered so that scenes which name them can be loaded.

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class AvatarCustomizationWarpaintPanel : public Component {
    EXPOSE(AvatarCustomizationWarpaintPanel, Component)
};

class FlashDanceController : public Component {
    EXPOSE(FlashDanceController, Component)
};

class BuilderChunk : public Component {
    EXPOSE(BuilderChunk, Component)
};

class TestScript : public Component {
    EXPOSE(TestScript, Component)
};

class FoodstallManager : public Component {
    EXPOSE(FoodstallManager, Component, m_stallType)
public:
    enum class FoodType { NONE, TACO, ICECREAM, HOTDOG, DRINKS };
    FoodType m_stallType = FoodType::NONE;

    void SetStallType() {}
    void ShowMenu() {}
    void OnStart() override { m_stallType = FoodType::NONE; }
};

}  // namespace game
