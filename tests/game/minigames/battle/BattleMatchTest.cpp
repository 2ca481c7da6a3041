// The rules of the arena and the tank battle. Ann is the host of the match, and two others are plain clients.
#include <gmock/gmock.h>

#include "engine/camera/FreeLookCamera.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/minigames/battle/arena/BattleArenaGameController.h"
#include "game/minigames/battle/common/BattleItems.h"
#include "game/minigames/battle/screens/BattleCompletePanel.h"
#include "game/minigames/battle/screens/BattlePanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/battle/tank/BattleTankGameController.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "support/MinigameSession.h"

namespace game::battle {

using testing::ElementsAre;

// The game under test runs as Ann's and decides as the host. Bob and Carl have no game of their
// own: they are connections to the server that send raw records. Most checks read Ann's copy of a
// fighter after such a record has arrived or after she has sent one herself.
class BattleMatchTest : public MinigameSession {
protected:
    // Looks the controller up on every call, so the helpers still work when a test quits one match
    // and begins another. It dereferences the result, so a match must have been launched.
    static BattleGameController& game() { return *gateway().gameController.As<BattleGameController>(); }
    static Fighter& player(const std::string& p_name) { return *game().GetPlayer(p_name); }

    // Starts a match in which ann and carl are in the yellow team, and bob in the green one, unless he leaves before the match begins.
    void Begin(const char* p_game, const char* p_mode, bool p_isBobThere = true, int p_secondsInLobby = 0) {
        // The steps follow the path of a real match: launch, lobby, guests join, start, everyone
        // reports ready, play. A test may run through them several times if it quits the match and
        // lets the guests leave in between.
        const Shared<MinigameVO> record = GameGateway::GetGame(p_game);
        Launch(*record->LoadGameTemplate(), record);
        for (const Shared<MinigameModeVO>& mode : game().gameModeList)
            if (mode->id == p_mode) game().StartLobby(mode);
        // Ann waits alone in the lobby, in frames of one second. With the default of 0 no frame
        // runs here.
        RunFrames(p_secondsInLobby, 1);
        for (TestPlayer* guest : {&bob, &carl}) Join(*guest);
        game().lobbyController->OnUIClickStartGame();
        // The guests answer once Ann's own fighter exists, so a leaving Bob goes after the start
        // was clicked but before play begins.
        ASSERT_TRUE(RunUntil([] { return bool(game().mainPlayer); }));
        if (p_isBobThere) SetReady(bob, GameGatewayHandler::READY_IN_GAME);
        else Leave(bob);
        SetReady(carl, GameGatewayHandler::READY_IN_GAME);
        ASSERT_TRUE(RunUntil([] { return gateway().isRoomStatePlaying; }));
    }
    // p_record is what follows the sync prefix, for example "ann==hl][5". Deliver comes last, so
    // that a test can check Ann's game straight after this call.
    static void Send(TestPlayer& p_player, const std::string& p_record) {
        p_player.client.SendPublicMessage("sync::" + p_record);
        Deliver(p_player);
    }
    static void Leave(TestPlayer& p_player) {
        p_player.client.LeaveRoom();
        Deliver(p_player);
    }
    // Declares a death through the host's own channel, with the current play time. The cast to a
    // reference throws for a controller that is not an arena one, so this suits the arena and
    // skills games.
    static void Die(const std::string& p_victim, const std::string& p_killer) {
        RunFrames(1, 0.5f);  // so that the two events have different times
        dynamic_cast<BattleArenaGameController&>(game()).syncGameAction->SendDie(p_victim, p_killer, game().playTime);
    }
    // Runs five seconds so that the results panel has time to open, then gives the names from the
    // top row down. Inactive rows are left out, because the panel may hold more slots than there
    // are players.
    static std::vector<std::string> ShownResults() {
        RunFrames(50, 0.1f);
        EXPECT_TRUE(game().viewController->completePanel->isShow());
        std::vector<std::string> names;
        for (const auto& row : game().viewController->completePanel.As<BattleCompletePanel>()->rankingSlots)
            if (row->object().isActiveSelf()) names.push_back(row->lblName->text);
        return names;
    }

    // They use the server of the base class, which is built before them and destroyed after them.
    TestPlayer bob{server, "bob"}, carl{server, "carl"};
};

TEST_F(BattleMatchTest, PlayersSpeakForThemselvesAndOnlyTheHostJudges) {
    Begin("BattleArenaGame", "BattleMode_TeamVS");
    // A hit names the victim before the attacker, so "hit|0|ann|bob|50" claims that Bob took 50
    // points from Ann. All of these records must be refused, which is why one match can serve the
    // whole table: each case starts from untouched values.
    const struct {
        const char *record, *why;
    } cases[] = {
        {"~~==act][hit|0|carl|ann|50", "in another player's name"},
        {"~~==act][die|1|ann|bob|0", "only the host declares deaths"},
        {"~~==act][hit|0|ann|bob|-50", "would heal"},
        {"~~==act][hit|0|ann|bob|nan", "no number"},
        {"~~==act][hit|0|ann|bob|1e9", "more than any weapon does"},
        {"~~==act][hit|0|nobody|bob|50", "not in the match"},
        {"ann==hl][5", "only the host sends health"},
        {"ann==sc][5|0|0", "only the host sends scores"},
        {"~~==itm][spawn|0|0", "only the host places pickups"},
        {"~~==itm][defend|99|0", "there is no such place"},
        {"~~==act][hit|0|ann|bob|7.9", "no shot of his has come near"},
    };
    for (const auto& [record, why] : cases) {
        Send(bob, record);
        // Carl is checked along with Ann because the first record aims at him. Deaths and scores
        // are checked for every record too, so a refused hit cannot slip through as another
        // effect.
        EXPECT_EQ(player("ann").currentHealth, 100) << why;
        EXPECT_EQ(player("carl").currentHealth, 100) << why;
        EXPECT_FALSE(player("ann").isDead) << why;
        EXPECT_EQ(player("ann").currentScore, 0) << why;
    }
    // The amount is the same as in the last refused record, but now the host sends it. The
    // fraction is dropped: 7.9 takes 7 points, and 100 becomes 93.
    dynamic_cast<BattleArenaGameController&>(game()).syncGameAction->SendHit("carl", "ann", 7.9f);
    EXPECT_EQ(player("carl").currentHealth, 93) << "in whole points";
}

// Ann and Carl would both be yellow if the teams were kept as they are with Bob present. Once he
// is gone, the two who remain have to face each other.
TEST_F(BattleMatchTest, WhoeverLeavesBeforeTheStartDoesNotPutTheOthersIntoOneTeam) {
    for (const auto& [name, mode] : {std::pair("BattleArenaGame", "BattleMode_TeamVS"), {"BattleTankGame", "TankMode_TeamVS"}}) {
        Begin(name, mode, false);
        EXPECT_NE(player("ann").playerTeam, player("carl").playerTeam) << name;
        // A match with a single team would be decided at once, as happens when the last yellow
        // player leaves in a later test.
        EXPECT_FALSE(game().isGameOver) << name;
        gateway().QuitGame();
        // Bob has left already, so Carl is the last guest to go before both join again for the
        // next game.
        Leave(carl);
        RunFrames(2, 1);
    }
}

// Bob's record carries two more fields than an arena hit, the last one a vector. Even in this
// complete form a guest's claim must leave Ann's health at 100.
TEST_F(BattleMatchTest, TankShellsAreJudgedByTheHostAlone) {
    Begin("BattleTankGame", "TankMode_TeamVS");
    Send(bob, "~~==act][hit|0|ann|bob|50|0|(0.0, 90.0, 0.0)");
    EXPECT_EQ(player("ann").currentHealth, 100);

    game().GetPlayer("carl")->OnDeath();
    // The frames give a removal that is put off until later the chance to happen before the check.
    RunFrames(2, 0.1f);
    EXPECT_NE(game().GetPlayer("carl"), nullptr) << "the results have a row for them";
}

// The host still sees a guest at the place from which they have just jumped away.
TEST_F(BattleMatchTest, ARobotHurtsAGuestWhenTheirClientSaysSo) {
    Begin("BattleSkillsGame", "BattleMode_VSAI");
    RunFrames(70, 0.1f);  // the countdown
    const Ref<AICombatant> turret = game().GetPlayerBase("TURRET_0").As<AICombatant>();
    // This moves the host's copy of Bob, four units along the turret's own z axis, so the shot is
    // fired at a target that his client may see elsewhere.
    SceneObject& target = player("bob").player().object();
    target.SetPosition(turret->object().ToWorld({0, 0, 4}));
    EXPECT_TRUE(turret->TryAttack(target));
    // The shot gets 0.4 seconds to fly. Whatever it meets on the host's side, Bob loses nothing
    // until his own client reports the hit.
    RunFrames(20, 0.02f);
    EXPECT_EQ(player("bob").currentHealth, 100);
    Send(bob, "~~==act][hit|0|bob|TURRET_1|2");
    RunFrames(5, 0.02f);
    EXPECT_EQ(player("bob").currentHealth, 100) << "that one has not fired";
    // The same claim as before, but for the turret that did fire. It is accepted and takes its 2
    // points: 100 becomes 98.
    Send(bob, "~~==act][hit|0|bob|TURRET_0|2");
    RunFrames(5, 0.02f);
    EXPECT_EQ(player("bob").currentHealth, 98);
}

TEST_F(BattleMatchTest, APickupThatTwoTouchAtOnceBelongsToOneOfThem) {
    Begin("BattleArenaGame", "BattleMode_TeamVS");
    // Both start at 10 points, so that whoever gets the pickup can be told by a rise in health.
    for (const char* name : {"ann", "bob"}) player(name).SetHealth(10, true);
    game().itemsHandler->RequestSpawnItem(0, 0);
    bob.client.SendPublicMessage("sync::~~==itm][defend|0|0");
    // Settle brings Bob's claim to the server without letting Ann's game handle it yet. Using
    // Deliver here would tell her game that the pickup is gone before she asks for it, and the
    // race would not be tested.
    bob.Settle();
    // Ann claims the pickup while her game still shows it as free. The server has Bob's claim
    // first, so hers must come to nothing.
    game().itemsHandler->RequestCollectItem(0);
    Deliver(bob);
    EXPECT_GT(player("bob").currentHealth, 10) << "his claim was the first at the server";
    EXPECT_EQ(player("ann").currentHealth, 10);

    const auto items = game().itemsHandler->object().GetAllInChildren<BattleItemPickupController>();
    // A collected pickup still exists as an object, and its flag tells it from the others.
    const Ref<BattleItemPickupController> heart = *std::ranges::find_if(items, [](const auto& p_item) { return p_item->isCollected; });
    heart->Reset();
    heart->ShowUp({});
    // Two seconds are enough for anything left over from the first collection to hide or destroy
    // the pickup. The check tests the reference first, so a destroyed pickup fails the test
    // instead of being dereferenced.
    RunFrames(20, 0.1f);
    EXPECT_TRUE(heart && heart->object().isActive() && !heart->isCollected) << "a pickup that is shown again stays";
}

TEST_F(BattleMatchTest, EachPlaceHasItsPickupWhenAMatchBegins) {
    for (const auto& [name, mode] : {std::pair("BattleArenaGame", "BattleMode_TeamVS"), {"BattleTankGame", "TankMode_TeamVS"}}) {
        // The 15 seconds in the lobby make this differ from the other tests, where the guests join
        // at once. Time spent there must not use up or double the pickups.
        Begin(name, mode, true, 15);
        RunFrames(80, 0.1f);  // the countdown
        const BattleItemsHandler& items = *game().itemsHandler;
        EXPECT_EQ(items.object().GetAllInChildren<BattleItemPickupController>().size(), items.locations.size()) << name;
        gateway().QuitGame();
        RunFrames(2, 1);
    }
}

// Carl is Ann's team mate, Bob her opponent. Starting from 1000, the mate costs 300 and adds no
// kill, his second death changes nothing, and the opponent brings 100 and one kill: 1000, 700,
// 700, 800.
TEST_F(BattleMatchTest, KillsOfMatesAndOneselfCostPoints) {
    Begin("BattleArenaGame", "BattleMode_TeamVS");
    player("ann").currentScore = 1000;
    Die("carl", "ann");
    EXPECT_EQ(player("ann").currentScore, 700);
    EXPECT_EQ(player("ann").currentKillCount, 0);
    Die("carl", "ann");
    EXPECT_EQ(player("ann").currentScore, 700) << "nobody dies twice";
    Die("bob", "ann");
    EXPECT_EQ(player("ann").currentScore, 800);
    EXPECT_EQ(player("ann").currentKillCount, 1);
}

// With Ann dead and Carl gone, green has won. Bob's death and departure come after that, so
// neither may take the victory from his team. Those who left keep their rows in the results.
TEST_F(BattleMatchTest, WhoeverLeavesAfterTheMatchDoesNotChangeItsOutcome) {
    Begin("BattleArenaGame", "BattleMode_TeamVS");
    Die("ann", "bob");
    Leave(carl);
    EXPECT_TRUE(game().isGameOver) << "no yellow player is left";
    Die("bob", "ann");
    Leave(bob);
    EXPECT_THAT(ShownResults(), ElementsAre("bob", "ann", "carl"));
    EXPECT_EQ(game().viewController->completePanel->lblMessage->text, "The green team wins.");
}

// Shots may still be flying when the match is decided.
TEST_F(BattleMatchTest, TwoWhoKnockEachOtherOutEndInADraw) {
    // In the first two cases green has won once Carl and Ann are down. If Bob falls 0.3 seconds
    // later it is still a draw, but 0.7 seconds is too late and Ann has lost. The limit therefore
    // lies between the two. The other modes know no draw: against robots, Ann's death right after
    // the last of them leaves her the win.
    const struct {
        const char *game, *mode;
        std::vector<std::string> fallen;
        float pause;  // seconds before the last of them falls
        const char* title;
    } cases[] = {
        {"BattleArenaGame", "BattleMode_TeamVS", {"carl", "ann", "bob"}, 0.3f, "IT'S A DRAW!"},
        {"BattleArenaGame", "BattleMode_TeamVS", {"carl", "ann", "bob"}, 0.7f, "DEFEAT"},
        {"BattleArenaGame", "BattleMode_FreeForAll", {"carl", "bob", "ann"}, 0.3f, "DEFEAT"},
        {"BattleSkillsGame",
         "BattleMode_VSAI",
         {"bob", "carl", "TURRET_0", "TURRET_1", "TURRET_2", "PATROL_0", "PATROL_1", "PATROL_2", "BOSS_0", "ann"},
         0.3f,
         "YOU WIN!"},
    };
    for (const auto& [name, mode, fallen, pause, title] : cases) {
        Begin(name, mode);
        // Die is not used here because it lets half a second pass before each death, which would
        // spoil the pause that is being tested.
        auto& channel = *dynamic_cast<BattleArenaGameController&>(game()).syncGameAction;
        for (const std::string& victim : fallen) {
            // The names in a list are distinct, so this matches the last victim alone. One frame
            // covers the whole pause, and the earlier deaths all share one play time.
            if (victim == fallen.back()) RunFrames(1, pause);
            channel.SendDie(victim, "", game().playTime);
        }
        // Ann is in every list, and her death must count even where the match was already decided
        // when she fell.
        EXPECT_TRUE(player("ann").isDead) << mode;
        RunFrames(10, 0.1f);
        EXPECT_TRUE(game().viewController->play().lblResults->object().isActive()) << mode;
        ShownResults();
        EXPECT_EQ(game().viewController->completePanel->lblTitle->text, title) << mode << " after " << pause;
        gateway().QuitGame();
        // Quitting closes Ann's game but does not take the guests out of the room. They leave
        // themselves, so that Begin can let them join again.
        for (TestPlayer* guest : {&bob, &carl}) Leave(*guest);
        RunFrames(2, 1);
    }
}

// Carl falls first, then Ann, which leaves Bob as the winner. His own death comes 1.2 seconds
// later, 0.7 here and 0.5 in Die, and must not move him from the first place.
TEST_F(BattleMatchTest, FreeForAllRanksByHowLongPlayersHaveLasted) {
    Begin("BattleArenaGame", "BattleMode_FreeForAll");
    RunFrames(70, 0.1f);  // the countdown
    Die("carl", "bob");
    EXPECT_FALSE(game().isGameOver);
    Die("ann", "bob");
    RunFrames(1, 0.7f);
    Die("bob", "ann");  // by a shot that was still flying when he had already won
    EXPECT_THAT(ShownResults(), ElementsAre("bob", "ann", "carl"));
    EXPECT_EQ(game().viewController->completePanel.As<BattleCompletePanel>()->rankingSlots.front()->lblRank->text, "1st");
    EXPECT_EQ(game().viewController->completePanel->lblTitle->text, "DEFEAT");
}

TEST_F(BattleMatchTest, ScrappingTheLastRobotWins) {
    Begin("BattleSkillsGame", "BattleMode_VSAI");
    const std::vector<std::string> robots{"TURRET_0", "TURRET_1", "TURRET_2", "PATROL_0", "PATROL_1", "PATROL_2", "BOSS_0"};
    // One dead guest must not end the match, since Ann and Carl still stand against the robots.
    Die("bob", "BOSS_0");
    for (const std::string& robot : robots) {
        EXPECT_FALSE(game().isGameOver) << robot << " still stands";
        Die(robot, "ann");
        // The repeated death must not count again: seven robots give 7 kills, not 14.
        Die(robot, "ann");
    }
    EXPECT_EQ(player("ann").currentKillCount, 7);
    ShownResults();
    EXPECT_EQ(game().viewController->completePanel->lblTitle->text, "YOU WIN!");
}

TEST_F(BattleMatchTest, WhoeverIsOutCanWatchOnlyTheirTeamMates) {
    // Ann is dead in both modes. In the team match Carl is her one living mate; in the
    // free-for-all she has none, so the camera stays on herself.
    for (const auto& [mode, watched] : {std::pair("BattleMode_TeamVS", "carl"), {"BattleMode_FreeForAll", "ann"}}) {
        Begin("BattleArenaGame", mode);
        Die("ann", "bob");
        EXPECT_TRUE(game().viewController->losePanel->isShow());
        EXPECT_FALSE(game().inputController->isAllowInput);
        const auto& camera = *dynamic_cast<BattleArenaGameController&>(game()).cameraController->camFreeLook;
        // Four presses are more than there are players, so a choice that went round everybody
        // would reach Bob at some point.
        for (int press = 0; press < 4; ++press) {
            game().OnUISpectatePlayer();
            EXPECT_EQ(camera.follow.Get(), &player(watched).player().object()) << mode;
        }
        gateway().QuitGame();
        for (TestPlayer* guest : {&bob, &carl}) Leave(*guest);
        RunFrames(2, 1);
    }
}

TEST_F(BattleMatchTest, WhoeverDecidesTheMatchByTheirDeathReadsSoUntilTheResults) {
    Begin("BattleArenaGame", "BattleMode_TeamVS");
    Die("carl", "bob");
    Die("ann", "bob");
    // Checks every tenth of a second for three seconds, so a panel that closes for a moment or too
    // early is noticed. ShownResults then runs on until the results have taken its place.
    for (int tenths = 0; tenths < 30; ++tenths) {
        EXPECT_TRUE(game().isGameOver && game().viewController->losePanel->isShow());
        RunFrames(1, 0.1f);
    }
    ShownResults();
    EXPECT_FALSE(game().viewController->losePanel->isShow());
}

TEST_F(BattleMatchTest, RobotsHurtEachOther) {
    Begin("BattleSkillsGame", "BattleMode_VSAI");
    RunFrames(70, 0.1f);  // the countdown
    const Ref<AICombatant> turret = game().GetPlayerBase("TURRET_0").As<AICombatant>(), walker = game().GetPlayerBase("PATROL_0").As<AICombatant>();
    BulletController& shot = *BulletManager::GenerateBullet(turret->weapon->weaponProcess->setting->bullet);
    // A fixed damage keeps the expected health independent of what the turret's weapon is set to.
    shot.move.damage = 5;
    // The hit is reported to the weapon directly, so neither aim nor flight can affect the result.
    turret->weapon->EventBulletHit(nullptr, shot, {}, *walker->object().Get<Collider>(), nullptr);
    EXPECT_EQ(walker->currentHealth, walker->maxHealth - 5);
}

TEST_F(BattleMatchTest, TenRoundsLeaveNothingBehind) {
    // Counts the components in the whole scene together with the event manager's own count, so
    // both a forgotten object and a forgotten subscription would show.
    const auto countAll = [] { return std::pair(SceneObject::Scene().GetAllInChildren<Component>().size(), EventManager::count()); };
    std::optional<decltype(countAll())> afterFirst;
    for (int round = 0; round < 10; ++round) {
        Begin("BattleArenaGame", "BattleMode_TeamVS");
        // Bob is the only green player, so his death decides the match and leads to the results.
        Die("bob", "ann");
        ShownResults();
        gateway().QuitGame();
        for (TestPlayer* guest : {&bob, &carl}) Leave(*guest);
        RunFrames(2, 1);
        // The first round is the baseline rather than the state before it, because a first match
        // may load things that rightly stay. The nine rounds after it must add nothing.
        if (!afterFirst) afterFirst = countAll();
    }
    EXPECT_EQ(countAll(), afterFirst);
}

}  // namespace game::battle
