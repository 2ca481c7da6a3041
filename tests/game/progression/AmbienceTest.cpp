// Ambient sounds of realms, and the sounds of swimming.
#include <gtest/gtest.h>

#include "engine/resources/Assets.h"
#include "game/data/WorldRoomManager.h"
#include "game/progression/ambience/FootstepBehaviour.h"
#include "game/progression/ambience/SwimBehaviour.h"
#include "game/progression/ambience/WorldAmbienceController.h"
#include "game/progression/ambience/WorldMusicController.h"
#include "support/Characters.h"
#include "support/Make.h"

namespace game::ambience_test {

// The current room is global and outlives the scene, so a test that depends on the realm sets it
// before it makes the controllers.
void SetRealm(const std::string& p_id) { WorldRoomManager::currentRoom = Assets::Find<WorldRoomVO>("Data/WorldRoomVO/" + p_id); }

// Returns the ids of all playing sounds, in the order in which they started.
std::string Playing() {
    std::vector<std::string> ids;
    for (const Ref<Sound>& sound : Audio::sounds())
        if (sound->isPlaying) ids.push_back(sound->id);
    return Join(ids, " ");
}

void Silence() {
    for (const Ref<Sound>& sound : Audio::sounds()) sound->Stop();
}

TEST(AmbienceTest, EachRealmStartsItsJingleMusicAndLoopAndStopsThemWithItsScene) {
    // The last row has neither jingle, so both checks also cover a place that must start without
    // one.
    const struct {
        const char *realm, *music, *loop;
        bool hasSting, hasForestJingle;
    } cases[] = {
        {"WorldDesert", "music_desertrealm", "dari_ambience_desertworld", true, false},
        {"WorldForest", "music_forestrealm", "dari_ambience_jungleworld", false, true},
        {"InteriorPizzaPlace", "oru_music_pizza", "dari_ambience_pizzadining", false, false},
    };
    for (const auto& [realm, music, loop, hasSting, hasForestJingle] : cases) {
        SCOPED_TRACE(realm);
        SetRealm(realm);
        Templates::Find("World/Sounds")->Instantiate();
        // One frame lets the controllers of the new scene start their sounds.
        Frame::Run(0.02f);
        EXPECT_EQ(Audio::currentMusic(), music);
        EXPECT_TRUE(Audio::IsPlaying(loop));
        EXPECT_EQ(Audio::IsPlaying("oru_enterrealm_sting"), hasSting);
        EXPECT_EQ(Audio::IsPlaying("dari_enterworld"), hasForestJingle);
        ClearScene();
        EXPECT_FALSE(Audio::IsPlaying(music) || Audio::IsPlaying(loop));
        // The scene stops its music and loop, but a jingle may play on. The desert's sting would
        // otherwise still be heard in the forest, where none is expected.
        Silence();
    }
}

TEST(AmbienceTest, EveryRoomHasSoundsThatExistAndIncidentalOnesEnd) {
    // Reads the lists from the template itself. No instance is made, so no controller adds sounds
    // of its own to those played below.
    SceneObject& sounds = *Templates::Find("World/Sounds");
    const auto& ambience = sounds.FindBelow("Ambience")->Get<WorldAmbienceController>()->configList;
    const auto& music = sounds.FindBelow("Music")->Get<WorldMusicController>()->configList;
    for (const Shared<WorldRoomVO>& room : Assets::FindAll<WorldRoomVO>("Data/WorldRoomVO")) {
        // Exactly one entry is required: a room without one fails, and so does a room listed
        // twice.
        EXPECT_EQ(std::ranges::count(ambience, room->id, &AmbienceAudioData::roomId), 1) << room->id;
        EXPECT_EQ(std::ranges::count(music, room->id, &MusicAudioData::roomId), 1) << room->id;
    }
    for (const MusicAudioData& entry : music) EXPECT_TRUE(Audio::IsKnown(entry.musicId)) << entry.musicId;
    for (const AmbienceAudioData& entry : ambience) {
        // Ambience and music are only looked up and not played, because the check for silence at
        // the end is meant for the incidental sounds.
        EXPECT_TRUE(Audio::IsKnown(entry.ambienceId)) << entry.ambienceId;
        for (const std::string& id : entry.sfxId) EXPECT_TRUE(Audio::Play(id)) << id;
    }
    // These 10 seconds are the longest that an incidental sound may last.
    RunFrames(100, 0.1f);
    EXPECT_EQ(Playing(), "") << "one that loops would keep all later ones from playing";
}

TEST(AmbienceTest, ARestaurantGamePlaysIncidentalSoundsOneAfterTheOtherButNoLoop) {
    // This test sets no realm, and the ambience named here must stay silent. The unknown sound in
    // the list must neither be heard nor end the sequence.
    Make<WorldAmbienceController>(R"({ "WorldAmbienceController": { "configList": [
        { "roomId": "InteriorSushiPlace", "ambienceId": "dari_ambience_sushiresto", "sfxId": ["dari_cutting", "no_such_sound"] } ] } })");
    int started = 0;
    Ref<Sound> last;
    // 600 frames of 0.1 seconds make one minute. With a pause of at least a second before each
    // sound, no more than 60 can start.
    for (int frame = 0; frame < 600; ++frame) {
        Frame::Run(0.1f);
        // Two sounds at once would be listed twice in the text and fail this comparison.
        ASSERT_TRUE(Playing() == "dari_cutting" || Playing().empty()) << Playing();
        // All these sounds share one id, so a new one is recognised by being another object at the
        // end of the list.
        if (Playing().empty() || last == Audio::sounds().back()) continue;
        last = Audio::sounds().back();
        ++started;
    }
    EXPECT_GE(started, 5);
    EXPECT_LE(started, 60) << "each waits for a second at least";
}

TEST(AmbienceTest, SoundsThatCannotPlayDoNotHangTheFrame) {
    SetRealm("WorldDesert");
    // The only incidental sound is unknown, so a search that repeats until something plays would
    // never return. The loop must start all the same.
    Make<WorldAmbienceController>(R"({ "WorldAmbienceController": { "configList": [
        { "roomId": "WorldDesert", "ambienceId": "dari_ambience_desertworld", "sfxId": ["no_such_sound"] } ] } })");
    RunFrames(3, 0.02f);
    EXPECT_EQ(Playing(), "dari_ambience_desertworld");
}

// A character in the water, whose swimming state is updated by hand.
struct Swimmer {
    Swimmer() {
        // The controller is taken from a parsed template, because Swim sets a parameter of the
        // animator.
        animator.controller = Templates::Parse("Test", R"({ "Animator": { "controller": "Human" } })").Get<Animator>()->controller;
        locomotion.isInWater = true;
        behaviour.OnStateEnter(animator, {}, 0);
    }
    void Swim(float p_depth, float p_power) {
        locomotion.waterDeep = p_depth;
        // The update is called by hand, so the flag is derived from the depth here: -2 is under
        // water, -0.2 is not.
        locomotion.isUnderWater = p_depth < -0.5f;
        animator.SetFloat("inputPower", p_power);
        behaviour.OnStateUpdate(animator, {}, 0);
    }

    // The animator is made below the object of the character, so locomotion has to be declared,
    // and thus initialised, first.
    CharacterLocomotion& locomotion = MakeCharacter({});
    Animator& animator = SceneObject::Make("Model", locomotion.object()).Add<Animator>();
    SwimBehaviour behaviour;
};

TEST(AmbienceTest, SwimSoundsFollowDepthAndStrokes) {
    const struct {
        float depth, power;
        const char* heard;
    } steps[] = {
        {0, 0, "diving_swim_treading"},    {0, 0, "diving_swim_treading"},    {0, 1, "diving_swim_surface"},
        {-2, 1, "diving_swim_underwater"}, {-0.2f, 1, "diving_swim_surface"}, {0.2f, 1, "diving_swim_surface swim_player_breachsurface"},
        {-2, 0, "diving_swim_treading"},   {0.2f, 0, "diving_swim_treading"},  // drifting up makes no splash
    };
    Swimmer swimmer;
    for (const auto& [depth, power, heard] : steps) {
        swimmer.Swim(depth, power);
        EXPECT_EQ(Playing(), heard) << depth << " " << power;
    }
    // Leaving the state must end the loop, or it would be heard on land.
    swimmer.behaviour.OnStateExit(swimmer.animator, {}, 0);
    EXPECT_EQ(Playing(), "");
}

TEST(AmbienceTest, EachFootIsHeardOnceWhenItComesDownOnTheGround) {
    CharacterLocomotion& locomotion = MakeCharacter({});
    Animator& animator = SceneObject::Make("Model", locomotion.object()).Add<Animator>();
    FootstepBehaviour behaviour;
    behaviour.OnStateEnter(animator, {}, 0);
    const struct {
        float played;
        bool isGrounded;
        // A foot comes down at the start and in the middle of each cycle, so steps are due at 0,
        // 0.5, 1 and 1.5. The one due at 1 falls into the air at 1.1 and is made up for at 1.2,
        // once the character is on the ground.
        int steps;
    } cases[] = {{0, true, 1}, {0.4f, true, 1}, {0.5f, true, 2}, {0.9f, true, 2}, {1.1f, false, 2}, {1.2f, true, 3}, {1.6f, true, 4}};
    for (const auto& [played, isGrounded, steps] : cases) {
        locomotion.isGrounded = isGrounded;
        behaviour.OnStateUpdate(animator, {.played = played}, 0);
        // Counts every sound started so far, whether or not it still plays.
        EXPECT_EQ(std::ranges::count(Audio::sounds(), "footstep_floor", [](const Ref<Sound>& p_sound) { return p_sound->id; }), steps) << played;
    }
    // While landing, the same progress that would give three steps when walking gives a single
    // one. The total of five includes the four from above.
    behaviour.isLanding = true;
    behaviour.OnStateEnter(animator, {}, 0);
    for (const float played : {0.f, 0.6f, 1.1f}) behaviour.OnStateUpdate(animator, {.played = played}, 0);
    EXPECT_EQ(Audio::sounds().size(), 5u) << "a landing is one step more";
}

TEST(AmbienceTest, SwimmersDoNotSilenceEachOther) {
    // Each swimmer has its own behaviour, so the one that starts treading must stop only its own
    // sound. One shared between all characters would silence the first.
    Swimmer one, other;
    one.Swim(0, 1);
    other.Swim(0, 0);
    EXPECT_EQ(Playing(), "diving_swim_surface diving_swim_treading");
}

}  // namespace game::ambience_test
