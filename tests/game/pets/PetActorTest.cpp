/*
 * Runs pets in a small world of boxes, water and a floor, and checks how they follow their owner,
 * cross obstacles, fetch, sleep, eat and react to being interrupted. MakePet builds a pet, Walk or
 * SetPosition moves the owner, and Do or OnEat gives an order; the frames run afterwards let the
 * pet act before its place or state is compared. Nothing happens between frames, so waits are
 * counted in them: at 0.02 seconds a frame, 50 frames are one second.
 */
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/navigation/NavigationMesh.h"
#include "game/character/CharacterBaseInput.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/data/UserData.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetProps.h"
#include "game/pets/actor/ThrownObject.h"
#include "game/sandbox/PetFigure.h"
#include "game/terrain/water/WaterBody.h"
#include "game/world/objects/WorldObject.h"
#include "game/world/player/WorldPlayerController.h"
#include "support/Bodies.h"

namespace game::pet_actor_test {

class PetActorTest : public testing::Test {
protected:
    PetActorTest() {
        // Loads the items that the tests look up by id, such as PetFood_Bone.
        ItemManager::Initialise();
        MakeFloor();
    }

    // Members are set up before the body of the constructor runs, so the owner exists before the
    // floor does.
    SceneObject& owner = MakeAt("Owner", {0, 0, 0});

    // The fields of the figure have to be set before the frame is run, because the controller is
    // read from the figure after it. The pet starts just above the floor, near the origin and not
    // near the owner, so tests that move the owner first have to bring it back. The reference must
    // not be used once the pet is destroyed.
    PetController& MakePet(const std::string& p_kind, int p_stage = 5) {
        auto& figure = MakeAt("Pet", {1, 0.05f, -1}).Add<PetFigure>();
        figure.pet = p_kind;
        figure.owner = &owner;
        figure.stage = p_stage;
        Frame::Run(0.02f);
        return *figure.controller;
    }
    // Moves the owner straight from point to point and runs a frame after each move, so the pet
    // reacts on the way. At speed 5 a frame covers 5 * 0.02 = 0.1 units. The owner is simply
    // placed, without regard to walls or ground, so a path has to go round obstacles and name the
    // heights itself.
    void Walk(const std::vector<Vector3>& p_path, float p_speed = 5) {
        for (const Vector3& point : p_path)
            while (Distance(owner.position(), point) > 0.01f) {
                owner.SetPosition(MoveTowards(owner.position(), point, p_speed * 0.02f));
                Frame::Run(0.02f);
            }
    }
    static void MakeLake() {
        // The box is 3 high around y -1.7, so the surface lies at -1.7 + 1.5 = -0.2. Along z the
        // water reaches from 26 - 24 = 2 to 50.
        SceneObject& lake = MakeBox("Lake", {0, -1.7f, 26}, {40, 3, 48}).object();
        // As a trigger the box can be entered; a solid one would carry the pet like a floor.
        lake.Get<BoxCollider>()->isTrigger = true;
        lake.layer = LayerHelper::LAYER_WATER;
        lake.Add<WaterBody>();
    }
    // Height is left out, so a drone that hovers above its owner counts as near.
    float DistanceOf(const PetController& p_pet) const { return Distance(p_pet.object().position().flat(), owner.position().flat()); }
    static void Do(PetController& p_pet, const char* p_action) { p_pet.OnCommand(p_pet.GetAction(p_action), nullptr); }
};

TEST_F(PetActorTest, FollowsOverAndRoundEverything) {
    // The tops are at 0.4, 0.8 and 1.2, each step 2 deep, and the last one is centred at x 10,
    // where the course up the stairs ends.
    for (const float step : {1.f, 2.f, 3.f}) MakeBox("Step", {4 + step * 2, step * 0.2f, 0}, {2, step * 0.4f, 4});
    MakeBox("Block", {0, 0.5f, 10}, {4, 1, 4});
    MakeBox("Wall", {-12, 1.5f, 0}, {0.4f, 3, 14});
    struct Case {
        const char* name;
        std::vector<Vector3> way;
        // The height of the ground where the way ends. An animal should stand on it, and a drone
        // should hover flightHeight above it.
        float height;
    };
    for (const char* kind : {"Pet_COMMON_ANIMAL", "Pet_COMMON_DRONE"})
        for (const Case& course : std::vector<Case>{
                 {"on the level", {{0, 0, -20}}, 0},
                 {"up the stairs", {{3, 0, 0}, {10, 1.2f, 0}}, 1.2f},
                 {"onto a block", {{0, 0, 6}, {0, 1, 8.5f}, {0, 1, 10}}, 1},
                 {"behind a wall", {{-10, 0, 0}, {-10, 0, 9}, {-14, 0, 9}, {-14, 0, 0}}, 0},
             }) {
            // The last course left the owner somewhere else, while the new pet appears near the
            // origin.
            owner.SetPosition({});
            PetController& pet = MakePet(kind);
            Walk(course.way);
            RunFrames(200, 0.02f);
            EXPECT_LT(DistanceOf(pet), 3) << kind << " " << course.name;
            // kind is a plain pointer, so one side has to be a std::string for the texts to be
            // compared and not the addresses.
            if (kind == std::string("Pet_COMMON_ANIMAL")) EXPECT_NEAR(pet.object().position().y, course.height, 0.1f) << course.name;
            else EXPECT_NEAR(pet.object().position().y, course.height + pet.locomotion->flightHeight, 0.4f) << course.name;
            pet.CallDestroy();
            Frame::Run(0.02f);
        }
}

TEST_F(PetActorTest, RunsUpAStaircase) {
    constexpr float STEP = 0.1875f;  // as high as deep, like the steps of Block_Stairs
    // The boxes overlap, and their front edges and tops form the stairs: step i begins at x 3 + i
    // * 0.1875 and is i * 0.1875 high. The 20th is 3.75 high, the height expected of the pet at
    // the end.
    for (int i = 1; i <= 20; ++i) MakeBox("Step", {3 + i * STEP + 5, i * STEP - 0.5f, 0}, {10, 1, 1});
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    RunFrames(50, 0.02f);
    bool hasHopped = false;
    for (const Vector3& place : {Vector3{3, 0, 0}, Vector3{5, 2, 0}, Vector3{6.75f, 3.75f, 0}, Vector3{9, 3.75f, 0}}) {
        Walk({place}, 3);
        // Two seconds at each place let the pet stop and set off again partway up. The flag is
        // gathered frame by frame, because a hop would be over by the end of the wait.
        for (int i = 0; i < 100; ++i) {
            Frame::Run(0.02f);
            hasHopped |= pet.locomotion->isJumping;
        }
    }
    EXPECT_NEAR(pet.object().position().y, 3.75f, 0.1f);
    EXPECT_FALSE(hasHopped);
}

TEST_F(PetActorTest, OneTakesThePlaceOfAnother) {
    for (int i = 0; i < 3; ++i) {
        PetController& pet = MakePet("Pet_COMMON_ANIMAL");
        RunFrames(100, 0.02f);
        pet.CallDestroy();
    }
    // No frame is run after the last CallDestroy, so the navigation mesh has to go together with
    // the pet and not later.
    EXPECT_EQ(SceneObject::FindAll<NavigationMesh>().size(), 0u);
}

TEST_F(PetActorTest, ComesAfterAnOwnerWhoIsFarAway) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    RunFrames(20, 0.02f);
    // A jump of about 57 units. The 10 frames below are 0.2 seconds, too short for running there,
    // so the pet has to be moved to its owner.
    owner.SetPosition({40, 0, 40});
    RunFrames(10, 0.02f);
    EXPECT_LT(DistanceOf(pet), 3);
    owner.SetPosition({0, 30, 0});  // in the air there is nowhere to stand
    RunFrames(50, 0.02f);
    EXPECT_LT(pet.object().position().y, 1);
}

// An animal swims behind its owner with its head above the water, and climbs out again. A drone stays dry.
TEST_F(PetActorTest, CrossesWater) {
    // The floor becomes the bed of the lake. The shore takes over as ground: its top is at -1.5 +
    // 1.5 = 0, and it ends at z -10 + 12 = 2, where the water begins.
    SceneObject::Scene().Find("Floor")->SetPosition({0, -3.5f, 0});
    MakeBox("Shore", {0, -1.5f, -10}, {40, 3, 24});
    MakeLake();
    for (const char* kind : {"Pet_COMMON_ANIMAL", "Pet_COMMON_DRONE"}) {
        owner.SetPosition({});
        PetController& pet = MakePet(kind);
        const bool isDrone = kind == std::string("Pet_COMMON_DRONE");
        // This y is 0.4 below the surface at -0.2, so the owner is in the water and not walking on
        // it.
        Walk({{0, -0.6f, 14}}, 2.5f);
        RunFrames(200, 0.02f);
        EXPECT_LT(DistanceOf(pet), 3) << kind;
        // The drone is expected flightHeight above the surface at -0.2, the animal 0.35 below it.
        EXPECT_NEAR(pet.object().position().y, isDrone ? pet.locomotion->flightHeight - 0.2f : -0.55f, 0.3f) << kind;
        EXPECT_EQ(pet.modelController->animator->GetFloat("isInWater"), isDrone ? 0 : 1);
        Walk({{0, 0, -4}}, 2.5f);
        RunFrames(200, 0.02f);
        EXPECT_LT(DistanceOf(pet), 3) << kind;
        EXPECT_FALSE(pet.locomotion->isInWater);
        pet.CallDestroy();
        Frame::Run(0.02f);
    }
}

TEST_F(PetActorTest, FetchesFromDeepWater) {
    SceneObject::Scene().Find("Floor")->SetPosition({0, -3.5f, 0});
    MakeBox("Pier", {0, -1.5f, -10}, {4, 3, 24});
    MakeLake();
    // The pier ends at z 2, where the lake begins, so the owner stands one unit from the water.
    owner.SetPosition({0, 0, 1});
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    Do(pet, "Fetch");
    // Twelve seconds for the whole fetch. The flag falls when the fetch is over, so it would still
    // be up if the pet were stuck in the water.
    RunFrames(600, 0.02f);
    EXPECT_FALSE(pet.isDoingAction);
}

// A boat passes through pets while somebody drives it.
TEST_F(PetActorTest, ComesAboardFromBelowTheDeck) {
    SceneObject::Scene().Find("Floor")->SetPosition({0, -3.5f, 0});
    MakeLake();
    owner.SetPosition({0, 0.1f, 20});
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    pet.object().SetPosition({1, -0.5f, 19});
    RunFrames(50, 0.02f);
    EXPECT_TRUE(pet.locomotion->isInWater);
    // The deck appears above the swimming pet, with its underside at -0.1 and its top at 0.1. The
    // pet has to come up through it and stand on top, where the owner is, instead of staying
    // underneath.
    MakeBox("Deck", {0, 0, 20}, {5, 0.2f, 5}).object().layer = LayerHelper::LAYER_DYNAMIC_BUILDING;
    RunFrames(50, 0.02f);
    EXPECT_NEAR(pet.object().position().y, 0.1f, 0.05f);
    EXPECT_FALSE(pet.locomotion->isInWater);
}

TEST_F(PetActorTest, FollowsAgainAfterItHasWandered) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    Do(pet, "Fetch");
    RunFrames(600, 0.02f);
    Do(pet, "MakeNoise");
    RunFrames(75, 0.02f);
    Walk({{12, 0, 0}});
    // No frames are added after the walk, so the pet has to have kept up while its owner was
    // moving.
    EXPECT_LT(DistanceOf(pet), 4);
}

// Training increases the distance that the pet runs, and improves how it brings back the toy.
TEST_F(PetActorTest, FetchesAsWellAsItIsTrained) {
    for (const char* kind : {"Pet_COMMON_ANIMAL", "Pet_COMMON_DRONE"})
        for (const int stage : {1, 2, 5}) {
            PetController& pet = MakePet(kind, stage);
            RunFrames(50, 0.02f);
            int done = 0;
            // The callback counts its calls, so done shows that the fetch has ended and that this
            // was reported just once.
            pet.OnCommand(pet.GetAction("Fetch"), {&pet, [&done] { ++done; }});
            EXPECT_TRUE(pet.isDoingAction);
            Do(pet, "Guard");
            EXPECT_EQ(pet.selectedActionData, pet.GetAction("Fetch")) << "it is busy";

            const SceneObject& toy = pet.fetchObject->object();
            bool isHeld = false;
            for (int frame = 0; frame < 2500 && done == 0; ++frame) {
                Frame::Run(0.02f);
                // The toy counts as held while it is active and hangs below the holder of the
                // animator. This is gathered over the whole fetch, because the toy has been let go
                // again by the end.
                isHeld |= toy.isActive() && toy.parent() && toy.IsBelow(*pet.modelController->animator->fetchObjectHolder);
            }
            EXPECT_EQ(done, 1) << kind << " " << stage;
            // At stage 1 the fetch ends without the toy ever being carried; at stages 2 and 5 the
            // pet has held it.
            EXPECT_EQ(isHeld, stage >= 2) << kind << " " << stage;
            EXPECT_FALSE(pet.isDoingAction);
            // The toy is put away some time after the end of the fetch has been reported, at most
            // these four seconds.
            RunFrames(200, 0.02f);
            EXPECT_FALSE(toy.isActive()) << "it is put away";
            EXPECT_EQ(pet.locomotion->currentLocomotionType, pet.locomotion->locomotionType) << "a drone flies again";
            pet.CallDestroy();
            Frame::Run(0.02f);
        }
}

TEST_F(PetActorTest, FetchesUnderALowRoof) {
    // The underside is at 2.5 - 0.1 = 2.4, low enough to get in the way of a high throw.
    MakeBox("Roof", {0, 2.5f, 0}, {20, 0.2f, 20});
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    Do(pet, "Fetch");
    RunFrames(1000, 0.02f);
    EXPECT_FALSE(pet.isDoingAction);
}

TEST_F(PetActorTest, GivesUpOnAToyThatItCannotReach) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    Do(pet, "Fetch");
    RunFrames(100, 0.02f);
    // Without physics the toy does not fall back, so it stays 30 units up and the fetch has no way
    // to succeed.
    pet.fetchObject->DisablePhysics();
    pet.fetchObject->object().SetPosition({0, 30, 0});
    RunFrames(2200, 0.02f);
    EXPECT_FALSE(pet.isDoingAction);
    Do(pet, "RollOver");
    // A busy pet would keep its old action, as with Guard in the test above, so a new selection
    // shows that it is free again.
    EXPECT_EQ(pet.selectedActionData, pet.GetAction("RollOver"));
}

TEST_F(PetActorTest, SleepsWhereItStandsUntilItsOwnerGoes) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    RunFrames(50, 0.02f);
    Do(pet, "Sleep");
    RunFrames(100, 0.02f);
    EXPECT_TRUE(pet.IsDoingIdleAction());
    // A pet that sleeps on the spot gets up when its owner walks off. In its bed it would sleep
    // on, as the test of the beds shows.
    Walk({{0, 0, 8}});
    RunFrames(150, 0.02f);
    EXPECT_FALSE(pet.isDoingAction);
    EXPECT_LT(DistanceOf(pet), 3);
}

TEST_F(PetActorTest, SleepsRightAfterAFetch) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    Do(pet, "Fetch");
    // Stops in the very frame in which the fetch ends, so that no pause hides what the fetch may
    // leave behind for the next order.
    for (int frame = 0; frame < 2500 && pet.isDoingAction; ++frame) Frame::Run(0.02f);
    Do(pet, "Sleep");
    RunFrames(100, 0.02f);
    EXPECT_TRUE(pet.IsDoingIdleAction());
}

TEST_F(PetActorTest, SleepsInItsBed) {
    for (const char* item : {"PetItem_Bed", "PetItem_Hut"}) {
        const Ref<WorldObject> bed = WorldObject::GenerateObject(ItemManager::GetItem(item), "");
        bed->object().SetPosition({4, 0, 3});
        // The place inside the bed where the pet has to lie. It is taken from the item, because
        // the bed and the hut need not have it at the same spot.
        const SceneObject& place = *bed->object().Get<PetPropItemBase>()->targetPetPos;
        PetController& pet = MakePet("Pet_COMMON_ANIMAL");
        RunFrames(20, 0.02f);
        Do(pet, "Sleep");
        RunFrames(300, 0.02f);
        EXPECT_TRUE(pet.modelController->animator->animator->GetBool("isSleeping")) << item;
        EXPECT_LT(Distance(pet.object().position(), place.position()), 0.1f) << item;
        // The owner ends up 44 units from the bed, and still the pet must neither wake nor be
        // moved to him; it takes the order below to bring it back.
        Walk({{-6, 0, 0}, {-40, 0, 0}});
        EXPECT_LT(Distance(pet.object().position(), place.position()), 0.1f) << item << ": it sleeps on";
        Do(pet, "Come");
        RunFrames(700, 0.02f);
        EXPECT_LT(DistanceOf(pet), 3) << item;
        pet.CallDestroy();
        bed->object().Destroy();
        // Brings the owner back to the origin for the next round, in which the bed and the pet
        // appear at their fixed places again.
        Walk({{0, 0, 0}});
    }
}

TEST_F(PetActorTest, EatsWhatItCanReach) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    const auto food = std::make_shared<PetFoodData>(ItemManager::GetItem("PetFood_Bone").As<PetFoodVO>(), 1);
    // Feeds the pet once and returns how many seconds it took until the callback came, not
    // counting the first ten frames. When the food is to be out of reach, it is hung 40 units up
    // soon after the throw. The loop gives up after 1500 frames, or 30 seconds.
    const auto eat = [&](bool p_isReachable) {
        int done = 0;
        pet.OnEat(food, {&pet, [&done] { ++done; }});
        // If this order were also carried out, done would not be 1 at the end but 10 or 11.
        pet.OnEat(food, {&pet, [&done] { done += 10; }});  // a pet eats one meal at a time
        RunFrames(10, 0.02f);
        const Ref<FoodController> thrown = SceneObject::FindFirst<FoodController>();
        EXPECT_TRUE(thrown);
        if (!p_isReachable) {
            thrown->DisablePhysics();
            thrown->object().SetPosition({0, 40, 0});
        }
        int frames = 0;
        while (done == 0 && ++frames < 1500) Frame::Run(0.02f);
        EXPECT_EQ(done, 1);
        EXPECT_FALSE(pet.isEating);
        // The food may last until the end of the frame in which the callback came, so one more is
        // run before looking for it.
        Frame::Run(0.02f);
        EXPECT_FALSE(SceneObject::FindFirst<FoodController>());
        return static_cast<float>(frames) * 0.02f;
    };
    EXPECT_LT(eat(true), 8);
    // Food out of reach is given up after more than 10 seconds, while a normal meal takes less
    // than 8. The third meal shows that giving up leaves the pet able to eat.
    EXPECT_GT(eat(false), 10);
    EXPECT_LT(eat(true), 8);
}

TEST_F(PetActorTest, AMealThatWasBrokenOffDoesNotEndTheNextOne) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    const auto food = std::make_shared<PetFoodData>(ItemManager::GetItem("PetFood_Bone").As<PetFoodVO>(), 1);
    // Thrown food has no parent; it gets one when the pet takes it up.
    const auto isInMouth = [] {
        const Ref<FoodController> thrown = SceneObject::FindFirst<FoodController>();
        return thrown && thrown->object().parent();
    };
    pet.OnEat(food, nullptr);
    for (int frame = 0; frame < 700 && !isInMouth(); ++frame) Frame::Run(0.02f);
    ASSERT_TRUE(isInMouth());
    // Broken off while the food is in the mouth, when the end of the first meal is still to come.
    // That end must not be taken for the end of the second meal, which has to finish and report by
    // itself.
    pet.CancelCommand();

    bool isDone = false;
    pet.OnEat(food, {&pet, [&isDone] { isDone = true; }});
    for (int frame = 0; frame < 700 && !isDone; ++frame) Frame::Run(0.02f);
    EXPECT_TRUE(isDone);
    Frame::Run(0.02f);
    EXPECT_FALSE(SceneObject::FindFirst<FoodController>());
}

TEST_F(PetActorTest, WakesUpWhenItGoesHome) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    // A copy of the shared pointer keeps the record alive, so it can be read after the pet is
    // gone.
    const Shared<PetData> record = pet.petData;
    Do(pet, "Sleep");
    // No frame has run since the order, so the emote has to change with the order itself.
    ASSERT_EQ(record->petEmote, PetEmote::Asleep);
    pet.CallDestroy();
    EXPECT_EQ(record->petEmote, PetEmote::Neutral);
}

TEST_F(PetActorTest, CanBeFedWhileItFetchesFarAway) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    Do(pet, "Fetch");
    RunFrames(10, 0.02f);
    owner.SetPosition({40, 0, 40});
    // The fetch is broken off and the meal ordered without a frame in between, while pet and owner
    // are far apart.
    pet.CancelCommand();
    pet.OnEat(std::make_shared<PetFoodData>(ItemManager::GetItem("PetFood_Bone").As<PetFoodVO>(), 1), nullptr);
    RunFrames(50, 0.02f);
    // After a single second the meal must be over, so the pet is not left waiting for food that is
    // out of its reach.
    EXPECT_FALSE(pet.isEating);
}

// The pet stays at its bowl until a few seconds after the first bite, or until the next command.
TEST_F(PetActorTest, LingersAtItsBowl) {
    WorldObject::GenerateObject(ItemManager::GetItem("PetItem_Bowl"), "")->object().SetPosition({0, 0, 4});
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    const auto food = std::make_shared<PetFoodData>(ItemManager::GetItem("PetFood_Bone").As<PetFoodVO>(), 1);
    // Both rounds use the same pet, so the second also shows that lingering does not stand in the
    // way of another meal.
    for (const bool isInterrupted : {false, true}) {
        bool isDone = false;
        pet.OnEat(food, {&pet, [&isDone] { isDone = true; }});
        for (int frame = 0; frame < 700 && !isDone; ++frame) Frame::Run(0.02f);
        EXPECT_TRUE(isDone);
        RunFrames(20, 0.02f);
        // The bowl is 4 units from the owner, so a distance over 3 shows that the pet is still
        // there, although the meal has been reported as done.
        EXPECT_GT(DistanceOf(pet), 3);
        EXPECT_EQ(pet.petAI->actionState, PetAIActionState::DoingAction);
        if (isInterrupted) Do(pet, "Come");
        // Left alone, the pet has 2.4 seconds to finish lingering and come back by itself. After
        // the order it gets 6 seconds.
        RunFrames(isInterrupted ? 300 : 120, 0.02f);
        EXPECT_EQ(pet.petAI->actionState, PetAIActionState::NotDoingAction);
        EXPECT_LT(DistanceOf(pet), 3);
    }
}

// A command that interrupts a throw returns control to the player, and ends the meal.
TEST_F(PetActorTest, APlayerWhoThrowsFoodCanWalkAgain) {
    SceneObject& player = Templates::Find("Player/WorldPlayer")->Instantiate({3, 0, 3}, {});
    const Ref<WorldPlayerController> controller = player.Get<WorldPlayerController>();
    CharacterBaseInput& input = controller->AddCharacterInput<CharacterBaseInput>();
    input.enabled = false;  // nobody holds a stick
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    // Links the pet to the player whose control is taken away during a throw; the input added
    // above shows whether he has it back.
    pet.ownerPlayer = controller;
    const auto food = std::make_shared<PetFoodData>(ItemManager::GetItem("PetFood_Bone").As<PetFoodVO>(), 1);
    for (const bool isCutShort : {false, true}) {
        pet.OnEat(food, nullptr);
        RunFrames(10, 0.02f);
        EXPECT_FALSE(input.isAllowControl());
        // Stops the meal in the middle of the throw. A single frame must then be enough to return
        // control, whereas an undisturbed meal gets 12 seconds.
        if (isCutShort) pet.StopRoutines();
        RunFrames(isCutShort ? 1 : 600, 0.02f);
        EXPECT_TRUE(input.isAllowControl());
        EXPECT_FALSE(pet.isEating);
    }
}

// However many pets run about, one is heard, and none while the player has none out.
TEST_F(PetActorTest, OnePetIsHeardWalking) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    MakePet("Pet_COMMON_ANIMAL");
    for (const bool isOut : {false, true}) {
        // The steps heard belong to the pet that is set here. In the first round none is set, so
        // two running pets make no sound of steps; in the second, one of the two is heard.
        PetManager::currentPlayerPet = isOut ? &pet : nullptr;
        Walk({{0, 0, isOut ? -12.f : 12.f}});
        const auto isSteps = [](const Ref<Sound>& p_sound) { return p_sound->isPlaying && p_sound->id == "petsystem_pet_walktrail"; };
        // Counted right after the walk, while the pets are still on the move, since the sound has
        // to be playing at that moment.
        EXPECT_EQ(std::ranges::count_if(Audio::sounds(), isSteps), isOut ? 1 : 0);
    }
}

TEST_F(PetActorTest, ShowsHunger) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    RunFrames(10, 0.02f);
    EXPECT_EQ(pet.petData->petEmote, PetEmote::Neutral);
    // Low enough to count as hungry. The emote has to follow within five frames, without an order.
    pet.petData->Satisfaction = 25;
    RunFrames(5, 0.02f);
    EXPECT_EQ(pet.petData->petEmote, PetEmote::Hungry);
}

// The pet of another player does the same tricks, wherever the synchronisation places it.
TEST_F(PetActorTest, OthersSeeItsTricks) {
    PetController& pet = MakePet("Pet_COMMON_ANIMAL");
    // Together with the next line this makes it the pet of somebody else: it is not the player's
    // own, and its behaviour no longer decides where it goes.
    pet.petData->isMe = false;
    pet.petAI->enabled = false;
    const auto other = std::make_shared<UserData>();
    other->username = "theo";
    for (const char* action : {"Sleep", "Fetch"}) {
        // This overload names the user who gave the order. Fetch follows Sleep without a cancel in
        // between, and still has to take over in the animator.
        pet.OnCommand(Shared<UserData>(other), pet.GetAction(action), nullptr);
        RunFrames(10, 0.02f);
        EXPECT_EQ(pet.modelController->animator->CurrentAction, pet.GetAction(action)->actionVO);
    }
    // The cancel also carries the user, and the action has to end although the pet's own behaviour
    // is switched off.
    pet.CancelCommand(Shared<UserData>(other), nullptr, nullptr);
    RunFrames(100, 0.02f);
    EXPECT_FALSE(pet.isDoingAction);
}

}  // namespace game::pet_actor_test
