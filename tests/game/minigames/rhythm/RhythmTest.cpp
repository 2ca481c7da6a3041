// Hit ratings, and the synchronisation of notes with the sound.
#include <gtest/gtest.h>

#include <numeric>

#include "engine/audio/Audio.h"
#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Speakers.h"
#include "engine/resources/Assets.h"
#include "game/minigames/rhythm/band/BandGameController.h"
#include "game/minigames/rhythm/band/BandGameLobbyPanel.h"
#include "game/minigames/rhythm/band/BandPanels.h"
#include "game/minigames/rhythm/common/RhythmPanels.h"
#include "game/minigames/rhythm/dj/DJGameController.h"
#include "support/Errors.h"
#include "support/MinigameSession.h"

namespace game::rhythm {

// Tests the rhythm games from the arithmetic of scores up to whole songs that are played frame by
// frame. The band and DJ fixtures lead a session through the lobby, where players, instrument and
// song must be settled before the start. PerfectPlayer then reads the notes in the lanes and
// presses keys, while SongClockTest compares the speakers' output with the clock that the lanes
// follow. In the tests with a second player, bob's hits and results arrive as text records and
// ann's are sent by her own controller.
TEST(RhythmRatingTest, HitsAreRatedByTheirDistance) {
    struct {
        int distance, noteScore;
        HIT_RATING rating;
        // A great hit earns 80 percent and a good one 50. Fractions are dropped: half of 5 gives
        // 2.
        int points;
    } const cases[] = {{0, 100, HIT_RATING::PERFECT, 100}, {2000, 100, HIT_RATING::PERFECT, 100}, {2001, 100, HIT_RATING::GREAT, 80},
                       {4000, 5, HIT_RATING::GREAT, 4},    {4001, 100, HIT_RATING::GOOD, 50},     {6615, 5, HIT_RATING::GOOD, 2}};
    for (const auto& [distance, noteScore, rating, points] : cases) {
        // The two limits belong to the better rating, so a distance of 2000 is still perfect and
        // 2001 is great.
        EXPECT_EQ(RateHit(distance, {2000, 4000}), rating) << distance;
        EXPECT_EQ(GetPoints(rating, noteScore), points) << distance;
    }
}

TEST(RhythmRatingTest, SongsAreRatedByTheirScores) {
    // The scores are out of 1000. Neighbours such as 390 and 391, or 979 and 980, pin down where
    // one letter ends and the next begins.
    const std::pair<int, const char*> letters[] = {{0, "E"},   {390, "E"}, {391, "D"}, {690, "C"}, {840, "B"},
                                                   {920, "A"}, {921, "S"}, {979, "S"}, {980, "SS"}};
    for (const auto& [score, letter] : letters) EXPECT_EQ(EvaluateOverallRating(score, 1000), letter) << score;
    // 10000 / 3 is rounded up, so that three perfect hits give 10002 and do not fall short of the
    // full score.
    EXPECT_EQ(GetScorePerNote(10000, 3), 3334);
    EXPECT_EQ(GetScorePerNote(10000, 0), 0) << "a track may have nothing but its end";
    EXPECT_EQ(GetRanking(100, {100, 90, 90, 50}), 1);
    // A rank is one more than the number of better scores, so both players with 90 are second.
    EXPECT_EQ(GetRanking(90, {100, 90, 90, 50}), 2);
}

class BandGameTest : public MinigameSession {
protected:
    static BandGameController& game() { return *gateway().gameController.As<BandGameController>(); }
    static BandGameLobbyPanel& lobby() { return *game().lobbyController.As<BandGameLobbyPanel>(); }
    static BandGamePlayerController& me() { return *game().mainPlayer.As<BandGamePlayerController>(); }

    static void OpenLobby() {
        const Shared<MinigameVO> record = GameGateway::GetGame("BandGame");
        Launch(*record->LoadGameTemplate(), record);
        game().StartLobby(game().GetGameModeVO("BandMode_Band"));
        ASSERT_TRUE(RunUntilPlayers(1));
    }
    static void Claim(INSTRUMENT_TYPE p_instrument) {
        // The choice of instruments appears some time after the lobby opens. Its entries are in
        // the order of the INSTRUMENT_TYPE values, which serve as the index.
        ASSERT_TRUE(RunUntil([] { return lobby().InstrumentSelectionContainer->isActive(); }));
        lobby().instrumentSelection[static_cast<std::size_t>(p_instrument)]->OnSelect();
    }
    static void Start() {
        lobby().OnUIClickStartGame();
        // Alone, the player gets straight into the song. With a second player it does not begin
        // until that one is ready, so a room state that is ready also ends the wait, and StartWith
        // does the rest.
        ASSERT_TRUE(RunUntil([] { return game().hasStarted || gateway().isRoomStateReady; }));
    }
    // Starts a song. The local player has the guitar, and the other one the drums.
    static void StartWith(TestPlayer& p_other) {
        OpenLobby();
        Claim(INSTRUMENT_TYPE::GUITAR);
        Join(p_other);
        p_other.client.SetUserVariables({{"playerInstrument", 1}});
        Deliver(p_other);
        // The 1 that bob has sent stands for the drums. The start has to wait until ann's lobby
        // knows this.
        ASSERT_TRUE(RunUntil([] { return lobby().GetPlayerInstrumentID(gateway().FindPlayer("bob")) == INSTRUMENT_TYPE::DRUMS; }));
        Start();
        SetReady(p_other, GameGatewayHandler::READY_IN_GAME);
        ASSERT_TRUE(RunUntil([] { return game().hasStarted; }));
    }
};

// Finds the offset at which p_part occurs in p_heard, near the given place.
std::ptrdiff_t FindIn(const std::vector<float>& p_heard, const std::vector<float>& p_part, std::ptrdiff_t p_near) {
    // The sum of products is largest where the two sounds lie on top of each other. The offset
    // stays -1 if p_part fits nowhere inside p_heard.
    std::pair<double, std::ptrdiff_t> best{0, -1};
    for (std::ptrdiff_t place = p_near - 1200; place < p_near + 1200; ++place)
        if (place >= 0 && place + std::ssize(p_part) <= std::ssize(p_heard))
            best = std::max(best, {std::inner_product(p_part.begin(), p_part.end(), p_heard.begin() + place, 0.0), place});
    return best.second;
}

// Compares the clock of the lanes with the output of the speakers, in samples.
class SongClockTest : public BandGameTest, public testing::WithParamInterface<std::pair<const char*, float>> {
protected:
    // The speakers are closed in the destructor so that this also happens after a failed
    // assertion.
    ~SongClockTest() override { Speakers::Close(); }
};

TEST_P(SongClockTest, FollowsTheSoundFromTheBeginningToTheEnd) {
    // A hundredth of a second, counted in samples.
    constexpr int TOLERANCE = Samples::RATE / 100;
    const bool hasStall = std::string_view(GetParam().first) == "Stalls";
    OpenLobby();
    Claim(INSTRUMENT_TYPE::DRUMS);
    Start();
    ASSERT_TRUE(RunUntil([] { return game().hasStarted; }));
    Speakers::OpenHidden();
    // Effects and ambience are silenced, since they would blur the comparison with the rendered
    // music.
    for (const char* category : {"SFX", "Ambience"}) Audio::SetVolume(category, 0);

    std::vector<float> heard;
    std::vector<std::pair<std::ptrdiff_t, int>> clock;  // the number of samples heard so far, and the time that the clock showed then
    while (!game().isGameOver) {
        // In the case with stalls, each 400th frame takes 0.7 seconds, and the clock has to be
        // right again afterwards.
        Frame::Run(hasStall && clock.size() % 400 == 399 ? 0.7f : GetParam().second);
        const std::vector<float> stereo = Speakers::Take();
        // Left and right are added together, so one entry of heard is one moment and can be
        // compared with the clock's samples.
        for (std::size_t i = 0; i + 1 < stereo.size(); i += 2) heard.push_back(stereo[i] + stereo[i + 1]);
        clock.emplace_back(std::ssize(heard), game().DelayedSampleTime());
        // Just layer 1, the drums, is left audible, because the reference below is the stem of the
        // drums. This is repeated in each frame, as the game may switch the layers itself.
        for (int layer = 0; layer < 4; ++layer) game().SwitchStems(layer, layer == 1);
    }

    const Samples stem = Synthesizer::Render(*SoundRecipe::Find("Pancake Sunday Drums"));
    for (const std::ptrdiff_t second : {3, 95}) {
        std::vector<float> part;
        // The stem holds left and right in turn, and the factor of 2 picks the left channel. The
        // part is 12000 samples long and begins at the given second.
        for (std::size_t i = 0; i < 12000; ++i) part.push_back(stem.values[2 * (i + std::size_t(second) * Samples::RATE)]);
        const auto shown = std::ranges::find_if(clock, [&](const auto& p_entry) { return p_entry.second >= second * Samples::RATE; });
        // The clock rarely shows the exact second, so the surplus is taken off. If it is 200
        // samples past the second when 150000 have been heard, the part should begin at 149800.
        const std::ptrdiff_t expected = shown->first - (shown->second - second * Samples::RATE);
        EXPECT_NEAR(FindIn(heard, part, expected), expected, TOLERANCE) << "after " << second << " seconds";
    }
}

INSTANTIATE_TEST_SUITE_P(, SongClockTest,
                         testing::Values(std::pair("At30Hz", 1.f / 30), std::pair("At144Hz", 1.f / 144), std::pair("Stalls", 1.f / 60)),
                         [](const auto& p_case) { return p_case.param.first; });

// A bot that hits every note exactly, holds it until its end, and scratches.
class PerfectPlayer {
public:
    void PlayToTheEndOf(const RhythmGameController& p_match) {
        // The limit is 130 seconds of play, which leaves room for songs of up to 125 seconds. A
        // match that never ends fails the assertion below instead of hanging the test.
        for (int frame = 0; frame < 60 * 130 && !p_match.isGameOver; ++frame) {
            Play();
            Frame::Run(1.f / 60);
        }
        ASSERT_TRUE(p_match.isGameOver);
        EXPECT_EQ(game.playerStats.total_miss, 0);
        EXPECT_EQ(EvaluateOverallRating(game.playerStats.score, p_match.currentPlayingTrack->maxScore), "SS") << game.playerStats.score;
    }
    void Play() {
        // The keys tapped in the last frame are released first, or the next tap of the same key
        // would not be a new press. The exchange empties the list for the taps to come.
        for (const KeyCode key : std::exchange(tapped, {})) Input::PressKey(key, false);
        for (const Ref<RhythmLaneController>& lane : game.noteLanes) Play(*lane);
    }
    explicit PerfectPlayer(RhythmPlayer& p_game) : game(p_game) {}

private:
    void Play(RhythmLaneController& p_lane) {
        if (p_lane.currentSpan) {
            // A held note in the special lane needs continued scratching. Each tenth frame taps an
            // arrow, right at 10, left at 20 and so on. In other lanes the key simply stays down
            // until the note ends.
            if (p_lane.isSpecialLane && ++frames % 10 == 0) Tap(frames % 20 == 0 ? KeyCode::LEFT : KeyCode::RIGHT);
            return;
        }
        // No note is being held here, so the key goes up and can be pressed anew for the next one.
        if (!p_lane.isSpecialLane) Input::PressKey(p_lane.keyboardButton, false);
        // The bot waits until the first note is no more than 700 away, close enough for a perfect
        // hit.
        if (p_lane.trackedNotes.empty() || p_lane.trackedNotes.front()->GetHitWindowOnHit() > 700) return;
        // A single swipe has to go in the direction that the note asks for. A longer scratch may
        // begin with either arrow, and the bot takes the left one.
        if (p_lane.isSpecialLane) Tap(p_lane.trackedNotes.front()->IsOneOff() ? p_lane.trackedNotes.front()->swipeControl : KeyCode::LEFT);
        else Input::PressKey(p_lane.keyboardButton, true);
    }
    void Tap(KeyCode p_key) {
        Input::PressKey(p_key, true);
        tapped.push_back(p_key);
    }

    RhythmPlayer& game;
    std::vector<KeyCode> tapped;
    int frames = 0;
};

class FlawlessPlayTest : public BandGameTest, public testing::WithParamInterface<std::pair<INSTRUMENT_TYPE, int>> {};

TEST_P(FlawlessPlayTest, EarnsTheHighestRating) {
    const auto [instrument, song] = GetParam();
    OpenLobby();
    Claim(instrument);
    lobby().musicSelection->SetSong(song);
    // SetSong alone does not confirm the choice; the click does. The assertion on songID below
    // makes sure that the right song is being played.
    lobby().musicSelection->OnUIClickSelect();
    Start();
    ASSERT_TRUE(RunUntil([] { return game().hasStarted; }));
    ASSERT_EQ(game().currentPlayingTrack->songID, song);
    PerfectPlayer(me()).PlayToTheEndOf(game());
    // A combo at least as long as the number of perfect hits means that the series was never
    // broken.
    EXPECT_GE(me().playerStats.highestCombo, me().playerStats.total_perfect);
}

INSTANTIATE_TEST_SUITE_P(, FlawlessPlayTest,
                         testing::Values(std::pair(INSTRUMENT_TYPE::SYNTH, 0), std::pair(INSTRUMENT_TYPE::BASS, 1),
                                         std::pair(INSTRUMENT_TYPE::DRUMS, 2), std::pair(INSTRUMENT_TYPE::GUITAR, 2)),
                         [](const auto& p_case) { return Text(NameOf(p_case.param.first), p_case.param.second); });

// Each lane can be played with one finger, and every song has notes for all instruments.
TEST(SongTest, AllCanBePlayed) {
    for (const char* folder : {"Data/BandGameSongConfigurationVO", "Data/DJGameSongConfigurationVO"})
        for (const Shared<MusicEvents>& set : Assets::FindAll<MusicEvents>(folder))
            for (const auto& [name, events] : set->tracks) {
                SCOPED_TRACE(set->id + " " + name);
                EXPECT_GT(events.size(), 60u);
                EXPECT_GT(events.back().end, 90 * Samples::RATE);
                EXPECT_LT(events.back().end, 125 * Samples::RATE);
                std::map<std::string, int> free;
                for (const MusicEvent& event : events) {
                    // Notes with longer names are arrows. They share one lane and therefore one
                    // finger, so they must not overlap with each other.
                    const std::string lane = event.text.size() > 1 ? "arrows" : event.text;
                    EXPECT_GE(event.start, free[lane]) << event.text << " after " << event.start / Samples::RATE << " seconds";
                    // The finger gets a sixth of a second to rest. After a note that ends at 10
                    // seconds, the lane is free again at about 10.17. A lane without earlier notes
                    // starts at 0.
                    free[lane] = event.end + Samples::RATE / 6;
                }
            }
}

TEST_F(BandGameTest, PlayersSpeakOnlyForThemselves) {
    TestPlayer bob{server, "bob"};
    StartWith(bob);
    const auto send = [&](const std::string& p_record) {
        bob.client.SendPublicMessage("sync::~~==act][" + p_record);
        Deliver(bob);
    };
    const auto volume = [](int p_layer) { return game().multiMusicPlayer->source(p_layer)->volume; };

    EXPECT_EQ(volume(2), 0) << "nobody has hit anything yet";
    // Bob plays the drums, layer 1. His miss silences them and his next hit brings them back.
    send("miss|bob|1|0|0|0|0|0|0");
    EXPECT_EQ(volume(1), 0);
    send("hit|bob|1|0|0|0|0|0|0");
    EXPECT_EQ(volume(1), 1);
    send("hit|bob|2|0|0|0|0|0|0");
    EXPECT_EQ(volume(2), 0) << "the guitar is not his";
    send("instru|bob|4|0|0|0|0|0|0");  // no known instrument, which the results could not show
    {
        Errors errors;
        // The first record claims a result for ann and the second contains a negative count. Both
        // must be dropped whole, so neither player counts as finished.
        send("finish|ann|0|9999|1|0|0|0|1");
        send("finish|bob|0|9999|1|0|0|-5|1");
        EXPECT_FALSE(game().GetPlayer("bob")->hasFinished);
        EXPECT_FALSE(me().hasFinished);
    }
    send("finish|bob|1|420|5|4|3|2|9");
    EXPECT_EQ(game().GetPlayer("bob")->playerStats.score, 420);
    EXPECT_FALSE(game().isGameOver) << "the local player is still at it";

    // Ann is the last one still playing, so her result ends the match.
    game().syncGameAction->SendFinish("ann", {.score = 500});
    EXPECT_TRUE(game().isGameOver);
    // The results appear a little after the end; four seconds are enough for them.
    RunFrames(40, 0.1f);
    EXPECT_TRUE(game().menus.As<RhythmViewControl>()->completePanel->isShow());
    EXPECT_FALSE(game().hasStarted);
}

TEST_F(BandGameTest, NobodyWaitsForAPlayerWhoHasLeft) {
    TestPlayer bob{server, "bob"};
    StartWith(bob);
    game().syncGameAction->SendFinish("ann", {.score = 500});
    EXPECT_FALSE(game().isGameOver);
    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_TRUE(game().isGameOver);
}

TEST_F(BandGameTest, WhoFinishesAndLeavesIsInTheResults) {
    TestPlayer bob{server, "bob"};
    StartWith(bob);
    // Neither message is delivered singly, so ann handles bob's result and his departure in one
    // go. His score has to survive his leaving.
    bob.client.SendPublicMessage("sync::~~==act][finish|bob|1|420|5|4|3|2|9");
    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_EQ(game().rankedPlayers().size(), 2u);
    EXPECT_FALSE(game().isGameOver);
}

TEST_F(BandGameTest, NobodyWaitsForEverForAPlayerWhoDoesNotFinish) {
    TestPlayer bob{server, "bob"};
    StartWith(bob);
    game().syncGameAction->SendFinish("ann", {.score = 500});
    // Six rounds of three seconds make 18, and ann still waits. After three more the match is
    // over, although bob has changed a variable in each round and is plainly still there.
    for (int sign = 0; sign < 6; ++sign) {
        EXPECT_FALSE(game().isGameOver);
        RunFrames(30, 0.1f);
        bob.client.SetUserVariables({{"pg", sign}});  // he is still connected
        Deliver(bob);
    }
    RunFrames(30, 0.1f);
    EXPECT_TRUE(game().isGameOver);
    EXPECT_EQ(gateway().totalPlayers, 2);
    // The result comes after the end but still counts: 900 beats ann's 500 and makes her second.
    bob.client.SendPublicMessage("sync::~~==act][finish|bob|1|900|5|4|3|2|9");
    Deliver(bob);
    EXPECT_EQ(game().GetPlayer("bob")->playerStats.score, 900) << "in time for the results";
    EXPECT_EQ(me().playerRanking, 2);
}

TEST_F(BandGameTest, TeamsStandTogetherWithTheirTotals) {
    TestPlayer bob{server, "bob"};
    StartWith(bob);
    const Ref<BandGamePlayerController> other = game().GetPlayer("bob").As<BandGamePlayerController>();
    me().teamNumber = 1;
    me().playerStats.score = 500;
    other->teamNumber = 2;
    BandGameCompletePanel& panel = *game().menus.As<RhythmViewControl>()->completePanel.As<BandGameCompletePanel>();
    struct {
        int others, score;
        const char *total1, *total2, *verdict1;
    } const cases[] = {{2, 600, "1000", "1200", "DEFEAT"}, {1, 501, "500", "501", "DEFEAT"}, {1, 499, "500", "499", "VICTORY"}};
    for (const auto& [others, score, total1, total2, verdict1] : cases) {
        other->playerStats.score = score;
        // Team 1 has ann twice, with 500 each time, and team 2 has bob once or twice. With two on
        // each side the totals are plain sums, 1000 and 1200. Against bob alone, team 1 shows 500
        // instead of 1000, so that the larger team has no advantage.
        RhythmCompletePanel::Players players(2, game().mainPlayer);
        players.insert(players.end(), static_cast<std::size_t>(others), Ref<RhythmPlayer>(other));
        panel.ShowVSModeResult(players, 10000);
        EXPECT_EQ(panel.totalTeamScore[0]->text, total1) << score;
        EXPECT_EQ(panel.totalTeamScore[1]->text, total2) << "one player can beat two";
        EXPECT_EQ(panel.resultLbl_1->text, verdict1) << score;
        EXPECT_EQ(panel.rankingSlots.back()->lblName->text, "bob") << "also with the higher score";
    }
}

TEST_F(BandGameTest, ATeamWinsAlsoOnceSomebodyHasLeft) {
    TestPlayer bob{server, "bob"};
    StartWith(bob);
    // The mode is changed after the start, as StartWith opens the ordinary band game.
    game().currentGameMode = game().GetGameModeVO("BandMode_TeamVS");
    me().teamNumber = 1;
    bob.client.LeaveRoom();
    Deliver(bob);
    me().playerStats.score = 500;
    game().syncGameAction->SendFinish("ann", me().playerStats);
    RunFrames(40, 0.1f);
    const BandGameCompletePanel& results = *game().menus.As<RhythmViewControl>()->completePanel.As<BandGameCompletePanel>();
    EXPECT_EQ(results.resultLbl_1->text, "VICTORY");
    EXPECT_EQ(results.rankingSlots.back()->lblScore->text, "left");
}

class DJGameTest : public MinigameSession {
protected:
    static DJGameController& game() { return *gateway().gameController.As<DJGameController>(); }

    static void Start(int p_song) {
        const Shared<MinigameVO> record = GameGateway::GetGame("DJGame");
        Launch(*record->LoadGameTemplate(), record);
        game().StartLobby(game().GetGameModeVO("DJMode_Night"));
        ASSERT_TRUE(RunUntilPlayers(1));
        // The lobby must have the player ready before a song can be chosen and started.
        ASSERT_TRUE(RunUntil([] { return gateway().IsAllPlayersReady(); }));
        RhythmLobbyPanel& lobby = *game().lobbyController.As<RhythmLobbyPanel>();
        lobby.musicSelection->SetSong(p_song);
        lobby.musicSelection->OnUIClickSelect();
        lobby.OnUIClickStartGame();
        ASSERT_TRUE(RunUntil([] { return game().hasStarted; }));
        ASSERT_EQ(game().currentPlayingTrack->songID, p_song);
    }
};

TEST_F(DJGameTest, TheHardestSongCanBePlayedWithoutAMiss) {
    Start(1);
    PerfectPlayer(*game().mainPlayer).PlayToTheEndOf(game());
}

TEST_F(DJGameTest, FingersScratchOnlyWhileTheyMove) {
    Start(0);
    // The last lane is the one for scratching.
    RhythmLaneController& lane = *game().mainPlayer->noteLanes.back();
    // An end after the start marks a note to be held. The test needs one of more than a second,
    // because the touches below take 36 + 22 = 58 frames at 60 per second.
    const auto scratch = std::ranges::find_if(lane.laneEvents, [](const MusicEvent& p_event) { return p_event.end > p_event.start; });
    ASSERT_GT(scratch->end - scratch->start, Samples::RATE);
    while (game().DelayedSampleTime() < scratch->start) Frame::Run(1.f / 60);

    Vector2 place{300, 900};
    // Moves the first finger by p_step in each frame while the second one rests. The place is kept
    // between calls, so the second touch goes on where the first has stopped.
    const auto touch = [&](int p_frames, float p_step) {
        for (int frame = 0; frame < p_frames; ++frame, place.x += p_step) {
            Input::SetFinger(1, place, true);
            Input::SetFinger(2, {900, 900}, true);
            Frame::Run(1.f / 60);
        }
    };
    const auto scratches = game().multiMusicPlayer->source(4);
    EXPECT_EQ(scratches->volume, 0) << "until the player scratches";
    const Vector3 turning = game().records.front()->rb->angularVelocity;
    lane.SwipeLeft();
    // The finger travels 360 units in 0.6 seconds. The resting finger beside it must not end the
    // scratch.
    touch(36, 10);
    EXPECT_TRUE(lane.currentSpan) << "a finger goes on";
    EXPECT_FLOAT_EQ(scratches->volume, 0.9f);
    // A negative product means that the record now turns against its earlier direction.
    EXPECT_LT(Dot(game().records.front()->rb->angularVelocity, turning), 0) << "the swipe has turned the record back";
    // Both fingers still touch the screen, but after 22 frames without movement the held note has
    // to end and the sound with it.
    touch(22, 0);
    EXPECT_FALSE(lane.currentSpan) << "both fingers rest";
    EXPECT_EQ(scratches->volume, 0);
}

}  // namespace game::rhythm
