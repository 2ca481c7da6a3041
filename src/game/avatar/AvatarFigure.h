#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/StateMachine.h"
#include "game/avatar/AvatarData.h"

namespace game {

class ModelCharacterController;

// An avatar that a scene dresses from data: in the named items, or at random where it names none.
class AvatarFigure : public Component {
    EXPOSE(AvatarFigure, Component, character, bodyType, items, skin, hairColor, controller, parameters)
public:
    std::string character = "CharacterHuman";
    BodyType bodyType = BodyType::MALE;
    std::vector<std::string> items;  // their ids
    std::string skin;                // its id; with none, skin and hair have random colors
    Color hairColor;
    Shared<StateMachine> controller;                       // in place of the one for people
    std::map<std::string, float, std::less<>> parameters;  // of the animator: what the figure is doing

    Ref<ModelCharacterController> model;

    void OnCreate() override;

protected:
    Shared<AvatarData> MakeAvatar() const;
};

}  // namespace game
