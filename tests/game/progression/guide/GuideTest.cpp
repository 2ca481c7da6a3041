/*
 * Plays the guide's spoken lines, the box that shows them and the help videos in a small scene,
 * without a session on the server. A test triggers a dialogue through the manager, lets time pass
 * in frames of a tenth of a second and compares the lines that appeared with the flags that were
 * stored. Flags belong to the current profile, and the current room, the music and the open box
 * are shared as well, so tests set what they need, and the fixture clears the scene at the end.
 */
#include <gmock/gmock.h>

#include <functional>
#include <set>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Speakers.h"
#include "engine/data/Json.h"
#include "engine/physics/Collider.h"
#include "game/character/PlayerDataController.h"
#include "game/core/GameConfig.h"
#include "game/core/SceneLoader.h"
#include "game/core/StorageManager.h"
#include "game/data/UserData.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/GameSessionManager.h"
#include "game/progression/guide/DialoguePanel.h"
#include "game/progression/guide/GuideScript.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/NarrativeTriggers.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerItem.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/world/objects/actions/WorldActionEntrances.h"
#include "support/Errors.h"
#include "support/GameLog.h"
#include "support/Make.h"
#include "support/WebServer.h"

namespace game::guide_test {

using testing::Contains;
using testing::ElementsAre;
using testing::Gt;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

// Fixture that is also an Object, so that it can own the callbacks which some tests hand to the
// guide.
class GuideTest : public testing::Test, public Object {
protected:
    GuideTest() { GameConfig::Initialise(); }
    // The body runs before the members are destroyed, so log still exists while the scene is
    // cleared.
    ~GuideTest() override { ClearScene(); }

    static NarrativeManager& guide() { return NarrativeManager::Instance(); }
    // Rounds down to whole frames, so pass tenths of a second.
    static void Pass(float p_seconds) { RunFrames(static_cast<int>(p_seconds * 10), 0.1f); }
    // Announces a new screen and closes the box that may still be open. A chain stopped this way
    // stays silent until it is started again.
    static void LeaveScene() {
        EventManager::DispatchEvent(SceneLoader::EVENT_LOAD_SCREEN, std::string("ScreenGame"), SceneLoader::GetScreenType("ScreenGame"));
        DialoguePanel::CloseLastPanel();
    }

    // Returns the lines that are shown within that time, by their ids without the prefix.
    static Lines Hear(float p_seconds) {
        Lines heard;
        // Looks at the box once per frame. The text starts out empty, so having no box is not
        // taken for a change; a box that is already open when the call begins is reported again.
        for (std::string last; p_seconds > 0; p_seconds -= 0.1f, Frame::Run(0.1f)) {
            const Ref<DialoguePanel> box = DialoguePanel::lastPanel();
            const std::string text = box ? box->dialogueText->text : "";
            // exchange stores the new text and returns the old one, so a line is noted once while
            // it stays. The continue still runs the next frame, as that is part of the loop's
            // header.
            if (std::exchange(last, text) == text) continue;
            for (const auto& [id, line] : GuideScript::Get().lines)
                if (DialoguePanel::UpdateCharacterNames(line.text) == text) heard.push_back(id.substr(id.find('_', 4) + 1));
        }
        return heard;
    }

    static Ref<DialoguePanel> Say(const std::string& p_text, const DialogueOptions& p_options = {}) {
        return DialoguePanel::ShowDialogue(DialoguePanelType::MESSAGE, DialoguePanelCharacter::AI, p_text, p_options);
    }

    GameLog log;
};

// ---- The script

TEST_F(GuideTest, EveryStepNamesWhatExistsAndEveryLineIsUsed) {
    // Works in both directions: the steps collect the line ids they name, and the lines then
    // strike themselves off that set.
    const GuideScript& script = GuideScript::Get();
    std::set<std::string> used;
    for (const auto& [name, dialogue] : script.dialogues)
        for (const GuideStep& step : dialogue.steps) {
            if (step.verb == GuideStep::Verb::RUN) {
                EXPECT_TRUE(script.dialogues.contains(step.names.front())) << name;
            }
            if (step.verb == GuideStep::Verb::SAY || step.verb == GuideStep::Verb::SHOW) used.insert(step.names.begin(), step.names.end());
        }
    for (const auto& [id, line] : script.lines) {
        // erase returns 0 for a line that no step names. Whatever is left after the loop is named
        // by a step but has no line.
        EXPECT_EQ(used.erase(id), 1u) << id;
        EXPECT_TRUE(Audio::IsKnown(id)) << id;
    }
    EXPECT_THAT(used, IsEmpty());
}

// ---- Flags

TEST_F(GuideTest, ALineIsShownOnceAndStoredAtOnce) {
    guide().CheckAndShowAtlasIntro();
    // No frame has run yet, so the flag is written when the line is triggered and not when it
    // ends.
    EXPECT_EQ(StorageManager::GetNarratives(), ToJson(Table{{"ATLAS_AI_1", true}}));
    EXPECT_THAT(Hear(15), ElementsAre("atlas"));
    guide().CheckAndShowAtlasIntro();
    EXPECT_THAT(Hear(1), IsEmpty());
}

TEST_F(GuideTest, DamagedFlagsReadAsUnseen) {
    int profile = 0;
    // The stored texts are an array, broken JSON, a flag that is false and a flag that is no
    // boolean.
    for (const char* stored : {"[true]", "{broken", R"({"ATLAS_AI_1":false})", R"({"ATLAS_AI_1":"yes"})"}) {
        // A profile for each case keeps the flag that one case sets away from the next.
        StorageManager::SetProfile(Text("player", ++profile));
        StorageManager::SaveNarratives(stored);
        EXPECT_FALSE(NarrativeManager::GetStatus("ATLAS_AI_1")) << stored;
        guide().CheckAndShowAtlasIntro();
        // The damaged text is replaced as a whole, and nothing of it is carried over.
        EXPECT_EQ(StorageManager::GetNarratives(), ToJson(Table{{"ATLAS_AI_1", true}})) << stored;
    }
}

TEST_F(GuideTest, ASecondLoginKeepsBothPlayersFlags) {
    StorageManager::SetProfile("bob");
    StorageManager::SaveNarratives(R"({"AI_DIALOGUE_BUNKER":true})");
    StorageManager::SetProfile("ann");
    guide().CheckAndShowAtlasIntro();

    // Going back to bob must bring his earlier flag along, so that the new one is added to it and
    // does not replace it.
    StorageManager::SetProfile("bob");
    guide().CheckAndShowFirstLoot();
    EXPECT_EQ(StorageManager::GetNarratives(), ToJson(Table{{"AI_DIALOGUE_BUNKER", true}, {"AI_DIALOGUE_LOOTING", true}}));
    StorageManager::SetProfile("ann");
    EXPECT_TRUE(NarrativeManager::GetStatus("ATLAS_AI_1"));
    EXPECT_FALSE(NarrativeManager::GetStatus("AI_DIALOGUE_LOOTING"));
}

// ---- Chains

TEST_F(GuideTest, AStoppedChainResumesAtItsFirstUnseenStep) {
    guide().CheckAndShowCommunityIntro();
    EXPECT_THAT(Hear(25), ElementsAre("loginquest_13", "onboarding_1"));
    LeaveScene();
    EXPECT_THAT(Hear(60), IsEmpty());

    // onboarding_1 has been heard and is not repeated; the chain goes on with the line after it.
    guide().CheckAndShowCommunityIntro();
    EXPECT_THAT(Hear(5), ElementsAre("onboarding_2"));
    // The pets line ends the tour only five seconds into onboarding_2, so the next start begins
    // with that line again.
    guide().CheckAndShowPetsNaming();
    EXPECT_THAT(Hear(60), ElementsAre("pets_naming"));
    EXPECT_FALSE(NarrativeManager::GetStatus("MAINGAME_INTRO"));

    guide().CheckAndShowCommunityIntro();
    EXPECT_THAT(Hear(120), ElementsAre("onboarding_2", "onboarding_4", "onboarding_5", "onboarding_6", "onboarding_3"));
    EXPECT_THAT(Hear(150), ElementsAre("drones_1", "drones_2"));
    EXPECT_TRUE(NarrativeManager::GetStatus("MAINGAME_INTRO"));
}

TEST_F(GuideTest, TheBattleGoesOnAfterItsLinesEachTime) {
    int completed = 0;
    for (const int round : {1, 2}) {
        // The callback of the first dialogue starts the exit lines, and the callback of those
        // counts. It has to arrive in the second round too, when the lines are no longer new.
        guide().CheckAndShowQuest3(nullptr, {this, [&] { guide().CheckAndShowQuestExit(nullptr, {this, [&] { ++completed; }}); }});
        EXPECT_THAT(Hear(40), ElementsAre("loginquest_8", "loginquest_9", "loginquest_12"));
        EXPECT_EQ(completed, round);
    }
}

TEST_F(GuideTest, LandingsBringTheArrivalAndThenOneFollowUp) {
    WorldRoomManager::currentRoom = WorldRoomManager::GetRoom("WorldArctic");
    // The landing line may be either of two, so the test accepts both.
    const auto landing = testing::AnyOf("otherrealms_2", "otherrealms_3");
    const auto land = [](float p_seconds) {
        guide().CheckAndShowOtherRealmLanding();
        return Hear(p_seconds);
    };
    EXPECT_THAT(land(130), ElementsAre(landing, "otherrealms_4", "arcticrealm_1", "arcticrealm_2"));
    const Lines second = land(20), third = land(20);
    // The follow-up may come at the second or the third landing, but just once in the two
    // together; the fourth brings the landing line alone.
    EXPECT_EQ(std::ranges::count(second, "bugs_2") + std::ranges::count(third, "bugs_2"), 1);
    EXPECT_THAT(land(20), ElementsAre(landing));
    WorldRoomManager::currentRoom = WorldRoomManager::GetRoom("WorldCommunity");
    EXPECT_THAT(land(20), ElementsAre(landing));
}

TEST_F(GuideTest, TheMusicComesBackWhenThePlayerLeavesTheMusicStoreEarly) {
    guide().CheckAndShowInteriors(LOCATION_TRIGGERS::MUSIC_STORE);
    EXPECT_TRUE(NarrativeManager::GetStatus("AI_DIALOGUE_INTERIORS_MUSIC_STORE"));
    EXPECT_THAT(Hear(7), ElementsAre("musicstore"));
    // The music is at half volume during the line. Seven seconds are not enough to finish it, so
    // leaving has to restore the volume.
    EXPECT_EQ(Audio::GetVolume("Music"), 0.5f);
    LeaveScene();
    Pass(0.2f);
    EXPECT_EQ(Audio::GetVolume("Music"), 1);
}

TEST_F(GuideTest, ATriggerSpeaksOnlyToTheLocalPlayer) {
    auto& trigger = Make<NarrativeTriggers>(R"({ "NarrativeTriggers": { "location": "BUNKER", "destroyOnTrigger": true } })");
    auto& player = SceneObject::Make("Player").Add<PlayerDataController>();
    player.userData = std::make_shared<UserData>();
    trigger.OnTrigger(SceneObject::Make("Ball"));
    // Neither an object without player data nor a player who is not the local one may use up the
    // trigger.
    trigger.OnTrigger(player.object());
    EXPECT_FALSE(trigger.isDestroyed() || DialoguePanel::isHasPanelDisplay());

    player.userData->isMe = true;
    trigger.OnTrigger(player.object());
    EXPECT_TRUE(trigger.isDestroyed());
    // The line is heard although the trigger that started it is already destroyed.
    EXPECT_THAT(Hear(1), ElementsAre("bunker"));
}

// ---- The box

TEST_F(GuideTest, ABoxMurmursWhileItTypesAndClosesThreeSecondsLater) {
    // 26 letters at 5 per second take about five seconds, so 4.5 falls within the typing and 7.5
    // after it.
    const Ref<DialoguePanel> box = Say("[AI] types for five seconds", {.vo = "oru_dialogue_atlas", .delay = 1, .charsPerSecond = 5});
    // The label holds the whole text from the start, with the name put in for the mark, while the
    // letters appear bit by bit. Hear relies on this when it compares texts.
    EXPECT_EQ(box->dialogueText->text, "HEX types for five seconds");
    Pass(4.5f);
    EXPECT_TRUE(Audio::IsPlaying("oru_dialogue_atlas") && box->hexTalking->isActive());
    Pass(3);
    EXPECT_FALSE(Audio::IsPlaying("oru_dialogue_atlas") || box->hexTalking->isActive());
    Pass(1.5f);
    EXPECT_FALSE(DialoguePanel::isHasPanelDisplay());
}

TEST_F(GuideTest, TheVoiceIsHeardWhereverThePlayerIs) {
    Speakers::OpenHidden();
    // The listener is put 500 units away from the origin; a voice that faded with distance would
    // fall below the level asked for.
    MakeAt("Head", {500, 0, 0}).Add<AudioListener>();
    Say("Typed in two seconds", {.vo = "oru_dialogue_atlas", .delay = 1, .charsPerSecond = 10});
    Pass(1);
    EXPECT_THAT(Speakers::Take(), Contains(Gt(0.01f)));
    Speakers::Close();
}

TEST_F(GuideTest, AReusedBoxForgetsItsTimer) {
    // The first pass leaves a box that cannot be closed, and the second pass starts over it.
    for (const DialogueOptions& options : {DialogueOptions{.allowToClose = false}, DialogueOptions{.timerAutoClose = 0}}) {
        const Ref<DialoguePanel> box = Say("First");
        Pass(1);
        EXPECT_EQ(Say("Second", options), box);
        // Ten seconds are well past the time at which "First" would have closed, so a timer left
        // from it would have taken the box away before the click.
        Pass(10);
        box->OnClickClose();
        EXPECT_EQ(DialoguePanel::isHasPanelDisplay(), !options.allowToClose);
    }
}

TEST_F(GuideTest, AWaitingBoxIsSilentAndOnlyAnUnfinishedLineComesBack) {
    // Being static, it can be used by the condition without a capture; it is set separately
    // because a static is initialised only once.
    static bool isOccupied;
    isOccupied = true;
    const Ref<DialoguePanel> box =
        Say("Typed in two seconds", {.vo = "oru_dialogue_atlas", .delay = 1, .charsPerSecond = 10, .mustWait = [] { return isOccupied; }});
    for (int interruption = 0; interruption < 2; ++interruption) {
        isOccupied = true;
        Pass(10);
        EXPECT_FALSE(DialoguePanel::isAnyInSight() || Audio::IsPlaying("oru_dialogue_atlas"));
        isOccupied = false;
        // 20 letters at 10 per second take two seconds, so after 1.5 the line is unfinished, and
        // the next interruption makes it start again.
        Pass(1.5f);
        ASSERT_TRUE(box);
        EXPECT_TRUE(box->hexTalking->isActive() && Audio::IsPlaying("oru_dialogue_atlas"));
    }
    // Now the line has been typed to its end, and an interruption closes the box instead of hiding
    // it until later.
    Pass(1);
    isOccupied = true;
    Pass(0.2f);
    EXPECT_FALSE(DialoguePanel::isHasPanelDisplay());
}

TEST_F(GuideTest, AFoldedBoxStillClosesAndTheNextStartsFolded) {
    Say("First")->OnUIClickCollapseTextPanel();
    Pass(5);
    ASSERT_FALSE(DialoguePanel::isHasPanelDisplay());
    const Ref<DialoguePanel> box = Say("Second");
    Pass(1);
    // Folding is remembered beyond the box: the new one has its text but does not show it.
    EXPECT_EQ(box->dialogueText->shownAlpha(), 0);
}

// ---- Help videos

TEST_F(GuideTest, EveryBuiltInFilmPlaysToItsEndAndCloses) {
    for (const VideoConfig::Topic& topic : VideoConfig::TOPICS) {
        VideoPlayerManager::PlayVideo(topic.id);
        Pass(15);
        // At 15 seconds a topic with a film is still playing, and one without has nothing on
        // screen. By 45 seconds the films have ended and removed their players.
        EXPECT_EQ(VideoPlayerManager::isPlaying, topic.film != nullptr) << topic.id;
        Pass(30);
        EXPECT_FALSE(VideoPlayerManager::isPlaying || SceneObject::FindFirst<VideoPlayerItem>()) << topic.id;
    }
    // The session record counts the topics asked for, including those that have no film.
    EXPECT_EQ(GameSessionManager::record().Get<int>("hv"), static_cast<int>(std::size(VideoConfig::TOPICS)));
}

TEST_F(GuideTest, ATopicWithoutAVideoStaysUnseenButHasItsFollowUp) {
    guide().CheckAndShowInstructionVideo(VideoConfig::HELP_GETAJOB);
    // Nothing at all is stored, so the topic can still be shown once it has a video.
    EXPECT_EQ(StorageManager::GetNarratives(), "");
    // With the video marked as seen, what is heard below can come only from its follow-up lines.
    NarrativeManager::Save(VideoConfig::GetID(VideoConfig::HELP_BUILDERTOOLS), true);
    guide().CheckAndShowInstructionVideo(VideoConfig::HELP_BUILDERTOOLS);
    const auto realm = std::make_shared<WorldRoomVO>();
    realm->isPlayerWorld = realm->isAllowTerraform = true;
    WorldRoomManager::currentRoom = realm;
    EXPECT_THAT(Hear(55), ElementsAre("builder_1", "builder_2", "playerrealms_1"));
}

TEST_F(GuideTest, ABuildingsEntranceShowsItsVideo) {
    const struct {
        const char *building, *video;
        bool waitsForVisitor;
    } cases[] = {{"TrainingCenter", VideoConfig::HELP_BATTLESKILLS, false},
                 {"ESportsStadium", VideoConfig::HELP_KICKIT, true},
                 {"DroneLeaguesStadium", VideoConfig::HELP_DRONETANKS, true}};
    const auto me = std::make_shared<UserData>();
    me->isMe = true;
    for (const auto& [building, video, waitsForVisitor] : cases) {
        // The building's name is put between two pieces of JSON, the second of which closes the
        // string and the object.
        SceneObject& entrance =
            Templates::Parse("Entrance", Text(R"({ "use": "World/Objects/BuildingEntrance", "building": ")", building, "\" }")).Instantiate();
        Pass(0.3f);
        // The training centre shows its video as soon as the entrance is there; the stadiums wait
        // for somebody to enter.
        EXPECT_EQ(NarrativeManager::GetStatus(VideoConfig::GetID(video)), !waitsForVisitor) << building;
        // The visitor has a collider and a body, so the entry is found by the physics and not
        // called by the test.
        SceneObject& visitor = Templates::Parse("Visitor", R"({ "at": [0, 1.5, 0], "SphereCollider": {}, "RigidBody": {} })").Instantiate();
        visitor.Add<PlayerDataController>().userData = me;
        Pass(0.3f);
        EXPECT_TRUE(NarrativeManager::GetStatus(VideoConfig::GetID(video))) << building;
        // Both go before the next case, or this visitor would already stand in the next entrance.
        entrance.Destroy();
        visitor.Destroy();
    }
}

TEST_F(GuideTest, TheTourEndsForHelpVideosAndPetsButNotForAnAnnouncement) {
    NarrativeManager::Save(VideoConfig::GetID(VideoConfig::HELP_MAINHUD), true);
    const struct {
        std::function<void()> interruption;
        Lines heard;
    } cases[] = {{[] { guide().CheckAndShowInstructionVideo(VideoConfig::HELP_MAINHUD); }, {}},  // even if it has been seen
                 {[] { guide().AnnounceReadyEgg(); }, {"pets_hatch", "loginquest_13", "onboarding_1"}},
                 {[] { guide().CheckAndShowPetsNaming(); }, {"pets_naming"}}};
    for (const auto& [interruption, heard] : cases) {
        // No frame runs between the start of the tour and the interruption, so tour lines in the
        // result were spoken after it.
        guide().CheckAndShowCommunityIntro();
        interruption();
        EXPECT_EQ(Hear(30), heard);
        LeaveScene();
    }
}

TEST_F(GuideTest, TheEditorsMusicRestsDuringItsVideo) {
    Audio::PlayMusic("dari_avatarmanage_music");
    guide().CheckAndShowInstructionVideo(VideoConfig::HELP_AVATARMANAGER);
    Pass(1);
    EXPECT_EQ(Audio::currentMusic(), "");
    SceneObject::FindFirst<VideoPlayerItem>()->object().Destroy();  // as happens when its screen is destroyed
    // The music has to return even though the player was destroyed before the film ended.
    Pass(1);
    EXPECT_EQ(Audio::currentMusic(), "dari_avatarmanage_music");
}

TEST_F(GuideTest, AStadiumsVideoWaitsForTheLocalPlayer) {
    auto& stadium = Make<WorldActionBuilding>(R"({ "WorldActionBuilding": { "currentBuilding": "DroneLeaguesStadium" } })");
    auto& visitor = Make<PlayerDataController>(R"({ "PlayerDataController": {}, "BoxCollider": {} })");
    visitor.userData = std::make_shared<UserData>();
    Pass(1);  // entries in the first moment of a run are ignored
    // The stranger comes first, because a video started for the local player would still be
    // playing in the other case.
    for (const bool isMe : {false, true}) {
        visitor.userData->isMe = isMe;
        stadium.OnTriggerBegin(*visitor.object().Get<Collider>());
        EXPECT_EQ(VideoPlayerManager::isPlaying, isMe);
    }
}

TEST_F(GuideTest, AFailedStreamFallsBackToTheFilmAndLogsNoToken) {
    const Errors errors;
    // Answers with a page of text, which cannot be played as a film.
    const WebServer server([](const std::string&) { return WebServer::Page("no film"); });
    GameConfig::LoadConfigData(ToJson(Table{{"help_video_address", server.Address("/{id}.mp4")}, {"help_video_token", "5ec2e7"}}));
    VideoPlayerManager::PlayVideo(VideoConfig::HELP_MAINHUD);
    const Ref<VideoPlayerItem> player = SceneObject::FindFirst<VideoPlayerItem>();
    EXPECT_TRUE(player->loaderObj->isActive());
    // A label with text shows that the built-in film has taken over from the stream.
    ASSERT_TRUE(RunUntil([&] { return !player->label->text.empty(); }));
    EXPECT_FALSE(player->blackObj->isActive());
    EXPECT_THAT(errors.lines, ElementsAre(testing::HasSubstr(Text(VideoConfig::HELP_MAINHUD, ".mp4"))));
    // The token is part of the configuration, and both the errors and the game's log must be free
    // of it.
    for (const Lines& lines : {errors.lines, GameLog::Lines()}) EXPECT_THAT(lines, testing::Each(testing::Not(testing::HasSubstr("5ec2e7"))));
}

}  // namespace game::guide_test
