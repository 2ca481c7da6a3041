#pragma once

#include <string>
#include <vector>

#include "game/pets/PetItems.h"

namespace game {

class PetController;

// A pet without any server, for scenes that are started by themselves. It follows its owner, or stands where it is without one. That of the player
// does what the keys 1 to 6 say, and eats at 7.
class PetFigure : public Component {
    EXPOSE(PetFigure, Component, pet, skin, items, level, owner, does, feels, stage)
public:
    std::string pet = "Pet_COMMON_ANIMAL";
    int skin = 0;
    std::vector<Shared<PetItemVO>> items;
    int level = 2;
    Ref<SceneObject> owner;
    std::string does;  // the name of an action
    PetEmote feels = PetEmote::Neutral;
    int stage = 5;  // of its training

    Ref<PetController> controller;

    void OnStart() override;
    void OnFrame() override;

private:
    void Do(const std::string& p_action) const;
    void Feed() const;
};

}  // namespace game
