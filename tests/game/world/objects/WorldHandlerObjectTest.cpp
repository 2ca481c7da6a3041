// The registry of a realm's objects and seats, and their reactions to touches.
#include "game/world/objects/WorldHandlerObject.h"

#include <gmock/gmock.h>

#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/DragItemData.h"
#include "game/world/objects/WorldObjectEventId.h"
#include "game/world/objects/actions/WorldActionDoor.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/ui/DragItemUIControl.h"
#include "game/world/realm/WorldController.h"
#include "support/Bodies.h"
#include "support/Fingers.h"
#include "support/GameSession.h"

namespace game {

namespace {

// Records the reactions of its object: "A.over A.press ".
class ReactionProbe : public WorldObjectAction {
    EXPOSE(ReactionProbe, WorldObjectAction)
public:
    // The text is shared by all probes, so it also records the order of reactions across different
    // objects, such as one being deselected before another is selected.
    static inline std::string notes;
    // Reading empties the record, so each check sees just what happened since the previous one.
    static std::string Take() { return std::exchange(notes, ""); }

    void EventOnOver() override { Note("over"); }
    void EventOnOut() override { Note("out"); }
    void EventOnPress() override { Note("press"); }
    // The two digits are p_isPressed and p_inside: "release(10)" is an object that was pressed but
    // left before the finger went up, and "release(01)" is one the finger merely ended on.
    void EventOnRelease(bool p_isPressed, bool p_inside) override { Note(Text("release(", int(p_isPressed), int(p_inside), ")")); }
    void EventOnSelect(int p_selectAgain) override { Note(Text("select(", p_selectAgain, ")")); }
    void EventOnDeselect() override { Note("deselect"); }

private:
    void Note(const std::string& p_reaction) const { notes += Text(object().name, ".", p_reaction, " "); }
};
REGISTER(ReactionProbe)

// A realm that contains only a floor, seen from above.
class WorldHandlerObjectTest : public GameSession {
protected:
    // The camera, realm and handler already exist when this body runs, because they are
    // initialised as members. The steps then stand in for loading a realm: items and player data,
    // a floor, touch input, and finally the handler with its input switched on.
    WorldHandlerObjectTest() {
        realm.enabled = false;  // otherwise it would load a realm
        ItemManager::Initialise();
        PlayerManager::Initialise();
        Login();
        MakeFloor();
        // The distance of 60 easily covers the 20 between the camera and the floor. A later test
        // shortens it to make drops miss.
        realm.inputControl = &Make<WorldInputControl>(R"({ "WorldInputControl": { "isAllowInput": true, "raycastDistance": 60 } })");
        realm.inputControl->SetRaycastLayerMask(LayerHelper::layerMaskWorldDefault);
        realm.inputControl->SetAutoRaycast(true);
        realm.handlerObject = &handler;
        realm.isReady = true;
        WorldController::instance = &realm;
        handler.Init(realm);
        handler.SetAllowInputObject(true);
    }
    ~WorldHandlerObjectTest() override { ClearScene(); }

    // The camera looks straight down and shows 20 units from bottom to top, so 54 per unit makes
    // that 1080. The place x = 3, for example, becomes 162 to the right of the middle.
    static Vector2 Above(float p_x, float p_z = 0) { return Vector2{p_x, p_z} * 54; }  // converts a place in the world to the screen

    // The cube is centred at half its height, so it rests on the floor around p_x and reaches 0.5
    // to either side.
    static WorldObject& MakeProbed(const char* p_name, float p_x) {
        auto& thing = MakeBox(p_name, {p_x, 0.5f, 0}, Vector3::ONE).object().Add<WorldObject>();
        thing.AddAction<ReactionProbe>();
        return thing;
    }
    // Starts a drag at 0 and moves it to 3 but leaves the finger down, so each test decides how
    // the drop happens and what is in force at that moment.
    Ref<WorldObject> Spawn(const Shared<DragItemData>& p_drag) {
        p_drag->itemVO = ItemManager::GetItem("Furniture_Chair");
        PutFinger(Above(0));
        const Ref<WorldObject> chair = handler.SpawnObject(p_drag, true);
        PutFinger(Above(3));
        return chair;
    }
    static int OwnedChairs() { return PlayerInventory::instance().GetItemAmount("Furniture_Chair"); }
    static LockPositionData& FirstSeatOf(const SceneObject& p_furniture) { return *p_furniture.Get<WorldActionLockPosition>()->positions[0]; }

    Camera& camera =
        Make<Camera>(R"({ "tag": "MainCamera", "at": [0, 20, 0], "turn": [90, 0, 0], "Camera": { "isOrthographic": true, "halfHeight": 10 } })");
    // The handler is added to the object of the realm, so the realm must be declared first:
    // members are initialised in the order of their declaration.
    WorldController& realm = SceneObject::Make("World").Add<WorldController>();
    WorldHandlerObject& handler = realm.object().Add<WorldHandlerObject>();
};

// ---- The registry

TEST_F(WorldHandlerObjectTest, OwnObjectsGetFreshIdsAndTheirSeatsFollowThem) {
    const Shared<ItemVO> item = ItemManager::GetItem("Furniture_Chair");
    // Numbers are handed out by counting up from here, so the chair gets 3, the clone 4 and the
    // group 5. Changing the order of the calls below changes the expected names.
    WorldHandlerObject::OBJECT_COUNTER = 2;
    const Ref<WorldObject> chair = handler.GenerateObject(item, "ann"), clone = handler.CloneObject(chair, "ann");
    EXPECT_THAT(chair->nId, testing::MatchesRegex("ann_3_[0-9]{3,5}"));
    EXPECT_EQ(clone->object().name, "Furniture_Chair_3_4");
    EXPECT_EQ(handler.GenerateGroup("").nId, "ann_gp_5");
    // An object generated for somebody else gets no id here, in contrast to ann's, who is logged
    // in.
    EXPECT_EQ(handler.GenerateObject(item, "bob")->nId, "");
    // The seats are looked up only after a frame has run. Their ids are the id of the furniture
    // followed by "_Seat".
    Frame::Run(0.02f);
    for (const Ref<WorldObject>& own : {chair, clone}) EXPECT_EQ(handler.GetTrackLockPosition(own->nId + "_Seat").get(), &FirstSeatOf(own->object()));

    const std::string oldId = chair->nId;
    handler.TrackObject(chair);
    // Renaming has to move the seats along with the object: the old id must find neither of them,
    // and the new one leads to both.
    EXPECT_EQ(handler.UpdateTrackObjectId(chair->nId, "ann_77"), chair);
    EXPECT_FALSE(handler.GetTrackObject(oldId) || handler.GetTrackLockPosition(oldId + "_Seat"));
    EXPECT_EQ(handler.GetTrackObject("ann_77"), chair);

    auto& sitter = SceneObject::Make("Sitter").Add<RigidBody>();
    handler.GetTrackLockPosition("ann_77_Seat")->Lock(&sitter.object());
    // Pooling the chair removes its seat from the registry and also frees whoever is locked to it,
    // since a kinematic body would otherwise stay frozen in the air.
    handler.AddPooling(chair);
    EXPECT_FALSE(handler.GetTrackLockPosition("ann_77_Seat"));
    EXPECT_FALSE(sitter.isKinematic) << "whoever sat on it is let go";
}

TEST_F(WorldHandlerObjectTest, ATapAsksForTheNearestFreeSeatOfThatVeryBench) {
    // Both benches have the same name, so their seats can be told apart only by the path, as in
    // "Park/Bench_SeatRight" and "Square/Bench_SeatRight".
    Templates::Parse("Realm", R"({
        "/Park": { "/Bench": { "use": "Items/Furniture_Bench" } },
        "/Square": { "/Bench": { "use": "Items/Furniture_Bench", "at": [5, 0, 0] } },
    })")
        .Instantiate();
    std::string asked;
    EventListeners requests;
    // The listener merely writes down the request and seats nobody, so a requested seat remains
    // free until the test locks it.
    requests.Add(WorldEventId::TRIGGER_LOCK_POSITION,
                 [&](const Ref<SceneObject>&, const Shared<LockPositionData>& p_seat, bool) { asked += p_seat->uniqueId + " "; });
    Frame::Run(0.02f);
    TapAt(Above(0.6f));
    TapAt(Above(5.6f));
    // With the right seat taken, the same tap has to fall back to the next nearest free one, which
    // is the middle.
    handler.GetTrackLockPosition("Square/Bench_SeatRight")->Lock(&SceneObject::Make("Somebody"));
    TapAt(Above(5.6f));
    EXPECT_EQ(asked, "Park/Bench_SeatRight Square/Bench_SeatRight Square/Bench_SeatMiddle ");
}

// ---- Touches

TEST_F(WorldHandlerObjectTest, TouchesBecomeReactionsInOrder) {
    MakeProbed("A", -3);
    MakeProbed("B", 3);
    // The steps build on each other, since the last selection and its time carry over. One frame
    // after a tap the next still counts as a repeat, giving select(1), while 30 frames, or 0.6
    // seconds, are too long and it starts again with select(0). That is also why the drag
    // deselects B, and why the final tap on the floor has nothing left to deselect.
    const struct {
        const char* gesture;
        float from, to;
        int framesAfter;
        const char* reactions;
    } steps[] = {
        {"a tap", -3, -3, 1, "A.over A.press A.select(0) A.release(11) A.out "},
        {"a quick second one", -3, -3, 30, "A.over A.press A.select(1) A.release(11) A.out "},
        {"a late one", -3, -3, 1, "A.over A.press A.select(0) A.release(11) A.out "},
        {"a tap on another", 3, 3, 1, "B.over B.press A.deselect B.select(0) B.release(11) B.out "},
        {"from one to the other", -3, 3, 1, "A.over A.press B.deselect A.out A.release(10) B.over B.release(01) B.out "},
        {"on the floor", 0, 0, 1, ""},
    };
    for (const auto& [gesture, from, to, framesAfter, reactions] : steps) {
        DragFinger(Above(from), Above(to));
        LiftFinger(Above(to));
        RunFrames(framesAfter, 0.02f);
        EXPECT_EQ(ReactionProbe::Take(), reactions) << gesture;
    }
    PutFinger(Above(3));
    // Switching input off with the finger down has to finish the touch at once. The pressed object
    // gets its out and a release that counts as outside, no selection follows, and lifting the
    // finger adds nothing.
    handler.SetAllowInputObject(false);
    LiftFinger(Above(3));
    EXPECT_EQ(ReactionProbe::Take(), "B.over B.press B.out B.release(10) ");
}

TEST_F(WorldHandlerObjectTest, TheMouseIsOverWhatItPointsAtAndAFingerOnlyOverWhatItTouches) {
    MakeProbed("A", -3);
    MakeProbed("B", 3);
    MakeInterface(R"({ "TouchArea": { "size": [100, 100] } })");
    // At 0 the mouse is over the touch area, and A stays highlighted there. Going on to 3 swaps A
    // for B, and 6 is bare floor, so B is left and entered again.
    for (const float place : {-3.f, 0.f, -3.f, 3.f, 6.f, 3.f}) {
        Input::MoveMouse(ToScreen(Above(place)));
        RunFrames(2, 0.02f);
    }
    EXPECT_EQ(ReactionProbe::Take(), "A.over A.out B.over B.out B.over ") << "the interface between them changes nothing";
    // The mouse was last over B, but the finger now decides. After it is lifted, B must not light
    // up again on account of the old mouse position.
    TapAt(Above(6));
    RunFrames(2, 0.02f);
    EXPECT_EQ(ReactionProbe::Take(), "B.out ");
}

TEST_F(WorldHandlerObjectTest, BlocksOfAMachineCountAsOneAndNotWhileItIsBuilt) {
    const auto group =
        WorldBlockGroup::GenerateGroup(std::string(R"({"os":[{"i":"Block_Wood"},{"i":"Block_Wood","p":"1,0,0"}]})"), "bob", nullptr, true);
    group->AddAction<ReactionProbe>();
    // The taps hit different blocks in quick succession. Normally they add up to a double tap on
    // the group, but in the building mode each block counts separately, so both are first taps.
    for (const auto& [mode, reactions] : {std::pair{WorldHandleMode::NONE, "BlockGroup.select(0) BlockGroup.select(1) "},
                                          std::pair{WorldHandleMode::BUILDER_MACHINE, "BlockGroup.select(0) BlockGroup.select(0) "}}) {
        realm.handleMode = mode;
        TapAt(Above(0));
        TapAt(Above(1));
        EXPECT_EQ(ReactionProbe::Take(), reactions);
    }
}

TEST_F(WorldHandlerObjectTest, ATapOnTheFrameOfADoorSwingsItsLeaf) {
    SceneObject& door = Templates::Find("Items/Block_Door")->Instantiate();
    Frame::Run(0.02f);
    // Held by reference, so the checks below see materials being added and removed. The finger is
    // on the frame, yet it is the leaf that gets the additional material.
    const auto& materials = door.Find("Leaf")->Get<SurfaceRenderer>()->materials;
    PutFinger(Above(0.45f));
    EXPECT_EQ(materials.size(), 2u) << "highlighted";
    LiftFinger(Above(0.45f));
    RunFrames(40, 0.02f);
    EXPECT_EQ(materials.size(), 1u);
    // The line crosses the doorway at a height of 1 from front to back. It would hit the closed
    // leaf, so a miss after 0.8 seconds means the door has swung out of the way.
    EXPECT_FALSE(Physics::CastLine({0.1f, 1, -2}, {0.1f, 1, 2})) << "the way is free";
}

// ---- Dragging

TEST_F(WorldHandlerObjectTest, OnlyTheFirstDropOfAnItemCostsOne) {
    const int owned = OwnedChairs();
    const Ref<WorldObject> chair = Spawn(std::make_shared<DragItemData>());
    EXPECT_TRUE(realm.inputControl->isHasActiveObject);
    // The item is paid for when the finger is lifted and not when the drag starts, so the message
    // is captured around the lift alone.
    EXPECT_EQ(Sent([] { LiftFinger(Above(3)); }), R"(player.useItem {"i":"Furniture_Chair"})");
    EXPECT_LT(Distance(chair->object().position(), {3, 0, 0}), 0.05);
    EXPECT_EQ(OwnedChairs(), owned - 1);

    // The chair now belongs to the realm, so moving it is a new drag without any purchase: nothing
    // may be sent to the server.
    DragFinger(Above(3), Above(-4));
    EXPECT_EQ(Sent([] { LiftFinger(Above(-4)); }), "");
    EXPECT_LT(Distance(chair->object().position(), {-4, 0, 0}), 0.05);
    EXPECT_FALSE(realm.inputControl->isHasActiveObject || chair->isPressed || chair->isMoving);
}

TEST_F(WorldHandlerObjectTest, FailedDropsCostNothing) {
    const int owned = OwnedChairs();
    Ref<WorldObject> chair = Spawn(std::make_shared<DragItemData>());
    // With a reach of 1 the ray from the camera, 20 above the floor, finds nothing to put the
    // chair on, and the failed drop destroys it.
    realm.inputControl->SetRaycastDistance(1);
    LiftFinger(Above(3));
    EXPECT_FALSE(chair) << "there was no surface";
    realm.inputControl->SetRaycastDistance(60);

    const auto drag = std::make_shared<DragItemData>();
    EventListeners veto;
    // This listener runs as the drag ends and declares it failed, so even a drop on good ground is
    // refused.
    veto.Add(WorldObjectEventId::GLOBAL_ITEM_END_DRAG, [&](const Ref<WorldObject>&, bool) { drag->SetDragSuccess(false); });
    // With this set, a refused drop keeps the object in the player's hand. Once it is cleared
    // below, the next refused drop destroys the object and ends the drag.
    drag->SetDragFailContinue(true);
    chair = Spawn(drag);
    LiftFinger(Above(3));
    EXPECT_TRUE(chair && handler.objectDrag == chair) << "the drag goes on";
    drag->SetDragFailContinue(false);
    TapAt(Above(2));
    EXPECT_FALSE(chair || realm.inputControl->isHasActiveObject);
    EXPECT_EQ(OwnedChairs(), owned);
}

}  // namespace

TEST_F(WorldHandlerObjectTest, AWidgetStartsOneDragAtATime) {
    auto& widget = Make<DragItemUIControl>(R"({ "DragItemUIControl": { "itemData": {} } })");
    widget.itemData->itemVO = ItemManager::GetItem("Furniture_Chair");
    PutFinger(Above(0));
    const Ref<WorldObject> chair = widget.CheckActionWhenSelect();
    ASSERT_TRUE(chair);
    PutFinger(Above(3));
    // The widget changes its item while the first chair is still being dragged. The second start
    // must be refused, and the chair has to keep the item it was started with.
    widget.itemData->itemVO = ItemManager::GetItem("Food_Cake");
    EXPECT_FALSE(widget.CheckActionWhenSelect());
    EXPECT_EQ(chair->dragItemData->itemVO->id, "Furniture_Chair") << "the drop would use up the wrong item";
}

}  // namespace game
