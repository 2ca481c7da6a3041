#pragma once

#include "game/core/GameConfig.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace game {

// Builds a machine where its object stands, from the same parts that players have. It belongs to nobody, so anybody may drive it.
class ReadyMadeMachine : public Component {
    EXPOSE(ReadyMadeMachine, Component, scale, blocks)
public:
    struct Block {
        EXPOSE(Block, void, item, at, turn, color)
    public:
        std::string item;  // id of the item
        Vector3 at, turn;
        std::string color;  // the id of a paint
    };

    float scale = GameConfig::BLOCK_DEFAULT_SCALE;  // the scale of all blocks
    std::vector<Block> blocks;
    Ref<WorldBlockGroup> machine;

    Table Describe() const;        // returns the saved form
    Ref<WorldBlockGroup> Build();  // called once

    void OnStart() override;
};

}  // namespace game
