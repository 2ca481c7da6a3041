/*
 * Tests what a pet looks like: the items on its model, its skin, the parts that depend on its
 * level and the state of its animator. Load builds a record by hand and gives it to
 * ModelPetController, and the tests then change the model directly and inspect its parts,
 * materials and animator. Neither PetManager nor a server takes part, so the rules checked here
 * are those of the model alone.
 */
#include <gmock/gmock.h>

#include "game/data/ItemManager.h"
#include "game/pets/PetData.h"
#include "game/pets/actor/ModelSlottedPet.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "support/Make.h"

namespace game::pet_model_test {

using Names = std::vector<std::string>;

class PetModelTest : public testing::Test {
protected:
    PetModelTest() { ItemManager::Initialise(); }

    static Ref<ModelSlottedPet> Load(const std::string& p_pet, const Names& p_items = {}, int p_skin = 0) {
        const auto record = std::make_shared<PetData>();
        record->id = p_pet;
        record->Pet = ItemManager::GetItem(p_pet).As<PetVO>();
        record->SkinIndex = p_skin;
        // Items go straight into the record without AddItem, so nothing is displaced here. Clothes
        // that exclude each other would only meet when the model is loaded.
        for (const std::string& item : p_items) record->items.push_back(Item(item).As<PetItemVO>());
        return ModelPetController::LoadPet(Shared<PetData>(record)).As<ModelSlottedPet>();
    }
    static Shared<AccessoriesVO> Item(const std::string& p_id) { return ItemManager::GetItem(p_id).As<AccessoriesVO>(); }
    static Color RedOf(const ModelPetController& p_model, ModelPartType p_part) {
        // Reads only the first renderer of the default part, and at() throws if there is none.
        return ModelRender::GetRenderers(*p_model.modelRender.GetDefaultPart(p_part)).at(0)->OwnMaterial().GetColor("_ColorR");
    }
};

TEST_F(PetModelTest, WhatIsPutOnPushesOffWhatIsInItsWay) {
    struct Case {
        const char* pet;
        Names worn;
        const char* next;
        Names pushedOff;
    };
    const std::string animal = "Pet_COMMON_ANIMAL", drone = "Pet_COMMON_DRONE";
    // The rules depend on the direction: vents push off a cannon, but a cannon leaves vents in
    // place. They also depend on the item and not just on its kind, as the booster gives way to
    // the cannon and the hover does not. Removed items are expected in the order in which they
    // were worn, and an item put on twice must not push off itself.
    for (const Case& test : std::vector<Case>{
             {animal.c_str(), {"PetItem_Scarf", "PetItem_Crown"}, "PetItem_Jumper", {"PetItem_Scarf", "PetItem_Crown"}},
             {animal.c_str(), {"PetItem_Jumper"}, "PetItem_Bow", {"PetItem_Jumper"}},
             {animal.c_str(), {"PetItem_Scarf"}, "PetItem_Bow", {}},
             {animal.c_str(), {"PetItem_Scarf"}, "PetItem_Scarf", {}},
             {drone.c_str(), {"Drone_Motion_Booster"}, "Drone_Cannon", {"Drone_Motion_Booster"}},
             {drone.c_str(), {"Drone_Motion_Hover"}, "Drone_Cannon", {}},
             {drone.c_str(), {"Drone_Cannon"}, "Drone_Vents", {"Drone_Cannon"}},
             {drone.c_str(), {"Drone_Vents"}, "Drone_Cannon", {}},
             {drone.c_str(), {"Drone_Antenna", "Drone_Bumper"}, "Drone_BubbleGun", {"Drone_Antenna"}},
         }) {
        const Ref<ModelSlottedPet> model = Load(test.pet, test.worn);
        // Worn items must fit together from the start, or the list would mix conflicts from
        // loading with those caused by the next item.
        ASSERT_TRUE(model->toBeRemovedParts.empty()) << test.next;
        EXPECT_TRUE(model->AddPart(Item(test.next))) << test.next;
        Names removed;
        for (const auto& item : model->toBeRemovedParts) removed.push_back(item->id);
        EXPECT_EQ(removed, test.pushedOff) << test.next;
        EXPECT_TRUE(model->IsAlreadySelected(*Item(test.next)));
        // Being listed is not enough, the part must be gone from the model too. This looks at the
        // first part type, so the new item must not fill that same part.
        for (const std::string& item : test.pushedOff) EXPECT_FALSE(model->modelRender.IsHasPart(Item(item)->partTypes[0])) << item;
        ClearScene();
    }
}

TEST_F(PetModelTest, WheelsChangeTheAnimatorOfADrone) {
    const Ref<ModelSlottedPet> drone = Load("Pet_COMMON_DRONE", {"Drone_Motion_Wheels"});
    EXPECT_EQ(drone->animator->animator->controller->get()->id, "DroneOnWheels");
    // Taking the wheels off must bring back the usual controller, or the drone would keep moving
    // as if it had them.
    drone->RemovePart(Item("Drone_Motion_Wheels"));
    EXPECT_EQ(drone->animator->animator->controller->get()->id, "Drone");
}

TEST_F(PetModelTest, SkinsAndLevelsShow) {
    const Ref<ModelSlottedPet> moss = Load("Pet_COMMON_ANIMAL", {}, 0), ember = Load("Pet_COMMON_ANIMAL", {}, 1);
    EXPECT_NE(RedOf(*moss, ModelPartType::PET_BODY), RedOf(*ember, ModelPartType::PET_BODY));

    const auto skin = std::make_shared<PetSkinVO>();
    // With both red and green marked as changed, red must stay as it was, although a new colour is
    // given for it.
    skin->colors = {.isChangeRed = true, .isChangeGreen = true, .colorR = {1, 0, 1}, .colorG = {0, 1, 1}};
    const Color red = RedOf(*moss, ModelPartType::PET_BODY);
    moss->UpdateSkin(Shared<PetSkinVO>(skin));
    EXPECT_EQ(RedOf(*moss, ModelPartType::PET_BODY), red) << "red is only changed alone";

    const Ref<SceneObject> shell = moss->object().FindBelow("Shell");
    // The shell belongs to level 1 only. The last entry goes from 7 back to 1, so the shell must
    // be able to return.
    for (const auto& [level, isHatchling] : {std::pair{1, true}, {2, false}, {7, false}, {1, true}}) {
        moss->ToggleModelPartsBasedOnLevel(level);
        EXPECT_EQ(shell->isActiveSelf(), isHatchling) << level;
        moss->AddPart(Item("PetItem_PartyHat"));
        EXPECT_FALSE(shell->isActiveSelf()) << "the hat takes its place";
        // Taking the hat off restores what the level asks for. At level 2 the shell must therefore
        // stay hidden, and not reappear just because its place is free.
        moss->RemovePart(Item("PetItem_PartyHat"));
        EXPECT_EQ(shell->isActiveSelf(), isHatchling) << level;
    }
}

TEST_F(PetModelTest, ALoopingActionEndsWithTheNextOne) {
    const Ref<PetAnimatorController> animator = Load("Pet_COMMON_ANIMAL")->animator;
    const Shared<PetActionVO> sleep = ItemManager::GetPetAction("PetActionSleep"), guard = ItemManager::GetPetAction("PetActionGuard");
    animator->Command(sleep);
    // Repeating the command must not switch the sleep off again.
    animator->Command(sleep);
    EXPECT_TRUE(animator->animator->GetBool("isSleeping"));
    animator->Command(guard);
    EXPECT_FALSE(animator->animator->GetBool("isSleeping"));
    // Guarding is no loop, so cancelling leaves it running. It ends within the 6 seconds of frames
    // that follow.
    animator->CancelLoopCommand();
    EXPECT_EQ(animator->CurrentAction, guard) << "it ends by itself";
    RunFrames(120, 0.05f);
    EXPECT_FALSE(animator->CurrentAction);
}

}  // namespace game::pet_model_test
