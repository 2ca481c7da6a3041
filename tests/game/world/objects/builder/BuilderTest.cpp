// Building by touch in a real realm with a real server.
#include <gmock/gmock.h>

#include <random>

#include "engine/data/Files.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Touches.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BlockBuilderConfig.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/objects/blocks/WorldBlockObject.h"
#include "game/world/objects/builder/BuilderGlobalProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"
#include "support/RealmSession.h"

namespace game::builder_test {

// Plays a player who builds with one or two fingers: choose an item, tap or drag at points of the
// world, then look at the blocks, the inventory and the server. Fingers are set in pixels that the
// camera gives for a world point, and frames must run between two states of a finger, because a
// touch is followed from frame to frame. Blocks that are built this way get the ids ann_1, ann_2
// and so on, by which Block finds them. Other tests put objects up with MakeStanding and call the
// snapping and overlap methods directly. SetUp leaves the builder open and the camera at rest.
class BuilderTest : public RealmSession {
protected:
    void SetUp() override {
        SFSManager::handlerWorld().SendExtUpdateWorldSetting(room->worldId(), {.name = "Home", .view = 3, .builder = 3});
        // Waiting for the answer makes sure that the server has the new settings before the world
        // is entered.
        RunUntilAnswered(SFSCommand::WORLD_UPDATE_SETTING);
        Arrive();
        Trigger(PanelState::SHOW);
    }
    // Serves as the first arrival and as a later visit within a test, where the blocks have to be
    // loaded again. The builder isn't opened here.
    void Arrive() {
        constexpr int UNTIL_CLOUDS_ARE_GONE = 150;
        Enter();
        // A dialog over the world could catch the taps that are meant for blocks.
        NotificationDialogManager::SetAllowNotification(false);
        RunFrames(UNTIL_CLOUDS_ARE_GONE);
    }

    // Runs two seconds of frames after the event. A finger's pixel is worked out from the camera's
    // present place, so a camera that still moves would turn a resting finger into a moving one.
    static void Trigger(PanelState p_state) {
        constexpr int UNTIL_THE_CAMERA_RESTS = 100;
        EventManager::DispatchEvent(WorldEventId::CHECK_BUILDER_GLOBAL_MODE_TRIGGER, p_state);
        RunFrames(UNTIL_THE_CAMERA_RESTS);
    }
    // Fixes the step at 0.02 s, so frame counts can be read as times: 50 frames are one second.
    static void RunFrames(int p_count) {
        for (int i = 0; i < p_count; ++i) Frame::Run(0.02f);
    }
    static void Choose(const char* p_item, WorldBuilderEditMode p_mode = WorldBuilderEditMode::BUILD) {
        const Shared<ItemVO> item = ItemManager::GetItem(p_item);
        // The two events carry different types, a plain item for building and a PaintMaterialVO
        // for painting, so the item is cast for the second one.
        if (p_mode == WorldBuilderEditMode::BUILD) EventManager::DispatchEvent(BuilderEventId::UI_SELECT_BUILD_OBJECT, p_mode, true, item);
        else EventManager::DispatchEvent(BuilderEventId::UI_SELECT_PAINT_ACTION, p_mode, true, item.As<PaintMaterialVO>());
        RunFrames(3);
    }
    static void Ask(const char* p_action) {
        EventManager::DispatchEvent(BuilderEventId::UI_SELECT_OBJECT_ACTION, p_action);
        RunFrames(3);
    }

    // Projects with the camera as it is now and drops the depth. The result is good for this frame
    // and isn't kept for later ones.
    static Vector2 Seen(const Vector3& p_point) {
        const Vector3 pixel = Camera::Main()->WorldToScreen(p_point);
        return {pixel.x, pixel.y};
    }
    // One call is one frame of touch, so the number of calls sets how long a finger rests.
    static void Point(const Vector3& p_point, bool p_isDown) {
        Input::SetFinger(0, Seen(p_point), p_isDown);
        RunFrames(1);
    }
    // Holds the finger still for three frames and lifts it at the same place. Two more frames let
    // the builder act on it.
    static void Tap(const Vector3& p_point) {
        for (int i = 0; i < 3; ++i) Point(p_point, true);
        Point(p_point, false);
        RunFrames(2);
    }
    // The finger rests for three frames first, so that it takes hold of what is under it, then
    // moves in ten equal steps. From x = 0 to 1.5 these are 0.15 each, measured in the world and
    // not on the screen.
    static void Drag(const Vector3& p_from, const Vector3& p_to) {
        for (int i = 0; i < 3; ++i) Point(p_from, true);
        for (int i = 1; i <= 10; ++i) Point(p_from + (p_to - p_from) * (static_cast<float>(i) / 10), true);
        Point(p_to, false);
        RunFrames(2);
    }

    // Puts up an object without a tap, a record or a cost to the inventory. It doesn't use up a
    // block number either, so Block(1) is still the first one that was tapped.
    static WorldObject& MakeStanding(const Shared<ItemVO>& p_item) {
        WorldObject& made = *builder().GenerateNewActionObject(p_item, false);
        // Otherwise the builder would go on treating the object as the one in its hand.
        builder().actionObject = nullptr;
        made.SetActive(true);
        // On this layer the object is found like other buildings when something is snapped to it
        // or checked against it.
        made.SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
        return made;
    }

    // Leaves one stone block, with its middle at x = 0.375 and z = 4.875, and an empty hand.
    // Closing puts away the block that was ready to be placed next, so later taps select instead
    // of build.
    static void LayBlockAndReopen() {
        Choose("Block_Stone");
        Tap({0.3f, 0, 5.1f});
        EventManager::DispatchEvent(BuilderEventId::STOP_EDIT_MODE);
        Trigger(PanelState::HIDE);
        Trigger(PanelState::SHOW);
    }

    static WorldHandlerBuilder& handler() { return *world().handlerBuilder; }
    static BuilderGlobalProcess& builder() { return *handler().builderGlobalProcess; }
    // Gives null if no block has this number, which tests use to check that one is gone.
    static Ref<WorldBlockObject> Block(int p_number) { return world().handlerObject->GetTrackObject(Text("ann_", p_number)).As<WorldBlockObject>(); }
    // Returns the existing blocks by their numbers: "Block_Wood 0,0,6 Block_Glass ...".
    static std::string Built() {
        std::string built;
        // Looks at the numbers 1 to 29 and skips gaps, so removed blocks leave no trace in the
        // text.
        for (int i = 1; i < 30; ++i)
            if (const auto block = Block(i)) built += Text(block->itemVO->id, " ", RoundToHundredths(block->object().position()), " ");
        return built;
    }
    static int Owned(const char* p_item) { return PlayerInventory::instance().GetItemAmount(p_item); }
};

TEST_F(BuilderTest, BlocksStackOnTheGridAndAreThereAgain) {
    const int owned = Owned("Block_Wood");
    Choose("Block_Wood");
    Tap({0.3f, 0, 5.1f});
    // This tap meets the top of the first block, and the second one is stacked on it.
    Tap({0.3f, 0.75f, 5.1f});
    Point({-1.5f, 0, 6}, true);  // a pinch zooms and places nothing, even if the thumb rests
    Input::SetFinger(1, Seen({1.5f, 0, 6}), true);
    RunFrames(30);
    Point({-1.5f, 0, 6}, false);
    Input::SetFinger(1, Seen({1.5f, 0, 6}), false);
    RunFrames(2);
    // Cells are 0.75 wide, so x = 0.3 falls into the cell from 0 to 0.75 with its middle at 0.375,
    // and z = 5.1 into the one from 4.5 to 5.25 with its middle at 4.875. Built rounds these to
    // hundredths.
    EXPECT_EQ(Built(), "Block_Wood 0.38,0,4.88 Block_Wood 0.38,0.75,4.88 ");
    EXPECT_EQ(Owned("Block_Wood"), owned - 2);
    Trigger(PanelState::HIDE);
    EXPECT_EQ(builder().container->children().size(), 2u) << "the next one is put away";

    Settle();
    const std::string built = Built();
    // With the local files damaged, the blocks can only come back from the server. Settle has to
    // come first, so that the server knows them.
    for (const std::string& file : Files::List(BlockBuilderConfig::dataPath(), "*.bd")) Files::Write(file, "damaged");
    Arrive();
    EXPECT_EQ(Built(), built);
    // The answer brings the server's inventory, which replaces what the client has counted by
    // itself.
    SFSManager::handlerUser().SendExtPlayerGetData();
    RunUntilAnswered("player.getData");
    EXPECT_EQ(Owned("Block_Wood"), owned - 2) << "the server counts them, too";
}

TEST_F(BuilderTest, SelectedBlockIsMovedCopiedPaintedAndDeleted) {
    const int owned = Owned("Block_Brick");
    Choose("Block_Brick");
    Tap({0.3f, 0, 5.1f});
    // Ends the building mode, so that the next tap selects a block instead of placing another one.
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_BUILD_OBJECT, WorldBuilderEditMode::NONE, false, ItemManager::GetItem("Block_Brick"));
    RunFrames(2);
    const Vector3 middle = Block(1)->boundInfo->boundWorldCenter();
    Tap(middle);
    ASSERT_EQ(builder().selectedObject, Ref<WorldObject>(Block(1)));

    // A drag that starts on the selected block carries it along and sets it down where the finger
    // is lifted.
    Drag(middle, {-1.5f, 0, 6});
    EXPECT_LT(Block(1)->object().position().x, -1);
    EXPECT_EQ(builder().selectedObject, Ref<WorldObject>(Block(1))) << "it stays in hand";

    Ask("duplicate");
    // The copy hangs in the hand until this tap places it as block 2.
    Tap({1.5f, 0, 6});
    ASSERT_TRUE(Block(2));
    Choose("Color_Ocean", WorldBuilderEditMode::PAINT_COLOR);
    Tap(Block(2)->boundInfo->boundWorldCenter());
    ASSERT_TRUE(Block(2)->colorVO);
    EXPECT_FALSE(Block(1)->colorVO);

    // Leaves the painting mode. There is no paint to send with it, hence the empty value.
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_PAINT_ACTION, WorldBuilderEditMode::NONE, false, std::monostate());
    Tap(Block(1)->boundInfo->boundWorldCenter());
    Ask("delete");
    EXPECT_FALSE(Block(1));
    // Two bricks were placed and one came back, which leaves one fewer than at the start.
    EXPECT_EQ(Owned("Block_Brick"), owned - 1);
    Arrive();
    ASSERT_TRUE(Block(2) && !Block(1));
    // After a new arrival the colour must come from the stored block, not from the object that was
    // painted.
    EXPECT_EQ(Block(2)->colorVO->id, "Color_Ocean");
}

TEST_F(BuilderTest, TheCameraLooksDownUnlessThePlayerSitsBelowALowCeiling) {
    Trigger(PanelState::HIDE);
    const auto& bench = *Templates::Instantiate<WorldActionLockPosition>("Items/Furniture_Bench");
    bench.object().SetPosition({0, 0, 3});
    Frame::Run(0.02f);
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, bench.positions[0], true);
    // The player needs some frames to sit down. Opened earlier, the builder would meet a player
    // who still stands.
    ASSERT_TRUE(RunUntil([] { return players().mainPlayer->isInLockPosition(); }));
    // The underside of the ceiling is at 2.4, and it spans 20 m to each side, so the camera can't
    // get around it.
    SceneObject& ceiling = Make<BoxCollider>(R"({ "layer": "Building", "at": [0, 2.5, 0], "BoxCollider": { "size": [40, 0.2, 40] } })").object();
    const auto height = [] { return world().mainCam->GetView().height; };
    const float before = height();
    Trigger(PanelState::SHOW);
    // Below the ceiling the view must stay exactly as it was.
    EXPECT_EQ(height(), before);
    Trigger(PanelState::HIDE);
    // Player and bench stay the same. With the ceiling gone, the higher view can only be due to
    // the free space.
    ceiling.Destroy();
    Trigger(PanelState::SHOW);
    EXPECT_GT(height(), before + 0.1f);
}

TEST_F(BuilderTest, BlockInHandGoesBackWhenTheBuilderCloses) {
    LayBlockAndReopen();
    const std::string built = Built();
    const Vector3 middle = Block(1)->boundInfo->boundWorldCenter();
    Tap(middle);
    for (int i = 0; i < 3; ++i) Point(middle, true);
    // Two steps without lifting the finger carry the block off and leave it in the hand.
    Point({-1, 0, 6}, true);
    Point({-1.5f, 0, 6}, true);
    // Shows that the block has really left its place, since the comparison after closing would
    // otherwise hold for a block that never moved.
    ASSERT_NE(Built(), built);
    Trigger(PanelState::HIDE);
    EXPECT_EQ(Built(), built);
    EXPECT_TRUE(Block(1)->isShowing());
}

TEST_F(BuilderTest, HalfAStretchIsTakenBackWhenTheBuilderCloses) {
    LayBlockAndReopen();
    const std::string built = Built();
    const Vector3 middle = Block(1)->boundInfo->boundWorldCenter(), scale = Block(1)->object().localScale();
    Tap(middle);
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::SCALE);
    RunFrames(2);
    const Vector3 knob = box.allKnobs[0]->position();
    // Rests for three frames and then moves by 0.1 per frame up to 0.7. The finger stays down, so
    // the stretch isn't finished when the builder closes.
    for (int i = 0; i < 10; ++i) Point(knob + Vector3::RIGHT * (0.1f * static_cast<float>(std::max(0, i - 2))), true);
    ASSERT_NE(Block(1)->object().localScale(), scale);
    Trigger(PanelState::HIDE);
    EXPECT_EQ(Block(1)->object().localScale(), scale);
    EXPECT_EQ(Built(), built);
    // The finger is lifted only after closing. This late release must not bring the half stretch
    // back.
    Point(middle, false);
    Trigger(PanelState::SHOW);
    Tap(middle);
    // Selecting by touch shows that the block can be hit again, and not merely that its size is
    // right.
    EXPECT_EQ(builder().selectedObject, Block(1)) << "a finger finds it again";
}

TEST_F(BuilderTest, HandlesStretchTurnAndExtend) {
    // One handle with the side that is pulled, the way of the finger and the state that must
    // follow.
    struct Case {
        ObjectEditType type;
        int face;  // the index of a side of the selection box
        Vector3 offset;
        const char* expected;  // position, scale, rotation and the number of blocks
    };
    // A pull of 0.9 is snapped to one cell of 0.75. Stretching makes the block 1.5 wide and shifts
    // its middle by half a cell from 0.375 to 0.75; shifting moves it to 1.125, printed as 1.12.
    // Rotation makes a quarter turn, and extending leaves the block alone and adds a second one.
    const Case cases[] = {{ObjectEditType::SCALE, 0, {0.9f, 0, 0}, "0.75,0,4.88 1.5,0.75,0.75 0,0,0 1"},
                          {ObjectEditType::LIFT, 0, {0.9f, 0, 0}, "1.12,0,4.88 0.75,0.75,0.75 0,0,0 1"},
                          {ObjectEditType::ROTATION, 5, {1.8f, 0, 0}, "0.38,0,4.88 0.75,0.75,0.75 0,270,0 1"},
                          {ObjectEditType::CLONE_EXTEND, 0, {0.9f, 0, 0}, "0.38,0,4.88 0.75,0.75,0.75 0,0,0 2"}};
    for (const Case& one : cases) {
        Choose("Block_Wood");
        Tap({0.3f, 0, 5.1f});
        EventManager::DispatchEvent(BuilderEventId::UI_SELECT_BUILD_OBJECT, WorldBuilderEditMode::NONE, false, ItemManager::GetItem("Block_Wood"));
        RunFrames(2);
        // The numbers of the blocks go on counting through the cases, so the block is taken from
        // the container and not by Block(1).
        const Ref<WorldObject> block = builder().container->children().front()->Get<WorldObject>();
        Tap(block->boundInfo->boundWorldCenter());
        SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
        box.Activate(one.type);
        RunFrames(2);
        const Vector3 knob = box.allKnobs[one.face]->position();
        Drag(knob, knob + one.offset);
        const SceneObject& place = block->object();
        EXPECT_EQ(Text(RoundToHundredths(place.position()), " ", place.localScale(), " ", RoundToHundredths(place.rotation().euler()), " ",
                       builder().container->children().size()),
                  one.expected);
        // Each case places its block into the same cell and counts the container's children, so
        // the container has to be empty before the next one.
        while (!builder().container->children().empty()) {
            builder().DestroyObject(builder().container->children().front()->Get<WorldObject>(), true, true);
            RunFrames(2);
        }
    }
}

TEST_F(BuilderTest, WhatAKnobShiftsStaysUnderTheFinger) {
    LayBlockAndReopen();
    Tap(Block(1)->boundInfo->boundWorldCenter());
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::LIFT);
    RunFrames(2);
    // The offsets are whole cells, 3 being four and 1.5 being two, so snapping to the grid takes
    // nothing away and the block must follow exactly.
    for (const Vector3& offset : {Vector3{0, 0, 3}, Vector3{0, 0, -3}, Vector3{1.5f, 0, 0}, Vector3{0, 1.5f, 0}}) {
        const Vector3 before = Block(1)->object().position();
        // Picks the knob by the direction: 0 for sideways, 2 for up and 5 for both ways along z.
        const std::size_t face = offset.x != 0 ? 0 : offset.y != 0 ? 2 : 5;  // the one in front can be seen
        const Vector3 knob = box.allKnobs[face]->position();
        Drag(knob, knob + offset);
        EXPECT_NEAR(Distance(Block(1)->object().position(), before + offset), 0, 0.01f) << Text(offset, " ", Block(1)->object().position() - before);
    }
}

TEST_F(BuilderTest, WhatIsTurnedRoundStandsWhereItWas) {
    LayBlockAndReopen();
    WorldObject& block = *Block(1);
    // The block spans two cells from x = 0 to 1.5. Turned by a quarter it is one cell wide, and
    // its middle at 0.75 would lie on a border between cells, so it has to move aside and come
    // back with the second turn.
    block.object().SetLocalScale(Vector3{2, 1, 1} * 0.75f);  // the grid shifts it after a quarter turn
    block.object().SetPosition({0.75f, 0, 4.875f});
    // The bounds are kept apart from the object, so they have to be reloaded after the scale is
    // set by hand.
    block.boundInfo->ReloadBound();
    const Vector3 middle = block.boundInfo->boundWorldCenter();
    Tap(middle);
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::ROTATION);
    for (int i = 0; i < 2; ++i) {
        RunFrames(2);
        // Which side faces the camera changes with the turn, so the knob is looked up again for
        // each drag.
        const Vector3 knob = box.GetFaceInFrontOfCamera().object().position();
        Drag(knob, knob + Vector3::RIGHT * 1.8f);
    }
    EXPECT_NEAR(Angle(block.object().rotation(), {}), 180, 1);
    EXPECT_LT(Distance(block.boundInfo->boundWorldCenter(), middle), 0.01f);
}

TEST_F(BuilderTest, FurnitureThatAWallStopsStaysPutWhileTheFingerRests) {
    LayBlockAndReopen();  // with its faces at z = 4.5 and 5.25
    WorldObject& chair = MakeStanding(ItemManager::GetItem("Furniture_Chair"));
    builder().SnapObjectToGrid(chair, {0.4f, 0, 3.2f}, true);
    // Seven cells make the block a wall that the chair can't slip past.
    Block(1)->object().SetLocalScale(Vector3{7, 1, 1} * 0.75f);
    Block(1)->boundInfo->ReloadBound();
    RunFrames(1);
    Tap(chair.boundInfo->boundWorldCenter());
    ASSERT_EQ(builder().selectedObject.Get(), &chair);
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::LIFT);
    RunFrames(2);
    const Vector3 knob = box.allKnobs[5]->position(), target = knob + Vector3::FORWARD * 1.5f;
    for (int i = 0; i < 3; ++i) Point(knob, true);
    // The finger jumps to its goal in one frame, 1.5 m ahead and behind the face of the wall.
    Point(target, true);
    RunFrames(1);
    const Vector3 place = chair.object().position();
    // Five more frames with a still finger must not let the chair creep on or jump back.
    for (int i = 0; i < 5; ++i) Point(target, true);
    EXPECT_NEAR(Distance(chair.object().position(), place), 0, 0.01f) << Text(place, " ", chair.object().position());
    // The chair touches the wall's front face, which lies at 4.5.
    EXPECT_NEAR(chair.boundInfo->GetWorldBounds().max.z, 4.5f, 0.01f);
}

TEST_F(BuilderTest, ATallWallStandsOnTheUpperFloorWhereverItsNeighbourIsTouched) {
    // Three cells of 0.75 put the upper floor at 2.25.
    constexpr float CELL = 0.75f, STOREY = 3 * CELL;
    const auto make = [](const char* p_item, const Vector3& p_cells) -> WorldObject& {
        WorldObject& made = MakeStanding(ItemManager::GetItem(p_item));
        made.object().SetLocalScale(p_cells * CELL);
        made.boundInfo->ReloadBound();
        return made;
    };
    // The floor covers nine by nine cells around z = 9, which leaves room on it for the wall and
    // for the piece in front.
    builder().SnapObjectToGrid(make("Block_Plank", {9, 1, 9}), {0, STOREY, 12 * CELL}, true);
    // The held piece is four cells high and the standing wall three, so it can't simply take over
    // the neighbour's height.
    WorldObject &wall = make("Block_Brick", {5, 3, 1}), &held = make("Block_Brick", {1, 4, 1});
    builder().SnapObjectToGrid(wall, {0, STOREY, 12.5f * CELL}, true);
    held.SwitchLayer(LayerHelper::LAYER_DRAG);
    RunFrames(1);
    // The finger touches the wall's front at three heights. A touch at 2 m must not lift the piece
    // by some cells, so the floor's height is expected for all three.
    for (const float height : {0.2f, 1.f, 2.f}) {
        const Vector3 finger{0.1f, STOREY + height, wall.boundInfo->GetWorldBounds().min.z};
        EXPECT_NEAR(builder().SnapObjectHitNormal(held, finger, -Vector3::FORWARD, true).y, STOREY, 0.01f) << height;
    }
}

TEST_F(BuilderTest, TheKnobBehindAPlankCanBeReachedOverIt) {
    constexpr float DISTANCE = 9, ASIDE = 0.8f;  // from the camera, so that it sees the plank beside the player
    Choose("Block_Plank");
    Tap({0.3f, 0, 5.1f});
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_BUILD_OBJECT, WorldBuilderEditMode::NONE, false, ItemManager::GetItem("Block_Plank"));
    const Ref<WorldBlockObject> plank = Block(1);
    Tap(plank->boundInfo->boundWorldCenter());
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::SCALE);
    // Knob 2 sits on top and knob 4 on the far side, away from the camera.
    const SceneObject &top = *box.allKnobs[2], &behind = *box.allKnobs[4];
    const Vector3 closeAbove{0, 0.07f, -0.3f};  // the plank's edge, from the knob behind it
    // Each cover is the way from the far knob to something that hides it from the camera: first
    // the knob on top, then the plank's own edge.
    for (const Vector3& cover : {top.position() - behind.position(), closeAbove}) {
        // Goes back from the eye along the cover until the far knob is 9 m away in z, so eye,
        // cover and knob lie almost in one line. For closeAbove the factor is 9 / 0.3 = 30, which
        // puts the knob 0.07 * 30 = 2.1 below the eye. ASIDE then moves it to the right.
        const Vector3 eye = Camera::Main()->object().position(), place = eye - cover * (DISTANCE / -cover.z) + Vector3::RIGHT * ASIDE;
        // The plank is moved by the difference between the wanted and the present place of its far
        // knob, as the knob goes along with it.
        plank->object().SetPosition(plank->object().position() + place - behind.position());
        RunFrames(2);
        const float length = plank->boundInfo->boundScaledSize.z;
        const Vector3 knob = behind.position();
        Drag(knob, knob + Vector3::FORWARD * 1.5f);
        // A pull of 1.5 has to lengthen the plank by about a cell at least. If the finger took the
        // covering knob instead, the length along z would not grow.
        EXPECT_GT(plank->boundInfo->boundScaledSize.z, length + 0.7f) << Text(cover);
    }
}

TEST_F(BuilderTest, AStoolThatIsShiftedOffABlockStandsOnTheFloorUnlessItWasLifted) {
    LayBlockAndReopen();
    Choose("Furniture_Stool");
    // The tap is at the height of the block's top, so the stool stands on the block.
    Tap({0.3f, 0.75f, 5});
    const Ref<WorldBlockObject> stool = Block(2);
    ASSERT_TRUE(stool);
    EXPECT_NEAR(stool->object().position().y, 0.75f, 0.01f);
    Tap(stool->boundInfo->boundWorldCenter());
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    // Pulls one knob and returns the height of the stool afterwards. The handles are switched on
    // again each time, and the knob is looked up only after two frames, when the box has followed
    // the stool.
    const auto shift = [&](std::size_t p_face, const Vector3& p_offset) {
        box.Activate(ObjectEditType::LIFT);
        RunFrames(2);
        const Vector3 knob = box.allKnobs[p_face]->position();
        Drag(knob, knob + p_offset);
        return stool->object().position().y;
    };
    // Two cells to the side there is no block below, so the stool comes down to the floor.
    EXPECT_NEAR(shift(0, Vector3::RIGHT * 1.7f), 0, 0.01f);
    // Lifting it by 0.9 snaps to one cell, which is 0.75.
    EXPECT_NEAR(shift(2, Vector3::UP * 0.9f), 0.75f, 0.01f);
    // Now the height was chosen by the player, so a shift to the side keeps it although nothing is
    // below.
    EXPECT_NEAR(shift(0, Vector3::RIGHT * 0.9f), 0.75f, 0.01f);
}

TEST_F(BuilderTest, FurnitureIsShiftedOntoPlanksAndADoorThereLinesUpWithItsWall) {
    constexpr float CELL = 0.75f, TOP = 0.25f;  // the planks lie on uneven ground
    for (int i = 0; i < 4; ++i) {
        WorldObject& plank = MakeStanding(ItemManager::GetItem("Block_Plank"));
        plank.object().SetLocalScale(Vector3::ONE * CELL);
        plank.boundInfo->ReloadBound();
        // The planks fill four cells in a row along x, with the first middle at 1.5 cells. Their
        // height is taken off TOP, so their upper side is at 0.25 whatever their thickness.
        plank.object().SetPosition({CELL * (1.5f + static_cast<float>(i)), TOP - plank.boundInfo->boundScaledSize.y, CELL * 6.5f});
    }
    Choose("Furniture_Stool");
    Tap({0, 0, 5});
    const Ref<WorldBlockObject> stool = Block(1);
    ASSERT_TRUE(stool);
    Tap(stool->boundInfo->boundWorldCenter());
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::LIFT);
    RunFrames(2);
    const Vector3 knob = box.allKnobs[0]->position(), before = stool->object().position();
    Drag(knob, knob + Vector3::RIGHT * 1.7f);
    // A pull of 1.7 comes to two cells, or 1.5 m, and the stool rises by the 0.25 of the planks.
    EXPECT_NEAR(Distance(stool->object().position(), before + Vector3{2 * CELL, TOP, 0}), 0, 0.01f) << Text(stool->object().position());

    WorldObject& door = MakeStanding(ItemManager::GetItem("Block_Door"));
    door.SwitchLayer(LayerHelper::LAYER_DRAG);
    // The door is held over planks at 0.25, but it has to stand at 0, the grid layer of the walls,
    // or it would be a step higher than the wall beside it.
    EXPECT_NEAR(builder().SnapObjectHitNormal(door, {CELL * 4, TOP, CELL * 6.5f}, Vector3::UP, true).y, 0, 0.01f);
}

TEST_F(BuilderTest, ABlockOfAnEarlierVisitIsExtendedUntilThePlayersLastOne) {
    LayBlockAndReopen();
    Settle();
    // The middle at 0.375 comes back as 0.38, so the block is slightly off the grid when it is
    // extended.
    Arrive();  // positions are stored in hundredths of a metre
    Trigger(PanelState::SHOW);
    Tap(Block(1)->boundInfo->boundWorldCenter());
    // Leaves two stones in the inventory, while the pull of 3 m below would need four.
    PlayerInventory::instance().SetItem("Block_Stone", 2);
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::CLONE_EXTEND);
    RunFrames(2);
    const Vector3 knob = box.allKnobs[0]->position();
    Drag(knob, knob + Vector3::RIGHT * 3);
    // The first block and two copies: the extension ends when the inventory is empty.
    EXPECT_EQ(builder().container->children().size(), 3u);
    EXPECT_EQ(Owned("Block_Stone"), 0);
    // With nothing left to extend with, handles and selection are gone. The next tap shows that
    // selecting still works afterwards.
    EXPECT_FALSE(box.isShow() || builder().selectedObject);
    Tap(Block(2)->boundInfo->boundWorldCenter());
    EXPECT_EQ(builder().selectedObject, Ref<WorldObject>(Block(2)));
}

TEST_F(BuilderTest, OnAFloorOfPlanksThingsAreTurnedUprightAndCopied) {
    constexpr float CELL = 0.75f;
    const Vector3 place{CELL / 2, 0, CELL * 6.5f};
    const auto make = [&](const char* p_item, const Vector3& p_cells, float p_height) -> WorldObject& {
        WorldObject& made = MakeStanding(ItemManager::GetItem(p_item));
        made.object().SetLocalScale(p_cells * CELL);
        made.object().SetPosition(place + Vector3::UP * p_height);
        made.boundInfo->ReloadBound();
        return made;
    };
    // One object on a floor of planks, with the heights at which its lower end must be when it
    // lies and when it stands upright.
    struct Case {
        const char* item;
        float length, floor, lying, upright;  // cells along z; the heights of the planks' top and of the object's lower end
    };
    const Case cases[] = {{"Block_Plank", 1, 0.05f, 0.05f, 0},  // lies between two layers of the grid
                          {"Block_Brick", 3, 0.2f, 0, 0},
                          {"Block_Brick", 3, 0.25f, CELL, CELL}};  // as if its end lay on a slope
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    for (const Case& one : cases) {
        WorldObject &planks = make("Block_Plank", {7, 1, 7}, 0), &turned = make(one.item, {1, 1, one.length}, one.lying);
        // Sets the planks by their upper side, so the floor has the height of the case whatever
        // the planks' thickness is.
        planks.object().SetPosition(place + Vector3::UP * (one.floor - planks.boundInfo->boundScaledSize.y));
        RunFrames(1);
        Tap(turned.boundInfo->boundWorldCenter());
        ASSERT_EQ(builder().selectedObject.Get(), &turned);
        box.Activate(ObjectEditType::ROTATION);
        // The first quarter turn puts the object upright and the second lays it down again, so a
        // height that is lost on the way shows up here.
        for (const float height : {one.upright, one.lying}) {
            RunFrames(2);
            const Vector3 knob = box.GetFaceInFrontOfCamera().object().position();
            Drag(knob, knob + Vector3::UP * 1.8f);
            EXPECT_NEAR(turned.boundInfo->GetWorldBounds().min.y, height, 0.01f) << one.item << " on planks at " << one.floor;
        }
        Ask("duplicate");
        // The copy must appear right beside its original, at most a little more than one cell
        // away.
        EXPECT_LT(Distance(builder().actionObject->object().position(), turned.object().position()), CELL * 1.1f) << one.item;
        // Puts the copy away before planks and original are destroyed, so the next case starts
        // with an empty hand.
        builder().StopBuilderEditMode();
        for (WorldObject* made : {&planks, &turned}) builder().DestroyObject(made, true, true);
        RunFrames(2);
    }
}

TEST_F(BuilderTest, PlanksAreStretchedUnderWallsAndRugsShiftedUnderTables) {
    constexpr float CELL = 0.75f;
    // A thing on the floor, another one that stands some cells to the right, and whether the first
    // may go below the second.
    struct Case {
        const char *floor, *standing;
        ObjectEditType type;
        float distance;  // cells between them
        bool isAllowed;
    };
    // A plank may be stretched under a wall but not into another plank. Shifting a plank into a
    // wall is refused, while a rug may be shifted under a table.
    const Case cases[] = {{"Block_Plank", "Block_Brick", ObjectEditType::SCALE, 0, true},
                          {"Block_Plank", "Block_Brick", ObjectEditType::SCALE, 2, true},
                          {"Block_Plank", "Block_Plank", ObjectEditType::SCALE, 2, false},
                          {"Block_Plank", "Block_Brick", ObjectEditType::LIFT, 2, false},  // which would hide it
                          {"Furniture_Rug", "Furniture_Table", ObjectEditType::LIFT, 3, true}};
    for (const Case& one : cases) {
        WorldObject &floor = MakeStanding(ItemManager::GetItem(one.floor)), &standing = MakeStanding(ItemManager::GetItem(one.standing));
        floor.object().SetPosition({CELL / 2, 0, CELL * 6.5f});
        standing.object().SetPosition(floor.object().position() + Vector3::RIGHT * one.distance * CELL);
        RunFrames(1);
        // Selected by a call and not by a tap, as the standing thing may cover the floor piece
        // from the camera.
        handler().handlerObject->SelectObject(&floor, true);
        SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
        box.Activate(one.type);
        RunFrames(2);
        const Vector3 knob = box.allKnobs[0]->position();
        const float before = floor.boundInfo->GetWorldBounds().max.x;
        Drag(knob, knob + Vector3::RIGHT * 2 * CELL);
        // The pull is two cells long. In the cases with two cells of distance, a plank from 0 to
        // 0.75 that is stopped at the wall ends at 1.5, which is one cell and not more. Only one
        // that goes underneath gets past it.
        EXPECT_EQ(floor.boundInfo->GetWorldBounds().max.x > before + CELL, one.isAllowed) << one.floor << " and " << one.standing;
        for (WorldObject* made : {&floor, &standing}) builder().DestroyObject(made, true, true);
        RunFrames(2);
    }
}

TEST_F(BuilderTest, ARugGoesUnderTheTableThatTheFingerTouches) {
    WorldObject &table = MakeStanding(ItemManager::GetItem("Furniture_Table")), &rug = MakeStanding(ItemManager::GetItem("Furniture_Rug"));
    table.object().SetPosition({0, 0, 6});
    rug.SwitchLayer(LayerHelper::LAYER_DRAG);
    RunFrames(1);
    const float edge = table.boundInfo->GetWorldBounds().min.z;
    // The finger touches the table's front at 0.3 m, so both the point and the direction speak for
    // a wall.
    const Vector3 place = builder().SnapObjectHitNormal(rug, {0, 0.3f, edge}, -Vector3::FORWARD, true);
    EXPECT_LT(place.y, 0.01f);
    // The rug's far edge lies at least half a metre behind the table's front, so it is under the
    // table and not just before it.
    EXPECT_GT(rug.boundInfo->GetWorldBounds().max.z, edge + 0.5f);
}

TEST_F(BuilderTest, ARugStaysInFrontOfTheDoorThatTheFingerTouches) {
    WorldObject &door = MakeStanding(ItemManager::GetItem("Block_Door")), &wall = MakeStanding(ItemManager::GetItem("Block_Brick"));
    WorldObject& rug = MakeStanding(ItemManager::GetItem("Furniture_Rug"));
    door.object().SetPosition({0, 0, 6});
    wall.object().SetPosition(Vector3{-0.75f, 0, 4.9f} - wall.boundInfo->GetWorldBounds().max.flat());  // leaves less room there than behind it
    rug.SwitchLayer(LayerHelper::LAYER_DRAG);
    RunFrames(1);
    // The ray gives the point and the direction of the surface that a finger would really meet, as
    // the door's face needn't be where its position is.
    const Hit touched = Physics::CastRay({{0, 0.3f, 3}, Vector3::FORWARD}, 5, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
    builder().SnapObjectHitNormal(rug, touched.point, touched.normal, true);
    // The door's middle is at z = 6. The rug must end before it, even though there is more room on
    // the other side.
    EXPECT_LT(rug.boundInfo->GetWorldBounds().max.z, 6);
}

TEST_F(BuilderTest, AFloorIsExtendedPastAPillar) {
    constexpr float CELL = 0.75f;
    const Vector3 place{CELL / 2, 0, CELL * 6.5f};
    WorldObject &floor = MakeStanding(ItemManager::GetItem("Block_Plank")), &pillar = MakeStanding(ItemManager::GetItem("Block_Brick"));
    // The floor piece is three cells deep and the pillar stands level with its middle, two cells
    // to the right, so the second copy has to go under it.
    floor.object().SetLocalScale(Vector3{1, 1, 3} * CELL);
    floor.object().SetPosition(place);
    floor.boundInfo->ReloadBound();
    pillar.object().SetPosition(place + Vector3::RIGHT * 2 * CELL);
    RunFrames(1);
    handler().handlerObject->SelectObject(&floor, true);
    SelectionBoxIndicator& box = *builder().selectionBoxIndicator;
    box.Activate(ObjectEditType::CLONE_EXTEND);
    RunFrames(2);
    const Vector3 knob = box.allKnobs[0]->position();
    const int owned = Owned("Block_Plank");
    Drag(knob, knob + Vector3::RIGHT * 3.2f * CELL);
    // The pull of 3.2 cells makes three copies, which shows that the row went on after the pillar.
    EXPECT_EQ(Owned("Block_Plank"), owned - 3);
}

TEST_F(BuilderTest, ALanternThatIsTurnedStaysOnItsShelf) {
    WorldObject& shelf = MakeStanding(ItemManager::GetItem("Furniture_Shelf"));
    builder().SnapObjectHitNormal(shelf, {0.2f, 0, 5}, Vector3::UP, true);
    const Bounds box = shelf.boundInfo->GetWorldBounds();
    WorldObject& lantern = MakeStanding(ItemManager::GetItem("Furniture_Lantern"));
    RunFrames(1);
    // The middle of the shelf's upper side is where the finger puts the lantern.
    const Vector3 finger{box.center().x, box.max.y, box.center().z};
    const float height = builder().SnapObjectHitNormal(lantern, finger, Vector3::UP, true).y;
    ASSERT_NEAR(height, box.max.y, 0.1f);
    RunFrames(1);
    Tap(lantern.boundInfo->boundWorldCenter());
    ASSERT_EQ(builder().selectedObject.Get(), &lantern);
    SelectionBoxIndicator& frame = *builder().selectionBoxIndicator;
    frame.Activate(ObjectEditType::ROTATION);
    // Four quarter turns make a full circle. The height is checked after each, so a lantern that
    // drops off halfway is noticed.
    for (int turn = 1; turn <= 4; ++turn) {
        RunFrames(2);
        const Vector3 knob = frame.GetFaceInFrontOfCamera().object().position();
        Drag(knob, knob + Vector3::RIGHT * 1.8f);
        // Compared with the height from the first placing, so small errors can't add up over the
        // turns.
        EXPECT_NEAR(lantern.object().position().y, height, 0.01f) << "after quarter turn " << turn;
    }
}

TEST_F(BuilderTest, TheCopyOfAWallDoesNotAppearBehindIt) {
    constexpr float CELL = 0.75f;
    const auto make = [&](const Vector3& p_cells, const Vector3& p_place) -> WorldObject& {
        WorldObject& made = MakeStanding(ItemManager::GetItem("Block_Brick"));
        made.object().SetLocalScale(p_cells * CELL);
        made.object().SetPosition(p_place);
        made.boundInfo->ReloadBound();
        return made;
    };
    WorldObject& wall = make({3, 3, 1}, {CELL / 2, 0, CELL * 7.5f});
    make({1, 1, 1}, {CELL / 2, 0, CELL * 6.5f});  // in front of it
    RunFrames(1);
    // The tap is one cell above the wall's middle, at 2.5 cells, well above the small block that
    // stands in front.
    Tap(wall.boundInfo->boundWorldCenter() + Vector3::UP * CELL);
    ASSERT_EQ(builder().selectedObject.Get(), &wall);
    Ask("duplicate");
    // The camera looks towards larger z, so a copy with a larger z than the wall would be hidden
    // by it.
    EXPECT_LT(builder().actionObject->object().position().z, wall.object().position().z + 0.01f);
}

TEST_F(BuilderTest, NoTwoBlocksShareAPlaceAndNeighboursTouch) {
    for (const Shared<ItemVO>& item : Assets::Find<ListItemsVO>("Data/ListItemsVO/BuilderBlocks")->items) {
        WorldObject &standing = MakeStanding(item), &held = MakeStanding(item);
        const Vector3 place = builder().SnapObjectToGrid(standing, {0, 0, 6}, true), size = standing.boundInfo->boundScaledSize;
        // The held one is parked far away. CheckObjectOverlap is asked about the given place, not
        // about where the object is.
        held.object().SetPosition({0, 0, -20});
        RunFrames(1);
        // A block takes up its place however it is turned, so a second one of its kind must be
        // refused in each of these positions.
        for (const float turn : {0.f, 90.f, 180.f}) {
            held.object().SetRotation(Quaternion::About(Vector3::UP, turn));
            EXPECT_TRUE(builder().CheckObjectOverlap(&held, place)) << item->id << " turned by " << turn;
        }
        // Exactly one height up, the two touch without sharing space, which has to be allowed.
        EXPECT_FALSE(builder().CheckObjectOverlap(&held, place + Vector3::UP * size.y)) << item->id << " on top of another";
        // A block narrower than a cell still needs a whole one, so the step is at least 0.75. The
        // held one is turned by 180 degrees here, which leaves its width along x as it was.
        EXPECT_FALSE(builder().CheckObjectOverlap(&held, place + Vector3::RIGHT * std::max(size.x, 0.75f))) << item->id << " beside another";
        for (WorldObject* made : {&standing, &held}) handler().DestroyObject(made);
        RunFrames(1);
    }
}

TEST_F(BuilderTest, FurnitureStandsBesideAPillarAndNotInIt) {
    constexpr float TOUCH = 0.05f;
    const Vector3 pillar{0.375f, 0, 6.375f};
    // Three stones on top of each other make a pillar 2.25 high, so a touch at 1 m meets its side.
    for (const float height : {0.f, 0.75f, 1.5f})
        builder().SnapObjectToGrid(MakeStanding(ItemManager::GetItem("Block_Stone")), pillar + Vector3::UP * height, true);
    for (const Shared<ItemVO>& item : Assets::Find<ListItemsVO>("Data/ListItemsVO/BuilderHouse")->items) {
        WorldObject& held = MakeStanding(item);
        held.SwitchLayer(LayerHelper::LAYER_DRAG);
        // A ground anchor other than zero marks things that hang on walls; they are turned and
        // checked differently below.
        const bool isHanging = held.boundInfo->groundAnchor != Vector3();
        for (const Vector3& side : {Vector3{1, 0, 0}, Vector3{-1, 0, 0}, Vector3{0, 0, 1}, Vector3{0, 0, -1}})
            for (const float turn : {0.f, 90.f})
                for (const bool isOnGround : {false, true}) {
                    // On the ground the finger is 0.45 from the pillar's middle, that is 0.075
                    // before its face. On the wall it is 0.375 away, right on the face, and 1 m
                    // up.
                    const Vector3 finger = pillar + side * (isOnGround ? 0.45f : 0.375f) + Vector3::UP * (isOnGround ? 0.f : 1.f);
                    // Hanging things look away from the pillar, with their back to it. The others
                    // are tried in two directions, as their width and depth may differ.
                    held.object().SetRotation(isHanging ? Quaternion::Looking(side) : Quaternion::About(Vector3::UP, turn));
                    const Vector3 place = builder().SnapObjectHitNormal(held, finger, isOnGround ? Vector3::UP : side, true);
                    const std::string where = Text(item->id, " turned by ", turn, isOnGround ? " on the ground at " : " on the wall at ", finger);
                    EXPECT_TRUE(builder().FindOverlapping(&held, place, TOUCH).empty()) << where;
                    // Things stand on the ground even if the finger has touched the wall. Only
                    // hanging ones that are put to the wall may be higher.
                    EXPECT_TRUE(std::abs(place.y) < 0.01f || (isHanging && !isOnGround)) << where << " is at height " << place.y;
                }
        handler().DestroyObject(&held);
        RunFrames(1);
    }
}

TEST_F(BuilderTest, WhatIsPutOntoAMachineStandsOnTheGroundBesideIt) {
    WorldObject& machine = MakeStanding(ItemManager::GetItem("Block_Stone"));
    machine.object().SetPosition({0.375f, 0, 4.875f});
    // The RigidBody is what makes this stone count as a machine. Being kinematic, it stays in
    // place without support.
    machine.object().Add<RigidBody>().isKinematic = true;
    int placed = 0;
    for (const char* item : {"Furniture_Chair", "Block_Wood"}) {
        Choose(item);
        // The tap is on the upper side of the stone, where a thing would be stacked if the stone
        // were a plain block.
        Tap({0.375f, 0.75f, 4.875f});
        // The stone has no number, so the things that are placed count from 1.
        ASSERT_TRUE(Block(++placed)) << item;
        EXPECT_LT(Block(placed)->object().position().y, 0.01f) << item;
    }
}

TEST_F(BuilderTest, ATrophyTouchesTheWindowThatItHangsOnAndHangsOnNoFurniture) {
    WorldObject& trophy = MakeStanding(ItemManager::GetItem("Furniture_Trophy"));
    // The trophy faces the player, so its back is towards the front of whatever stands behind it.
    trophy.object().SetRotation(Quaternion::Looking(-Vector3::FORWARD));
    trophy.SwitchLayer(LayerHelper::LAYER_DRAG);
    for (const char* item : {"Block_Window", "Furniture_Wardrobe"}) {
        WorldObject& standing = MakeStanding(ItemManager::GetItem(item));
        builder().SnapObjectToGrid(standing, {0.375f, 0, 6.375f}, true);
        RunFrames(1);
        const Bounds box = standing.boundInfo->GetWorldBounds();
        const float height = builder().SnapObjectHitNormal(trophy, {box.center().x, 0.5f, box.min.z}, -Vector3::FORWARD, true).y;
        const float gap = box.min.z - trophy.boundInfo->GetWorldBounds().max.z;
        // On the window both parts must hold: the trophy is above the floor, and its back is
        // within 1 cm of the glass's front. For furniture at least one of them must fail.
        EXPECT_EQ(height > 0.1f && std::abs(gap) < 0.01f, !standing.boundInfo->isOnlyAllowMoveRotate) << item;
        for (const float aside : {-0.3f, 0.1f, 0.3f}) {
            if (standing.boundInfo->isOnlyAllowMoveRotate) break;
            const Vector3 finger{box.center().x + aside, 0.5f, box.min.z};
            // Touches at -0.3, 0.1 and 0.3 from the middle must all end in the middle, as the
            // trophy would otherwise stick out at the side.
            EXPECT_NEAR(builder().SnapObjectHitNormal(trophy, finger, -Vector3::FORWARD, true).x, box.center().x, 0.01f) << "half beside the window";
        }
        handler().DestroyObject(&standing);
    }
}

// Everything that can be built, beside, on and below other things, seen from anywhere around them.
TEST_F(BuilderTest, AThousandThingsLandWhereTheFingerIs) {
    // FARTHEST limits the way between finger and object, TOUCH is an overlap that still counts as
    // touching, and DEEPEST is the larger one that blocks may have.
    constexpr float CELL = 0.75f, FARTHEST = 0.45f, TOUCH = 0.05f, DEEPEST = 0.3f;  // metres
    const Vector3 middle{CELL / 2, 0, 12 + CELL / 2};                               // far enough from the player
    std::vector<Shared<ItemVO>> items;
    for (const char* id : {"PetItem_Ball", "PetItem_Disc", "PetItem_Bed", "PetItem_Bowl", "PetItem_Hut"}) items.push_back(ItemManager::GetItem(id));
    for (const char* list : {"BuilderBlocks", "BuilderHouse", "BuilderGarden"})
        for (const auto& item : Assets::Find<ListItemsVO>(Text("Data/ListItemsVO/", list))->items) items.push_back(item);
    int refused = 0;
    for (unsigned seed = 0; seed < 1000; ++seed) {
        // A new generator for each round makes a round independent of those before it. The seed
        // stands first in the message of a failure, so that round can be repeated alone.
        std::mt19937 random(seed);
        const auto any = [&](float p_from, float p_to) { return std::uniform_real_distribution(p_from, p_to)(random); };
        WorldObject& wall = MakeStanding(ItemManager::GetItem("Block_Brick"));
        // Rounding down gives whole cells: 1 to 8 in length and 1 to 3 in height.
        wall.object().SetLocalScale(Vector3{std::floor(any(1, 9)), std::floor(any(1, 4)), 1} * CELL);
        wall.boundInfo->ReloadBound();
        builder().SnapObjectToGrid(wall, middle, true);
        WorldObject& neighbour = MakeStanding(items[random() % items.size()]);
        builder().SnapObjectHitNormal(neighbour, middle + Vector3{any(-1, 1), 0, any(-2, 2)}, Vector3::UP, true);
        WorldObject& held = MakeStanding(items[random() % items.size()]);
        held.object().SetRotation(Quaternion::About(Vector3::UP, 90 * std::floor(any(0, 4))));
        held.SwitchLayer(LayerHelper::LAYER_DRAG);

        // The eye goes around the middle at a distance of 6 m and a height of 2 to 5 m, so things
        // are touched from the front, the back and the sides.
        const Vector3 eye = middle + Quaternion::About(Vector3::UP, any(0, 360)) * Vector3{0, any(2, 5), 6};
        const Vector3 target = middle + Vector3{any(-2, 2), any(0, 1), any(-1.5f, 1.5f)};
        // The ray goes from the eye through the target, and the first thing it meets is what the
        // finger touches. The target itself may be hidden behind it.
        const Hit finger = Physics::CastRay({eye, target - eye}, 50, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
        const Vector3 place = builder().SnapObjectHitNormal(held, finger.point, finger.normal, true);
        if (builder().CheckObjectOverlap(&held, place) || BuilderPlacement::IsStuck(held, place)) {
            // A place without room is a valid answer and isn't checked further, but the rounds
            // that end like this are counted.
            ++refused;
        } else {
            const std::string what = Text(seed, ": ", held.itemVO->id, " beside ", neighbour.itemVO->id, ", put to ", finger.point, " on ",
                                          finger.collider->object().name, ", lands at ", place);
            const Bounds box = held.boundInfo->GetWorldBounds();
            // Limits the finger's point to the box and measures what is left on the ground plane.
            // A finger at x = 1 beside a box from 0 to 0.75 is 0.25 away, and one within the
            // outline is 0 away.
            EXPECT_LT((Min(Max(finger.point, box.min), box.max) - finger.point).flat().length(), FARTHEST) << what;
            const bool isBlock = !held.boundInfo->isOnlyAllowMoveRotate;  // its cell may reach into a plant, and a ladder hangs in the middle of it
            for (const Ref<WorldObject>& other : builder().FindOverlapping(&held, place, isBlock ? DEEPEST : TOUCH))
                ADD_FAILURE() << what << ", in " << other->itemVO->id;
            // The ray starts 0.1 above the lower side and is 0.2 long, so it finds a floor down to
            // 0.1 below the object.
            const Ray down{{box.center().x, box.min.y + 2 * TOUCH, box.center().z}, -Vector3::UP};
            const bool isStanding = bool(Physics::CastRay(down, 4 * TOUCH, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE));
            EXPECT_TRUE(isStanding || isBlock || held.boundInfo->groundAnchor != Vector3()) << what << ", in the air";
        }
        for (WorldObject* made : {&wall, &neighbour, &held}) handler().DestroyObject(made);
        RunFrames(1);
    }
    // Without this limit the test would pass if the builder refused everything. Fewer than 10 of
    // 1000 rounds may end without a place.
    EXPECT_LT(refused, 10);
}

TEST_F(BuilderTest, NewFurnitureTurnsItsBackToAWallOrShowsThePlayerItsFront) {
    LayBlockAndReopen();  // with its faces at z = 4.5 and 5.25
    Ref<WorldBlockObject> wall = Block(1);
    // The wall is three cells wide and high, from x = -0.75 to 1.5, so the first chair has it
    // right behind its back and the second one stands clear of it.
    wall->object().SetLocalScale(Vector3{3, 3, 1} * 0.75f);
    wall->boundInfo->ReloadBound();
    Choose("Furniture_Chair");
    Tap({0.4f, 0, 4.2f});
    Tap({-2, 0, 3});
    ASSERT_TRUE(Block(2) && Block(3));
    // The first chair is 0.3 before the wall's face, so it must look away from it, towards smaller
    // z.
    EXPECT_GT(Dot(Block(2)->object().forward(), -Vector3::FORWARD), 0.99f) << Built();
    // Away from walls the front is turned to the camera. 0.7 allows about 45 degrees, which leaves
    // room for a chair that turns in quarter steps.
    EXPECT_GT(Dot(Block(3)->object().forward(), -Camera::Main()->object().forward().flat().normalized()), 0.7f);
}

TEST_F(BuilderTest, ABlockWithoutRoomStaysInHandAndOneOnTheInterfaceIsPutAway) {
    LayBlockAndReopen();
    const int owned = Owned("Block_Stone");
    const Vector3 middle = Block(1)->boundInfo->boundWorldCenter();
    Tap(middle);
    world().mainPlayer()->object().SetPosition({-1.125f, 0, 4.875f});
    // One second for the camera to follow the player to the new place.
    RunFrames(50);
    Drag(middle, world().mainPlayer()->object().position());
    // The player stands in the way, so the block is neither set down there nor sent back. It
    // remains in the hand and visible until the next tap finds room.
    EXPECT_EQ(builder().actionObject, Block(1));
    EXPECT_TRUE(Block(1)->isShowing());
    Tap({1.5f, 0, 6});
    EXPECT_FALSE(builder().actionObject);
    EXPECT_GT(Block(1)->object().position().x, 1);

    SceneObject& window = Make<TouchArea>(R"({ "layer": "UI", "TouchArea": { "size": [4000, 100] } })").object();
    window.SetPosition({0, 540, 0});
    const Vector3 there = Block(1)->boundInfo->boundWorldCenter();
    // First the window opens while the finger is already there, then it is open from the start.
    // The block has to be at the same place for the second round, which taps on the same point.
    for (const bool isOpenBefore : {false, true}) {
        window.SetActive(isOpenBefore);
        Tap(there);
        for (int i = 0; i < 3; ++i) Point(there, true);
        for (const bool isDown : {true, true, false}) {
            Input::SetFinger(0, {Seen(there).x, static_cast<float>(Screen::height()) - 5}, isDown);
            RunFrames(1);
            // Runs after the first of the three frames, so in the first round the window appears
            // under a finger that is already dragging.
            window.SetActive(true);
        }
        RunFrames(2);
        EXPECT_EQ(bool(Block(1)), !isOpenBefore) << "a window that opens over it takes nothing away";
        // owned was counted with the block standing, so putting it away gives one back. The flag
        // counts as 0 or 1 here.
        EXPECT_EQ(Owned("Block_Stone"), owned + isOpenBefore);
    }
}

TEST_F(BuilderTest, VisitorBuildsAlongWithinLimits) {
    TestPlayer bob(server, "bob");
    Visit(bob, {3, 0, 0});
    // Makes the request for a block that only differs in its id and its width.
    const auto block = [&](const char* p_id, float p_scale) {
        return Table{
            {"wi", room->worldId()}, {"id", p_id},  {"i", "Block_Wood"}, {"x", 3.f}, {"y", 0.f}, {"z", 6.f}, {"rx", 0.f}, {"ry", 0.f}, {"rz", 0.f},
            {"sx", p_scale},         {"sy", 0.75f}, {"sz", 0.75f}};
    };
    // The server takes a width of 15 and refuses 5000, so its limit is wider than that of the
    // client.
    EXPECT_FALSE(bob.Ask("world.ba", block("bob_1", 15)).Has("error"));
    EXPECT_TRUE(bob.Ask("world.ba", block("bob_2", 5000)).Has("error"));
    Settle();
    const Ref<WorldObject> his = world().handlerObject->GetTrackObject("bob_1");
    ASSERT_TRUE(his);
    EXPECT_EQ(his->owner, "bob");
    // The server has kept 15, but the client shows no more than 6, so a large block from another
    // player can't fill the view.
    EXPECT_EQ(his->object().localScale().x, 6) << "as large as that block may be";

    Choose("Block_Wood");
    Tap({0.3f, 0, 5.1f});
    Settle();
    // Counted while her block stands, so its return shows as one more.
    const int owned = Owned("Block_Wood");
    EXPECT_FALSE(bob.Ask("world.br", {{"wi", room->worldId()}, {"id", "ann_1"}, {"cx", 0}, {"cy", 0}, {"cz", 0}}).Has("error"));
    Settle();
    EXPECT_FALSE(Block(1));
    EXPECT_EQ(Owned("Block_Wood"), owned + 1) << "it is still hers";
}

TEST_F(BuilderTest, ABlockThatAFriendRemovesDuringTheArrivalIsStillHers) {
    Choose("Block_Wood");
    Tap({0.3f, 0, 5.1f});
    Trigger(PanelState::HIDE);
    Settle();
    const int owned = Owned("Block_Wood");
    Open();
    // The world exists from here on but isn't ready yet, so the message below arrives in the
    // middle of loading.
    ASSERT_TRUE(RunUntil([] { return bool(WorldController::instance); }));
    // The message is dispatched locally, and the server still lists the block. The removal must
    // therefore win over the answer that brings the block.
    EventManager::DispatchEvent(SFSCommand::WORLD_BLOCK_REMOVE, Table{{"wi", room->worldId()}, {"id", "ann_1"}, {"status", 2}}, "");
    ASSERT_TRUE(RunUntil([] { return world().isReady; }));
    EXPECT_FALSE(Block(1));
    EXPECT_EQ(Owned("Block_Wood"), owned + 1);
}

TEST_F(BuilderTest, TheServersTotalLeavesOutWhatItHasYetToHearOf) {
    // Acts as if the server had just sent this total, and returns what the inventory makes of it.
    const auto take = [](int p_total) {
        PlayerInventory::instance().SetTotal("Block_Wood", p_total);
        return Owned("Block_Wood");
    };
    const int owned = Owned("Block_Wood");
    Choose("Block_Wood");
    Tap({0.3f, 0, 5.1f});
    Tap({1.5f, 0, 6});
    // The server hasn't counted the two placed blocks yet, so they are taken off its total.
    EXPECT_EQ(take(owned), owned - 2);
    builder().DestroyObject(Block(2), true, true);
    // The second block was placed and removed again, and the two cancel out. Only the first one is
    // still to be taken off.
    EXPECT_EQ(take(owned), owned - 1) << "neither placed nor removed, as far as the server knows";
    Settle();
    // After Settle the server's total already leaves out the standing block, so nothing more may
    // be taken off.
    EXPECT_EQ(take(owned - 1), owned - 1);
    builder().DestroyObject(Block(1), true, true);
    // The removal isn't known to the server yet, so one is added to its total.
    EXPECT_EQ(take(owned - 1), owned);
}

TEST_F(BuilderTest, RefusedChangesAreUndone) {
    Choose("Block_Wood");
    Tap({0.3f, 0, 5.1f});
    Settle();
    const int owned = Owned("Block_Wood");
    const Vector3 before = Block(1)->object().position();
    // The id is kept as text, because the block no longer exists when its removal is refused.
    const std::string id = Block(1)->nId;
    BlockBuilderData& records = *world().handlerBuilder->builderGlobalProcess->blockBuilderData;
    // Dispatches an answer with an error code, as it would come from the server, so no real
    // refusal has to be brought about.
    const auto refuse = [&](std::string_view p_command) {
        EventManager::DispatchEvent(p_command, Table{{"wi", room->worldId()}, {"id", id}}, std::string("b001"));
        RunFrames(2);
    };
    BlockDAO moved = *records.FindBlock(id);
    moved.pos += Vector3{3, 0, 0};
    // Object and record are both moved, as they would be after a drag, so the refusal has to put
    // both back.
    Block(1)->object().SetPosition(moved.pos);
    records.UpdateBlockTransform(moved, false);
    refuse(SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE);
    EXPECT_LT(Distance(Block(1)->object().position(), before), 0.02f);

    world().handlerBuilder->builderGlobalProcess->DestroyObject(Block(1), true, true);
    EXPECT_EQ(Owned("Block_Wood"), owned + 1);
    refuse(SFSCommand::WORLD_BLOCK_REMOVE);
    // The block must be made again from what was remembered, and it is taken from the inventory
    // once more.
    ASSERT_TRUE(Block(1));
    EXPECT_LT(Distance(Block(1)->object().position(), before), 0.02f);
    EXPECT_EQ(Owned("Block_Wood"), owned);
}

// ---- The records

TEST_F(BuilderTest, ChangesAroundTheLoadAnswerCountOnce) {
    // A separate set of records for the same room. It hears the dispatched events but has no
    // objects in the world, so the test can watch what it reports.
    BlockBuilderData data(room);
    // Collects the reports in order: + for an added block, - for a removed one, and old>new for a
    // changed id.
    std::string told;
    data.EventAddBlock = [&](const Shared<BlockDAO>& p_block, bool) { told += "+" + p_block->nId; };
    data.EventRemoveBlock = [&](const Shared<BlockDAO>& p_block, bool) { told += "-" + p_block->nId; };
    data.EventUpdateBlockId = [&](const std::string& p_old, const std::string& p_new) { told += Text(" ", p_old, ">", p_new); };
    const auto tell = [&](std::string_view p_command, const char* p_id, Table p_more = {}, const char* p_error = "") {
        p_more["wi"] = room->worldId();
        p_more["id"] = p_id;
        // Status 2 marks a change by another player, which is what most of these messages stand
        // for; 1 marks the answer to one's own.
        if (!p_more.Has("status")) p_more["status"] = 2;
        EventManager::DispatchEvent(p_command, p_more, p_error);
    };
    tell(SFSCommand::WORLD_BLOCK_ADD, "bob_1");  // the server's answer contains this block as well
    tell(SFSCommand::WORLD_BLOCK_ADD, "bob_2");
    tell(SFSCommand::WORLD_BLOCK_REMOVE, "bob_1");
    // Until the server's answer has come, changes are kept back and nothing is reported.
    EXPECT_EQ(told, "");
    const Value::List blocks{Table{{"wi", room->worldId()}, {"id", "bob_1"}}, Table{{"wi", room->worldId()}, {"id", "ann_1"}}};
    const Value::List chunks{Table{{"id", "0_0_0"}, {"x", 0}, {"y", 0}, {"z", 0}, {"d", blocks}}};
    const auto load = [this](BlockBuilderData& p_data, std::int64_t p_edition, const Value::List& p_chunks) {
        p_data.EventOnLoadServerWorld({{"id", room->worldId()}, {"ai", p_edition}, {"chunks", p_chunks}});
        return p_data.allBlocks().size();
    };
    load(data, 7, chunks);
    // The kept changes are applied after the answer. bob_1 is in the answer already, so its adding
    // isn't reported again; bob_2 is added, and then bob_1 is removed. ann_1 and bob_2 remain.
    EXPECT_EQ(std::exchange(told, ""), "+bob_2-bob_1");
    EXPECT_EQ(data.allBlocks().size(), 2u);

    // An answer to one's own block may bring a new id, with the old one in oid. The block is
    // renamed and not added twice.
    tell(SFSCommand::WORLD_BLOCK_ADD, "ann_1x", {{"status", 1}, {"oid", "ann_1"}});
    tell(SFSCommand::WORLD_BLOCK_ADD, "ann_1x", {}, "b001");
    EXPECT_EQ(told, " ann_1>ann_1x-ann_1x") << "a refused block is taken back";

    BlockBuilderData cached(room), afterReset(room);
    // With the same edition as before, an empty list means that the stored blocks still hold. With
    // a new edition they no longer do, so nothing is left.
    EXPECT_GT(load(cached, 7, {}), 0u);
    EXPECT_EQ(load(afterReset, 8, {}), 0u);
}

TEST_F(BuilderTest, OfTwoWhoMoveABlockAtOnceTheLastCounts) {
    BlockBuilderData data(room);
    const Value::List blocks{Table{{"wi", room->worldId()}, {"id", "ann_1"}}};
    const Value::List chunks{Table{{"id", "0_0_0"}, {"x", 0}, {"y", 0}, {"z", 0}, {"d", blocks}}};
    data.EventOnLoadServerWorld({{"id", room->worldId()}, {"ai", std::int64_t{7}}, {"chunks", chunks}});
    // Changes a copy of the record and hands it over as the player's own move, which waits for the
    // server's confirmation.
    const auto moveTo = [&](float p_x) {
        BlockDAO moved = *data.FindBlock("ann_1");
        moved.pos.x = p_x;
        data.UpdateBlockTransform(moved, false);
    };
    // Delivers a move as the server would, with status 1 for the player's own and 2 for another's,
    // and returns where the record has the block then.
    const auto tell = [&](int p_status, float p_x) {
        EventManager::DispatchEvent(SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE,
                                    Table{{"wi", room->worldId()}, {"id", "ann_1"}, {"status", p_status}, {"x", p_x}, {"y", 0.f}, {"z", 0.f}}, "");
        return data.FindBlock("ann_1")->pos.x;
    };
    moveTo(1);
    moveTo(2);
    // Two own moves are still unconfirmed. They will reach the server after the other player's
    // move and overrule it, so that one is ignored.
    EXPECT_EQ(tell(2, 9), 2) << "the server has heard the other player first";
    // Confirms the first move only. The block must not jump back to 1, as the move to 2 is still
    // under way.
    EXPECT_EQ(tell(1, 1), 2);
    EXPECT_EQ(tell(2, 9), 2);
    EXPECT_EQ(tell(1, 2), 2);
    // Nothing of one's own is pending any more, so the other player's move is the latest and
    // counts.
    EXPECT_EQ(tell(2, 9), 9);
}

TEST_F(BuilderTest, OfTwoWhoDeleteABlockAtOnceNeitherReadsARefusal) {
    Choose("Block_Wood");
    Tap({0.3f, 0, 5.1f});
    Settle();
    // Any message about a refusal makes the test fail, whatever its text.
    handler().blockBuilderData().EventRefused = [](const std::string& p_error) { ADD_FAILURE() << p_error; };
    const Table removal{{"wi", room->worldId()}, {"id", "ann_1"}, {"status", 2}};
    builder().DestroyObject(Block(1), true, true);
    // The other player's removal arrives while one's own is unanswered.
    EventManager::DispatchEvent(SFSCommand::WORLD_BLOCK_REMOVE, removal, "");
    // The server then refuses one's own removal, since the block is already gone. The wish is
    // fulfilled all the same, so there is nothing to tell the player.
    EventManager::DispatchEvent(SFSCommand::WORLD_BLOCK_REMOVE, removal, std::string(SFSErrorCode::BUILD_INVALID));
}

}  // namespace game::builder_test
