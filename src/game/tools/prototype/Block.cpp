/*
 * Builds one piece from its text rows and then moves it in steps of one cell, by timers and keys.
 * xPosition and yPosition serve the collision tests while the object's position is what is seen,
 * so a step has to change both. Each step or turn is first tried with Fits against the field of
 * Gamemanager::thisOne, which must therefore exist before a piece does. A piece that can't fall
 * further hands its cells to setBlock and is destroyed.
 */
#include "game/tools/prototype/Block.h"

#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/tools/prototype/Gamemanager.h"

namespace game::block_prototype {

REGISTER(Block)

void Block::OnCreate() {
    blockMatrix = BlockMatrix::Parse(BlockStructure);
    const float half = static_cast<float>(blockMatrix.size) / 2;
    for (const auto& [column, row] : blockMatrix.cells) {
        SceneObject& cell = cubus->Instantiate(object());
        // The object's origin becomes the centre of the square, so turning the object turns the
        // cells in place. With size 3, the cell at column 0, row 0 sits at (-1.5, 1.5).
        cell.SetLocalPosition({static_cast<float>(column) - half, half - static_cast<float>(row), 0});
        cell.GetInChildren<MeshRenderer>()->materials = {blockMaterial};
    }
    // With a total field width of 18 and size 3, the piece starts in column 9 - 1 = 8.
    xPosition = Gamemanager::thisOne->getFieldWidth() / 2 - blockMatrix.size / 2;
    yPosition = Gamemanager::thisOne->getFieldHeight() - 1;
    object().SetPosition({static_cast<float>(xPosition) + half, static_cast<float>(yPosition) - half, object().position().z});
}

// The button handlers test isFrozen too, so the preview ignores calls that Gamemanager sends to
// every block.
void Block::freeze() {
    isFrozen = true;
    object().SetPosition({-8.5f, 15.25f, object().position().z});
}

void Block::OnFrame() {
    if (isFrozen) return;
    elapsedTimeFalling += Clock::delta();
    elapsedTimeMoving += Clock::delta();
    if (elapsedTimeFalling >= fallingInterval) {
        // Keeps the remainder, so 1.02 seconds at an interval of 1 carry 0.02 over. An interval of
        // 0 gives one row per frame.
        elapsedTimeFalling -= fallingInterval;
        fall();
    }
    // This timer is never reset: it only delays the keys after the piece is created.
    if (elapsedTimeMoving >= movingInterval) checkInput();
}

bool Block::Fits(const BlockMatrix& p_cells, int p_right, int p_down) const {
    return !Gamemanager::thisOne->checkBlock(p_cells, xPosition + p_right, yPosition - p_down);
}

void Block::fall() {
    if (Fits(blockMatrix, 0, 1)) {
        --yPosition;
        return object().SetPosition(object().position() - Vector3::UP);
    }
    isFrozen = true;
    object().Destroy();
    // The members are read after Destroy(), so the component has to outlive that call.
    Gamemanager::thisOne->setBlock(blockMatrix, xPosition, yPosition, dropped);
}

void Block::checkInput() {
    if (Input::IsUp(KeyCode::LEFT)) leftButton();
    else if (Input::IsUp(KeyCode::RIGHT)) rightButton();
    if (Input::IsUp(KeyCode::UP)) rorButton();
    if (Input::IsUp(KeyCode::DOWN)) rolButton();
    if (Input::IsHeld(KeyCode::SPACE)) dropButton();
}

void Block::dropButton() {
    if (isFrozen) return;
    fallingInterval = 0;
    dropped = true;
}

void Block::moveHorizontal(int p_direction) {
    if (isFrozen || !Fits(blockMatrix, p_direction, 0)) return;
    PlaySwoosh();
    xPosition += p_direction;
    object().SetPosition(object().position() + Vector3::RIGHT * static_cast<float>(p_direction));
}

void Block::Rotate(bool p_isClockwise) {
    // The turn is made on a copy, so a refused one leaves blockMatrix as it was.
    const BlockMatrix turned = blockMatrix.Turned(p_isClockwise);
    if (isFrozen || !Fits(turned, 0, 0)) return;
    PlaySwoosh();
    blockMatrix = turned;
    object().SetRotation(object().rotation() * Quaternion::About(Vector3::FORWARD, p_isClockwise ? -90 : 90));
}

void Block::PlaySwoosh() const { object().Get<AudioSource>()->PlayOnce(swoosh); }

}  // namespace game::block_prototype
