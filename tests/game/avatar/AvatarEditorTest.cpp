// What players do in the avatar editor, by touching what is on the screen.
#include <gmock/gmock.h>

#include "engine/object/Living.h"
#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/combat/WeaponVO.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "support/Fingers.h"

namespace game {

namespace {

class AvatarEditorTest : public testing::Test {
protected:
    AvatarEditorTest() {
        ItemManager::Initialise();
        Value::List owned;
        for (const Shared<ItemVO>& item : ItemManager::items.all())
            if (item->defaultInventoryAmount > 0) owned.push_back(Table{{"i", item->id}, {"a", 1}});
        PlayerInventory::instance().Load(owned);
        Open(false);
    }
    void Open(bool p_isAvatarAlreadyCreated) {
        if (editor) editor->Close(true);
        editor = AvatarCustomizationPanel::GeneratePanel();
        editor->SetLook(p_isAvatarAlreadyCreated);
        editor->Show(true);
        Frame::Run(0.02f);
    }
    AvatarCustomizationBasePanel& Area(AccessoriesType p_type) {
        for (auto& panel : Living(editor->panels))
            if (panel.type == p_type) return panel;
        throw std::runtime_error("there is no such area");
    }
    // Opens the list of a kind, as its tabs do.
    AvatarCustomizationInventoryPanel& List(AccessoriesType p_area, AccessoriesType p_type) {
        editor->_EventSelectCategory(p_area);
        AvatarCustomizationBasePanel& area = Area(p_area);
        area.categoryTabButtonUI->SelectTab(std::string(NameOf(p_type)), true);
        for (auto& list : Living(area.categoryPanels))
            if (list.type == p_type) return list;
        throw std::runtime_error("there is no such list");
    }
    void Choose(AccessoriesType p_area, const char* p_id) {
        const auto item = ItemManager::GetItem<AccessoriesVO>(p_id);
        for (auto& view : Living(List(p_area, item->accessoriesType).inventoryItemList))
            if (view.itemData == item) return view.OnUISelectThis();
        FAIL() << p_id << " is not offered";
    }
    std::vector<std::string> Worn() const {
        std::vector<std::string> ids;
        for (const auto& item : *editor->avatarData->items) ids.push_back(item->id);
        return ids;
    }
    void Wear(const char* p_id) { editor->SelectItem(ItemManager::GetItem<AccessoriesVO>(p_id)); }

    Ref<AvatarCustomizationPanel> editor;
};

using testing::ElementsAre;
using enum AccessoriesType;

TEST_F(AvatarEditorTest, NewAvatarsHaveHairAndAreKept) {
    EXPECT_EQ(editor->avatarData->character->id, "CharacterHuman");
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1"));
    EXPECT_TRUE(editor->isAvatarChanged);
    EXPECT_FALSE(editor->mainPanel->btnWeapon->isActive());
}

TEST_F(AvatarEditorTest, TouchingTheSameAgainTakesItOff) {
    Choose(TOP, "Top_Tshirt");
    Choose(TOP, "Top_Hoodie");
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1", "Top_Hoodie"));
    EXPECT_TRUE(editor->characterModel->modelRender.IsHasPart(ModelPartType::SHIRT));
    EXPECT_FALSE(List(TOP, TOP_TSHIRT).currentInventoryItem) << "it has gone under the hoodie";
    Choose(TOP, "Top_Hoodie");
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1"));
    EXPECT_FALSE(editor->characterModel->modelRender.IsHasPart(ModelPartType::SHIRT));
}

TEST_F(AvatarEditorTest, SomeThingsExcludeEachOther) {
    const struct {
        const char *first, *second;
        bool isFirstLeft;
    } CASES[] = {{"Bottom_Pants", "Bottom_Leggings", false},
                 {"Shin_Guards_0", "Boots_Hiking", false},
                 {"Boots_Hiking", "Shin_Guards_0", false},
                 {"Shoes_Canvas", "Shin_Guards_0", true},
                 {"Cap_Explorer", "Hair_Curls", false}};
    for (const auto& [first, second, isFirstLeft] : CASES) {
        Wear(first);
        Wear(second);
        EXPECT_EQ(editor->avatarData->HasItem(ItemManager::GetItem<AccessoriesVO>(first)), isFirstLeft) << first << " under " << second;
        EXPECT_TRUE(editor->avatarData->HasItem(ItemManager::GetItem<AccessoriesVO>(second)));
        for (const char* id : {first, second}) editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>(id));
    }
}

TEST_F(AvatarEditorTest, NobodyLosesHisHair) {
    Wear("Hair_Curls");
    Wear("Cap_Explorer");
    EXPECT_TRUE(editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Cap_Explorer")));
    EXPECT_THAT(Worn(), ElementsAre("Hair_Curls"));
    editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Hair_Curls"));
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1"));
}

TEST_F(AvatarEditorTest, ListsMarkWhatIsWorn) {
    const auto marked = [this](AccessoriesType p_area, AccessoriesType p_type) {
        const auto& view = List(p_area, p_type).currentInventoryItem;
        return view ? view->itemData->id : "";
    };
    const auto touchAgain = [this](AccessoriesType p_area, AccessoriesType p_type) {
        AvatarCustomizationInventoryPanel& list = List(p_area, p_type);
        list.currentInventoryItem->OnUISelectThis();
        return list.currentInventoryItem ? list.currentInventoryItem->itemData->id : "";
    };
    Choose(HEAD, "Hair_Curls");
    EXPECT_EQ(touchAgain(HEAD, HEAD_HAIRSTYLE), "Male_Hair_1");
    const std::string skin = marked(HEAD, HEAD_SKINTONE);
    EXPECT_EQ(touchAgain(HEAD, HEAD_SKINTONE), skin);
    const std::string weapon = marked(WEAPON, WEAPON_PRIMARY);
    EXPECT_EQ(touchAgain(WEAPON, WEAPON_PRIMARY), weapon);
    EXPECT_TRUE(editor->characterModel->modelRender.IsHasPart(ModelPartType::WEAPON));
}

TEST_F(AvatarEditorTest, HatsAndHoodsGiveWayOnlyForATime) {
    constexpr Color RED{1, 0, 0};
    Wear("Costume_Penguin");
    Wear("Cap_Explorer");
    editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Cap_Explorer"));
    EXPECT_TRUE(editor->characterModel->modelRender.IsHasPart(ModelPartType::HEAD_ACCESSORY));
    Wear("Cap_Explorer");
    editor->ChangeColor(ModelPartType::HEAD_ACCESSORY, RED);
    for (const char* next : {"", "Top_Hoodie"}) {
        Wear("Costume_Penguin");
        if (*next) Wear(next);
        else editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Costume_Penguin"));
        const auto hat = editor->characterModel->modelRender.GetPart(ModelPartType::HEAD_ACCESSORY);
        ASSERT_TRUE(hat) << next;
        EXPECT_EQ(hat->renderers[0]->GetInChildren<SurfaceRenderer>()->OwnMaterial().GetColor("_ColorR"), RED);
    }
}

TEST_F(AvatarEditorTest, HairAndClothesAreColoredOnlyWhileTheAvatarIsNew) {
    Choose(TOP, "Top_Tshirt");
    AvatarCustomizationInventoryPanel& list = List(TOP, TOP_TSHIRT);
    EXPECT_TRUE(list.colorPicker->isShowing());
    list.colorPicker->SetColor({1, 0, 0});
    EXPECT_EQ(editor->avatarData->customization.GetPartColor(ModelPartType::SHIRT)->colorR, (Color{1, 0, 0}));
    AvatarCustomizationInventoryPanel::isInitialCustomization = false;
    EXPECT_FALSE(List(TOP, TOP_TSHIRT).colorPicker->isShowing());
}

TEST_F(AvatarEditorTest, FacesAreMadePartByPart) {
    auto& face = static_cast<AvatarCustomizationFacePanel&>(List(HEAD, HEAD_FACE));
    const auto touch = [](const Ref<SceneObject>& p_row, std::size_t p_index) { p_row->children()[p_index]->Get<BaseButtonUI>()->OnUISelectThis(); };
    touch(face.noses, 2);
    touch(face.noses, 1);
    touch(face.jaws, 1);
    face.OnChangeChin(0.5f);
    std::vector<int> changed;
    for (const auto& [index, value] : editor->avatarData->customization.headBlendshape.blendshapes)
        if (value > 0) changed.push_back(index);
    EXPECT_THAT(changed, ElementsAre(0, 5, 21));
    Open(true);
}

TEST_F(AvatarEditorTest, NextLeadsThroughTheTabsAndBackToTheMenu) {
    editor->_EventSelectCategory(BOTTOM);
    AvatarCustomizationBasePanel& area = Area(BOTTOM);
    const std::size_t tabs = area.categoryTabButtonUI->buttons.size();
    for (std::size_t i = 1; i < tabs; ++i) {
        area.OnUIClickDone();
        EXPECT_EQ(area.categoryTabButtonUI->currentTab, area.categoryTabButtonUI->buttons[i]);
    }
    area.OnUIClickDone();
    EXPECT_FALSE(area.isShow());
    EXPECT_TRUE(editor->mainPanel->isShow());
    EXPECT_EQ(area.categoryTabButtonUI->currentTab, area.categoryTabButtonUI->buttons[0]);
}

TEST_F(AvatarEditorTest, WhoeverGoesBackHasChangedNothing) {
    PlayerManager::playerData()->SetAvatarData(editor->avatarData);
    Open(true);
    EXPECT_FALSE(editor->isAvatarChanged);
    Wear("Top_Hoodie");
    editor->ChangeBodyType(BodyType::FEMALE);
    editor->OnUIClickClose();
    EXPECT_EQ(PlayerManager::playerData()->avatarData->customization.bodyType, BodyType::MALE);
    EXPECT_EQ(PlayerManager::playerData()->avatarData->items->size(), 1u);
}

TEST_F(AvatarEditorTest, OneWeaponOfEachKindIsAtHand) {
    PlayerManager::playerData()->SetAvatarData(editor->avatarData);
    Open(true);
    editor->_EventSelectCategory(WEAPON);
    AvatarCustomizationWeaponPanel& weapons = *editor->GetWeaponPanel();
    ASSERT_TRUE(weapons.primaryWeaponVO);
    EXPECT_TRUE(editor->avatarData->HasItem(weapons.primaryWeaponVO.As<AccessoriesVO>()));
    weapons.OnUIClickDone();
    EXPECT_TRUE(weapons.secondaryWeaponVO);
    weapons.OnUIClickClose();
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1")) << "they are taken out when they are needed";
}

}  // namespace

}  // namespace game
