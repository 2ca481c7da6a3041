// Everything wearable in the catalogue fits the body.
#include <gtest/gtest.h>

#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"

namespace game::wardrobe_test {

// Describes what is wrong with a part after it has been put on; empty when it is right.
std::string FaultOf(const Shared<AccessoriesVO>& p_item, const Ref<ModelBaseController>& p_model) {
    // Needs at least one part type, as at throws on an empty list; the caller skips such items.
    const auto part = p_model->modelRender.GetPart(p_item->partTypes.at(0));
    if (!part) return Text("takes another place than ", NameOf(p_item->partTypes[0]));
    if (part->renderers.empty()) return "cannot be seen";
    // A skinned surface keeps an empty entry where the model has no bone of that name, so one
    // empty reference anywhere reveals a misfit.
    for (const Ref<SceneObject>& object : part->renderers)
        for (const Ref<SkinnedRenderer>& renderer : object->GetAllInChildren<SkinnedRenderer>())
            for (const Ref<SceneObject>& bone : renderer->bones)
                if (!bone) return "hangs on a bone that the body does not have";
    return "";
}

TEST(WardrobeTest, FitsEveryBody) {
    ItemManager::Initialise();
    // Guards against a test that passes because it tried nothing. Items count once per body, so
    // three that fit all four bodies already give 12.
    int count = 0;
    for (const char* id : {"CharacterHuman", "CharacterAlien", "CharacterCyborg", "CharacterHybrid"}) {
        const auto character = ItemManager::GetItem<CharacterVO>(id);
        const auto model = ModelBaseController::LoadCharacter(character);
        // Has to be an ASSERT, since the lines below dereference the model.
        ASSERT_TRUE(model && model->isModelLoaded) << id;
        for (const ModelPartType own : {ModelPartType::BONE, ModelPartType::HEAD, ModelPartType::EYES, ModelPartType::BODY, ModelPartType::HANDS})
            EXPECT_TRUE(model->modelRender.IsHasDefaultPart(own)) << id << " has no " << NameOf(own);
        for (const auto& item : ItemManager::GetItems<AccessoriesVO>()) {
            // Relies on the order of the enum: types before TANK are taken as wearable by people.
            // The check for an empty list must come first, as it protects the index.
            const bool isForPeople = !item->partTypes.empty() && item->partTypes[0] < ModelPartType::TANK;
            if (!isForPeople || !item->modelTemplate()) continue;
            EXPECT_TRUE(model->AddPart(item)) << item->id;
            EXPECT_EQ(FaultOf(item, model), "") << item->id;
            // Taken off before the next item, so that each is tried alone and anything left at the
            // end is a fault in removal.
            model->RemovePart(item);
            ++count;
        }
        EXPECT_TRUE(model->modelRender.parts.empty()) << "something stays on the " << id;
    }
    EXPECT_GT(count, 10);
}

// Returns the weight of a blend shape on the first visible surface of a part, or -1 if that has no such shape.
float StrengthOf(const ModelBaseController& p_model, ModelPartType p_place, std::string_view p_shape) {
    // Falls back to the body's own part when the slot is empty. One of the two must exist and have
    // a skinned surface, as neither is checked.
    const Shared<ModelPart> worn = p_model.modelRender.GetPart(p_place), part = worn ? worn : p_model.modelRender.GetDefaultPart(p_place);
    const SkinnedRenderer& renderer = *part->renderers[0]->GetInChildren<SkinnedRenderer>();
    for (std::size_t i = 0; i < renderer.mesh->blendShapes.size(); ++i)
        if (renderer.mesh->blendShapes[i].name == p_shape) return renderer.GetBlendShape(i);
    return -1;
}

TEST(WardrobeTest, TrousersGoIntoBootsInAnyOrder) {
    ItemManager::Initialise();
    const auto model = ModelBaseController::LoadCharacter(ItemManager::GetItem<CharacterVO>("CharacterHuman"));
    // The steps build on each other on one model. Trousers alone give 0, boots give 100, other
    // boots keep it, trousers put on after the boots get 100 at once, and sandals bring it back to
    // 0. The strength is read from PANTS even where the step changed the shoes.
    const std::pair<const char*, float> steps[]{
        {"Bottom_Pants_Flares", 0}, {"Boots_Rubber", 100}, {"Boots_Frog", 100}, {"Bottom_Pants_Flares", 100}, {"Shoes_Sandals", 0}};
    for (const auto& [id, strength] : steps) {
        ASSERT_TRUE(model->AddPart(ItemManager::GetItem<AccessoriesVO>(id))) << id;
        EXPECT_EQ(StrengthOf(*model, ModelPartType::PANTS, "InBoots"), strength) << id;
    }
}

TEST(WardrobeTest, NoFaceGrowsBeyondItsForms) {
    ItemManager::Initialise();
    const auto model = ModelBaseController::LoadCharacter(ItemManager::GetItem<CharacterVO>("CharacterHuman"));
    // The huge weight has to stop at 100. The pairs starting with -1 and two billion name no
    // existing shape, and the call has to get past them without touching memory outside the list.
    model->UpdatePartBlendshapes(ModelPartType::HEAD, {"", {{1, 1e9f}, {-1, 50}, {2'000'000'000, 50}}});
    EXPECT_EQ(StrengthOf(*model, ModelPartType::HEAD, "NoseLong"), 100);
}

}  // namespace game::wardrobe_test
