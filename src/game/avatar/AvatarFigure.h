#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/StateMachine.h"
#include "game/avatar/AvatarData.h"

namespace game {

class ModelCharacterController;

// An avatar that a scene describes. It wears the named items, or random ones when none are named.
class AvatarFigure : public Component {
    EXPOSE(AvatarFigure, Component, character, bodyType, items, skin, hairColor, controller, parameters)
public:
    std::string character = "CharacterHuman";
    BodyType bodyType = BodyType::MALE;
    std::vector<std::string> items;  // item ids
    std::string skin;                // item id; when empty, skin and hair get random colors
    Color hairColor;
    Shared<StateMachine> controller;                       // replaces the state machine for people
    std::map<std::string, float, std::less<>> parameters;  // parameters of the animator, which choose what the figure does

    Ref<ModelCharacterController> model;

    void OnCreate() override;

protected:
    Shared<AvatarData> MakeAvatar() const;
};

}  // namespace game
