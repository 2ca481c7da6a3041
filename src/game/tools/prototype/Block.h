#pragma once

#include <string>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"
#include "game/Engine.h"
#include "game/minigames/framework/BlockField.h"

namespace game::block_prototype {

// One falling piece. It creates its cells when it is created, and starts at the top of the field.
class Block : public Component {
    EXPOSE(Block, Component, BlockStructure, cubus, blockMaterial, swoosh, fallingInterval, movingInterval)
public:
    std::vector<std::string> BlockStructure;  // its rows from top to bottom
    Ref<SceneObject> cubus;                   // the template of a cell, whose origin is its top left corner
    Shared<Material> blockMaterial;
    Shared<AudioClip> swoosh;
    float fallingInterval = 1;    // seconds per row
    float movingInterval = 0.1f;  // seconds until the keys have an effect

    bool isBlocked() const { return !Fits(blockMatrix, 0, 0); }
    bool isDropped() const { return dropped; }
    void setFallingInterval(float p_interval) { fallingInterval = p_interval; }
    void freeze();  // turns it into the preview, which neither falls nor reacts to keys

    void fall();  // moves down by a row, or lands
    void checkInput();
    void moveHorizontal(int p_direction);

    void leftButton() { moveHorizontal(-1); }
    void rightButton() { moveHorizontal(1); }
    void rolButton() { Rotate(false); }
    void rorButton() { Rotate(true); }
    void dropButton();

    void OnCreate() override;
    void OnFrame() override;

private:
    bool Fits(const BlockMatrix& p_cells, int p_right, int p_down) const;
    void Rotate(bool p_isClockwise);
    void PlaySwoosh() const;

    BlockMatrix blockMatrix;
    int xPosition = 0, yPosition = 0;  // the field cell of the upper left corner
    float elapsedTimeFalling = 0, elapsedTimeMoving = 0;
    bool isFrozen = false, dropped = false;
};

}  // namespace game::block_prototype
