#pragma once

#include <string>
#include <vector>

#include "game/pets/PetItems.h"

namespace game {

class PetController;

// A pet that needs no server, for test scenes. It follows its owner, or stands still if it has none. The player's own pet performs actions on the
// keys 1 to 6, and eats on 7.
class PetFigure : public Component {
    EXPOSE(PetFigure, Component, pet, skin, items, level, owner, does, feels, stage)
public:
    std::string pet = "Pet_COMMON_ANIMAL";
    int skin = 0;
    std::vector<Shared<PetItemVO>> items;
    int level = 2;
    Ref<SceneObject> owner;
    std::string does;  // the name of the action that it performs
    PetEmote feels = PetEmote::Neutral;
    int stage = 5;  // the stage of its training

    Ref<PetController> controller;

    void OnStart() override;
    void OnFrame() override;

private:
    void Do(const std::string& p_action) const;
    void Feed() const;
};

}  // namespace game
