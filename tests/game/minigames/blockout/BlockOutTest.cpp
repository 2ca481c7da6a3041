// The boards of the falling-block game, the effects of players on each other, and the results. The scripts in playthroughs/blockout play whole
// matches.
#include <gmock/gmock.h>

#include <array>
#include <deque>
#include <functional>
#include <set>

#include "engine/maths/Random.h"
#include "engine/resources/Assets.h"
#include "game/character/input/InputComponentVirtualDPad.h"
#include "game/character/input/InputController.h"
#include "game/core/StorageManager.h"
#include "game/minigames/blockout/BlockOutEquipPanel.h"
#include "game/minigames/blockout/BlockOutGameController.h"
#include "game/minigames/blockout/BlockOutPlayerInput.h"
#include "support/DataFolder.h"
#include "support/Errors.h"
#include "support/Fingers.h"
#include "support/MinigameSession.h"

namespace game::blockout::block_out_test {

using Player = BlockOutPlayerController;
using Action = std::function<void(Player&)>;
using Cells = std::set<std::pair<int, int>>;  // columns from 0, rows from 1

// Boards are driven here without a server. MakePlayer gives a board that does just what the test
// calls, as the copy of a remote player would; MakeLocalPlayer also feeds the player's own events
// back into it. The references they return are valid until ClearScene.
class BlockOutBoardTest : public testing::Test {
protected:
    // This runs after a failed assertion too. Some tests search the whole scene for pieces, so
    // nothing may be left from the test before.
    ~BlockOutBoardTest() override { ClearScene(); }

    static Player& MakePlayer(bool p_isMe = false) {
        const Ref<Player> player = Templates::Instantiate<Player>(p_isMe ? "Games/BlockOut/MainPlayer" : "Games/BlockOut/Player");
        const auto user = std::make_shared<UserData>();
        user->isMe = p_isMe;
        player->SetUserData(user);
        player->SetPowerUpRefs(Assets::FindAll<BlockOutPowerUpVO>("Data/BlockOutPowerUpVO"));
        // A goal this high is out of reach, so clearing rows ends no game unless a test sets a
        // goal of its own.
        player->SetGoalLines(1000);
        player->meterLimit = 20;
        player->AssignBoard(*Templates::Instantiate<BlockOutBoard>("Games/BlockOut/MainBoard"));
        player->SetGrid();
        return *player;
    }

    // Creates the local player, whose board applies its own actions at once, as in a match. p_onAction receives them as well.
    static Player& MakeLocalPlayer(const std::function<void(Action)>& p_onAction = [](const Action&) {}) {
        Player& player = MakePlayer(true);
        // The outside receiver gets an action before the board applies it. The handlers below
        // capture their arguments by value, because an action may be kept and replayed on another
        // board long after the event.
        const auto apply = [&player, p_onAction](const Action& p_action) {
            p_onAction(p_action);
            p_action(player);
        };
        player.OnEventSpawnBlock = [=](int p_current, int p_next) { apply([=](Player& p_to) { p_to.SpawnBlock(p_current, p_next); }); };
        player.OnEventMoveBlock = [=](Move_Direction p_way, BlockMove_Config p_config) {
            apply([=](Player& p_to) { p_to.MoveBlock(p_way, p_config); });
        };
        player.OnEventBlockActions = [=](Block_Actions p_action) { apply([=](Player& p_to) { p_to.BlockActions(p_action); }); };
        player.OnEventSoftDrop = [=](bool p_isHeld) { apply([=](Player& p_to) { p_to.SoftDrop(p_isHeld); }); };
        player.OnEventSetBlock = [=](int p_x, int p_y, const std::string& p_shape) {
            apply([=](Player& p_to) { p_to.SetBlockToBoard(p_x, p_y, p_shape); });
        };
        // Every power-up acts on its user here, attacks included. In a real match an attack goes
        // to the other players instead.
        player.OnEventUsePowerUp = [=](PowerUp_Name p_name) { apply([=](Player& p_to) { p_to.ApplyPowerUpEffect(p_name); }); };
        return player;
    }

    // Fills up to four rows of four cells, given from top to bottom. The lowest one is on p_row.
    static void Put(Player& p_player, int p_column, const std::string& p_rows, int p_row = 1) {
        // SetBlockToBoard ends the falling piece, so there has to be one. Its kind does not
        // matter, as the cells come from p_rows.
        p_player.SpawnBlock(0, 0);
        // Board columns start at 4, and the row passed on is that of the top line. Put(player, 8,
        // rows) thus sets at column 12 and row 4, and the four lines fill rows 4 down to 1.
        p_player.SetBlockToBoard(4 + p_column, p_row + 3, p_rows);
    }

    // Translates the cubes' positions into the test's columns, where board column 4 is 0. Rounding
    // comes before truncating, or a cube at 6.9999 would count as 6.
    static Cells CellsOf(const Player& p_player) {
        Cells cells;
        for (const auto& cube : p_player.spawnedCubes) {
            const Vector3 place = cube->localPosition();
            EXPECT_TRUE(cells.emplace(Truncate(Round(place.x)) - 4, Truncate(Round(place.y))).second) << "two cubes in one cell";
        }
        return cells;
    }

    // Ends when a different piece is falling, when the game is over, or after 200 frames, which
    // are four seconds. A caller that needs a new piece must therefore check for one if the game
    // can end here.
    static void RunUntilNextPiece(const Player& p_player) {
        const auto piece = p_player.currentBlock;
        for (int frame = 0; frame < 200 && (p_player.currentBlock == piece || !p_player.currentBlock) && !p_player.isGameOver; ++frame)
            Frame::Run(0.02f);
    }
};

// Put together, rows 4 and 2 are full, row 3 lacks its first cell and row 1 has nothing but that
// cell. Rows 4 and 2 go, row 3 sinks by one to row 2, and row 1 stays. The effects are counted
// from 0, so they play at 1 and 3.
TEST_F(BlockOutBoardTest, FullRowsGoAndWhatIsAboveComesDown) {
    Player& player = MakePlayer();
    Put(player, 0, "1111,0111,1111,1000");
    Put(player, 4, "1111,1111,1111,0000");
    Put(player, 8, "1100,1100,1100,0000");
    EXPECT_EQ(player.linesCleared, 2);
    Cells expected{{0, 1}};
    for (int column = 1; column < 10; ++column) expected.emplace(column, 2);
    EXPECT_EQ(CellsOf(player), expected);
    for (int row = 0; row < 16; ++row) EXPECT_EQ(player.board->linesClearVFX[row]->isPlaying(), row == 1 || row == 3) << row;
}

TEST_F(BlockOutBoardTest, ClearingWithEachPieceEarnsMore) {
    Player& player = MakePlayer();
    // Fills columns 0 to 7 of the lowest eight rows and leaves a shaft two cells wide. Each case
    // drops cells into that shaft, and what it clears lets the remaining rows sink for the next
    // one.
    for (const int row : {1, 5})
        for (const int column : {0, 4}) Put(player, column, "1111,1111,1111,1111", row);
    // The order matters, as each case builds on the one before. Four rows give 400, one row right
    // after gives 100 + 50, two rows then give 200 + 100. The single cell clears nothing and ends
    // the series, so the last row is worth a plain 100 again. The meter gains the number of rows
    // plus the same growing bonus.
    struct {
        const char* rows;
        float points, meter;
    } const cases[] = {
        {"1100,1100,1100,1100", 400, 4}, {"0000,0000,0000,1100", 150, 2}, {"0000,0000,1100,1100", 300, 3},
        {"0000,0000,0000,1000", 0, 0},   {"0000,0000,0000,0100", 100, 1},
    };
    for (const auto& [rows, points, meter] : cases) {
        const float scoreBefore = player.score, meterBefore = player.powerMeter;
        Put(player, 8, rows);
        EXPECT_EQ(player.score - scoreBefore, points) << rows;
        EXPECT_EQ(player.powerMeter - meterBefore, meter) << rows;
    }
}

TEST_F(BlockOutBoardTest, TheGoalIsReachedOnceAndNeverPassed) {
    Player& player = MakePlayer();
    player.SetGoalLines(3);
    std::vector<Player_State> ends;
    // The last piece completes four rows at once although three were needed, and the reported
    // number stops at 3. The later knockout must neither report a second end nor replace the
    // victory.
    player.OnEventGameOver = [&](Player_State p_state, int p_lines, int) {
        ends.push_back(p_state);
        EXPECT_EQ(p_lines, 3);
    };
    for (const int column : {0, 4}) Put(player, column, "1111,1111,1111,1111");
    Put(player, 8, "1100,1100,1100,1100");
    player.OnSetGameOverState(Player_State::KNOCKOUT);
    EXPECT_EQ(ends, std::vector{Player_State::WINNER});
    EXPECT_EQ(player.playerState, Player_State::WINNER);
}

TEST_F(BlockOutBoardTest, APieceThatDoesNotFitEndsTheGameAndStaysInSight) {
    Player& player = MakePlayer();
    // Fills rows 13 to 16 where new pieces appear, so the next one has no room.
    Put(player, 2, "1111,1111,1111,1111", 13);
    int ends = 0;
    // Adds one for a knockout and nothing for other endings. The piece is spawned twice below, yet
    // the game may end once.
    player.OnEventGameOver = [&](Player_State p_state, int, int) { ends += p_state == Player_State::KNOCKOUT; };
    player.SpawnBlock(5, 5);
    player.SpawnBlock(5, 5);
    EXPECT_EQ(ends, 1);
    const auto pieces = SceneObject::FindAll<BlockOutBlock>();
    ASSERT_EQ(pieces.size(), 1u);
    EXPECT_EQ(pieces[0]->object().localPosition(), Vector3(9.5f, 15.5f, 0)) << "one row above its place";
    // Two seconds pass to make sure that the piece which ended the game is neither taken away nor
    // followed by another.
    RunFrames(100, 0.02f);
    EXPECT_EQ(SceneObject::FindAll<BlockOutBlock>().size(), 1u);
}

TEST_F(BlockOutBoardTest, OnlyTheFallingPieceNeedsRoom) {
    constexpr int SQUARE = 3, T = 5;
    Player& player = MakeLocalPlayer();
    player.SpawnBlock(SQUARE, T);
    player.SetBlockToBoard(7, 17, "");  // blocks another square, but not a T
    // Sets the coming pieces by hand so that chance plays no part. After the first square has
    // landed a T falls and a square is announced, for which there is no room.
    player.queuedBlockIndex = {SQUARE, SQUARE, T, T};
    RunUntilNextPiece(player);
    // The announced square alone does not end the game, and swapping it in is refused. It does end
    // the game once it really has to fall, as the direct spawn below shows.
    player.OnSwapBlock();
    EXPECT_EQ(player.currentBlockIndex, T) << "a swap without room is refused";
    EXPECT_FALSE(player.isGameOver);
    player.SpawnBlock(SQUARE, T);
    EXPECT_EQ(player.playerState, Player_State::KNOCKOUT);
}

TEST_F(BlockOutBoardTest, PiecesLandWhereTheyWereSeenAfterTheirTurns) {
    for (int kind = 0; kind < 7; ++kind) {
        for (int turns = 0; turns < 4; ++turns) {
            Player& player = MakeLocalPlayer();
            player.SpawnBlock(kind, 0);
            for (int i = 0; i < turns; ++i) player.OnRotateBlockClockwise();
            // The board has ten columns, so nine steps reach the right wall from anywhere, and
            // surplus steps must be harmless.
            for (int i = 0; i < 9; ++i) player.OnMoveBlockRight(BlockMove_Config::MANUAL_MOVE);
            player.OnHardDropBlock();
            std::vector<Vector3> seen;
            // Notes where the cubes are seen before each frame until the piece is gone, so the
            // last entry is the place where the player saw it just before it became part of the
            // board.
            while (const auto piece = player.currentBlock) {
                seen.clear();
                for (const auto& cube : piece->spawnedCubes) seen.push_back(cube->vfxHolder->position());
                Frame::Run(0.02f);
            }
            ASSERT_EQ(player.spawnedCubes.size(), 4u);
            int rightmost = 0;
            for (std::size_t i = 0; i < 4; ++i) {
                // Compares cube by cube, so the landed cubes must keep the order they had in the
                // piece. Any jump on landing would show as a distance.
                EXPECT_LT(Distance(player.spawnedCubes[i]->Get<BlockOutCube>()->vfxHolder->position(), seen[i]), 1e-3f)
                    << kind << ", turned " << turns;
            }
            for (const auto& [column, row] : CellsOf(player)) rightmost = std::max(rightmost, column);
            // A turned piece must touch the wall as well. Empty cells at the edge of its shape may
            // not keep it away.
            EXPECT_EQ(rightmost, 9) << kind << ", turned " << turns;
            ClearScene();
        }
    }
}

TEST_F(BlockOutBoardTest, APieceIsSwappedOnceAndComesAsAnnounced) {
    std::vector<std::pair<int, int>> announced;
    Player& player = MakeLocalPlayer();
    // The original handler is copied before it is replaced, because the new one has to pass each
    // call on to it. This happens before PlayerStartGame so that the first announcement is
    // recorded too.
    const auto spawn = player.OnEventSpawnBlock;
    player.OnEventSpawnBlock = [&, spawn](int p_current, int p_next) {
        announced.emplace_back(p_current, p_next);
        spawn(p_current, p_next);
    };
    player.PlayerStartGame();
    player.OnSwapBlock();
    // The second swap must do nothing. If it worked, it would undo the first, and the two checks
    // below would fail.
    player.OnSwapBlock();
    EXPECT_EQ(player.currentBlockIndex, announced[0].second);
    EXPECT_EQ(player.nextBlockIndex, announced[0].first);
    player.OnHardDropBlock();
    RunUntilNextPiece(player);
    EXPECT_EQ(announced.at(1).first, announced[0].first) << "what was swapped out comes next";
    player.OnSwapBlock();
    EXPECT_EQ(player.currentBlockIndex, announced[1].second) << "and can be swapped again";

    int repeats = 0;
    for (std::size_t i = 0; i < 400; ++i) {
        // Empties the board before each of the 400 pieces, so that the game cannot end by filling
        // up.
        player.SetGrid();
        player.SetBlockToBoard(4, 4, "");
        const auto queue = player.queuedBlockIndex;
        RunUntilNextPiece(player);
        EXPECT_EQ(player.nextBlockIndex, queue.front());
        // Compares the piece just announced with the one announced before it. The first round is
        // left out because the swap above has changed the order. Two equal pieces in a row are
        // allowed, a third is not.
        const int same = i > 0 && announced[announced.size() - 2].second == player.nextBlockIndex;
        repeats = same ? repeats + 1 : 0;
        ASSERT_LT(repeats, 2) << "three of a kind";
    }
}

// Another client receives every action late, but its copy of the board must be the same in the end.
TEST_F(BlockOutBoardTest, ACopyEndsWithTheSameCellsAndPoints) {
    float total = 0;
    for (int seed = 1; seed <= 6; ++seed) {
        // A fixed seed makes pieces and commands the same in every run, so a failure can be
        // repeated with the number it prints.
        Random::Seed(seed);
        constexpr int DELAY = 9;  // frames
        // Holds actions with the frame in which they are due. The delay is the same for all, so
        // the front one is always the earliest and the order is kept.
        std::deque<std::pair<int, Action>> wire;
        int frame = 0;
        Player& copy = MakePlayer();
        Player& original = MakeLocalPlayer([&](const Action& p_action) { wire.emplace_back(frame + DELAY, p_action); });
        copy.meterLimit = original.meterLimit;
        original.PlayerStartGame();
        const auto commands = std::to_array<std::function<void()>>({
            [&] { original.OnMoveBlockLeft(BlockMove_Config::MANUAL_MOVE); },
            [&] { original.OnMoveBlockRight(BlockMove_Config::APPLY_AUTO); },
            [&] { original.OnMoveBlockLeft(BlockMove_Config::APPLY_AUTO); },
            [&] { original.OnRotateBlockClockwise(); },
            [&] { original.OnSwapBlock(); },
            [&] { original.OnHardDropBlock(); },
            [&] { original.OnSoftDropBlock(Random::Chance(0.5f)); },
            [&] {
                // Raises the event directly and so goes past the meter, which would rarely be full
                // in such a short game.
                if (Random::Chance(0.2f)) original.OnEventUsePowerUp(PowerUp_Name::BOMB);
            },
        });
        // After the original's game is over the loop goes on until the wire is empty, so the copy
        // gets its last actions at the usual pace. A game that lasts longer is cut off after 3000
        // frames.
        for (; frame < 3000 && (!original.isGameOver || !wire.empty()); ++frame) {
            // One random command every tenth of a second. None is given after the end, while the
            // copy is still catching up.
            if (frame % 5 == 0 && !original.isGameOver) commands[static_cast<std::size_t>(Random::Int(0, commands.size()))]();
            for (; !wire.empty() && wire.front().first <= frame; wire.pop_front()) wire.front().second(copy);
            Frame::Run(0.02f);
        }
        // Applies what is still under way if the loop was cut off. Without this the copy would
        // lack the last nine frames.
        for (; !wire.empty(); wire.pop_front()) wire.front().second(copy);
        EXPECT_EQ(CellsOf(copy), CellsOf(original)) << seed;
        EXPECT_EQ(copy.score, original.score) << seed;
        total += original.score;
        EXPECT_EQ(copy.linesCleared, original.linesCleared) << seed;
        ClearScene();
    }
    // Proves that rows were cleared in at least one of the games. Otherwise the equal scores could
    // all be zero.
    EXPECT_GT(total, 0);
}

TEST_F(BlockOutBoardTest, ABombNeedsAFullMeterAndClearsTwoRows) {
    Player& player = MakeLocalPlayer();
    const auto powerUps = player.allPowerUps;
    player.EquipPowerUps(powerUps[0], powerUps[1]);
    player.SpawnBlock(5, 5);
    // Leaves a landed piece at the bottom for the bomb to remove, then a new one falls, so the
    // bomb is used during normal play.
    player.SetBlockToBoard(4, 2, "");
    player.SpawnBlock(5, 5);

    // Half a point below the limit of 20 must be refused. The full meter is accepted and spent
    // completely.
    player.powerMeter = 19.5f;
    player.UsePowerUp_Slot1();
    EXPECT_EQ(player.linesCleared, 0) << "the meter is not full";
    player.powerMeter = 20;
    player.UsePowerUp_Slot1();
    EXPECT_EQ(player.linesCleared, 2) << "a bomb clears two rows, whatever they hold";
    EXPECT_EQ(player.powerMeter, 0);
    EXPECT_TRUE(player.spawnedCubes.empty());
}

// The player and the piece each have a flag for this effect. A swap brings in a piece without it,
// while the player's own flag remains and marks the next piece that is spawned.
TEST_F(BlockOutBoardTest, ASwapEscapesTheFastForward) {
    Player& player = MakeLocalPlayer();
    player.SpawnBlock(5, 0);
    player.ApplyPowerUpEffect(PowerUp_Name::FAST_FORWARD);
    player.OnSwapBlock();
    EXPECT_FALSE(player.currentBlock->isFForwarded);
    player.SpawnBlock(5, 0);
    EXPECT_TRUE(player.currentBlock->isFForwarded) << "but only with this piece";
}

TEST_F(BlockOutBoardTest, AShieldEndsAttacksAndKeepsNewOnesOff) {
    Player& player = MakeLocalPlayer();
    player.SpawnBlock(5, 5);
    // Tries a real turn and compares the rotation before and after, since lightning takes away the
    // ability to turn.
    const auto turnWorks = [&] {
        const auto before = player.currentBlock->object().localRotation();
        player.OnRotateBlockClockwise();
        return player.currentBlock->object().localRotation() != before;
    };
    player.ApplyPowerUpEffect(PowerUp_Name::LIGHTNING);
    player.ApplyPowerUpEffect(PowerUp_Name::FAST_FORWARD);
    EXPECT_FALSE(turnWorks());
    EXPECT_TRUE(player.board->lightningVFX->isPlaying());
    EXPECT_TRUE(player.currentBlock->isFForwarded);
    // The shield has to lift both running attacks at once, and the same two attacks must then have
    // no effect while it lasts.
    player.ApplyPowerUpEffect(PowerUp_Name::SHIELD);
    EXPECT_TRUE(turnWorks());
    EXPECT_FALSE(player.board->lightningVFX->isPlaying());
    EXPECT_FALSE(player.currentBlock->isFForwarded);
    player.ApplyPowerUpEffect(PowerUp_Name::LIGHTNING);
    player.ApplyPowerUpEffect(PowerUp_Name::FAST_FORWARD);
    EXPECT_TRUE(turnWorks());
    EXPECT_FALSE(player.isFForwarded);
    // Eleven seconds are enough for the shield to run out, after which an attack works again. That
    // attack in turn is over within 6.5 seconds.
    RunFrames(110, 0.1f);
    EXPECT_FALSE(player.isShielded);
    player.ApplyPowerUpEffect(PowerUp_Name::FAST_FORWARD);
    EXPECT_TRUE(player.isFForwarded);
    RunFrames(65, 0.1f);
    EXPECT_FALSE(player.isFForwarded);
}

// ---- Keyboard and gamepad

class BlockOutInputTest : public BlockOutBoardTest {
protected:
    BlockOutInputTest() {
        player.SpawnBlock(5, 5);
        input.playerControl = &player;
        input.isMobile = true;
        input.dPad = &pad;
        input.EnableInput();
        // One frame runs with no key pressed, so each test starts from a settled input state.
        Frame::Run(0.02f);
    }
    ~BlockOutInputTest() override {
        // Pressed keys are global and would reach the next test. The empty frame lets the input
        // take note of the release before the base class clears the scene.
        for (const KeyCode key : {KeyCode::LEFT, KeyCode::RIGHT, KeyCode::DOWN}) Input::PressKey(key, false);
        Frame::Run(0);
    }
    // Gives the board's own column, which starts at 4, and needs a falling piece.
    int column() const { return player.currentBlock->xPosition; }
    void Land() { player.SetBlockToBoard(4, 4, ""); }
    // The key stays down afterwards, so several calls in a row make one long press. Rounding keeps
    // the number of frames right: 0.26 seconds are 13 frames even if the division gives slightly
    // less.
    void Hold(KeyCode p_key, float p_seconds) {
        Input::PressKey(p_key, true);
        RunFrames(Truncate(Round(p_seconds / 0.02f)), 0.02f);
    }

    InputController& inputController = Make<InputController>(R"({ "InputController": {} })");
    Player& player = MakeLocalPlayer();
    // The members are built in this order, and this one reads the player, so it has to stay below
    // it.
    BlockOutPlayerInput& input = *player.playerInput;
    InputComponentVirtualDPad& pad = SceneObject::Make("Pad").Add<InputComponentVirtualDPad>();
};

// The first frame moves the piece by one. After 0.28 seconds in all it has not moved again, and
// 0.3 seconds later the repeats have brought it to the wall at 4.
TEST_F(BlockOutInputTest, ADirectionMovesAtOnceAndRepeatsWhileItIsHeld) {
    const int start = column();
    Hold(KeyCode::LEFT, 0.02f);
    EXPECT_EQ(column(), start - 1);
    Hold(KeyCode::LEFT, 0.26f);
    EXPECT_EQ(column(), start - 1);
    Hold(KeyCode::LEFT, 0.3f);
    EXPECT_EQ(column(), 4) << "at the wall";
    // Right is pressed while left is still down, and the newer key wins. Releasing left must not
    // end the repeats: the piece goes on to 11, where a T of three cells covers the last columns,
    // 11 to 13.
    Hold(KeyCode::RIGHT, 0.02f);
    Input::PressKey(KeyCode::LEFT, false);
    Hold(KeyCode::RIGHT, 0.7f);
    EXPECT_EQ(column(), 11) << "letting go of the other key does not stop it";
}

TEST_F(BlockOutInputTest, AKeyHeldSinceTheCountdownMovesNothing) {
    const int start = column();
    input.DisableInput();
    // The press falls into the time when input is off. Holding the key for another 1.2 seconds
    // must not be taken for a new press.
    Hold(KeyCode::LEFT, 0.1f);
    input.EnableInput();
    RunFrames(60, 0.02f);
    EXPECT_EQ(column(), start);
}

TEST_F(BlockOutInputTest, CommandsAreForTheFallingPieceAlone) {
    const int start = column();
    Land();
    // No piece is falling now. A move, a turn and a drop must be thrown away, not kept for the
    // piece that comes next.
    for (const KeyCode key : {KeyCode::LEFT, KeyCode::UP, KeyCode::SPACE}) PressAndLetGo(key);
    ASSERT_FALSE(player.currentBlock);
    player.SpawnBlock(5, 5);
    Frame::Run(0.02f);
    EXPECT_EQ(column(), start) << "what is pressed between two pieces is lost";
    EXPECT_EQ(player.currentBlock->object().localRotation(), Quaternion());

    // Both keys stay down while one piece lands and the next appears. They act on the new piece
    // only after a fresh press, so it stays in its column and falls at normal speed.
    Hold(KeyCode::RIGHT, 0.4f);
    Hold(KeyCode::DOWN, 0.02f);
    EXPECT_TRUE(player.currentBlock->isSoftDrop);
    Land();
    player.SpawnBlock(5, 5);
    RunFrames(30, 0.02f);
    EXPECT_EQ(column(), start) << "a held key does not go on with the next piece";
    EXPECT_FALSE(player.currentBlock->isSoftDrop);
}

TEST_F(BlockOutInputTest, ThePadTakesOneDirectionAtATime) {
    const int start = column();
    // Runs two frames for each position of the pad, so a command that wrongly acted in every frame
    // would show. It returns the angle of the piece, by which a turn is noticed.
    const auto push = [&](float p_x, float p_y) {
        pad.x = p_x;
        pad.y = p_y;
        RunFrames(2, 0.02f);
        return player.currentBlock->object().localRotation().euler().z;
    };
    push(1, 0);
    // Right was pushed first and keeps the pad, so adding up turns nothing. The turn comes once up
    // is the only direction left.
    const float upright = push(1, 1);
    EXPECT_EQ(column(), start + 1);
    EXPECT_EQ(upright, 0) << "it does not turn while it moves";
    const float turned = push(0, 1);
    EXPECT_NE(turned, upright);
    EXPECT_EQ(push(0, 1), turned) << "once for each press";
    push(0, -1);
    // Going from down to left without letting go moves the piece back by one while the soft drop
    // goes on.
    push(-1, 0);
    EXPECT_EQ(column(), start);
    EXPECT_TRUE(player.currentBlock->isSoftDrop) << "until the pad is let go";
    push(0, 0);
    EXPECT_FALSE(player.currentBlock->isSoftDrop);
    EXPECT_FALSE(input.isLeftPressed);
}

// ---- The match

TEST(BlockOutEquipPanelTest, PlayersOfADeviceShareTheChoiceThatWasConfirmed) {
    const DataFolder dataFolder;
    // Each call makes a new panel and loads the stored choice, so it shows what was saved and not
    // what another panel has selected.
    const auto open = []() -> BlockOutEquipPanel& {
        auto& panel = *Templates::Instantiate<BlockOutEquipPanel>("UI/BlockOut/EquipPanel");
        panel.SetPresetPowerUpEquip();
        return panel;
    };
    BlockOutEquipPanel& panel = open();
    const BlockOutEquipItem& fastForward = *panel.powerUpUIItems.back();
    panel.OnUISelectSkill(&fastForward.object());
    EXPECT_TRUE(fastForward.selectedPanel->isActiveSelf()) << "it is also in the other slot";
    // The first panel has a new selection, but it is not confirmed, so a new one still shows 1 and
    // 4. After the confirmation both slots hold item 4, and the change of profile does not alter
    // that.
    EXPECT_EQ(open().powerUpIndex, (std::array{1, 4}));
    panel.OnUIClickEquip();
    StorageManager::SetProfile("bob");
    EXPECT_EQ(open().powerUpIndex, (std::array{4, 4}));
    ClearScene();
}

TEST(BlockOutCameraTest, TheWholeBasisIsSeenOnEveryScreen) {
    const Vector2 basis{26.6f, 20.6f};
    // Half the height, 10.3, becomes 10, and half the width needs just 26.6 / 2 / 2 = 6.65 on a
    // screen twice as wide as high. On a square screen the width decides: 26.6 / 2 = 13.3.
    EXPECT_EQ(BlockOutCameraController::FindCameraSize(2, basis), 10) << "a whole number, where the height decides";
    EXPECT_FLOAT_EQ(BlockOutCameraController::FindCameraSize(1, basis), 13.3f);
}

TEST(BlockOutActionTest, RecordsOfOtherPlayersMustBeWithinTheRules) {
    // Mostly pairs around a limit: a spawned piece may be 6 but not 7 or -1, since the kinds run
    // from 0 to 6. Negative numbers are not wrong as such, as the soft drop with -1 shows.
    struct {
        const char* text;
        bool isValid;
    } const cases[] = {{"spblk||6|0|0", true},   {"spblk||7|0|0", false}, {"spblk||-1|0|0", false},
                       {"mvblk||2|3|0", true},   {"blact||4|0|0", false}, {"stblk|010,111,000|7|3|0", true},
                       {"stblk||99|3|0", false}, {"pwr||5|0|0", false},   {"go||1|12|3400", true},
                       {"sdrp||0|0|-1", true},   {"go||3|0|0", false},    {"go||1|-4|0", false}};
    for (const auto& [text, isValid] : cases) {
        // All of these texts can be read, and Parse must not throw for them. It is Validate that
        // refuses the values.
        const auto action = GameActionDAO::GetNewDAO();
        action->Parse(text);
        if (isValid) EXPECT_NO_THROW(action->Validate()) << text;
        else EXPECT_THROW(action->Validate(), DataError) << text;
    }
}

class BlockOutMatchTest : public MinigameSession {
protected:
    BlockOutMatchTest() {
        const Shared<MinigameVO> record = GameGateway::GetGame("BlockOutGame");
        Launch(*record->LoadGameTemplate(), record);
        match().StartLobby(match().GetGameModeVO("BOBMode_SpeedBlocks"));
        // Expectations are used because a fatal assertion cannot return from a constructor. Each
        // wait must end before the next step: the local player comes in first, then the guests,
        // and the start is clicked when all three are there.
        EXPECT_TRUE(RunUntilPlayers(1));
        for (TestPlayer* guest : {&bob, &carl}) Join(*guest);
        EXPECT_TRUE(RunUntilPlayers(3));
        match().lobbyController->OnUIClickStartGame();
        EXPECT_TRUE(RunUntil([] { return gateway().isRoomStateReady; }));
        // The guests report ready once the room has reached its ready state. Play begins when
        // their answers are in.
        for (TestPlayer* guest : {&bob, &carl}) SetReady(*guest, GameGatewayHandler::READY_IN_GAME);
        EXPECT_TRUE(RunUntil([] { return gateway().isRoomStatePlaying; }));
    }

    static BlockOutGameController& match() { return *gateway().gameController.As<BlockOutGameController>(); }
    static Player& me() { return *match().mainPlayer; }
    // Adds the part that all actions have in common, so a test writes the action alone. In
    // "go||1|4|500" the 1 is a knockout, followed by 4 lines and 500 points; a 2 in its place
    // claims the victory.
    static void Send(TestPlayer& p_player, const std::string& p_record) {
        p_player.client.SendPublicMessage("sync::~~==act][" + p_record);
        Deliver(p_player);
    }
    static void Leave(TestPlayer& p_player) {
        p_player.client.LeaveRoom();
        Deliver(p_player);
    }

    TestPlayer bob{server, "bob"}, carl{server, "carl"};
};

TEST_F(BlockOutMatchTest, TheLastOneStandingWins) {
    EXPECT_EQ(me().goalLines, 20);
    Send(bob, "go||1|4|500");
    // Carl is still playing, so the local player has not won yet. She wins when he is out too,
    // without having to reach the 20 lines.
    EXPECT_EQ(me().playerState, Player_State::NONE);
    Send(carl, "go||1|2|200");
    EXPECT_EQ(me().playerState, Player_State::WINNER);
    EXPECT_TRUE(match().isGameOver);
}

TEST_F(BlockOutMatchTest, WhoeverReachesTheGoalFirstWins) {
    Send(bob, "go||2|20|2500");
    // Bob's 20 lines meet the goal, which ends the local player's game at once. The match as a
    // whole waits for the last player's result.
    EXPECT_EQ(me().playerState, Player_State::KNOCKOUT);
    EXPECT_FALSE(match().isGameOver) << "carl has not answered yet";
    Send(carl, "go||1|2|200");
    EXPECT_TRUE(match().isGameOver);
}

TEST_F(BlockOutMatchTest, WhoeverIsOutCannotClaimTheVictoryAfterwards) {
    Send(bob, "go||1|4|500");
    // The first report is final. A victory claimed after it changes neither Bob's state nor that
    // of the others.
    Send(bob, "go||2|20|2500");
    EXPECT_EQ(match().GetPlayer("bob")->playerState, Player_State::KNOCKOUT);
    EXPECT_EQ(me().playerState, Player_State::NONE);
}

TEST_F(BlockOutMatchTest, OfTwoWhoEndAtOnceOneHasWon) {
    Send(carl, "go||1|2|200");
    bob.client.SendPublicMessage("sync::~~==act][go||1|4|500");
    // Bob's defeat is now at the server, but the local game has not heard of it. Her own defeat
    // follows, so the server has his first.
    bob.Settle();
    me().OnSetGameOverState(Player_State::KNOCKOUT);  // before the message about his defeat arrives
    Deliver(bob);
    EXPECT_EQ(match().GetPlayer("bob")->playerState, Player_State::KNOCKOUT);
    EXPECT_EQ(me().playerState, Player_State::WINNER) << "she has lasted longer";
    EXPECT_TRUE(match().isGameOver);
}

TEST_F(BlockOutMatchTest, OfTwoWhoReachTheGoalAtOnceOneHasWon) {
    bob.client.SendPublicMessage("sync::~~==act][go||2|20|2500");
    bob.Settle();
    me().OnSetGameOverState(Player_State::WINNER);
    // The local player believes that she has won, but Bob's claim came first at the server. When
    // it arrives, her result has to turn into a defeat.
    Deliver(bob);
    EXPECT_EQ(match().GetPlayer("bob")->playerState, Player_State::WINNER);
    EXPECT_EQ(me().playerState, Player_State::KNOCKOUT);
}

// The last remaining player has won, or has lost before. The match ends in both cases.
TEST_F(BlockOutMatchTest, EndsWhenNobodyIsLeftToPlayAgainst) {
    Send(bob, "go||1|4|500");
    Leave(carl);
    EXPECT_EQ(me().playerState, Player_State::WINNER);
    EXPECT_TRUE(match().isGameOver);
}

TEST_F(BlockOutMatchTest, EndsForTheLosersWhenTheLastPlayerLeaves) {
    Send(bob, "go||1|4|500");
    // Two are out and Carl plays on, so the match continues. When he leaves, nobody is left to
    // wait for, and her defeat must not turn into a victory.
    me().OnSetGameOverState(Player_State::KNOCKOUT);
    EXPECT_FALSE(match().isGameOver);
    Leave(carl);
    EXPECT_TRUE(match().isGameOver);
    EXPECT_EQ(me().playerState, Player_State::KNOCKOUT);
}

TEST_F(BlockOutMatchTest, AnAttackHitsTheOthersAndABoostItsUser) {
    Send(bob, "pwr||3|0|0");
    EXPECT_FALSE(me().isShocked) << "he has cleared nothing yet";
    // The local game checks a guest's power-up against its own copy of that guest's meter, so the
    // meters are filled here. Until then the same record from Bob had no effect.
    for (const char* name : {"bob", "carl"}) match().GetPlayer(name)->powerMeter = me().meterLimit;
    Send(bob, "pwr||3|0|0");
    EXPECT_TRUE(me().isShocked);
    Send(carl, "pwr||2|0|0");
    EXPECT_FALSE(me().isShielded);
    EXPECT_TRUE(match().GetPlayer("carl")->isShielded);
    // The event is raised directly, so the local player's own meter is not asked. Of the three,
    // Bob alone is hit: she is the sender, and Carl is shielded.
    me().OnEventUsePowerUp(PowerUp_Name::FAST_FORWARD);
    EXPECT_FALSE(me().isFForwarded);
    EXPECT_TRUE(match().GetPlayer("bob")->isFForwarded);
    EXPECT_FALSE(match().GetPlayer("carl")->isFForwarded) << "behind a shield";
}

}  // namespace game::blockout::block_out_test
