// The screens of the battle games, and the spawn points of the egg hunt. The scripts in playthroughs/battle play whole matches.
#include <gmock/gmock.h>

#include "engine/camera/FreeLookCamera.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/combat/Fighter.h"
#include "game/minigames/battle/common/BattlePlayerController.h"
#include "game/minigames/battle/hunts/HuntLevelController.h"
#include "game/minigames/battle/screens/BattlePanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game::battle_hunts_test {

using namespace battle;
using testing::ElementsAre;

TEST(BattleHuntsTest, OneScreenAtATimeAndItsButtonsReachTheMatch) {
    auto& game = Make<MinigameController>(
        R"({ "MinigameController": { "menus": "Screens" }, "/Input": { "InputController": {} }, "/Screens": { "use": "UI/Battle/HuntScreens" } })");
    auto& view = *game.menus.As<EggHuntViewControl>();
    view.Init(game);
    std::vector<std::string> heard;
    // Makes a listener that writes down its own name. The list is held by reference, so it must
    // outlive the events that are raised.
    const auto hear = [&](const char* p_name) { return [&heard, p_name] { heard.emplace_back(p_name); }; };
    view.EventPressFirstWeapon.Add(hear("fire"));
    view.EventClickCrouch.Add(hear("crouch"));
    view.EventClosePrompt.Add(hear("close"));

    // Showing the second panel has to hide the first, without a call that closes it.
    view.ShowLosePanel();
    view.ShowPlayPanel();
    EXPECT_FALSE(view.losePanel->isShow());
    view.play().OnPressFirstWeapon();
    view.play().OnClickCrouch();
    const Callback<void()> leave = Call<&MinigameController::RequestQuitGame>(&game);
    EXPECT_TRUE(view.lobbyPanel->OnEventBackRestart == leave) << "there is only one mode";

    // Hidden and closed are different states: another screen covers an open prompt without ending
    // it, and only its close button clears isActive and raises the event. The list below would
    // hold a second "close" if hiding raised it too.
    view.promptPanel->Show();
    view.ShowPlayPanel();
    EXPECT_TRUE(view.promptPanel->isActive) << "it was hidden, and not closed";
    view.promptPanel->OnUIClickClose();
    EXPECT_FALSE(view.promptPanel->isActive);
    EXPECT_THAT(heard, ElementsAre("fire", "crouch", "close"));

    view.CallDestroy();
    // A destroyed view must let go of its listeners, as they can refer to things that no longer
    // exist.
    EXPECT_TRUE(view.EventPressFirstWeapon.isEmpty());
}

TEST(BattleHuntsTest, TeamRowsShowNoMorePlayersThanTheyHaveIconsFor) {
    auto& panel = Make<BattleTeamPlayPanel>(R"({
        "battle::BattleTeamPlayPanel": { "teamBPlayers": "In/*", "teamBOffPlayers": "Out/*" },
        "/In": { "/Icon": { "Sprite": {}, "repeat": { "copies": 4 } } }, "/Out": { "/Icon": { "Sprite": {}, "repeat": { "copies": 4 } } },
    })");
    // The row has four places, so 1 of 9 shows one player in and fills the other three with
    // players out. More remaining than the total, as in 3 of 2, is cut to the total. The same
    // panel is used throughout, so 0 of 0 also proves that icons from the case before are switched
    // off.
    const struct {
        int remaining, total;
        const char* row;  // + for players who are still in the game, - for those who are out
    } cases[] = {{2, 3, "++- "}, {0, 0, "    "}, {4, 4, "++++"}, {5, 9, "++++"}, {1, 9, "+---"}, {3, 2, "++  "}};
    for (const auto& [remaining, total, row] : cases) {
        panel.SetPlayerRemaining(TEAM_TYPE::TEAM_B, remaining, total);
        std::string shown;
        // Reads the row back place by place. The icons for players in and out lie in separate
        // lists, and the same index means the same place.
        for (std::size_t i = 0; i < 4; ++i)
            shown += panel.teamBPlayers[i]->object().isActiveSelf() ? '+' : panel.teamBOffPlayers[i]->object().isActiveSelf() ? '-' : ' ';
        EXPECT_EQ(shown, row) << remaining << " of " << total;
    }
}

TEST(BattleHuntsTest, TheCrosshairFollowsATappedTarget) {
    MakeAt("Input", {}).Add<InputController>();
    SceneObject &player = MakeAt("Player", {}), &lookAt = SceneObject::Make("LookAt", player);
    lookAt.SetLocalPosition({0, 1.5f, 0});
    auto& camera = *Templates::Instantiate<BattleCameraControl>("Games/Battle/PlayerCamera");
    camera.SetCameraTarget(&player, &lookAt);
    camera.camFreeLook->enabled = true;
    camera.camFreeLook->shoulder = 0.85f;
    RunFrames(2, 0.02f);

    // Sends a ray through the middle of the screen and accepts whatever it hits. The test places
    // no other collider than the target, so a hit means the target.
    const auto isAimed = [&] { return bool(Physics::CastRay(camera.camera->ViewportToRay({0.5f, 0.5f}), 100)); };
    // To the right, high up on the left, and behind the player, where the camera has to turn more
    // than a quarter circle.
    for (const Vector3& place : {Vector3{4, 0.5f, 8}, {-6, 3, 5}, {-1, 0.5f, -12}}) {
        SceneObject& target = MakeAt("Target", place);
        target.Add<SphereCollider>().radius = 0.4f;
        RunFrames(2, 0.02f);
        // Without this check a target that happened to be in the middle already would pass with no
        // turn at all.
        EXPECT_FALSE(isAimed());
        camera.TurnTo(target, place);
        RunFrames(50, 0.02f);
        EXPECT_TRUE(isAimed()) << ToText(place);
        // The target moves about 0.85 units and TurnTo is not called again, so the camera has to
        // keep following the object and not the place it was given.
        target.SetPosition(place + Vector3{0.6f, 0, 0.6f});
        RunFrames(20, 0.02f);
        EXPECT_TRUE(isAimed()) << "it has moved";
        target.Destroy();
        // Lets the removal take effect, so that the old target is not hit when the next one is
        // checked.
        RunFrames(2, 0.02f);
    }
}

class HuntSpidersTest : public GameSession {
protected:
    ~HuntSpidersTest() override { ClearScene(); }
};

// Seven rounds give two spiders, with the indexes 3 and 6, and the rounds between them stay empty.
// The enemies are read right after the call, without a frame in between, so they have to be
// created within it.
TEST_F(HuntSpidersTest, EveryThirdRoundHasASpider) {
    auto& handler = Make<EggHuntEnemyHandler>(R"({
        "battle::EggHuntEnemyHandler": { "patrolEnemy": { "enemyRate": 0, "enemyPrefabs": ["Enemies/PatrolSpider"] }, "patrolPositions": "Rounds/*" },
        "/Navigation": { "NavigationMesh": {} },
        "/Rounds": { "/Round": { "AIPatrolPoints": {}, "repeat": { "copies": 7, "step": [3, 0, 0] } } },
    })");
    handler.GenerateEnemies();
    std::vector<int> rounds;
    for (const auto& enemy : handler.enemies) rounds.push_back(enemy->enemyIndex);
    EXPECT_THAT(rounds, ElementsAre(3, 6));
}

}  // namespace game::battle_hunts_test
