// Whatever the catalogue has to wear fits the body.
#include <gtest/gtest.h>

#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"

namespace game {

namespace {

// What is wrong with a part that has been put on.
std::string FaultOf(const Shared<AccessoriesVO>& p_item, const Ref<ModelBaseController>& p_model) {
    const auto part = p_model->modelRender.GetPart(p_item->partTypes.at(0));
    if (!part) return Text("takes another place than ", NameOf(p_item->partTypes[0]));
    if (part->renderers.empty()) return "cannot be seen";
    for (const Ref<SceneObject>& object : part->renderers)
        for (const Ref<SkinnedRenderer>& renderer : object->GetAllInChildren<SkinnedRenderer>())
            for (const Ref<SceneObject>& bone : renderer->bones)
                if (!bone) return "hangs on a bone that the body does not have";
    return "";
}

TEST(WardrobeTest, FitsEveryBody) {
    ItemManager::Initialise();
    int count = 0;
    for (const char* id : {"CharacterHuman", "CharacterAlien", "CharacterCyborg", "CharacterHybrid"}) {
        const auto character = ItemManager::GetItem<CharacterVO>(id);
        const auto model = ModelBaseController::LoadCharacter(character);
        ASSERT_TRUE(model && model->isModelLoaded) << id;
        for (const ModelPartType own : {ModelPartType::BONE, ModelPartType::HEAD, ModelPartType::EYES, ModelPartType::BODY, ModelPartType::HANDS})
            EXPECT_TRUE(model->modelRender.IsHasDefaultPart(own)) << id << " has no " << NameOf(own);
        for (const auto& item : ItemManager::GetItems<AccessoriesVO>()) {
            const bool isForPeople = !item->partTypes.empty() && item->partTypes[0] < ModelPartType::TANK;
            if (!isForPeople || !item->modelTemplate()) continue;
            EXPECT_TRUE(model->AddPart(item)) << item->id;
            EXPECT_EQ(FaultOf(item, model), "") << item->id;
            model->RemovePart(item);
            ++count;
        }
        EXPECT_TRUE(model->modelRender.parts.empty()) << "something stays on the " << id;
    }
    EXPECT_GT(count, 10);
}

}  // namespace

}  // namespace game
