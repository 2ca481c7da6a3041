// The terrain and the props of the forest, the desert, the arctic and the ocean.
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/resources/Scenes.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "support/DataFolder.h"
#include "support/GameSession.h"
#include "support/GroundSurvey.h"
#include "support/Make.h"

namespace game::outer_realms_test {

// Enters the realms through a session with a server, logged in and with a random avatar, because
// the real world screen is loaded. The realms are those of the default server options.
class OuterRealmsTest : public GameSession {
protected:
    OuterRealmsTest() : GameSession(server::ServerOptions().realms) {
        GameConfig::Initialise();
        Login();
        PlayerManager::playerData()->SetAvatarData(PlayerManager::GenerateRandomAvatarData());
    }
    // Runs before the members and the base class are destroyed, so the objects of the scene go
    // while the data folder and the session still exist.
    ~OuterRealmsTest() override { SceneObject::Scene().DestroyChildren(); }

    // The next room is set before the scene is loaded. Returns false if the realm does not become
    // ready in the time that RunUntil allows, so callers should assert the result.
    bool Enter(const std::string& p_realm) {
        WorldRoomManager::SetNextRoom(p_realm);
        Scenes::Load("ScreenWorld");
        Frame::Run(0.02f);
        return RunUntil([] { return WorldController::instance && WorldController::instance->isReady; });
    }
    static WorldPlayerController& player() { return *WorldController::instance->mainPlayer(); }

    const DataFolder folder;
};

TEST_F(OuterRealmsTest, EverySightCanBeReachedAndEveryWayLeadsBack) {
    const struct {
        const char* realm;
        std::vector<Vector3> sights;
    } cases[] = {
        {"WorldForest", {{128, 44.5f, 157}, {106, 37, 134}, {154, 34, 134}, {164, 37, 100}}},
        {"WorldDesert", {{128, 38, 159}, {110, 38, 139}, {158, 38, 136}, {169, 38, 96}, {72, 38, 160}}},
        {"WorldArctic", {{128, 37, 164}, {106, 37, 144}, {171, 50, 153}, {186, 38, 88}}},
        {"WorldOcean", {{128, 36, 119}, {152, 41, 171}}},
    };
    for (const auto& [realm, sights] : cases) {
        SCOPED_TRACE(realm);
        ASSERT_TRUE(Enter(realm));
        RunFrames(100, 0.02f);  // until the terrain and its props have been built
        const Vector3 arrival = player().object().position();
        EXPECT_TRUE(player().locomotion()->isGrounded);
        // Without physics the player stays where the next line puts them, 100 metres up and out of
        // the way of the survey. The arrival position has been copied before, as the survey starts
        // there.
        player().EnablePhysics(false);
        player().object().SetPosition(arrival + Vector3::UP * 100);

        const GroundSurvey survey({std::round(arrival.x), arrival.y, std::round(arrival.z)}, 35, Bounds{{5, 0, 5}, {251, 200, 251}});
        // A sight that cannot be reached has no distance; it counts as 1000 metres and so fails
        // the same check as one that is too far away.
        for (const Vector3& sight : sights) EXPECT_LT(survey.MetresTo(sight).value_or(1000), 150) << ToText(sight);
        EXPECT_EQ(survey.FindTraps(), std::vector<Vector3>());
    }
}

TEST_F(OuterRealmsTest, TheOceanSoundsDifferentUnderWater) {
    // Waits for a loop, since it may start some frames after its cause. A plain IsPlaying() below
    // checks what must already hold once the awaited sound is heard.
    const auto hears = [this](const char* p_loop) { return RunUntil([p_loop] { return Audio::IsPlaying(p_loop); }); };
    ASSERT_TRUE(Enter("WorldOcean"));
    EXPECT_EQ(Audio::currentMusic(), "music_oceanrealm");
    EXPECT_TRUE(hears("swim_ambience_abovewater"));

    player().object().SetPosition({134, 34, 124});
    EXPECT_TRUE(hears("diving_swim_treading"));
    EXPECT_TRUE(Audio::IsPlaying("swim_ambience_abovewater")) << "a swimmer's head is above the water";

    // Sets the depth directly instead of swimming there. A negative value takes the player under
    // water, where the two ambiences change places; the 0.2 below brings them up again.
    player().locomotion()->waterDeep = -3;
    EXPECT_TRUE(hears("swim_player_dive"));
    EXPECT_TRUE(Audio::IsPlaying("swim_ambience_underwater") && !Audio::IsPlaying("swim_ambience_abovewater"));
    player().locomotion()->waterDeep = 0.2f;
    EXPECT_TRUE(hears("swim_ambience_abovewater"));
}

}  // namespace game::outer_realms_test
