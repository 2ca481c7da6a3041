// The machine builder: blocks become groups, and a group becomes a machine, which can be taken back.
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerInventory.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/builder/BuilderMachineProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "support/Bodies.h"
#include "support/RealmSession.h"

namespace game::builder_machine_test {

// Opens the builder in a running realm, lays parts on its platform and closes it again, since
// closing is what turns a group into a machine, keeps it waiting or gives its parts back. The
// tests then compare three places that must agree: the player's inventory, the groups on the
// platform and the totals of the server. Enter has to come before the helpers, because they reach
// the builder through the world. The inventory changes as soon as a part is placed, while the
// server's view needs a Settle or a request that is waited for.
class BuilderMachineTest : public RealmSession {
protected:
    // The frame after the event gives the world one update of 0.02 s before a test looks at the
    // result. Answers of the server are not waited for here, so tests that depend on them add
    // Settle or RunUntil.
    static void Switch(bool p_isOn) {
        EventManager::DispatchEvent(WorldEventId::BUILDER_MACHINE_MODE_TRIGGER, p_isOn);
        Frame::Run(0.02f);
    }
    // The cast to a reference throws if the process is of another type, so a wrong setup ends the
    // test at once.
    static BuilderMachineProcess& builder() { return dynamic_cast<BuilderMachineProcess&>(*world().handlerBuilder->builderMachineProcess); }

    // Closes and opens the builder. Returns where its platform lies.
    static Vector3 LayOutPlatform() {
        // The place is chosen when the builder opens, so an open builder has to be closed first.
        // This lets a test call the method repeatedly and get a new choice after it has changed
        // the surroundings.
        Switch(false);
        Switch(true);
        return builder().workshop->position();
    }

    // Puts a part into the builder's hand, moves it and sets it down. p_at is local to the
    // builder's container, so the same numbers work wherever the platform lies. The position must
    // be set before AddCurrentActionObject, as the neighbours at that place decide which group the
    // part joins.
    static Ref<WorldBlockObject> Place(const std::string& p_item, const Vector3& p_at) {
        const Ref<WorldObject> held = builder().GenerateNewActionObject(ItemManager::GetItem(p_item), false);
        held->SetActive(true);
        held->object().SetLocalPosition(p_at);
        builder().AddCurrentActionObject();
        Frame::Run(0.02f);
        return held.As<WorldBlockObject>();
    }
    // Builds one group of eight parts: four in a row along z from 0.75 to -1.5, and a wheel at
    // each of the four corners. Several tests count on these numbers, such as four wheels and
    // eight objects, and on the wheels being placed last.
    static void PlaceCar() {
        Place("Machine_Seat", {0, 0, 0});
        Place("Machine_Controller", {0, 0, 0.75f});
        Place("Machine_Engine", {0, 0, -0.75f});
        Place("Machine_Battery", {0, 0, -1.5f});
        for (const float x : {-0.5f, 0.5f})
            for (const float z : {-0.75f, 0.75f}) Place("Machine_Wheel", {x, 0, z});
    }
    // Reads the client's own count, which falls when a part is placed and doesn't wait for the
    // server.
    static int AmountOf(const std::string& p_item) { return PlayerInventory::instance().GetItemAmount(p_item); }
    // Returns how many of an item the server has, after it has handled all pending requests.
    int AmountOnServer(const std::string& p_item) {
        SFSManager::handlerUser().SendExtPlayerGetData();
        for (const Table& entry : RunUntilAnswered(SFSCommand::PLAYER_GET_DATA).Get<Table>("gameData").Get<std::vector<Table>>("inventory"))
            if (entry.Get<std::string>("i") == p_item) return entry.Get<int>("a");
        // An item that is missing from the server's list counts as zero, so a used up item and an
        // unknown one look alike.
        return 0;
    }
    int UseSeatOfSavedCar(int p_wood);
    // Null stands for no machine as well as for more than one, so a test that expects null can't
    // tell these two apart.
    static Ref<WorldBlockGroup> OnlyMachine() {
        const auto& machines = world().handlerMachine->allPlayerMachines["ann"];
        return machines.size() == 1 ? machines[0] : nullptr;
    }
};

TEST_F(BuilderMachineTest, BlocksJoinMergeAndFallApart) {
    Enter();
    Switch(true);
    // The blocks lie 1.5 apart, which leaves a gap of one block's width, so they start as two
    // groups.
    const auto left = Place("Block_Wood", {0, 0, 0}), right = Place("Block_Wood", {1.5f, 0, 0});
    EXPECT_EQ(builder().allGroups.size(), 2u);
    // At 0.75 the new block touches both neighbours, and their groups become one with three
    // objects.
    const auto middle = Place("Block_Wood", {0.75f, 0, 0});
    ASSERT_EQ(builder().allGroups.size(), 1u);
    EXPECT_EQ(left->groupParent, right->groupParent);
    EXPECT_EQ(left->groupParent->objectCount(), 3);
    builder().DestroyObject(middle, true, true);
    // The new block touches the one at 1.5 but not the one at 0. After the middle is gone, this
    // gives the groups {0} and {1.5, 2.25}, so the old group must really have been split.
    const auto far = Place("Block_Wood", {2.25f, 0, 0});
    EXPECT_EQ(far->groupParent, right->groupParent);
    EXPECT_EQ(builder().allGroups.size(), 2u);
    EXPECT_NE(left->groupParent, right->groupParent);
}

TEST_F(BuilderMachineTest, ACopyIsShownBesideItsOriginal) {
    Enter();
    Switch(true);
    const auto wing = Place("Machine_Wing", {0, 0, 0});
    world().handlerObject->SelectObject(wing, true);
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_OBJECT_ACTION, "duplicate");
    // The copy is still in the builder's hand and hasn't been set down, so it is found as the
    // action object and not in a group.
    const Ref<WorldObject> copy = builder().actionObject;
    ASSERT_TRUE(copy && copy->isShowing());
    // The copy's box is taken with -0.01, so that faces which merely touch don't count as an
    // intersection.
    EXPECT_FALSE(copy->boundInfo->GetWorldBounds(-0.01f).Intersects(wing->boundInfo->GetWorldBounds()));
}

TEST_F(BuilderMachineTest, AWholeMachineIsInItsPicture) {
    Enter();
    Switch(true);
    PlaceCar();
    // Six blocks from height 0.75 to 4.5 stand on the battery. They make the machine much taller
    // than the plain car, so a view that fits only the car would cut it off.
    for (int i = 1; i < 7; ++i) Place("Block_Wood", {0, 0.75f * static_cast<float>(i), -1.5f});
    // The screen has to be open before the builder closes, because the picture is taken when the
    // machine is saved.
    Screen::OpenHidden(64, 36);
    Switch(false);
    const Image picture = PlayerManager::machineInventory().GetMachine(OnlyMachine()->nId)->texture()->Read();
    int seen = 0, cutOff = 0;
    for (int x = 0; x < picture.width; ++x)
        for (int y = 0; y < picture.height; ++y) {
            // A pixel that isn't fully transparent belongs to the machine. On the outermost row or
            // column it means that the machine may go on beyond the picture.
            const bool isEdge = x == 0 || y == 0 || x == picture.width - 1 || y == picture.height - 1;
            if (picture.At(x, y).a > 0) ++(isEdge ? cutOff : seen);
        }
    // Without a lower limit an empty picture would pass the check for cut off pixels.
    EXPECT_GT(seen, picture.width * picture.height / 10);
    EXPECT_EQ(cutOff, 0);
}

TEST_F(BuilderMachineTest, TheLargestGroupDrivesOffAndTheRestIsGivenBack) {
    Enter();
    TestPlayer bob(server, "bob");
    Visit(bob, {5, 0, 5});
    Switch(true);
    const int wood = AmountOf("Block_Wood"), wheels = AmountOf("Machine_Wheel");
    PlaceCar();
    // The three blocks start 2.5 to the right of the nearest wheels and form a group of their own,
    // smaller than the car's eight parts.
    for (const float x : {3.f, 3.75f, 4.5f}) Place("Block_Wood", {x, 0, 0});
    EXPECT_EQ(AmountOf("Machine_Wheel"), wheels - 4);
    Switch(false);
    // The wood is back at its old count as its group was the smaller one, while the four wheels
    // stay with the car.
    EXPECT_EQ(AmountOf("Block_Wood"), wood);
    EXPECT_EQ(AmountOf("Machine_Wheel"), wheels - 4);

    const Ref<WorldBlockGroup> car = OnlyMachine();
    ASSERT_TRUE(car && car->vehicleController);
    EXPECT_TRUE(car->nId.starts_with("ann_mc_"));
    // The variable is read through the second player, which shows that the machine's id has
    // reached others by way of the server.
    const Value mcs = AnnsVariable(bob, "mcs");
    ASSERT_TRUE(mcs.Is<Value::List>());
    EXPECT_EQ(mcs.As<Value::List>().at(0).As<std::string>(), car->nId);
    const auto saved = MachineInventory::instance().GetMachine(car->nId);
    ASSERT_TRUE(saved && saved->texture());
    EXPECT_EQ(saved->texture()->width(), 128);
    // A hundred frames of 0.02 s give the car two seconds to come to rest.
    RunFrames(100, 0.02f);
    EXPECT_LT(car->object().position().y, 0.4) << "it stands on the ground";
}

// Takes the seat and the control box off a saved car, and builds something with them and p_wood blocks. Returns how many parts are in no machine
// then, compared to before.
int BuilderMachineTest::UseSeatOfSavedCar(int p_wood) {
    // Engine and battery are not counted, neither before nor after, so of the car's eight parts
    // six can show up in the result.
    constexpr const char* ITEMS[] = {"Machine_Seat", "Machine_Controller", "Machine_Wheel", "Block_Wood"};
    Enter();
    int before = 0, left = 0, onServer = 0;
    for (const char* item : ITEMS) before += AmountOf(item);
    Switch(true);
    PlaceCar();
    Switch(false);
    Settle();
    Switch(true);
    // The saved car comes back as a whole: it is taken into the hand and set down as one group. If
    // nothing was saved, at(0) throws.
    builder().GenerateNewActionMachine(*MachineInventory::instance().items.at(0), false);
    builder().AddCurrentActionObject();
    // The loop runs over a copy of the list, because DestroyObject changes the group while its
    // blocks are visited.
    for (const Ref<WorldBlockObject>& block : WorldBlockObject::Blocks(builder().allGroups.at(0)->objects))
        if (block->itemVO->id == "Machine_Seat" || block->itemVO->id == "Machine_Controller") builder().DestroyObject(block, true, true);
    // From x = 3 on, the parts are far enough from the car, which ends near x = 0.5, to form a
    // second group.
    Place("Machine_Seat", {3, 0, 0});
    Place("Machine_Controller", {3, 0, 0.75f});
    for (int i = 1; i <= p_wood; ++i) Place("Block_Wood", {3 + 0.75f * static_cast<float>(i), 0, 0});
    Switch(false);
    Settle();
    // Parts that wait on the platform are not in the inventory, yet the server still counts them
    // as free. Adding CountInUse makes both sides comparable.
    for (const char* item : ITEMS) left += AmountOf(item) + builder().CountInUse(item);
    for (const char* item : ITEMS) onServer += AmountOnServer(item);
    EXPECT_EQ(left, onServer);
    return left - before;
}

TEST_F(BuilderMachineTest, ALargerMachineTakesThePartsOfASavedOne) {
    // Seat, controller and six blocks make a group of eight, against six parts left of the car.
    // Those eight are gone from the free parts, and the car's four wheels are free again, which
    // gives -8.
    EXPECT_EQ(UseSeatOfSavedCar(6), -8);
    ASSERT_TRUE(OnlyMachine());
    EXPECT_EQ(OnlyMachine()->objectCount(), 8);
    EXPECT_EQ(MachineInventory::instance().items.size(), 1u) << "the car is given up";
}

TEST_F(BuilderMachineTest, WhatWasTakenOffAMachineThatWaitsIsFree) {
    // With two blocks the new group has four parts and the rest of the car six. The four return to
    // the inventory and the wheels wait on the platform, where they count as free, so the
    // difference is 0.
    EXPECT_EQ(UseSeatOfSavedCar(2), 0);
    EXPECT_FALSE(OnlyMachine());
    EXPECT_EQ(builder().allGroups.size(), 1u) << "the rest of the car waits";
}

TEST_F(BuilderMachineTest, ASecondMachineGoesBackIntoTheListAsItWasSaved) {
    Enter();
    Switch(true);
    Place("Machine_Seat", {0, 0, 0});
    // Seat and wheels stand in one row at steps of 0.75, so five parts are enough for this
    // machine.
    for (const float z : {-1.5f, -0.75f, 0.75f, 1.5f}) Place("Machine_Wheel", {0, 0, z});
    Switch(false);
    // Counted after the car has taken its four wheels. The same number at the end proves that they
    // are still bound to the saved car.
    const int wheels = AmountOf("Machine_Wheel");
    const std::string car = OnlyMachine()->nId;
    Switch(true);
    builder().GenerateNewActionMachine(*MachineInventory::instance().items.at(0), false);
    builder().AddCurrentActionObject();
    Place("Machine_Controller", {3, 0, 0});
    // The controller and nine blocks outnumber the car, ten to five, so the new group sets off and
    // the car returns to the list under its old id.
    for (int i = 1; i <= 9; ++i) Place("Block_Wood", {3 + 0.75f * static_cast<float>(i), 0, 0});
    Switch(false);
    Settle();
    ASSERT_TRUE(OnlyMachine());
    EXPECT_EQ(OnlyMachine()->objectCount(), 10);
    EXPECT_TRUE(MachineInventory::instance().HasMachine(car));
    EXPECT_EQ(AmountOf("Machine_Wheel"), wheels);
    EXPECT_EQ(AmountOnServer("Machine_Wheel"), wheels);
}

TEST_F(BuilderMachineTest, AFewBlocksStayUntilTheNextTime) {
    Enter();
    Switch(true);
    // Four seats in a row form one group, but no machine comes of it when the builder closes.
    for (const float x : {0.f, 0.75f, 1.5f, 2.25f}) Place("Machine_Seat", {x, 0, 0});
    Switch(false);
    EXPECT_FALSE(OnlyMachine());
    Switch(true);
    ASSERT_EQ(builder().allGroups.size(), 1u);
    EXPECT_EQ(builder().allGroups[0]->objectCount(), 4);
    const int left = AmountOf("Machine_Seat");
    // Takes over the server's total as if it had just been sent. With a total of 10 and four seats
    // on the platform, 6 must remain in the inventory.
    PlayerInventory::instance().SetTotal("Machine_Seat", AmountOnServer("Machine_Seat"));
    EXPECT_EQ(AmountOf("Machine_Seat"), left) << "the server's total includes those on the platform";
}

TEST_F(BuilderMachineTest, EvenMoreThanAMachineCanHaveWaitsUntilTheNextVisit) {
    constexpr int BLOCKS = 510;
    Enter();
    Switch(true);
    for (int i = 0; i < BLOCKS; ++i) {
        // Fills layers of 7 by 7 blocks along z. 510 blocks give ten full layers and 20 blocks in
        // the eleventh, with neighbours touching, so they are one group.
        const auto block = Place("Block_Wood", Vector3{static_cast<float>(i % 7), static_cast<float>(i / 7 % 7), static_cast<float>(i / 49)} * 0.75f);
        // Rotation, colour and material give each block more to store than a plain one has.
        block->object().SetRotation(Quaternion::About(Vector3::UP, 90));
        block->SetColorVO(ItemManager::GetItem<PaintMaterialVO>("Color_Ocean"));
        block->SetMaterialVO(ItemManager::GetItem<PaintMaterialVO>("Texture_Planks"));
    }
    Switch(false);
    EXPECT_FALSE(builder().isInBuilderMode);
    // The second Enter is a new visit, so the group must come from what was stored and not from
    // the closed builder.
    Enter();
    Switch(true);
    ASSERT_EQ(builder().allGroups.size(), 1u);
    EXPECT_EQ(builder().allGroups[0]->objectCount(), BLOCKS);
}

TEST_F(BuilderMachineTest, PartsAreEitherInAMachineOrInTheInventory) {
    Enter();
    const int wheels = AmountOf("Machine_Wheel");
    // Compares the client first and the server second. The question to the server also waits for
    // its answer, so the steps that follow start from a state known to both.
    const auto expect = [&](int p_left, const char* p_when) {
        EXPECT_EQ(AmountOf("Machine_Wheel"), p_left) << p_when;
        EXPECT_EQ(AmountOnServer("Machine_Wheel"), p_left) << p_when;
    };
    Switch(true);
    PlaceCar();
    Switch(false);
    expect(wheels - 4, "it drives");
    const auto saved = MachineInventory::instance().items.at(0);

    Switch(true);
    builder().GenerateNewActionMachine(*saved, false);
    builder().AddCurrentActionObject();
    const WorldBlockObject::Blocks blocks = builder().allGroups.at(0)->objects;
    // The last block is a wheel, because PlaceCar places the wheels last and the saved machine
    // keeps that order.
    builder().DestroyObject(blocks.back(), true, true);
    Switch(false);
    expect(wheels - 3, "it has lost a wheel");

    Switch(true);
    // The entry is fetched again, since the first change may have replaced the one held in saved.
    builder().GenerateNewActionMachine(*MachineInventory::instance().items.at(0), false);
    builder().AddCurrentActionObject();
    for (const Ref<WorldBlockObject>& block : WorldBlockObject::Blocks(builder().allGroups.at(0)->objects))
        builder().DestroyObject(block, true, true);
    Switch(false);
    expect(wheels, "it was taken apart");
    // A machine without parts must leave no entry behind.
    EXPECT_TRUE(MachineInventory::instance().items.empty());
}

TEST_F(BuilderMachineTest, AMachineThatTheServerRefusesWaitsOnThePlatform) {
    Enter();
    const int wheels = AmountOf("Machine_Wheel");
    SFSManager::handlerExtension().SendUseItem("Machine_Wheel");  // as if from another device
    Switch(true);
    PlaceCar();
    // Stacks the remaining wheels above the seat until the client has none left. The server has
    // one fewer, so it can't grant this machine.
    for (int i = 4; i < wheels; ++i) Place("Machine_Wheel", {0, 0.75f * static_cast<float>(i - 3), 0});
    Switch(false);
    // The client doesn't wait for the server: the machine leaves the platform at once, and the
    // refusal takes it back later.
    ASSERT_TRUE(builder().allGroups.empty()) << "it has set off";
    ASSERT_TRUE(RunUntil([] { return !OnlyMachine(); }));
    EXPECT_TRUE(MachineInventory::instance().items.empty());
    Switch(true);
    ASSERT_EQ(builder().allGroups.size(), 1u);
    // The group holds all wheels plus seat, controller, engine and battery, hence wheels + 4.
    EXPECT_EQ(builder().allGroups[0]->objectCount(), wheels + 4);
    EXPECT_EQ(AmountOf("Machine_Wheel"), 0);
}

TEST_F(BuilderMachineTest, ThePlatformKeepsClearOfObstaclesAndOfArrivals) {
    Enter();
    players().SetPlayerPosition({0, 0, -50});
    // Treats the platform as a square that reaches 4.5 to each side of its position. The larger of
    // the two distances decides, and height is ignored.
    const auto covers = [](const Vector3& p_platform, const Vector3& p_point) {
        return std::max(std::abs(p_platform.x - p_point.x), std::abs(p_platform.z - p_point.z)) < 4.5f;
    };
    const Vector3 arrival = LayOutPlatform();
    // The arrival point is moved to the very place that was just chosen, so the next choice has to
    // differ. The lamp below uses the same trick.
    world().currentSubRoom()->defaultPosition->object().SetPosition(arrival);
    const Vector3 lamp = LayOutPlatform();
    EXPECT_FALSE(covers(lamp, arrival));
    Make<BoxCollider>(R"({ "layer": "Tree", "BoxCollider": { "size": [0.3, 4, 0.3] } })").object().SetPosition(lamp);
    const Vector3 free = LayOutPlatform();
    EXPECT_FALSE(covers(free, arrival));
    EXPECT_FALSE(covers(free, lamp));
}

TEST_F(BuilderMachineTest, ThePlatformKeepsClearOfTheMachineThatThePlayerStandsOn) {
    Enter();
    auto& bus = MakeAt("Bus", ann().object().position()).Add<RigidBody>();
    // A kinematic body isn't moved by gravity, so the bus stays where the test has put it.
    bus.isKinematic = true;
    for (float x = -1; x <= 1; ++x)
        for (float z = -8; z <= 1; ++z)
            MakeBox("Block", bus.object().position() + Vector3{x, 1.7f, z}, {1, 3, 1}, bus.object()).object().layer =
                LayerHelper::LAYER_DYNAMIC_BUILDING;
    // The boxes are 3 high around a middle at 1.7, so the roof is at 3.2 and the player stands
    // just above it.
    players().SetPlayerPosition(bus.object().position() + Vector3::UP * 3.3f);
    const Vector3 above = LayOutPlatform() + Vector3::UP;
    EXPECT_TRUE(Physics::FindInBox(above, {4.5f, 0.5f, 4.5f}, {}, {LayerHelper::LAYER_DYNAMIC_BUILDING}, Triggers::IGNORE).empty());
}

TEST_F(BuilderMachineTest, ThePlatformLiesOnTheFloorOfThePlayerAndNotBehindAWall) {
    Enter();
    Make<BoxCollider>(R"({ "layer": "DynamicBuilding", "at": [0, 9, -50], "BoxCollider": { "size": [40, 2, 40] } })");
    players().SetPlayerPosition({0, 10, -50});
    const Vector3 ahead = LayOutPlatform();
    // The floor's top is at 10, and the platform lies half a metre above it.
    EXPECT_NEAR(ahead.y, 10.5f, 0.1f);
    const Vector3 side = (ahead - Vector3{0, 0, -50}).flat().normalized();
    SceneObject& wall = Make<BoxCollider>(R"({ "layer": "DynamicBuilding", "BoxCollider": { "size": [6, 6, 0.3] } })").object();
    // The wall stands one metre from the player, across the way to the place chosen before.
    wall.SetPlace(Vector3{0, 10, -50} + side, Quaternion::Looking(side));
    // A negative product means that the new platform lies on the player's side of the wall.
    EXPECT_LT(Dot(LayOutPlatform() - wall.position(), side), 0);
}

TEST_F(BuilderMachineTest, ThePlatformLiesNeitherInAHillNorInTheAirNorUnderWater) {
    Enter();
    players().SetPlayerPosition({0, 0, -50});
    const auto& hill = Make<BoxCollider>(R"({ "layer": "Terrain", "BoxCollider": { "size": [9, 12, 9] } })");
    // The hill is put right onto the chosen place, so the platform must move away from it.
    hill.object().SetPosition(LayOutPlatform());
    EXPECT_FALSE(hill.bounds().Intersects(Bounds::Around(LayOutPlatform(), Vector3::ONE * 4)));

    Make<RigidBody>(R"({ "layer": "DynamicBuilding", "at": [0, 19, -50], "RigidBody": {}, "BoxCollider": { "size": [3, 1, 3] } })");
    players().SetPlayerPosition({0, 20, -50});
    // The box below the player has a RigidBody and therefore counts as a machine despite its
    // layer. The platform goes to the ground at 0, plus half a metre.
    EXPECT_NEAR(LayOutPlatform().y, 0.5f, 0.1f) << "the player's machine is no ground";

    Make<BoxCollider>(R"({ "layer": "Water", "at": [0, 4, -50], "BoxCollider": { "isTrigger": true, "size": [80, 8, 80] } })");
    players().SetPlayerPosition({0, 7, -50});
    // The water reaches from 0 to 8, so the platform lies at 8.5 although the player is below the
    // surface.
    EXPECT_NEAR(LayOutPlatform().y, 8.5f, 0.1f);
}

TEST_F(BuilderMachineTest, InAGarageTheCameraShowsThePlayerAndThePlatform) {
    constexpr LayerMask GARAGE{LayerHelper::LAYER_DYNAMIC_BUILDING};
    const Vector3 player{0, 0, -50};
    Enter();
    players().SetPlayerPosition(player);
    Make<BoxCollider>(R"({ "layer": "DynamicBuilding", "at": [0, 4, -50], "BoxCollider": { "size": [40, 0.2, 40] } })");
    SceneObject& wall = Make<BoxCollider>(R"({ "layer": "DynamicBuilding", "BoxCollider": { "size": [20, 8, 0.3] } })").object();
    for (const float behind : {5.f, 1.f}) {
        // The direction from the platform to the player tells where behind is. The wall is put
        // there, and the platform is laid out again, as the wall may change the choice.
        const Vector3 back = (player - LayOutPlatform()).flat().normalized();
        wall.SetPlace(player + back * behind, Quaternion::Looking(back));
        const Vector3 platform = LayOutPlatform();
        RunFrames(100, 0.02f);
        const Vector3 eye = Camera::Main()->object().position();
        EXPECT_FALSE(Physics::CastLine(eye, player + Vector3::UP, GARAGE)) << behind << " m from the wall";
        EXPECT_FALSE(Physics::CastLine(eye, platform + Vector3::UP, GARAGE)) << behind << " m from the wall";
    }
    PlaceCar();
    Switch(false);
    RunFrames(100, 0.02f);
    // The wall is still 1 m behind the player from the last round. A product above 0.8 allows the
    // view to be about 37 degrees off the way to the car.
    const Vector3 view = Camera::Main()->object().forward().flat().normalized(),
                  way = (OnlyMachine()->object().position() - player).flat().normalized();
    EXPECT_GT(Dot(view, way), 0.8f) << "the new car is in the picture, though the wall is right behind the player";
}

TEST_F(BuilderMachineTest, FromACabinTheCameraShowsAHigherPlatformFromAbove) {
    const Vector3 player{0, 0, -50};
    Enter();
    players().SetPlayerPosition(player);
    for (const Vector3& side : {Vector3::FORWARD, -Vector3::FORWARD, Vector3::RIGHT, -Vector3::RIGHT}) {
        // The blocks are 3.8 high around height 0, so their tops are at 1.9 and a platform on them
        // is above 2.
        Make<BoxCollider>(R"({ "layer": "Terrain", "BoxCollider": { "size": [12, 3.8, 12] } })").object().SetPosition(player + side * 9);
        Make<BoxCollider>(R"({ "layer": "DynamicBuilding", "BoxCollider": { "size": [2, 6, 0.2] } })")
            .object()
            .SetPlace(player + side, Quaternion::Looking(side));
    }
    const Vector3 platform = LayOutPlatform();
    // If the platform were on low ground, the check of the camera would say nothing about a higher
    // one.
    ASSERT_GT(platform.y, 2);
    RunFrames(100, 0.02f);
    EXPECT_GT(Camera::Main()->object().position().y, platform.y + 1);
}

TEST_F(BuilderMachineTest, AMachineIsTakenBackAndChanged) {
    Enter();
    Switch(true);
    PlaceCar();
    Switch(false);
    RunFrames(50, 0.02f);
    const std::string id = OnlyMachine()->nId;
    MachineInventory::instance().Reset();  // the machine is kept even without an inventory entry
    const int wood = AmountOf("Block_Wood");
    // The late answer is tried first, since it leaves the machine in place for the second round,
    // which takes it back.
    for (const bool isLate : {true, false}) {
        Switch(true);
        // The place is known in the world, 3 m from the machine, and has to be turned into the
        // container's coordinates for Place.
        Place("Block_Wood", builder().container->ToLocal(OnlyMachine()->object().position() + Vector3{0, 0, 3}));
        EXPECT_EQ(AmountOf("Block_Wood"), wood) << "the block stays in the inventory";
        ASSERT_TRUE(RunUntil([] { return NotificationDialogManager::isShowing(); }));
        if (isLate) Switch(false);
        NotificationDialogManager::GetCurrentDialogMessage()->OnUIClickYes();
        Frame::Run(0.02f);
        ASSERT_EQ(bool(OnlyMachine()), isLate) << "it stays where it is once the builder is closed";
    }
    ASSERT_EQ(builder().allGroups.size(), 1u);
    EXPECT_EQ(builder().allGroups[0]->objectCount(), 8);
    // The machine keeps its id on the platform and after it has set off again, so it is changed
    // and not replaced by a new one.
    EXPECT_EQ(builder().allGroups[0]->nId, id);
    Switch(false);
    ASSERT_TRUE(OnlyMachine());
    EXPECT_EQ(OnlyMachine()->nId, id);
}

}  // namespace game::builder_machine_test
