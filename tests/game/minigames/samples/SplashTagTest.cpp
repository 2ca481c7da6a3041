// The timing rules of the multiplayer sample. The opponent is a plain client.
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "game/minigames/samples/multiplayer/SampleMultiplayerGameController.h"
#include "game/minigames/samples/multiplayer/SampleSyncPlayerHealth.h"
#include "support/MinigameSession.h"

namespace game::sample_multiplayer {

// Ann is the local player under test and bob a bare client, so each thing bob does in a match has
// to be sent by hand as a raw record.
class SplashTagTest : public MinigameSession {
protected:
    static void Open(const std::string& p_game = "SampleMultiplayerGame") {
        const Shared<MinigameVO> record = GameGateway::GetGame(p_game);
        Launch(*record->LoadGameTemplate(), record);
    }
    // The game opens before bob joins, which makes ann the host; the rules for foreign health
    // records depend on that.
    void HostMatch() {
        Open();
        Join(bob);
    }

    static SampleMultiplayerGameController& game() { return *gateway().gameController.As<SampleMultiplayerGameController>(); }
    static std::string title() { return game().viewControl().completePanel->lblTitle->text; }
    // Delivery happens once, after the whole batch, so a burst of shots is queued before the game
    // is given any of them.
    void Send(const std::string& p_record, int p_times = 1) {
        for (int i = 0; i < p_times; ++i) bob.client.SendPublicMessage("sync::" + p_record);
        Deliver(bob);
    }

    TestPlayer bob{server, "bob"};
};

TEST_F(SplashTagTest, StartsOnlyWhenBothHaveTheirPlayersAndEndsIfOneLeavesBefore) {
    HostMatch();
    EXPECT_TRUE(gateway().isRoomStateReady);
    EXPECT_FALSE(gateway().isRoomStatePlaying);
    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_TRUE(game().viewControl().completePanel->isShow());
    EXPECT_EQ(title(), "YOU WIN!");
}

TEST_F(SplashTagTest, ShotsThatCrossEndInADraw) {
    HostMatch();
    SetReady(bob, GameGatewayHandler::READY_IN_GAME);
    Send("~~==act][shot|ann", 9);
    // An unknown target, a missing target and actions other than a proper shot must cost ann
    // nothing: she has taken nine hits, and a tenth would end her game before bob's.
    for (const char* harmless : {"shot|nobody", "shot", "defend", "heal|ann"}) Send(Text("~~==act][", harmless));
    for (int i = 0; i < 10; ++i) game().syncGameAction->SendShoot("bob");
    Frame::Run(0.02f);
    EXPECT_EQ(title(), "YOU WIN!");

    // Bob's shots arrive after ann has already been told that she won. The first is her tenth hit
    // and takes her to 0, turning the win into a draw; the second is surplus and must not push
    // health below 0.
    Send("~~==act][shot|ann", 2);
    EXPECT_EQ(game().mainPlayer->health, 0);
    EXPECT_EQ(title(), "IT'S A DRAW!");
}

TEST_F(SplashTagTest, WhoeverLeavesWhileOthersPlayHasNoPlaceInTheResults) {
    TestPlayer carl(server, "carl");
    Open("SampleSquadGame");
    game().StartLobby(game().GetGameModeVO("SplashParty"));
    for (TestPlayer* guest : {&bob, &carl}) Join(*guest);
    gateway().RequestRoomReady();
    for (TestPlayer* guest : {&bob, &carl}) SetReady(*guest, GameGatewayHandler::READY_IN_GAME);
    Send("~~==act][shot|ann", 10);
    ASSERT_TRUE(game().isGameOver);
    std::vector<std::string> listed;
    // Bob leaves while carl still plays, so his rank stays blank and ann moves up to second
    // although she was out first. Carl leaves when nobody is left to beat him and keeps his first
    // place. The rows are collected after each departure, hence the same three entries twice.
    for (TestPlayer* leaver : {&bob, &carl}) {
        leaver->client.LeaveRoom();
        Deliver(*leaver);
        for (const auto& row : game().viewControl().completePanel->rankingSlots) listed.push_back(row->lblRank->text + " " + row->lblName->text);
    }
    EXPECT_THAT(listed, testing::ElementsAre("1st carl", "2nd ann", " bob", "1st carl", "2nd ann", " bob"));
}

TEST_F(SplashTagTest, TenRoundsLeaveNothingBehind) {
    const auto countAll = [] {
        return std::tuple(SceneObject::Scene().GetAllInChildren<Component>().size(), EventManager::count(), PlayerManager::listUsers().size());
    };
    // The baseline is taken after round one rather than before it, so objects that the first round
    // creates once and keeps do not count as leftovers. Growth in a later round does.
    std::optional<decltype(countAll())> afterFirst;
    for (int round = 0; round < 10; ++round) {
        HostMatch();
        SetReady(bob, GameGatewayHandler::READY_IN_GAME);
        Send("~~==act][shot|ann", 10);
        ASSERT_TRUE(game().isGameOver);
        gateway().QuitGame();
        bob.client.LeaveRoom();
        Deliver(bob);
        RunFrames(2, 1);
        if (!afterFirst) afterFirst = countAll();
    }
    EXPECT_EQ(countAll(), afterFirst);
    EXPECT_EQ(Audio::currentMusic(), "");
}

TEST_F(SplashTagTest, HealthIsTakenFromItsOwnerAndNoOtherPlayer) {
    HostMatch();
    const auto bobsHealth = game().GetPlayer("bob")->object().Get<SampleSyncPlayerHealth>();
    Send("bob==hl][70");
    EXPECT_EQ(bobsHealth->lastHealth, 70);

    // The record has the same form as the one above, but names ann as owner while bob sends it. As
    // he neither owns that health nor hosts the room, the value stays at 100.
    const auto ownHealth = SampleSyncPlayerHealth::Sync(*game().mainPlayer, "ann", false);
    Send("ann==hl][5");
    EXPECT_EQ(ownHealth->lastHealth, 100) << "bob is not the host";
}

TEST_F(SplashTagTest, HostMaySendTheHealthOfOthers) {
    // Bob creates the room before the game opens, so ann joins as a guest and bob is the host
    // whose records about her health count.
    bob.client.CreateRoom(
        {.name = "open", .groupId = "splash", .isGame = true, .maxUsers = 2, .variables = {{"ve", "1"}, {"rr", false}, {"rc", false}}}, true);
    bob.Settle();
    Open();
    ASSERT_TRUE(RunUntilPlayers(2));
    bob.client.SetRoomVariables({{"rr", true}});
    SetReady(bob, GameGatewayHandler::READY_IN_GAME);
    const auto ownHealth = SampleSyncPlayerHealth::Sync(*game().mainPlayer, "ann", false);
    Send("ann==hl][5");
    EXPECT_EQ(ownHealth->lastHealth, 5);
}

}  // namespace game::sample_multiplayer
