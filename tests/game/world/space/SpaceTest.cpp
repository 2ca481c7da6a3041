/*
 * Flies Ann's ship through the space realm and checks asteroids, steering, reported flight and the
 * ships of other pilots. The fixture logs in, names the next room, loads the screen and waits for
 * the world controller, in that order, because ships and asteroids are reached through it. Tests
 * then change the asteroid settings or switch the pilot's input off, so that nothing else disturbs
 * what they measure. Time passes in frames of 0.02 s.
 */
#include "engine/input/Input.h"
#include "engine/resources/Scenes.h"
#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/sync/SFSSyncTransform.h"
#include "game/world/space/SFSSyncShipLocomotionProcess.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/ShipInput.h"
#include "game/world/space/ShipLocomotion.h"
#include "game/world/space/SpaceAsteroidController.h"
#include "game/world/space/SpaceHandlerPlayer.h"
#include "game/world/space/SpaceRoomProcess.h"
#include "game/world/space/SpaceWorldController.h"
#include "support/GameSession.h"

namespace game::space_test {

// Ann in the space realm.
class SpaceTest : public GameSession {
protected:
    // Fatal assertions of gtest cannot be used in a constructor, so a wait that runs out is
    // reported here without stopping the test.
    SpaceTest() : GameSession(server::ServerOptions().realms) {
        GameConfig::Initialise();
        Login();
        WorldRoomManager::SetNextRoom("WorldSpace");
        Scenes::Load("ScreenSpace");
        EXPECT_TRUE(RunUntil([] { return SpaceWorldController::instance && SpaceWorldController::instance->isReady; }));
    }
    // This body runs before the base destructor, so the objects of the scene go while the session
    // still exists.
    ~SpaceTest() override { SceneObject::Scene().DestroyChildren(); }

    static SpaceHandlerPlayer& players() { return *SpaceWorldController::instance->handlerPlayer; }
    static SpaceRoomProcess& content() { return *players().roomProcess(); }
    static void Run(float p_seconds) {
        for (float time = 0; time < p_seconds; time += 0.02f) Frame::Run(0.02f);
    }
};

TEST_F(SpaceTest, AsteroidsFallApartOnceAndComeBackAtTheOtherSide) {
    content().asteroidConfig.numAsteroid = 1;
    Run(0.1f);
    ASSERT_EQ(content().trackAsteroids.size(), 1u);
    // Switched off once the single asteroid is there, so that no new one joins and the counts
    // below are those of its fragments.
    content().asteroidConfig.isTriggerAsteroid = false;

    const Ref<SpaceAsteroidController> first = content().trackAsteroids.front();
    const Bounds bounds = first->worldBounds;
    // It starts one unit beyond the right edge and moves further out, so a negative x can only
    // mean that it came back on the left. The upward part of its movement must be dropped, which
    // keeps it level with the ships.
    first->SetPosition({bounds.max.x + 1, 0, 0});
    first->SetMovement({1, 5, 0});
    Run(0.1f);
    EXPECT_EQ(first->object().position().y, 0) << "where the ships are";
    Run(2.4f);
    EXPECT_LT(first->object().position().x, 0);

    // One point of health is left, and the asteroid stays whole until the next hit takes it.
    first->GetDamage(first->maxHealth - 1);
    ASSERT_EQ(content().trackAsteroids.size(), 1u);
    first->GetDamage(1);
    // This is a copy, because breaking a fragment changes the tracked list during the loop. The
    // fragments must not split again, or the list would not end up empty.
    const auto fragments = content().trackAsteroids;
    EXPECT_TRUE(fragments.size() >= 2 && fragments.size() <= 4) << fragments.size();
    for (const auto& fragment : fragments) fragment->GetDamage(1000);
    EXPECT_TRUE(content().trackAsteroids.empty());
}

TEST_F(SpaceTest, AShipTurnsToItsTargetAndDoesNotSlowDownBeforeIt) {
    content().asteroidConfig.isTriggerAsteroid = false;
    ShipLocomotion& ship = *players().mainPlayer->locomotion();
    // Without this the pilot's own input could replace the target that the loop sets.
    players().mainPlayer->input()->enabled = false;
    const Vector3 target = ship.object().position() + Vector3{20, 0, -98};  // between two beacons
    // The target is about 100 units away. The loop ends within 3 units of it or after 6 s, and the
    // speed is then read on arrival, where a ship that brakes would be below 90 percent.
    for (float time = 0; time < 6 && Distance(ship.object().position(), target) > 3; time += 0.02f) {
        ship.SetMoveTo(target);
        Frame::Run(0.02f);
    }
    EXPECT_LE(Distance(ship.object().position(), target), 3);
    EXPECT_GT(ship.rigid->velocity.length(), 0.9f * ship.speed.maxSpeed);
}

TEST_F(SpaceTest, AShipIsSteeredToTheAsteroidAheadAndNotBeyondIt) {
    content().asteroidConfig.numAsteroid = 1;
    content().asteroidConfig.asteroidPrefabs.resize(1);
    Run(0.1f);
    SpaceAsteroidController& asteroid = *content().trackAsteroids.front();
    const ShipLocomotion& ship = *players().mainPlayer->locomotion();
    const Vector3 place = ship.object().position() + Vector3{0, 0, 40};
    // The asteroid has to stay 40 units ahead, since the steering target is compared with that
    // place afterwards.
    asteroid.SetMovement({});
    asteroid.SetPosition(place);
    Run(5);  // one that appeared outside the realm shrinks first, and then grows
    asteroid.SetSize(7);
    Run(0.1f);
    Input::PressKey(KeyCode::W, true);
    Run(0.2f);
    Input::PressKey(KeyCode::W, false);
    EXPECT_NEAR(ship.target.z, place.z, 4);
}

TEST_F(SpaceTest, AShipFliesToWhereItsPilotReportsIt) {
    content().asteroidConfig.isTriggerAsteroid = false;
    const Ref<ShipLocomotion> ship = players().mainPlayer->locomotion();
    players().mainPlayer->input()->enabled = false;
    const auto sync = SFSSyncData::Sync<SFSSyncTransform>(&ship->object(), "ship", false, true, SFSSyncMode::INTERPOLATION);
    sync->AddSyncProcess<SFSSyncShipLocomotionProcess>().SetLocomotion(ship);
    // The numbers in i rise with each record. The position first moves 30 along z and then 20
    // along x, so the ship has to turn between the last two, with 6 s for each leg.
    for (const char* record : {"i:1|p:0,0,0", "i:2|p:0,0,-30", "i:3|p:20,0,-30"}) {
        sync->ReceivedSyncText(nullptr, record);
        Run(6);
        EXPECT_LT(Distance(ship->object().position(), sync->lastPos), 0.5f) << record;
    }
}

TEST_F(SpaceTest, OtherShipsAppearWhenTheirPilotsAreReadyAndGoWithThem) {
    TestPlayer bob{server, "bob"};
    bob.client.JoinRoom("WorldSpace");
    // This has to be fatal, since the next line dereferences the player. Bob is known as soon as
    // he has joined, but his ship shows only after his ship and ready variables arrive.
    ASSERT_TRUE(RunUntil([] { return bool(players().GetRemotePlayer("bob")); }));
    EXPECT_FALSE(players().GetRemotePlayer("bob")->isShowing());
    bob.client.SetUserVariables({{"sh", Table{{"s", "Ship_Comet"}}}, {"rd", true}});
    EXPECT_TRUE(RunUntil([] { return players().GetRemotePlayer("bob")->isShowing(); }));
    bob.client.LeaveRoom();
    EXPECT_TRUE(RunUntil([] { return !players().GetRemotePlayer("bob"); }));
}

}  // namespace game::space_test
