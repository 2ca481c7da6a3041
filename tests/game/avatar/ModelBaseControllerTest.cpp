// Characters are built from their records, and dressed according to their avatar data.
#include "game/avatar/ModelBaseController.h"

#include <gmock/gmock.h>

#include "game/avatar/ModelCharacterController.h"
#include "support/Make.h"
#include "support/OwnAssets.h"

namespace game::model_base_controller_test {

using enum ModelPartType;

// Writes small templates of its own, so that the tests know each part and renderer of a model. One
// avatar record is shared by a test's helpers: a test changes it and then calls Load to see what a
// new model makes of it.
class ModelBaseControllerTest : public OwnAssets {
protected:
    ModelBaseControllerTest() {
        // The part list ties part types to the names of the objects above. HEAD alone includes the
        // skin, which the test of the looks depends on.
        Files::Write("assets/Templates/Items/Person.json", R"({
            "/JointHips": {}, "/Head": { "MeshRenderer": {} }, "/LeftEye": { "MeshRenderer": {} }, "/RightEye": { "MeshRenderer": {} }, "/Mouth": { "MeshRenderer": {} },
            "ModelInfo": { "initPosition": [0, 0.5, 0], "modelSize": [1, 2, 1], "parts": [
                { "type": "BONE", "renderers": ["JointHips"] }, { "type": "HEAD", "renderers": ["Head"], "isIncludeSkin": true },
                { "type": "EYE_LEFT", "renderers": ["LeftEye"] }, { "type": "EYE_RIGHT", "renderers": ["RightEye"] }, { "type": "MOUTH", "renderers": ["Mouth"] },
            ] },
        })");
        avatar->character = std::make_shared<CharacterVO>();
        avatar->character->id = "Person";
        avatar->character->modelController = "ModelCharacterController";
        // Comes after the id, because the template written above is named after it.
        avatar->character->Init();
        // Gives the avatar an empty item list, which the tests may then assign to.
        avatar->items.emplace();
    }

    // Items are given to the avatar directly and are not registered anywhere. The type parameter
    // lets a test make hair, which has an alternative template.
    template <class T = AccessoriesVO> static Shared<T> Item(const std::string& p_id, ModelPartType p_part) {
        const Shared<T> item = std::make_shared<T>();
        item->id = p_id;
        item->partTypes = {p_part};
        item->modelTemplatePath = MakeTemplate(p_id, p_part);
        return item;
    }
    // The object in the template has the same name as the file, so the name of a renderer tells
    // which template it came from. The returned path is relative to the template folder and has no
    // ending.
    static std::string MakeTemplate(const std::string& p_name, ModelPartType p_part) {
        Files::Write(Text("assets/Templates/Items/", p_name, ".json"),
                     Text(R"({ "/)", p_name, R"(": { "MeshRenderer": {} }, "ModelPartInfo": { "part": { "type": ")", NameOf(p_part), R"(" } } })"));
        return "Items/" + p_name;
    }
    // Builds a new model on each call, from the avatar as it is at that moment.
    Ref<ModelBaseController> Load() { return ModelBaseController::LoadAvatar<ModelBaseController>(avatar); }
    // Gives an empty text for a part that is not there, so several parts can be joined into one
    // comparison.
    static std::string Worn(const ModelBaseController& p_model, ModelPartType p_part) {
        const auto part = p_model.modelRender.GetPart(p_part);
        return part ? part->renderers[0]->name : "";
    }
    // Reads whichever color property is named, and the red channel if none is. The part must exist
    // and have a renderer.
    static Color Red(const Shared<ModelPart>& p_part, const char* p_name = "_ColorR") {
        return p_part->renderers[0]->Get<SurfaceRenderer>()->OwnMaterial().GetColor(p_name);
    }

    const Shared<AvatarData> avatar = std::make_shared<AvatarData>();
};

TEST_F(ModelBaseControllerTest, AFailedLoadLeavesNothingBehind) {
    const auto loadWith = [&](const std::string& p_controller) {
        avatar->character->modelController = p_controller;
        return Load();
    };
    // These names do not lead to a usable controller for a model, so no reference comes back.
    for (const char* controller : {"", "Nobody", "Animator", "AvatarFigure"}) EXPECT_FALSE(loadWith(controller)) << controller;
    // The record still has the last of those names, so the character alone cannot be loaded
    // either.
    EXPECT_FALSE(ModelBaseController::LoadCharacter(avatar->character));
    EXPECT_FALSE(ModelBaseController::LoadAvatar<ModelBaseController>(std::make_shared<AvatarData>()));
    // Whatever was created before a load failed must be gone again.
    EXPECT_TRUE(SceneObject::Scene().children().empty());
    // With the right name the same record loads, so the failures came from the controller's name.
    EXPECT_TRUE(loadWith("ModelCharacterController").As<ModelCharacterController>());
    EXPECT_EQ(SceneObject::Scene().children().size(), 1u);
}

TEST_F(ModelBaseControllerTest, ReportsWhenItIsLoaded) {
    SceneObject& root = SceneObject::Make("Player");
    root.layer = 9;
    std::vector<std::string> told;
    const auto load = [&](const char* p_word) {
        return ModelBaseController::LoadAvatar<ModelBaseController>(root, avatar, [&told, p_word] { told.push_back(p_word); });
    };
    const auto model = load("first");
    // Set after the first load, so it is heard only from the second one, where it comes before the
    // callback of that load.
    model->EventModelInit = [&] { told.push_back("stands"); };
    EXPECT_TRUE(model->isModelLoaded && model->isShowing());
    EXPECT_EQ(model->modelHolder->localPosition(), (Vector3{0, 0.5f, 0}));
    // The parts take over the layer of the object they are built under.
    EXPECT_EQ(model->modelHolder->Find("Head")->layer, 9);
    model->ClearModel();
    EXPECT_FALSE(model->isModelLoaded || model->isAssetLoaded || model->isShowing());
    // Loading on the same root uses the controller that is already there instead of adding
    // another.
    EXPECT_EQ(load("second"), model);
    EXPECT_THAT(told, testing::ElementsAre("first", "stands", "second"));
    // Destroyed objects leave the scene with the next frame. After it, just the new model may be
    // left under the root.
    Frame::Run(0);
    EXPECT_EQ(root.children().size(), 1u);
    model->CallDestroy();
    Frame::Run(0);
    // The root has gone too, not merely the model below it.
    EXPECT_TRUE(SceneObject::Scene().children().empty());
}

TEST_F(ModelBaseControllerTest, ItemsComeWithTheirPartsAsTheBodyWearsThem) {
    const auto suit = Item("Suit", SHIRT), cuffs = Item("Cuffs", GLOVES), missing = Item("Missing", SHOES);
    // A template that does not exist must neither stop the load nor keep the other items off.
    missing->modelTemplatePath = "Items/Nowhere";
    suit->componentParts = {cuffs};
    // The suit has a variant for women only, and it replaces the suit's own template.
    suit->bodyData.variantItems = {{BodyType::FEMALE, Templates::Find(MakeTemplate("Dress", SHIRT)), ""}};
    *avatar->items = {missing, suit};
    avatar->customization.bodyType = BodyType::MALE;
    const auto man = Load();
    // Without a variant for his body the man gets neither the suit nor the cuffs that come with
    // it.
    EXPECT_EQ(Worn(*man, SHIRT) + Worn(*man, GLOVES) + Worn(*man, SHOES), "");
    avatar->customization.bodyType = BodyType::FEMALE;
    const auto woman = Load();
    EXPECT_EQ(Worn(*woman, SHIRT) + Worn(*woman, GLOVES), "DressCuffs");
    // The list names the suit but not the cuffs, so they have to go along with it.
    woman->RemoveParts(*avatar->items);
    EXPECT_TRUE(woman->modelRender.parts.empty());
}

TEST_F(ModelBaseControllerTest, OnlyOwnClothesHaveTheChosenColors) {
    const auto shirt = Item("Shirt", SHIRT), jersey = Item("Jersey", SHIRT);
    *avatar->items = {shirt};
    avatar->customization.SetPartColor(SHIRT, {1, 0, 0});
    const auto model = Load();
    const Color own = Red(model->modelRender.GetPart(SHIRT));
    // The jersey is put on the model without being in the avatar's items. It uses the same part as
    // the shirt, yet the color chosen for the shirt must not pass to it.
    model->AddPart(jersey);
    EXPECT_NE(Red(model->modelRender.GetPart(SHIRT)), own);
    model->AddPart(shirt);
    EXPECT_EQ(Red(model->modelRender.GetPart(SHIRT)), own);
}

TEST_F(ModelBaseControllerTest, HairGivesWayToHeadgearThatAsksForIt) {
    const auto hair = Item<HairVO>("Hair", HAIR);
    hair->alternativeTemplate = Templates::Find(MakeTemplate("FlatHair", HAIR));
    const auto hat = Item("Hat", HEAD_ACCESSORY);
    // Both conditions are needed for the flat hair: the item must be headgear and must ask for it.
    // A cap that does not ask leaves the hair alone, and so does a headset that does.
    const struct {
        AccessoriesType type;
        bool asks;
        const char* expected;
    } cases[] = {{AccessoriesType::HEADGEAR_HELMET, true, "FlatHair"},
                 {AccessoriesType::HEADGEAR_CAP, true, "FlatHair"},
                 {AccessoriesType::HEADGEAR_CAP, false, "Hair"},
                 {AccessoriesType::HEAD_HEADSET, true, "Hair"}};
    *avatar->items = {hair, hat};
    avatar->customization.hairColor = {0, 1, 0};
    for (const auto& [type, asks, expected] : cases) {
        hat->accessoriesType = type;
        hat->isUseTargetPartAlt = asks;
        const auto model = Load();
        EXPECT_EQ(Worn(*model, HAIR), expected);
        // The hair color has to be applied to either form, not just to the hair's own template.
        EXPECT_EQ(Red(model->modelRender.GetPart(HAIR)), avatar->customization.hairColor);
    }
}

TEST_F(ModelBaseControllerTest, ShowsHowAnAvatarLooks) {
    // Marks red and blue as channels to change, so the green channel is left to other settings,
    // such as the color of the eyes or the paint.
    const auto skin = [](const Color& p_red, const Color& p_blue) {
        const Shared<AvatarSkinVO> made = std::make_shared<AvatarSkinVO>();
        made->colors.isChangeRed = made->colors.isChangeBlue = true;
        made->colors.colorR = p_red;
        made->colors.colorB = p_blue;
        return made;
    };
    AvatarCustomData& look = avatar->customization;
    look.skin = skin({1, 0, 0}, {0, 0, 1});
    look.eyesColor = {0, 1, 1};
    look.lipColor = {0.5f, 0, 0};
    look.facePaintColor.SetGreenColor({1, 1, 0});
    const auto model = Load();
    const ModelRender& render = model->modelRender;
    EXPECT_EQ(Red(render.GetDefaultPart(HEAD)), (Color{1, 0, 0}));
    EXPECT_EQ(Red(render.GetDefaultPart(HEAD), "_ColorB"), (Color{0, 0, 1}));
    // Eyes are colored through the green channel and lips through the blue one, so neither uses
    // the red that carries the skin.
    EXPECT_EQ(Red(render.GetDefaultPart(EYE_LEFT), "_ColorG"), look.eyesColor);
    EXPECT_EQ(Red(render.GetDefaultPart(EYE_RIGHT), "_ColorG"), look.eyesColor);
    EXPECT_EQ(Red(render.GetDefaultPart(MOUTH), "_ColorB"), look.lipColor);
    EXPECT_EQ(Red(render.GetDefaultPart(HEAD), "_DecalG"), Color()) << "without a paint its color does not count";

    model->UpdateSkin(skin({0, 0, 0}, {0, 0, 0}));
    // The model works on the avatar's own customization, not on a copy, so a change on the model
    // is stored with the avatar.
    EXPECT_EQ(look.skin, model->avatarCustomData->skin) << "the avatar changes along";
    model->UpdateFacePaint(skin({0.5f, 0, 0}, {0, 0, 0.5f}));
    // The green was chosen before there was a paint. It shows as soon as one is put on, beside the
    // red that the paint brings itself.
    EXPECT_EQ(Red(render.GetDefaultPart(HEAD), "_DecalG"), (Color{1, 1, 0}));
    EXPECT_EQ(Red(render.GetDefaultPart(HEAD), "_DecalR"), (Color{0.5f, 0, 0}));
    EXPECT_EQ(Red(Load()->modelRender.GetDefaultPart(HEAD), "_DecalR"), (Color{0.5f, 0, 0})) << "it comes back as it was left";
}

}  // namespace game::model_base_controller_test
