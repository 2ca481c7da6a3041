// The avatar editor, used by touch.
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "engine/audio/Audio.h"
#include "engine/camera/CameraBrain.h"
#include "engine/object/LiveList.h"
#include "engine/render/Camera.h"
#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/world/realm/WorldController.h"
#include "game/world/shooter/WorldShooterController.h"
#include "support/Errors.h"
#include "support/Fingers.h"

namespace game::avatar_editor_test {

// Opens the editor on the loaded item catalogue, with an inventory of the items that have a
// default amount. Each test therefore begins with a new avatar in an open editor. Tests either go
// through the panels with List and Choose, or straight to the editor with Wear.
class AvatarEditorTest : public testing::Test {
protected:
    AvatarEditorTest() {
        // The catalogue has to be loaded before the loop below reads it.
        ItemManager::Initialise();
        Value::List owned;
        for (const Shared<ItemVO>& item : ItemManager::items.all())
            if (item->defaultInventoryAmount > 0) owned.push_back(Table{{"i", item->id}, {"a", 1}});
        PlayerInventory::instance().Load(owned);
        Open(false);
    }
    // Opens the editor. A new avatar starts without clothes here, unless it gets the starter clothes.
    void Open(bool p_isAvatarAlreadyCreated, bool p_hasStarterClothes = false) {
        // A test may call this again to start over, so the editor from before is closed first.
        if (editor) editor->Close(true);
        editor = AvatarCustomizationPanel::GeneratePanel();
        // Must happen before SetLook and Show, so that neither finds clothes to put on.
        if (!p_hasStarterClothes) editor->starterClothes.clear();
        editor->SetLook(p_isAvatarAlreadyCreated);
        editor->Show(true);
        Frame::Run(0.02f);
    }
    // Throws when nothing matches, so that a wrong type ends the test with a message instead of
    // handing on an invalid reference.
    AvatarCustomizationBasePanel& Area(AccessoriesType p_type) {
        for (auto& panel : LiveList(editor->panels))
            if (panel.type == p_type) return panel;
        throw std::runtime_error("there is no such area");
    }
    SceneObject& MenuButton(AccessoriesType p_type) {
        for (auto& button : LiveList(editor->mainPanel->buttonList))
            if (button.type == p_type) return button.object();
        throw std::runtime_error("there is no such button");
    }
    // Joins the names of the active children without a separator. Comparing with a single name
    // thus also proves that no second one is active, and an empty result means that none is.
    std::string ActiveOf(const char* p_onStage) const {
        std::string names;
        for (const auto& child : editor->stage->Find(p_onStage)->children())
            if (child->isActive()) names += child->name;
        return names;
    }
    // Opens the list of an accessory type, as the tabs do.
    AvatarCustomizationInventoryPanel& List(AccessoriesType p_area, AccessoriesType p_type) {
        // The area is selected first, because the tabs and lists searched below belong to it. This
        // also means that asking for a list moves the editor there.
        editor->_EventSelectCategory(p_area);
        AvatarCustomizationBasePanel& area = Area(p_area);
        // Tabs are found by the name of their accessory type.
        area.categoryTabButtonUI->SelectTab(std::string(NameOf(p_type)), true);
        for (auto& list : LiveList(area.categoryPanels))
            if (list.type == p_type) return list;
        throw std::runtime_error("there is no such list");
    }
    // Acts like a touch on the item in its list, so choosing what is already worn takes it off.
    // FAIL leaves this helper but not the test that called it.
    void Choose(AccessoriesType p_area, const char* p_id) {
        const auto item = ItemManager::GetItem<AccessoriesVO>(p_id);
        for (auto& view : LiveList(List(p_area, item->accessoriesType).inventoryItemList))
            if (view.itemData == item) return view.OnUISelectThis();
        FAIL() << p_id << " is not offered";
    }
    // Ids in the order in which the avatar holds its items, which the tests compare too. The
    // avatar must have an item list.
    std::vector<std::string> Worn() const {
        std::vector<std::string> ids;
        for (const auto& item : *editor->avatarData->items) ids.push_back(item->id);
        return ids;
    }
    // Goes past the lists: no area is opened, and the item need not be offered anywhere.
    void Wear(const char* p_id) { editor->SelectItem(ItemManager::GetItem<AccessoriesVO>(p_id)); }

    Ref<AvatarCustomizationPanel> editor;
};

using testing::ElementsAre;
using enum AccessoriesType;

TEST_F(AvatarEditorTest, NewAvatarsHaveHairAndAreKept) {
    EXPECT_EQ(editor->avatarData->character->id, "CharacterHuman");
    // The hair is there although Open has cleared the starter clothes, so it does not come from
    // them.
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1"));
    // Nothing has been touched yet, but a new avatar counts as changed. Otherwise Play would have
    // no reason to store it.
    EXPECT_TRUE(editor->isAvatarChanged);
    EXPECT_FALSE(Touch(MenuButton(WEAPON)));
}

TEST_F(AvatarEditorTest, NewcomersStartDressedInWhatTheyOwn) {
    Open(false, true);
    // Checks parts instead of ids, so the starter clothes may be exchanged for others as long as
    // these four parts are covered and the player owns what is worn.
    for (const ModelPartType part : {ModelPartType::HAIR, ModelPartType::SHIRT, ModelPartType::PANTS, ModelPartType::SHOES})
        EXPECT_TRUE(editor->avatarData->GetAddedPart(part)) << NameOf(part);
    for (const std::string& id : Worn()) EXPECT_TRUE(PlayerInventory::instance().HasItem(id, 1)) << id;
}

TEST_F(AvatarEditorTest, EarsAreOfferedOnceWhetherOwnedOrNot) {
    // A multiset keeps duplicates, so an item listed twice would be counted as 2, which a plain
    // set would hide.
    std::multiset<std::string> offered;
    for (auto& view : LiveList(List(HEAD, HEAD_HEADSET).inventoryItemList)) offered.insert(view.itemData->id);
    // The test proves something about items that are not owned just as long as this holds, hence
    // ASSERT.
    ASSERT_FALSE(PlayerInventory::instance().HasItem("Ears_Rabbit", 1));
    EXPECT_EQ(offered.count("Ears_Rabbit"), 1u);
    EXPECT_EQ(offered.count("Ears_Cat"), 1u);
    EXPECT_EQ(offered.count("Ears_Halo"), 0u);
    Choose(HEAD, "Ears_Rabbit");
    EXPECT_THAT(Worn(), testing::Contains("Ears_Rabbit"));
}

TEST_F(AvatarEditorTest, AGiftThatArrivesMeanwhileIsOffered) {
    // Opens the cap list before the gift arrives. The second Choose then finds the new cap only if
    // the list is brought up to date.
    Choose(HEADGEAR, "Cap_Cook");
    PlayerInventory::instance().AddItem("Cap_Party", 1, true);
    Choose(HEADGEAR, "Cap_Party");
    EXPECT_THAT(Worn(), testing::Contains("Cap_Party"));
}

TEST_F(AvatarEditorTest, TheLipstickIsKeptWithTheAvatar) {
    // Calls the picker's event directly with a color, as a drag on the strip would end up doing.
    // The comparison by rgb checks that the value comes through whole.
    List(HEAD, HEAD_MAKEUP).colorPicker->EventOnChangeColor(Color::FromRGB(0xA01F38));
    EXPECT_EQ(editor->avatarData->customization.lipColor.rgb(), 0xA01F38);
}

TEST_F(AvatarEditorTest, WithoutACharacterThereIsNothingToKeep) {
    // Empties the catalogue and keeps its former content, which is then put back without the one
    // character that new avatars are made of.
    const auto all = std::exchange(ItemManager::items, {}).all();
    for (const auto& item : all)
        if (item->id != "CharacterHuman") ItemManager::items.Add(item);
    Errors errors;
    Open(false);
    Touch(MenuButton(HEAD));
    // The main panel still showing means that the touch on HEAD opened no area.
    EXPECT_TRUE(editor->mainPanel->isShow());
    editor->OnUIClickPlay();
    // Play without a character must not store a record, as nobody could load a model from it.
    EXPECT_FALSE(PlayerManager::playerData()->avatarData);
    // Holds for each collected line, so an error of another kind that follows from the missing
    // character fails the test.
    EXPECT_THAT(errors.lines, testing::Each(testing::HasSubstr("no character")));
}

TEST_F(AvatarEditorTest, EachAreaHasItsViewAndItsPose) {
    using enum CustomizationExpression;
    // Each row gives the view shown while the area is open and the pose struck after it has been
    // closed. Some areas share a view: ACCESSORY uses that of BODY, HEADGEAR that of HEAD, and
    // PACK keeps the whole figure.
    const struct {
        AccessoriesType area;
        const char* view;
        CustomizationExpression afterwards;
    } CASES[] = {{HEAD, "Head", CHECK_HAIR},        {BODY, "Body", CHECK_SKIN},         {TOP, "Top", CHECK_CLOTHES},
                 {BOTTOM, "Bottom", CHECK_CLOTHES}, {ACCESSORY, "Body", CHECK_CLOTHES}, {HEADGEAR, "Head", CHECK_HAIR},
                 {FOOTWEAR, "Bottom", CHECK_SHOE},  {PACK, "Whole", CHECK_CLOTHES}};
    // The pose is read back from the animator's parameter, so this sees what the model was really
    // told to play.
    const auto pose = [this] { return static_cast<CustomizationExpression>(editor->characterModel->animator->GetInt("customizationId")); };
    EXPECT_EQ(pose(), WAVE);
    for (const auto& [area, name, afterwards] : CASES) {
        SCOPED_TRACE(NameOf(area));
        // ASSERT, since the checks below make sense only with the area open.
        ASSERT_TRUE(Touch(MenuButton(area)));
        EXPECT_EQ(ActiveOf("Views"), name);
        EXPECT_EQ(pose(), IDLE);
        // Neither button may be active while an area is open. Both return once it is closed.
        EXPECT_FALSE(editor->playButton->isActive() || editor->backButton->isActive());
        Area(area).OnUIClickClose();
        EXPECT_EQ(ActiveOf("Views"), "Whole");
        EXPECT_EQ(pose(), afterwards);
        EXPECT_TRUE(editor->playButton->isActive() && editor->backButton->isActive());
    }
}

TEST_F(AvatarEditorTest, TheCameraOfARealmStaysWithThePlayer) {
    SceneObject& eye = SceneObject::Make("Eye");
    eye.Add<Camera>();
    const CameraBrain& brain = eye.Add<CameraBrain>();
    auto& rig = SceneObject::Make("Rig").Add<VirtualCamera>();
    // The scene already has a brain that follows a virtual camera. The editor brings its own views
    // along, and showing them must not make this brain switch.
    Open(true);
    EXPECT_EQ(brain.active().Get(), &rig);
}

TEST_F(AvatarEditorTest, ItSparklesWhereSomethingIsPutOn) {
    // The second value names the spark expected to be active. Elbow pads and weapons have none,
    // which also shows that the spark of the boots before them has gone.
    const std::pair<const char*, const char*> CASES[] = {{"Glasses_Round", "Head"}, {"Cap_Explorer", "Head"}, {"Costume_Space", "Body"},
                                                         {"Scarf_Wool", "Top"},     {"Pack_Beltbag", "Top"},  {"Bottom_Skirt", "Bottom"},
                                                         {"Boots_Hiking", "Feet"},  {"Top_Elbowpad", ""},     {"Weapon_Popper", ""}};
    for (const auto& [id, where] : CASES) {
        Wear(id);
        EXPECT_EQ(ActiveOf("Sparks"), where) << id;
        // Showing the editor anew separates the cases: ActiveOf joins names, so a spark left over
        // from one item would spoil the next result.
        editor->Show(true);
    }
    Wear("Cap_Explorer");
    editor->Show(true);
    // Taking something off normally needs no sparkle, but without the cap the hair changes its
    // form, and that is visible on the head.
    editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Cap_Explorer"));
    EXPECT_EQ(ActiveOf("Sparks"), "Head") << "the hair has its full form again";
}

TEST_F(AvatarEditorTest, TheAvatarTurnsItsBackForBackpacks) {
    const auto looksAtThePlayer = [this] {
        // Ten frames of 0.1 give the turn one second to finish. A negative z of the forward
        // direction means facing the player.
        for (int i = 0; i < 10; ++i) Frame::Run(0.1f);
        return editor->avatarContainer->forward().z < 0;
    };
    List(PACK, PACK_BACKPACK);
    EXPECT_FALSE(looksAtThePlayer());
    // Done goes on to the next tab or, after the last one, back to the menu. After two of them the
    // avatar must have turned round again.
    Area(PACK).OnUIClickDone();
    Area(PACK).OnUIClickDone();
    EXPECT_TRUE(looksAtThePlayer());
}

TEST_F(AvatarEditorTest, TheMusicFromBeforeComesBack) {
    // Hidden first, so that the music started next is what the editor finds when it is shown.
    editor->Hide();
    Audio::PlayMusic("music_gamemodeselect");
    editor->Show(true);
    // The second Show happens while the editor's own music is playing. It must not remember that
    // as the music from before, or closing would bring back the wrong piece.
    editor->Show(false);
    EXPECT_EQ(Audio::currentMusic(), "dari_avatarmanage_music");
    editor->OnUIClickClose();
    EXPECT_EQ(Audio::currentMusic(), "music_gamemodeselect");
}

TEST_F(AvatarEditorTest, PlayWithoutAChangeKeepsTheRecordAndGoesOnAfterTheJump) {
    const Shared<AvatarData> before = editor->avatarData;
    PlayerManager::playerData()->SetAvatarData(before);
    // The first round lets the jump finish, the second hides the editor during it, which must
    // cancel the pending Play.
    for (const bool isHiddenMeanwhile : {false, true}) {
        Open(true);
        int plays = 0;
        editor->EventClickPlay = [&plays] { ++plays; };
        ASSERT_TRUE(Touch(*editor->playButton));
        EXPECT_FALSE(Touch(MenuButton(TOP))) << "what is chosen now would be lost";
        Frame::Run(0.1f);
        // After 0.1 seconds the jump is still going on, so the event has not been sent.
        EXPECT_EQ(plays, 0);
        if (isHiddenMeanwhile) editor->Hide();
        // Another 2.1 seconds, more than the jump may take.
        for (int i = 0; i < 21; ++i) Frame::Run(0.1f);
        EXPECT_EQ(plays, isHiddenMeanwhile ? 0 : 1);
        // Nothing was changed, so the player keeps the record from before instead of getting a new
        // one.
        EXPECT_EQ(PlayerManager::playerData()->avatarData, before);
    }
}

TEST_F(AvatarEditorTest, TouchingTheSameAgainTakesItOff) {
    Choose(TOP, "Top_Tshirt");
    Choose(TOP, "Top_Hoodie");
    // Both tops use the SHIRT part, so the hoodie has taken the place of the T-shirt.
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1", "Top_Hoodie"));
    EXPECT_TRUE(editor->characterModel->modelRender.IsHasPart(ModelPartType::SHIRT));
    EXPECT_FALSE(List(TOP, TOP_TSHIRT).currentInventoryItem) << "it has gone under the hoodie";
    // Touched a second time, the hoodie goes and the part stays empty: the T-shirt it replaced
    // does not come back, unlike clothes under a costume.
    Choose(TOP, "Top_Hoodie");
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1"));
    EXPECT_FALSE(editor->characterModel->modelRender.IsHasPart(ModelPartType::SHIRT));
}

TEST_F(AvatarEditorTest, SomeThingsExcludeEachOther) {
    // The flag tells whether the first item is still worn after the second was put on. Boots and
    // shin guards exclude each other in either order, while a skirt stays over leggings and
    // trousers do not.
    const struct {
        const char *first, *second;
        bool isFirstLeft;
    } CASES[] = {{"Bottom_Pants", "Bottom_Leggings", false},
                 {"Bottom_Skirt", "Bottom_Leggings", true},
                 {"Shin_Guards_0", "Boots_Hiking", false},
                 {"Boots_Hiking", "Shin_Guards_0", false},
                 {"Shoes_Canvas", "Shin_Guards_0", true}};
    for (const auto& [first, second, isFirstLeft] : CASES) {
        Wear(first);
        Wear(second);
        EXPECT_EQ(editor->avatarData->HasItem(ItemManager::GetItem<AccessoriesVO>(first)), isFirstLeft) << first << " under " << second;
        EXPECT_TRUE(editor->avatarData->HasItem(ItemManager::GetItem<AccessoriesVO>(second)));
        // Both are taken off, even if the first has already gone, so that the next pair starts
        // without them.
        for (const char* id : {first, second}) editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>(id));
    }
}

TEST_F(AvatarEditorTest, HairCannotBeRemoved) {
    Wear("Hair_Curls");
    Wear("Cap_Explorer");
    EXPECT_TRUE(editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Cap_Explorer")));
    EXPECT_THAT(Worn(), ElementsAre("Hair_Curls"));
    // Removing the hair does not leave a bald head but brings back the default hair.
    editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Hair_Curls"));
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1"));
}

// Returns the visible surfaces with their colors.
std::multiset<std::string> LookOf(const ModelBaseController& p_model) {
    // Each entry is a name with its red channel color as a number. The multiset ignores the order
    // of the surfaces but counts equal ones, so two models match only if they show the same
    // surfaces equally often.
    std::multiset<std::string> look;
    for (const auto& surface : p_model.object().GetAllInChildren<SurfaceRenderer>())
        if (surface->isOn()) look.insert(Text(surface->object().name, " ", surface->OwnMaterial().GetColor("_ColorR").rgb()));
    return look;
}

TEST_F(AvatarEditorTest, TheHatIsLiftedForALookAtNewHair) {
    // Asks the model, not the avatar data: the cap remains chosen while it is lifted.
    const auto wearsHat = [this] { return editor->characterModel->modelRender.IsHasPart(ModelPartType::HEAD_ACCESSORY); };
    Wear("Cap_Explorer");
    Frame::Run(0.02f);
    // Taken with the cap on and the first hair under it, as the look to which everything has to
    // return.
    const auto underTheHat = LookOf(*editor->characterModel);
    Choose(HEAD, "Hair_Curls");
    EXPECT_FALSE(wearsHat());
    // Curls are worn at this point, so this puts the first hair on again instead of toggling it
    // off.
    Choose(HEAD, "Male_Hair_1");
    // Closing the area ends the look at the hair and puts the cap back on.
    Area(HEAD).OnUIClickClose();
    Frame::Run(0.02f);
    EXPECT_TRUE(wearsHat());
    EXPECT_EQ(LookOf(*editor->characterModel), underTheHat) << "no hair sticks through it";
}

TEST_F(AvatarEditorTest, OthersSeeWhatTheEditorShowed) {
    // These kinds influence each other, by shared parts, by covering or by changing the form of
    // the hair, so their order of arrival could make a difference.
    const auto items = ItemManager::GetAccessories({HEAD_HAIRSTYLE, HEAD_HEADSET, HEAD_EYEBROWS, HEADGEAR_CAP, HEADGEAR_HELMET, TOP_COSTUME,
                                                    TOP_HOODIE, BOTTOM_PANTS, FOOTWEAR_BOOTS, BOTTOM_KNEEPAD, PACK_BACKPACK});
    // A fixed seed gives the same sequence on each run, so a failure can be repeated.
    std::mt19937 chance(1);
    for (int i = 0; i < 300; ++i) {
        const Shared<AccessoriesVO> item = items[chance() % items.size()];
        editor->SelectItem(item);
        if (item->isUsingColors) editor->EventSelectColor(item->partTypes.front(), Color::FromRGB(static_cast<int>(chance() % 0x1000000)));
        // Picks from the worn items. The list cannot be empty here, which would make the remainder
        // undefined, because the hair is replaced and not removed.
        if (i % 3 == 0) editor->RemoveItem(editor->avatarData->items->at(chance() % editor->avatarData->items->size()));
        // Steps 0, 100 and 200 choose FEMALE, steps 50, 150 and 250 choose MALE.
        if (i % 50 == 0) editor->EventSelectBodyType(i % 100 ? BodyType::MALE : BodyType::FEMALE);
        // Shown anew before comparing, since the editor may have lifted a hat for a time, and
        // others know nothing of that.
        editor->Show(true);
        const auto arrived = std::make_shared<AvatarData>();
        // Takes the way through the transferred record, so anything the editor shows but the
        // record does not carry appears as a difference.
        arrived->Load(editor->avatarData->ToSFSObject());
        const auto other = ModelBaseController::LoadAvatar<ModelCharacterController>(arrived);
        Frame::Run(0.02f);
        // Stops at the first mismatch and prints the record that led to it.
        ASSERT_EQ(LookOf(*editor->characterModel), LookOf(*other)) << arrived->SaveString();
        // One model is made per step, so each is destroyed before the next.
        other->CallDestroy();
    }
}

TEST_F(AvatarEditorTest, ListsMarkWhatIsWorn) {
    const auto marked = [this](AccessoriesType p_area, AccessoriesType p_type) {
        const auto& view = List(p_area, p_type).currentInventoryItem;
        return view ? view->itemData->id : "";
    };
    // Selects the marked item once more and tells what is marked afterwards. The list must have a
    // marked item.
    const auto touchAgain = [this](AccessoriesType p_area, AccessoriesType p_type) {
        AvatarCustomizationInventoryPanel& list = List(p_area, p_type);
        list.currentInventoryItem->OnUISelectThis();
        return list.currentInventoryItem ? list.currentInventoryItem->itemData->id : "";
    };
    Choose(HEAD, "Hair_Curls");
    // Taking off the curls moves the mark to the default hair that replaces them.
    EXPECT_EQ(touchAgain(HEAD, HEAD_HAIRSTYLE), "Male_Hair_1");
    // Wearing no paint is an entry of its own, so the list has a mark even then.
    EXPECT_EQ(marked(HEAD, HEAD_WARPAINT), "Paint_None");
    const std::string skin = marked(HEAD, HEAD_SKINTONE);
    // Skin and weapon can be exchanged but not taken off, so the mark stays where it was.
    EXPECT_EQ(touchAgain(HEAD, HEAD_SKINTONE), skin);
    const std::string weapon = marked(WEAPON, WEAPON_PRIMARY);
    EXPECT_EQ(touchAgain(WEAPON, WEAPON_PRIMARY), weapon);
    EXPECT_FALSE(Touch(List(WEAPON, WEAPON_PRIMARY).currentInventoryItem->object())) << "it cannot be taken off";
    EXPECT_TRUE(editor->characterModel->modelRender.IsHasPart(ModelPartType::WEAPON));
}

TEST_F(AvatarEditorTest, HatsAndHoodsGiveWayOnlyForATime) {
    constexpr Color RED{1, 0, 0};
    Wear("Costume_Penguin");
    Wear("Cap_Explorer");
    editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Cap_Explorer"));
    // The costume brings a hood for the same part as the cap. With the cap gone, the hood has to
    // be visible again.
    EXPECT_TRUE(editor->characterModel->modelRender.IsHasPart(ModelPartType::HEAD_ACCESSORY));
    Wear("Cap_Explorer");
    editor->ChangePartColor(ModelPartType::HEAD_ACCESSORY, RED);
    // The costume hides the red cap in both rounds. It then leaves in two ways: taken off, or
    // replaced by a hoodie. Either way the cap must come back.
    for (const char* next : {"", "Top_Hoodie"}) {
        Wear("Costume_Penguin");
        if (*next) Wear(next);
        else editor->RemoveItem(ItemManager::GetItem<AccessoriesVO>("Costume_Penguin"));
        const auto hat = editor->characterModel->modelRender.GetPart(ModelPartType::HEAD_ACCESSORY);
        ASSERT_TRUE(hat) << next;
        // Looks at the surface itself, since the cap could return with the right data but in its
        // original color.
        EXPECT_EQ(hat->renderers[0]->GetInChildren<SurfaceRenderer>()->OwnMaterial().GetColor("_ColorR"), RED);
    }
}

TEST_F(AvatarEditorTest, HairAndClothesAreColoredOnlyWhileTheAvatarIsNew) {
    Choose(TOP, "Top_Tshirt");
    AvatarCustomizationInventoryPanel& list = List(TOP, TOP_TSHIRT);
    EXPECT_TRUE(list.colorPicker->isShowing());
    // Setting the color on the strip must reach the avatar's record, not just the model.
    list.colorPicker->SetColor({1, 0, 0});
    EXPECT_EQ(editor->avatarData->customization.GetPartColor(ModelPartType::SHIRT)->colorR, (Color{1, 0, 0}));
    // The flag is static and so shared by the lists. List is called again below because the
    // decision to show the strip is made when a list is opened.
    AvatarCustomizationInventoryPanel::isInitialCustomization = false;
    EXPECT_FALSE(List(TOP, TOP_TSHIRT).colorPicker->isShowing());
}

TEST_F(AvatarEditorTest, ColorsAreOfferedForWhatIsThereToColor) {
    // The two flags tell whether the strip shows for a new avatar and for one that already exists.
    // What counts is the thing worn, not the list: a hoodie makes the strip appear among the
    // T-shirts too, while a costume does not.
    const struct {
        const char* worn;
        AccessoriesType area, list;
        bool isForNew, isForKnown;
    } CASES[] = {{"", HEADGEAR, HEADGEAR_CAP, false, false},
                 {"Cap_Straw", HEADGEAR, HEADGEAR_CAP, false, false},
                 {"Top_Chestplate", TOP, TOP_CHESTPLATE, true, true},
                 {"Top_Hoodie", TOP, TOP_HOODIE, true, false},
                 {"Top_Hoodie", TOP, TOP_TSHIRT, true, false},
                 {"Costume_Space", TOP, TOP_TSHIRT, false, false},
                 {"", HEAD, HEAD_EYEBROWS, true, false},
                 {"", HEAD, HEAD_WARPAINT, false, false}};
    for (const auto& [worn, area, list, isForNew, isForKnown] : CASES)
        for (const bool isKnown : {false, true}) {
            // Opened anew for each combination, 16 times for 8 rows, so that nothing worn before
            // affects the answer.
            Open(isKnown);
            Wear(worn);
            EXPECT_EQ(List(area, list).colorPicker->isShowing(), isKnown ? isForKnown : isForNew) << worn << " in " << NameOf(list);
        }
}

TEST_F(AvatarEditorTest, TheColorStripBeginsAtWhatIsWornAndIsHeard) {
    Choose(TOP, "Top_Hoodie");
    CustomColorPicker& strip = *List(TOP, TOP_HOODIE).colorPicker;
    const auto hoodie = editor->characterModel->modelRender.GetPart(ModelPartType::SHIRT)->renderers[0]->GetInChildren<SurfaceRenderer>();
    // Makes sure that the next comparison is not just between two default colors.
    EXPECT_NE(strip.value, Color());
    EXPECT_EQ(strip.value, hoodie->OwnMaterial().GetColor("_ColorR"));
    // Letting go of the strip is what plays the sound.
    strip.OnReleaseColorTexture();
    EXPECT_TRUE(Audio::IsPlaying("dari_avatarmanage_slider"));
}

TEST_F(AvatarEditorTest, HairCanGetItsFirstColorBack) {
    CustomColorPicker& strip = *List(HEAD, HEAD_HAIRSTYLE).colorPicker;
    Frame::Run(0.02f);
    const Picture& colors = *strip.uiColorTexture;
    // The indicator's position counts from the middle of the strip, so adding 0.5 turns it into a
    // share of the width. At a quarter of the width left of the middle this gives 0.25, which is
    // column 50 of a texture 200 wide.
    const float place = strip.indicator->localPosition().x / colors.size.x + 0.5f;
    const Color marked = colors.texture->At(Truncate(place * static_cast<float>(colors.texture->width())), 0);
    const Color hair = editor->avatarData->customization.hairColor;
    // The strip has just as many colors as its texture has columns, so the mark can only be near
    // the hair color. Alpha is left out.
    EXPECT_LT((Vector3{marked.r - hair.r, marked.g - hair.g, marked.b - hair.b}.length()), 0.03f);
}

TEST_F(AvatarEditorTest, FacesAreMadePartByPart) {
    // The cast relies on the list for HEAD_FACE being a face panel.
    auto& face = static_cast<AvatarCustomizationFacePanel&>(List(HEAD, HEAD_FACE));
    const auto touch = [](const Ref<SceneObject>& p_row, std::size_t p_index) { p_row->children()[p_index]->Get<BaseButtonUI>()->OnUISelectThis(); };
    // The second touch below chooses another nose, which has to undo this one.
    touch(face.noses, 2);
    touch(face.noses, 1);
    touch(face.jaws, 1);
    face.OnChangeChin(0.5f);
    std::vector<int> changed;
    for (const auto& [index, value] : editor->avatarData->customization.headBlendshape.blendshapes)
        if (value > 0) changed.push_back(index);
    EXPECT_THAT(changed, ElementsAre(0, 5, 21));
}

TEST_F(AvatarEditorTest, NextLeadsThroughTheTabsAndBackToTheMenu) {
    editor->_EventSelectCategory(BOTTOM);
    AvatarCustomizationBasePanel& area = Area(BOTTOM);
    // With three tabs, for example, two Done clicks lead to the second and third tab, and one more
    // closes the area.
    const std::size_t tabs = area.categoryTabButtonUI->buttons.size();
    area.categoryTabButtonUI->buttons.back()->OnUISelectThis();  // which leaves the tour where it is
    // The label still belongs to the first step, although the last tab is open.
    EXPECT_THAT(area.lblDone->text, testing::HasSubstr("TROUSERS"));
    for (std::size_t i = 1; i < tabs; ++i) {
        area.OnUIClickDone();
        EXPECT_EQ(area.categoryTabButtonUI->currentTab, area.categoryTabButtonUI->buttons[i]);
    }
    area.OnUIClickDone();
    EXPECT_FALSE(area.isShow());
    EXPECT_TRUE(editor->mainPanel->isShow());
    // The area is back at its first tab, ready for the next visit.
    EXPECT_EQ(area.categoryTabButtonUI->currentTab, area.categoryTabButtonUI->buttons[0]);
}

TEST_F(AvatarEditorTest, CancellingDiscardsChanges) {
    PlayerManager::playerData()->SetAvatarData(editor->avatarData);
    Open(true);
    EXPECT_FALSE(editor->isAvatarChanged);
    Wear("Top_Hoodie");
    editor->EventSelectBodyType(BodyType::FEMALE);
    editor->OnUIClickClose();
    // The player's record was handed to the editor and then changed there. That it is still as
    // before means that the changes were made on something else.
    EXPECT_EQ(PlayerManager::playerData()->avatarData->customization.bodyType, BodyType::MALE);
    EXPECT_EQ(PlayerManager::playerData()->avatarData->items->size(), 1u);
}

TEST_F(AvatarEditorTest, OneWeaponOfEachKindIsAtHand) {
    PlayerManager::playerData()->SetAvatarData(editor->avatarData);
    Open(true);
    SceneObject& realm = SceneObject::Make("Realm");
    realm.SetActive(false);  // nobody has logged in
    WorldShooterController& shooter = realm.Add<WorldShooterController>();
    // Set before the weapon area is opened, so that the chosen weapons have a shooter to go to.
    WorldController::instance = &realm.Add<WorldController>();
    WorldController::instance->shooterController = &shooter;
    editor->_EventSelectCategory(WEAPON);
    AvatarCustomizationWeaponPanel& weapons = *editor->weaponPanel;
    // A primary weapon is picked on opening, without a touch by the player.
    ASSERT_TRUE(weapons.primaryWeaponVO);
    EXPECT_TRUE(editor->avatarData->HasItem(weapons.primaryWeaponVO.As<AccessoriesVO>()));
    // Moves on to the second kind, and a weapon of that kind is picked as well.
    weapons.OnUIClickDone();
    EXPECT_TRUE(weapons.secondaryWeaponVO);
    weapons.OnUIClickClose();
    // In the open area the weapon is an item of the avatar. Closing takes it out again and leaves
    // the choice with the shooter.
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1")) << "they are taken out when they are needed";
    EXPECT_EQ(shooter.primaryWeapon, weapons.primaryWeaponVO);
    EXPECT_EQ(shooter.secondaryWeapon, weapons.secondaryWeaponVO);
    // The third kind was not reached, so nothing was chosen for it.
    EXPECT_FALSE(shooter.projectileWeapon);
}

TEST_F(AvatarEditorTest, WeaponsCycleAndAreSaved) {
    List(WEAPON, WEAPON_PRIMARY).inventoryItemList[1]->OnUISelectThis();
    AvatarCustomizationWeaponPanel& weapons = *editor->weaponPanel;
    const std::string chosen = weapons.primaryWeaponVO->id;
    // Three steps lead round the kinds and back to the first. Unlike the other areas, this one
    // does not close after its last tab, and the weapon chosen before is in hand again.
    for (int i = 0; i < 3; ++i) weapons.OnUIClickDone();
    EXPECT_TRUE(weapons.isShow());
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1", chosen));
    editor->Show(true);
    EXPECT_THAT(Worn(), ElementsAre("Male_Hair_1")) << "also when the area has not been closed by its button";
}

}  // namespace game::avatar_editor_test
