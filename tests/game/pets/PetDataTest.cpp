/*
 * Tests the record of a pet without a server or a panel. Most cases build a pet with MakePet,
 * change its public fields or feed it a table or message as the network would deliver it, and then
 * read the fields back. Time is simulated: a test either moves the time of the last check into the
 * past or runs frames of a chosen length. The pet and item definitions come from ItemManager, so
 * the fixture initialises it before any case looks one up.
 */
#include "game/pets/PetData.h"

#include <gmock/gmock.h>

#include "engine/object/Clock.h"
#include "game/data/ItemManager.h"
#include "game/pets/PetManager.h"
#include "support/Make.h"

namespace game::pet_data_test {

class PetDataTest : public testing::Test {
protected:
    PetDataTest() { ItemManager::Initialise(); }

    static Shared<PetData> MakePet(const char* p_id = "Pet_COMMON_ANIMAL") {
        const auto pet = std::make_shared<PetData>(PetManager::GetPetVO(p_id), "7", "ann", "Waffle", 0, false);
        PetManager::LoadActionsToPet(*pet);
        return pet;
    }
    // Joins the action ids in list order, so a gap, a duplicate or a wrong order shows up as a
    // different string.
    static std::string Slots(const PetData& p_pet) {
        std::string slots;
        for (const auto& action : p_pet.petActions) slots += action->action_id;
        return slots;
    }
};

// The server applies the whole time in one step, and the client second by second. The results must be the same.
TEST_F(PetDataTest, StatsFallAndRecoverOverTime) {
    struct Case {
        float energy, satisfaction, affection, seconds;
        float energyAfter, satisfactionAfter, affectionAfter;
    };
    // Satisfaction falls by 1 in 360 seconds: 8640 seconds take 24 from 100 and leave 76. Energy
    // rises by 1 in 1440 seconds, but only up to 60: 59.9 would reach 64.9 and stops at 60, while
    // 80 stays as it is. Affection falls only while satisfaction is below 30. In the last case
    // satisfaction goes from 50 to 30 in the first 7200 seconds, so just the other 7200 count, at
    // 1 in 2592 seconds.
    for (const Case& test :
         {Case{30, 100, 50, 8640, 36, 76, 50}, {59.9f, 100, 50, 7200, 60, 80, 50}, {80, 50, 50, 14400, 80, 10, 50 - 7200 / 2592.f}}) {
        const Shared<PetData> pet = MakePet();
        pet->Energy = test.energy;
        pet->Satisfaction = test.satisfaction;
        pet->Affection = test.affection;
        pet->lastchecked = Clock::realTime() - test.seconds;
        PetManager::ComputeStats(*pet);
        EXPECT_NEAR(pet->Energy, test.energyAfter, 0.01f);
        EXPECT_NEAR(pet->Satisfaction, test.satisfactionAfter, 0.01f);
        EXPECT_NEAR(pet->Affection, test.affectionAfter, 0.01f);
    }
}

TEST_F(PetDataTest, APetThatJoinsLateIsNotChargedForTheTimeBefore) {
    // At 1 point in 360 seconds, these 100 seconds would cost about 0.28 satisfaction if they were
    // charged, enough for the exact comparison below to fail.
    for (int i = 0; i < 100; ++i) Frame::Run(1);
    const Shared<PetData> pet = MakePet();
    const float before = pet->Satisfaction;
    PetManager::AddPetData(pet);
    PetManager::ComputeStats(*pet);
    EXPECT_EQ(pet->Satisfaction, before);
}

TEST_F(PetDataTest, AnExhaustedPetRecoversOnlyWithFood) {
    const Shared<PetData> pet = MakePet();
    std::vector<bool> seen;
    // The flag is read inside the callback, so the order within UpdateEnergy matters: it is set
    // before listeners are called, but cleared after them.
    pet->OnUpdateEnergy.Add([&](float) { seen.push_back(pet->IsEnergyDepleted); });
    // 65 is not enough to clear the flag and 65.1 is, which the listener sees only at the next
    // call, with 64. Since rest alone stops at 60, a pet cannot get there by waiting.
    for (const float energy : {0.f, 65.f, 65.1f, 64.f}) pet->UpdateEnergy(energy);
    EXPECT_THAT(seen, testing::ElementsAre(true, true, true, false));
}

TEST_F(PetDataTest, AnActionsSlotIsItsPlaceInTheList) {
    PetData pet;
    pet.Load({{"i", "Pet_COMMON_ANIMAL"},
              {"ii", "7"},
              {"d", Table{{"pa", Value::List{Table{{"i", "PetActionGuard"}, {"p", 5.f}}, Table{{"i", "PetActionFetch"}}}},
                          {"tns", Value::List{Table{{"n", "PetActionFetch"}, {"p", 4.99}}}}}}});
    // Two actions were loaded, and this call fills the list up to six. The loaded ones keep the
    // first slots. A progress of 4.99 gives stage 4, so fractions are cut off and not rounded.
    PetManager::LoadActionsToPet(pet);
    EXPECT_EQ(Slots(pet), "012345");
    EXPECT_TRUE(pet.GetPetActionBySlot("0")->isCompletedTraining);
    EXPECT_EQ(pet.GetPetActionBySlot("1")->currentStage, 4);
    EXPECT_TRUE(pet.GetPetAction("Fetch")->isCompletedTraining) << "every pet can do that";
}

TEST_F(PetDataTest, ANewItemTakesThePlaceOfAnotherOnTheSamePart) {
    const Shared<PetData> drone = MakePet("Pet_COMMON_DRONE");
    // Puts whether the item was added and what it displaced into one text, so that one comparison
    // covers both.
    const auto wear = [&](const char* p_item) {
        PetData::Removed removed;
        const bool isAdded = drone->AddItem(PetManager::GetPetItemVO(p_item), removed);
        return Text(isAdded, removed.empty() ? "" : removed.front()->id);
    };
    const std::string worn = wear("Drone_Body_Round");
    // A bumper on a free part gives the same result as the first body: added, with nothing
    // removed. Worn again it is refused, and the second body then displaces only the first, which
    // leaves two items.
    EXPECT_EQ(wear("Drone_Bumper"), worn);
    EXPECT_EQ(wear("Drone_Bumper"), Text(false));
    EXPECT_EQ(wear("Drone_Body_Tank"), Text(true, "Drone_Body_Round"));
    EXPECT_EQ(drone->items.size(), 2u);
}

TEST_F(PetDataTest, OthersSeeWhatOneShows) {
    const Shared<PetData> pet = MakePet();
    PetData::Removed removed;
    pet->AddItem(PetManager::GetPetItemVO("PetItem_Bow"), removed);
    pet->xp = 250;
    PetData seen;
    seen.LoadRemoteSFSObject(pet->ToRemoteSFSObject());
    EXPECT_EQ(seen.name, "Waffle");
    EXPECT_EQ(PetManager::ExpToLevel(seen.xp), 3);
    EXPECT_TRUE(seen.HasItem(PetManager::GetPetItemVO("PetItem_Bow")));
}

TEST_F(PetDataTest, WhatOthersSendIsChecked) {
    const auto load = [](const char* p_id, const char* p_instanceId, const Table& p_data) {
        PetData pet;
        pet.LoadRemoteSFSObject({{"i", p_id}, {"ii", p_instanceId}, {"d", p_data}});
        return pet;
    };
    // An id that is not a pet, a malformed instance id or a value of the wrong type rejects the
    // whole record. Values of the right type that are out of range are replaced instead, as the
    // next record shows.
    EXPECT_THROW(load("Food_Cake", "7", {}), DataError);
    EXPECT_THROW(load("Pet_COMMON_ANIMAL", "../7", {}), DataError);
    EXPECT_THROW(load("Pet_COMMON_ANIMAL", "7", {{"e", "much"}}), DataError);
    const PetData pet = load("Pet_COMMON_ANIMAL", "7", {{"sk", 999}, {"e", -5.0}, {"n", "A name that is much too long"}, {"g", 1e9}});
    EXPECT_LT(pet.SkinIndex, static_cast<int>(pet.Pet->skin.size()));
    EXPECT_EQ(pet.xp, 0);
    EXPECT_EQ(pet.name, pet.Pet->displayName);
    EXPECT_EQ(pet.Energy, 0) << "not theirs to say";
}

TEST_F(PetDataTest, AMessageWithFewerFieldsChangesNothing) {
    PetActionDAO sent, received;
    sent.Set("ann", "7", PetActionDAO::DO_EXPRESSION, "8");
    received.Parse(sent.ToString());
    // The text holds the command, its value and the pet, but not the player name given to Set.
    EXPECT_EQ(received.ToString(), "doexpression|8|7");
    // Two fields are too few, so the whole message is ignored and even its command is not taken
    // over.
    received.Parse("doaction|5");
    EXPECT_EQ(received.ToString(), "doexpression|8|7");
}

TEST_F(PetDataTest, CountsDownForOneEggAtATime) {
    const auto makeEgg = [](const char* p_id) {
        const auto egg = std::make_shared<EggData>("Egg_Speckled", p_id, 0.f);
        egg->endTime = Clock::realTime() + 2.5f;
        return Shared<EggData>(egg);
    };
    std::string finished;
    PetManager::OnFinishIncubating = [&](const Shared<EggData>& p_egg) { finished += p_egg->player_egg_id; };
    PetManager::ProcessIncubation(makeEgg("1"));
    Frame::Run(1);
    // The second egg replaces the first, which was due after 2.5 seconds and is therefore never
    // reported. The second starts at second 1 and is due at 3.5. The extra frames at the end show
    // that it is reported only once.
    PetManager::ProcessIncubation(makeEgg("2"));
    Frame::Run(1);
    EXPECT_EQ(finished, "");
    for (int i = 0; i < 5; ++i) Frame::Run(1);
    EXPECT_EQ(finished, "2");
}

}  // namespace game::pet_data_test
