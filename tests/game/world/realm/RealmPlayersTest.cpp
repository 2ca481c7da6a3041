// Several players in a realm: how they see each other, their seats, the items in their hands, and swimming.
#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Templates.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/ModelVFXController.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetController.h"
#include "game/sandbox/PetFigure.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "support/Bodies.h"
#include "support/RealmSession.h"

namespace game::realm_players_test {

// Tests with a second player at hand. Since bob is a member, he is constructed after the
// RealmSession part that holds the server he is given. Each test picks the order of Visit(bob) and
// Enter: with Visit first, ann finds him already in the room; with Enter first, she watches him
// arrive.
class RealmPlayersTest : public RealmSession {
protected:
    // Every link of this chain is used unchecked, so the bench must exist below the current room,
    // carry a WorldActionLockPosition and have a position at p_index. The result refers into the
    // bench's own list; a test that needs the seat for longer copies it into a Shared.
    static const Shared<LockPositionData>& Seat(const std::string& p_bench, std::size_t p_index) {
        return world().handlerRoom->roomInfo->object().FindBelow(p_bench)->Get<WorldActionLockPosition>()->positions[p_index];
    }
    static bool Shows(const WorldPlayerController& p_player, std::string_view p_effect) {
        return p_player.object().Get<ModelVFXController>()->IsShowing(p_effect);
    }
    // Turns seconds into whole frames of 0.05 s, so Run(2) gives 40 frames. The cast drops any
    // fraction of a frame, which is why tests of a time limit add 0.1 s: losing one frame still
    // leaves them beyond the limit.
    static void Run(float p_seconds) { RunFrames(static_cast<int>(p_seconds / 0.05f), 0.05f); }

    // The y of -1.6 lies below 0, the height at which the other tests expect players to stand.
    static constexpr Vector3 IN_POOL{30, -1.6f, 0};
    TestPlayer bob{server, "bob"};
};

TEST_F(RealmPlayersTest, OthersChangeTheirLooksAndNames) {
    Enter();
    Visit(bob, {5, 0, 0}, {{"n", "Bob"}, {"rd", false}});
    EXPECT_FALSE(Remote("bob").isShowing());
    Set(bob, {{"rd", true}});
    bool isRebuilt = false;
    // Set only after bob has appeared, so the flag reports the rebuild caused by the new looks and
    // not the first build of his model.
    Remote("bob").character->EventModelUpdated = [&](CharacterBaseController&) { isRebuilt = true; };
    const Table looks = PlayerManager::GenerateRandomAvatarData()->ToSFSObject();
    // The new looks arrive together with an rd of false. That value kept him hidden at the start,
    // but once he has been shown it must not hide him again.
    Set(bob, {{"a", looks}, {"n", "Robert"}, {"rd", false}});
    EXPECT_TRUE(Remote("bob").isShowing()) << "until he leaves the room";
    EXPECT_TRUE(isRebuilt);
    EXPECT_EQ(ToJson(Remote("bob").userData->avatarData->ToSFSObject()), ToJson(looks));
    EXPECT_EQ(Remote("bob").userData->name, "Robert");
}

TEST_F(RealmPlayersTest, VariablesOfTheWrongTypeReadAsAbsent) {
    TestPlayer carl(server, "carl");
    // Each of these values has a type its key is not read as, such as a number for the name or a
    // text for the looks. Bob comes before ann, so she meets them all while her realm is being set
    // up.
    Visit(bob, {}, {{"n", 5}, {"lv", "high"}, {"a", "me"}, {"sr", Table()}, {"p", 3}, {"rd", "yes"}});
    Visit(carl, {5, 0, 0});
    Enter();
    // With a proper rd and sub room he can appear, so the requests below are handled for a player
    // who is really there.
    Set(bob, {{"rd", true}, {"sr", "main"}});
    // Here the outer tables are well formed and only the ids inside are wrong: a number or a bool
    // where a text belongs. Neither request may seat him or put anything in his hands.
    bob.Ask("wp.plLockpos", {{"trg", true}, {"lkdt", Table{{"ii", 7}}}});
    bob.Ask("wp.plHoldItem", {{"trg", true}, {"hddt", Table{{"i", 7}, {"ii", true}}}});
    Settle();
    // The number 5 sent as his name counts as no name, so his username stands in for it. Carl,
    // checked last, shows that bob's bad values do not keep another visitor from appearing.
    EXPECT_EQ(Remote("bob").userData->name, "bob");
    EXPECT_FALSE(Remote("bob").isInLockPosition());
    EXPECT_FALSE(Remote("bob").character->isHoldItem());
    EXPECT_TRUE(Remote("carl").isShowing());
}

TEST_F(RealmPlayersTest, WhoeverLeavesIsSeenForTwoSeconds) {
    Visit(bob, {5, 0, 0});
    Enter();
    bob.client.LeaveRoom(nullptr);
    ASSERT_TRUE(RunUntil([] { return !players().GetPlayer("bob"); }));
    // The plain lookup has just stopped finding him, but with true as second argument the avatar
    // that is still on its way out is found as well. A Ref turns false when its object is
    // destroyed, which the check after the wait relies on.
    const Ref<WorldPlayerController> leaving = players().GetPlayer("bob", true);
    // He returns within the two seconds, so two avatars of the same name exist for a while. The
    // new position must reach only the new one.
    Visit(bob, {8, 0, 0}, {{"i", 2.0}});
    ASSERT_TRUE(leaving);
    EXPECT_LT(Away(*leaving, {5, 0, 0}), 0.1f) << "only the new avatar follows him";
    Run(2.1f);
    EXPECT_FALSE(leaving);
    EXPECT_LT(Away(Remote("bob"), {8, 0, 0}), 0.1f);
    // Removing the old avatar must not take the user entry of the same name with it, since that
    // entry now belongs to the new one.
    EXPECT_EQ(PlayerManager::GetUser("bob"), Remote("bob").userData);
}

TEST_F(RealmPlayersTest, TheFirstPlayerIsTheSameOnEveryDevice) {
    Visit(bob, {5, 0, 0});
    Enter();
    const struct {
        const char* name;
        bool isBot, isAnnFirst;
    } arrivals[] = {{"anna", false, true}, {"aaron", true, true}, {"Zoe", false, false}};
    // The arrivals add up, as nobody leaves between the rounds. "anna" sorts after "ann", so ann
    // stays first; "aaron" sorts before her but is a bot and does not count; "Zoe" displaces her
    // because a capital Z has a lower character code than a small a. A comparison that ignored
    // case would put Zoe last.
    for (const auto& [name, isBot, isAnnFirst] : arrivals) {
        const auto user = std::make_shared<UserData>();
        user->username = name;
        user->isBot = isBot;
        players().GenerateRemotePlayer(user);
        EXPECT_EQ(players().GetIsFirstPlayer(), isAnnFirst) << name;
    }
}

TEST_F(RealmPlayersTest, TestBotsWanderAbout) {
    Enter();
    EventManager::DispatchEvent(WorldEventId::TEST_SPAWN_PLAYER, 0, true);
    EventManager::DispatchEvent(WorldEventId::TEST_SPAWN_PLAYER, 1, true);
    // Two events have been sent, yet only one remote player may stand in the list.
    ASSERT_EQ(players().remotePlayers.size(), 1u);
    const WorldPlayerController& bot = *players().remotePlayers.front();
    bot.object().SetPosition({0, 0, -30});
    float farthest = 0;
    // The 60 frames make 3 seconds. The greatest distance is kept rather than the last one,
    // because a bot that wanders may well come back to where it began.
    for (int frame = 0; frame < 60; ++frame) {
        Frame::Run(0.05f);
        farthest = std::max(farthest, Away(bot, {0, 0, -30}));
    }
    EXPECT_TRUE(bot.isShowing());
    EXPECT_GT(farthest, 1);
}

// ---- Seats

TEST_F(RealmPlayersTest, TheServerGivesASeatToOnePlayer) {
    Visit(bob, {5, 0, 0});
    Enter();
    // Bob asks first and nothing is settled yet, so ann's own attempt at the same seat below is
    // made before she has waited for his request to go through.
    bob.Ask("wp.plLockpos", {{"trg", true}, {"lkdt", Table{{"ii", Seat("Bench", 0)->uniqueId}}}});
    // Ann tries the taken seat and then the free one. The check in the second round comes before
    // the new answer and therefore also proves that the first seat was refused.
    for (const std::size_t index : {0, 1}) {
        EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, Seat("Bench", index), true);
        EXPECT_FALSE(ann().isInLockPosition()) << "not before the answer";
        Settle();
    }
    EXPECT_EQ(Remote("bob").character->lockPosition, Seat("Bench", 0));
    EXPECT_EQ(ann().character->lockPosition, Seat("Bench", 1));

    // The box is centred at 1.8 and 0.1 thick, so its underside is at 1.75 and its top at 1.85.
    // When ann gets up she must end on the ground at y = 0 and not on top of this ceiling.
    MakeBox("LowCeiling", {0, 1.8f, 0}, {50, 0.1f, 50});
    EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    EXPECT_FALSE(ann().isInLockPosition());
    EXPECT_LT(Away(ann(), {3, 0, 2.2f}), 0.01f) << "in front of the bench";
    EXPECT_TRUE(AnnsVariable(bob, "lkdt").isAbsent());
}

TEST_F(RealmPlayersTest, WhoeverGetsUpPassesNoWindow) {
    Enter();
    // The pane covers z from 2.575 to 2.625, between the bench and the place at z = 2.2 where ann
    // stands after getting up in the test above. With that place cut off she has to stay on the
    // bench's side, at a z above 2.6.
    MakeBox("Window", {3, 1, 2.6f}, {9, 2, 0.05f});
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, Seat("Bench", 0), true);
    Settle();
    ASSERT_TRUE(ann().isInLockPosition());
    EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    EXPECT_GT(ann().object().position().z, 2.6f);
}

TEST_F(RealmPlayersTest, WhoeverGetsUpFromABedStandsInNoFriend) {
    // BESIDE is 0.9 from the middle of the bed, and bob occupies it. Ann must end clear of him,
    // but lying on in the bed is no way out either, so both distances are checked.
    constexpr Vector3 BED{-4, 0, 0}, BESIDE{-3.1f, 0, 0};
    Visit(bob, BESIDE);
    Enter();
    SceneObject& bed = Templates::Find("Items/Furniture_Bed")->Instantiate();
    bed.SetPosition(BED);
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, bed.Get<WorldActionLockPosition>()->positions[0], false);
    Run(0.2f);
    EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    EXPECT_GT(Away(ann(), BESIDE), 0.5f);
    EXPECT_GT(Away(ann(), BED), 0.5f);
}

TEST_F(RealmPlayersTest, WhoeverSleepsInABunkIsFoundThereAndGetsUpBesideIt) {
    constexpr Vector3 BED{-4, 0, 0};
    Enter();
    SceneObject& bed = Templates::Find("Items/Furniture_Bed")->Instantiate();
    bed.SetPosition(BED);
    // The upper bunk spans y from 1.45 to 1.75. That leaves little space above the sleeper, both
    // for her name and for a click that comes from the side.
    MakeBox("UpperBunk", BED + Vector3::UP * 1.6f, {1.6f, 0.3f, 2.2f});
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, bed.Get<WorldActionLockPosition>()->positions[0], false);
    Run(0.2f);
    EXPECT_LT(ann().uiHandler->object().position().y, 1.5f) << "her name is below the upper bunk";
    for (const float z : {-0.7f, 0.9f}) {  // at the head and at the feet
        // The line starts 3 to the side at a height of 1.5 and falls to 0.7. Where it passes the
        // bunk's edge, 0.8 from the middle, it is at about 0.91, well under the 1.45 of the
        // underside. It must reach ann near both ends of the bed, so her collider has to lie down
        // with her.
        const Hit touched = Physics::CastLine(BED + Vector3{3, 1.5f, 0.2f}, BED + Vector3{0, 0.7f, z});
        EXPECT_TRUE(touched && &touched.collider->object() == &ann().object()) << z;
    }
    EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    Run(0.5f);
    // She has to be on the floor and more than 1 from the bed; a search for ground from above
    // could have put her on the upper bunk, at 1.75.
    EXPECT_NEAR(ann().object().position().y, 0, 0.05f);
    EXPECT_GT(Away(ann(), BED), 1);
}

// ---- Held items

TEST_F(RealmPlayersTest, FoodIsHeldOnceConfirmedAndGoneWhenEaten) {
    Visit(bob, {5, 0, 0});
    Enter();
    // The apple is taken up while the burger is still in her hand, so it replaces the burger
    // without the burger having been eaten. The last part of the test depends on this.
    for (const char* food : {"Food_Burger", "Food_Apple"}) {
        const auto item = HoldItemDAO::GetNewDAO();
        item->itemVO = ItemManager::GetItem(food);
        EventManager::DispatchEvent(WorldEventId::TRIGGER_HOLD_ITEM, nullptr, item, true);
        EXPECT_EQ(AnnsVariable(bob, "hddt").As<Table>().Get<std::string>("i"), food);
    }
    // This copy keeps the record alive after the character has let go of it, so its target and its
    // id can still be checked once the apple is gone.
    const Shared<HoldItemDAO> held = ann().character->holdItem;
    ASSERT_TRUE(held && held->target);
    EXPECT_EQ(ann().object().GetAllInChildren<WorldObject>().size(), 2u) << "herself and the apple; the burger has gone";

    EventManager::DispatchEvent(WorldEventId::TRIGGER_ACTION_ON_HOLD_ITEM, nullptr, "eat", true);
    EXPECT_EQ(AnnsVariable(bob, "hddt").As<Table>().Get<std::string>("ac"), "eat");
    EXPECT_EQ(ann().character->holdItem, held) << "the echo makes no second apple";
    // Eating is over after 20 seconds. The object and its entry in the handler must both be gone
    // by then, or the id would lead to something that no longer exists.
    Run(20.1f);
    EXPECT_FALSE(held->target);
    EXPECT_FALSE(world().handlerObject->GetTrackObject(held->uniqueId));
    EXPECT_EQ(AnnsVariable(bob, "hddt").As<Table>().Get<std::string>("i"), "Food_Burger") << "it comes back, as she has not eaten it";

    // The burger is now eaten in its turn. Nothing was put aside for it, so afterwards the
    // variable is absent.
    EventManager::DispatchEvent(WorldEventId::TRIGGER_ACTION_ON_HOLD_ITEM, nullptr, "eat", true);
    Run(20.1f);
    EXPECT_TRUE(AnnsVariable(bob, "hddt").isAbsent());
}

TEST_F(RealmPlayersTest, ALateArrivalSeesSomebodySitAndEatInAnotherSubRoom) {
    // This first visit only serves to read the seat's id from a loaded realm. The second Enter
    // makes ann the late arrival, who has to rebuild bob's state from his variables. The seat is
    // then looked up afresh and not kept from the first visit.
    Enter();
    const std::string seat = Seat("CellarBench", 1)->uniqueId;
    Visit(bob, {3, 0, 53}, {{"sr", "Cellar"}});
    bob.Ask("wp.plLockpos", {{"trg", true}, {"lkdt", Table{{"ii", seat}}}});
    bob.Ask("wp.plHoldItem", {{"trg", true}, {"hddt", Table{{"ii", "bob_1_100"}, {"i", "Food_Apple"}, {"ac", "eat"}}}});
    Enter();
    // Bob, his seat and his apple are in the Cellar, so they can be checked only once ann is there
    // too.
    world().handlerRoom->SwitchSubRoom("Cellar");
    Run(0.5f);
    const CharacterBaseController& seen = *Remote("bob").character;
    EXPECT_EQ(seen.lockPosition, Seat("CellarBench", 1));
    EXPECT_LT(Distance(seen.object().position(), {3, 0, 53}), 0.01f);
    ASSERT_TRUE(seen.isHoldItem());
    EXPECT_TRUE(seen.holdItem->target->IsBelow(seen.object()));
    EXPECT_TRUE(seen.isEatLooping());

    bob.Ask("wp.plHoldItem", {{"trg", false}});
    bob.Ask("wp.plLockpos", {{"trg", false}});
    Settle();
    // The seat itself must be freed as well. If isOccupied stayed set, it would look taken with
    // nobody on it.
    EXPECT_FALSE(seen.isHoldItem() || seen.isLockPosition() || Seat("CellarBench", 1)->isOccupied);
}

TEST_F(RealmPlayersTest, AnotherPlayersItemNeverReplacesARegisteredObject) {
    Visit(bob, {5, 0, 0});
    Enter();
    const Ref<WorldObject> mine = world().handlerObject->GenerateObject(ItemManager::GetItem("Furniture_Chair"), "ann");
    world().handlerObject->TrackObject(mine);
    // Bob claims an apple under the id of ann's chair and then lets it go. Neither step may touch
    // the chair: taking up must not replace its entry, and letting go must not destroy the object
    // found under that id.
    bob.Ask("wp.plHoldItem", {{"trg", true}, {"hddt", Table{{"ii", mine->nId}, {"i", "Food_Apple"}}}});
    bob.Ask("wp.plHoldItem", {{"trg", false}});
    Settle();
    ASSERT_TRUE(mine);
    EXPECT_EQ(world().handlerObject->GetTrackObject(mine->nId), mine);
}

TEST_F(RealmPlayersTest, APetJoinsItsOwnerOnABenchUpstairsAndTakesTheLiftDown) {
    constexpr float UPSTAIRS = 4;  // metres
    Enter();
    const Vector3 downstairs = ann().object().position();
    auto& pet = MakeAt("Pet", downstairs).Add<PetFigure>();
    pet.pet = "Pet_COMMON_ANIMAL";
    pet.owner = &ann().object();
    Run(1);
    const Shared<LockPositionData> seat = Seat("Bench", 0);
    SceneObject& bench = seat->GetMainActionObject()->object();
    bench.SetPosition(bench.position() + Vector3::UP * UPSTAIRS);
    // The floor is centred 0.1 below the bench and 0.2 thick, so its top is level with the raised
    // bench and gives the pet ground to stand on.
    MakeBox("Floor", bench.position() - Vector3::UP * 0.1f, {8, 0.2f, 8});
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, seat, false);
    Run(6);
    EXPECT_NEAR(pet.controller->object().position().y, bench.position().y, 0.1f);
    // When ann is moved down by teleport, the pet must be with her after 0.2 s, far too soon for
    // it to have walked.
    EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, downstairs, std::nullopt);
    Run(0.2f);
    EXPECT_LT(pet.controller->object().position().y, downstairs.y + 1);

    // With its AI off, the pet must not follow the next teleport. It stays downstairs although its
    // owner is up again.
    pet.controller->petAI->enabled = false;  // like a friend's pet
    EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, bench.position(), std::nullopt);
    Run(0.2f);
    EXPECT_LT(pet.controller->object().position().y, downstairs.y + 1);
}

TEST_F(RealmPlayersTest, AnotherPlayerMayClaimToHoldAnythingWithoutHarm) {
    Visit(bob, {5, 0, 0});
    Enter();
    const Shared<LockPositionData> seat = Seat("Bench", 0);
    // A seat's id is that of its bench with an underscore and a last part added, so cutting at the
    // last underscore gives the bench's own id. Furniture held under that id could register its
    // seats under the ids of the bench's seats, which is what the loop tries with every item.
    const std::string benchId = seat->uniqueId.substr(0, seat->uniqueId.rfind('_'));
    for (const Shared<ItemVO>& item : ItemManager::GetItems<ItemVO>()) {
        // The smallest 64-bit number has no positive counterpart in that type, so negating it
        // would overflow.
        const Table held{{"ii", benchId}, {"i", item->id}, {"ac", "eat"}, {"et", std::numeric_limits<std::int64_t>::min()}};
        const Shared<HoldItemDAO> record = HoldItemDAO::GetNewDAO();
        record->Load(held);
        EventManager::DispatchEvent(WorldEventId::TRIGGER_HOLD_ITEM, &Remote("bob").object(), record, false);
        // One frame passes with the item in his hands, so that taking up and letting go do not
        // fall into the same frame.
        Frame::Run(0.02f);
        EventManager::DispatchEvent(WorldEventId::TRIGGER_UNHOLD_ITEM, &Remote("bob").object(), nullptr, false);
        ASSERT_EQ(world().handlerObject->GetTrackLockPosition(seat->uniqueId), seat) << item->id << " has taken the id of the bench's seat";
    }
}

TEST_F(RealmPlayersTest, PositionsThatAreNoPlacesDisturbNobody) {
    Visit(bob, {5, 0, 0});
    Enter();
    double time = 1;
    // The texts are, in turn, not numbers, infinite, finite but so large that their squares
    // overflow a float, too few, and empty. For r a further number is added to each.
    for (const char* numbers : {"NaN,NaN,NaN", "Infinity,0,-Infinity", "3E+38,3E+38,3E+38", "1,2", ""}) {
        Set(bob, {{"i", ++time}, {"p", numbers}, {"t", numbers}, {"r", Text(numbers, ",0")}, {"rd", true}});
        Run(0.5f);
        // Ann is moved while bob has just been given the bad position, so the search for a free
        // place near the origin has to cope with him. She must still land within 2 of it.
        players().TeleportMainPlayer({});
        Run(0.5f);
        EXPECT_LT(Away(ann(), {}), 2) << numbers;
        EXPECT_TRUE(std::isfinite(Remote("bob").object().position().x)) << numbers;
    }
}

// ---- Water

TEST_F(RealmPlayersTest, OxygenRunsOutUnderWater) {
    Enter();
    ann().object().SetPosition(IN_POOL);
    Run(2);
    const PlayerData& data = *PlayerManager::playerData();
    EXPECT_TRUE(world().mainCam->isInWater);
    EXPECT_TRUE(Shows(ann(), "IN_WATER_FLOATING"));
    const auto stayAt = [&](float p_depth, float p_seconds) {  // without input, a swimmer floats up
        // The depth is set again every tenth of a second so that it hardly drifts. Rounding keeps
        // the count exact where a product such as 23.8 times 10 might come out just below 238.
        for (int tenth = 0; tenth < std::lround(p_seconds * 10); ++tenth) {
            ann().locomotion()->waterDeep = p_depth;
            Run(0.1f);
        }
    };
    // At a depth of -2, 4 seconds cost 2 units, so 12 falls to 10. At -0.7 she breathes out
    // bubbles but loses nothing. At the surface the supply returns to 12, and the last step shows
    // that it does not rise above that.
    const struct { float depth, oxygen; } steps[] = {{-2, 10}, {-0.7f, 10}, {0, 12}, {0, 12}};
    for (const auto& [depth, oxygen] : steps) {
        stayAt(depth, 4);
        EXPECT_NEAR(data.oxygen, oxygen, 0.1f) << depth;
        EXPECT_EQ(Shows(ann(), "IN_UNDERWATER_BUBBLES_BREATH"), depth < 0);
    }

    // At 0.5 units a second, 12 units last 24 seconds. After 23.8 s about 0.1 is left and no other
    // room is chosen; the next 0.4 s passes the limit, and she is sent to WorldCommunity.
    stayAt(-2, 23.8f);
    EXPECT_FALSE(WorldRoomManager::nextRoom);
    stayAt(-2, 0.4f);
    EXPECT_EQ(WorldRoomManager::nextRoom, WorldRoomManager::GetRoom("WorldCommunity"));
}

TEST_F(RealmPlayersTest, BubblesSurroundWhoeverHasSunkAndBeginsToSwim) {
    Enter();
    ann().object().SetPosition(IN_POOL);
    Run(1);
    ann().locomotion()->waterDeep = -2;
    Run(1);
    EXPECT_FALSE(Shows(ann(), "IN_UNDERWATER_BUBBLES"));
    // She has been under water for a second without these bubbles. Swimming off must bring them at
    // once, although her depth has not just changed.
    ann().locomotion()->SetMoveTo(IN_POOL + Vector3{5, 0, 0}, true);
    Run(0.1f);
    EXPECT_TRUE(Shows(ann(), "IN_UNDERWATER_BUBBLES"));
}

TEST_F(RealmPlayersTest, AnotherSwimmerLeavesCameraAndOxygenAlone) {
    Visit(bob, IN_POOL);
    Enter();
    // A value of 5 lies between empty and full, so it would betray both a loss and a refill caused
    // by bob's swimming.
    PlayerManager::playerData()->oxygen = 5;
    Run(1);
    ASSERT_TRUE(Remote("bob").locomotion()->isInWater);
    Remote("bob").locomotion()->waterDeep = -2;
    Run(1);
    EXPECT_TRUE(Shows(Remote("bob"), "IN_UNDERWATER_BUBBLES_BREATH"));
    EXPECT_FALSE(world().mainCam->isInWater);
    EXPECT_EQ(PlayerManager::playerData()->oxygen, 5);

    // Once he is on dry land, his effects have to end too, though nobody on this device steers
    // him.
    Set(bob, {{"i", 2.0}, {"p", Vector3{5, 0, 0}}});
    Run(2);
    for (const char* effect : {"IN_WATER_VFX", "IN_UNDERWATER_BUBBLES_BREATH"}) EXPECT_FALSE(Shows(Remote("bob"), effect)) << effect;
}

}  // namespace game::realm_players_test
