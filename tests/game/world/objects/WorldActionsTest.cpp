// The reactions of the templates in World/Objects to a player who touches them.
#include <gtest/gtest.h>

#include "engine/object/LiveList.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Widget.h"
#include "game/character/input/InputController.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomVO.h"
#include "game/world/objects/WorldObjectEventId.h"
#include "game/world/objects/actions/WorldActionDoor.h"
#include "game/world/objects/actions/WorldActionEntrances.h"
#include "game/world/objects/actions/WorldActionObjectHighlight.h"
#include "game/world/objects/actions/WorldActionShopItem.h"
#include "game/world/objects/actions/WorldActionTeleporter.h"
#include "game/world/objects/indicators/WorldListIndicators.h"
#include "game/world/objects/indicators/WorldTerraformIndicator.h"
#include "game/world/objects/machines/ReadyMadeMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "support/Bodies.h"

namespace game::world_actions_test {

// The templates are placed at the origin, so the first point lies within their areas and the
// second is 30 m away from them.
constexpr Vector3 INSIDE{0, 0.2f, 0}, OUTSIDE{0, 0, 30};

// Listeners turn the events of the game into words, which they append to one string in the order
// of arrival. Tests put an object at the origin, move bodies in and out of it by jumps, and
// compare the string with what they expect. Objects that send no event are judged by where things
// end up.
class WorldActionsTest : public testing::Test {
protected:
    WorldActionsTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        MakeFloor();
        // The worldRoom pointer is followed only if the target is not a sub-room; in the other
        // case the name is noted.
        listeners.Add(WorldEventId::TRIGGER_SWITCH_ROOM,
                      [this](const WorldSwitchRoomData& p_to) { Note(p_to.isSubRoom ? p_to.subRoom : p_to.worldRoom->id); });
        listeners.Add(WorldEventId::TRIGGER_MINIGAME, [this](const WorldTriggerGameData& p_game) { Note(p_game.gameId); });
        listeners.Add(WorldUIEventId::SHOW_GAME_SELECTION_PANEL, [this](PanelState p_state) { Note(Text("panel", static_cast<int>(p_state))); });
        listeners.Add(WorldObjectEventId::SWIM_HOOP, [this](float p_air) { Note(Text("air", p_air)); });
        listeners.Add(WorldObjectEventId::SWIM_ACQUIRE_BOLT, [this] { Note("bolt"); });
        RunFrames(15, 0.02f);
    }

    void Note(const std::string& p_event) { heard += p_event + " "; }
    // The local player and another one differ in isMe alone. The other stands five metres to the
    // side, so the two do not overlap while they wait.
    static SceneObject& MakeBody(bool p_isMe) {
        SceneObject& body = Templates::Find("Player/WorldPlayer")->Instantiate(OUTSIDE + Vector3::RIGHT * (p_isMe ? 0 : 5), {});
        const auto user = std::make_shared<UserData>();
        user->isMe = p_isMe;
        body.Get<WorldPlayerController>()->SetUserData(user);
        return body;
    }
    // Builds an object from JSON and runs one frame, so that its components have been updated once
    // before a test uses them.
    static SceneObject& Place(const std::string& p_template) {
        SceneObject& placed = Templates::Parse("Placed", p_template).Instantiate();
        Frame::Run(0.02f);
        return placed;
    }
    // Jumps to the position without passing the points between, then lets time pass. The default
    // of two frames is 0.04 s; tests that need an effect to finish ask for more.
    static void Move(SceneObject& p_body, const Vector3& p_position, int p_frames = 2) {
        p_body.SetPosition(p_position);
        RunFrames(p_frames, 0.02f);
    }

    EventListeners listeners;
    // Each entry ends in a space. Tests with several steps empty it with std::exchange, so each
    // check sees only what is new.
    std::string heard;
};

TEST_F(WorldActionsTest, AreasFireOnceAndForTheLocalPlayerOnly) {
    const struct {
        const char *object, *events;
    } cases[] = {
        {R"({ "use": "World/Objects/RoomDoor", "room": "Data/WorldRoomVO/WorldForest" })", "WorldForest "},
        {R"({ "use": "World/Objects/Portal", "room": "Data/WorldRoomVO/WorldOcean" })", "WorldOcean "},
        {R"({ "use": "World/Objects/SubRoomDoor", "subRoom": "Cellar" })", "Cellar "},
        {R"({ "use": "World/Objects/GameTrigger", "game": "Soccer" })", "Soccer "},
        {R"({ "use": "World/Objects/GameSelection" })", "panel2 panel0 "},
        {R"({ "use": "World/Objects/OxygenRing", "value": 3 })", "air3 "},
        {R"({ "use": "World/Objects/TankBolt" })", "bolt "},
    };
    SceneObject &me = MakeBody(true), &other = MakeBody(false);
    for (const auto& [object, events] : cases) {
        SceneObject& area = Place(object);
        // The other player goes first and must cause nothing, so an area that ignored isMe would
        // fail before the local player has touched it.
        for (SceneObject* body : {&other, &me}) {
            const Vector3 home = body->position();
            // Stays inside for 20 frames, so an area that fired again and again would leave more
            // than one entry.
            Move(*body, INSIDE, 20);
            Move(*body, home);
            // Read after the body has left, so events sent on leaving are included, as with the
            // two panel events of GameSelection.
            EXPECT_EQ(std::exchange(heard, ""), body == &me ? events : "") << object;
        }
        // The areas all stand at the origin, so each must go before the next is placed.
        area.Destroy();
    }
}

TEST_F(WorldActionsTest, JitteringInADoorwayEntersOnce) {
    SceneObject& me = MakeBody(true);
    Place(R"({ "use": "World/Objects/SubRoomDoor", "subRoom": "Cellar" })");
    // In, out and in again at two frames each. Being away for 0.04 s does not count as having
    // left, so there is a single entry.
    for (const Vector3& position : {INSIDE, OUTSIDE, INSIDE}) Move(me, position);
    EXPECT_EQ(heard, "Cellar ");
    // Twelve frames, 0.24 s, are long enough to count as leaving, and the next step inside enters
    // again.
    Move(me, OUTSIDE, 12);
    Move(me, INSIDE);
    EXPECT_EQ(heard, "Cellar Cellar ");
}

TEST_F(WorldActionsTest, AnEntranceToTapWorksOnlyFromInsideItsArea) {
    SceneObject& me = MakeBody(true);
    SceneObject& door = Place(R"({
        "use": "World/Objects/SubRoomDoor", "subRoom": "Cellar", "WorldObject": {},
        "WorldActionSwitchRoom": { "isEnterTriggerAction": false, "isSelectTriggerAction": true },
    })");
    const auto release = [&](bool p_inside) {
        door.Get<WorldObject>()->EventOnRelease(p_inside);
        return std::exchange(heard, "");
    };
    // The player is still outside, so a proper release on the door has no effect.
    EXPECT_EQ(release(true), "");
    Move(me, INSIDE);
    // Covers two things: a release beside the door does nothing, and neither did walking in, whose
    // event would still be in the string.
    EXPECT_EQ(release(false), "");
    EXPECT_EQ(release(true), "Cellar ");
    door.Get<WorldActionSwitchRoom>()->SetEnable(false);
    EXPECT_EQ(release(true), "");
}

TEST_F(WorldActionsTest, ASlidingDoorIsOpenWhileAnybodyIsNearUnlessLocked) {
    SceneObject &me = MakeBody(true), &other = MakeBody(false);
    SceneObject& door = Place(R"({ "use": "World/Objects/SlidingDoor" })");
    // Casts a line through the middle of the doorway at a height of one metre. Triggers are
    // ignored, or the area that senses people would count as an obstacle.
    const auto isPassable = [] { return !Physics::CastLine({0, 1, -0.5f}, {0, 1, 0.5f}, DEFAULT_LAYERS, Triggers::IGNORE); };
    EXPECT_FALSE(isPassable());
    Move(me, {0, 0, 2});
    Move(other, {0, 0, -2});
    // One of the two leaves while the other stays on the far side. After 0.6 s the door must still
    // be open, so it has to keep count of who is near rather than close at the first exit.
    Move(me, OUTSIDE, 30);
    EXPECT_TRUE(isPassable());
    EXPECT_NEAR(door.Find("LeftLeaf")->position().x, -0.95, 0.01);
    EXPECT_NEAR(door.Find("RightLeaf")->position().x, 0.95, 0.01);
    Move(other, -OUTSIDE);
    EXPECT_FALSE(isPassable());

    // Locked while nobody is near. After that, a player at the same distance as before no longer
    // opens it.
    door.Get<WorldActionDoor>()->LockState(true);
    Move(me, {0, 0, 2});
    EXPECT_FALSE(isPassable());
}

TEST_F(WorldActionsTest, TeleportersCarryThereAndBackWithAnEffectEachTime) {
    SceneObject& me = MakeBody(true);
    SceneObject& pads = Place(R"({
        "/Here": { "use": "World/Objects/Teleporter", "target": "There/Exit" },
        "/There": { "use": "World/Objects/Teleporter", "target": "Here/Exit", "at": [20, 0, 0] },
    })");
    // The third trip repeats the first, which shows that a pad works again after it has been used
    // and arrived at.
    for (const auto& [from, to] : {std::pair{"Here", "There/Exit"}, {"There", "Here/Exit"}, {"Here", "There/Exit"}}) {
        const SceneObject& exit = *pads.Find(to);
        // Taken relative to the pad, because the second one stands at x = 20.
        Move(me, pads.Find(from)->ToWorld(INSIDE), 5);
        // The effect appears as the single child of the exit. This must be an assertion, since the
        // next line follows the particle system found there.
        ASSERT_EQ(exit.children().size(), 1u) << from;
        EXPECT_GT(exit.GetInChildren<ParticleSystem>()->count(), 0u);
        RunFrames(100, 0.02f);
        // Two seconds later the player is still at the exit. Had the arrival set off the pad
        // there, the player would be back at the start.
        EXPECT_LT(Distance(me.position(), exit.position()), 0.9) << from;
        EXPECT_TRUE(exit.children().empty()) << "the effect has ended";
    }
}

TEST_F(WorldActionsTest, InATowerOfLiftsEachEndsOnItsOwnDeck) {
    constexpr float STOREY = 3.75f;
    SceneObject& me = MakeBody(true);
    SceneObject& tower = Place(R"({
        "/Lift": { "use": "Items/Block_Lift", "repeat": { "at": [[0, 3.75, 0], [0, 7.5, 0]] } },
    })");
    const auto enter = [&](std::size_t p_lift, const char* p_pad) {
        // Waits 30 frames, so a second, unwanted jump by a neighbouring lift would have happened
        // before the height is read.
        Move(me, tower.children()[p_lift]->Find(p_pad)->ToWorld(INSIDE), 30);
        return me.position().y;
    };
    // The names tell where a pad is, not where it leads: the lower pad of the first lift carries
    // up to 3.75. The second lift begins on that same deck, its lower pad leads to 7.5 and its
    // upper one back to 3.75.
    EXPECT_NEAR(enter(0, "Down"), STOREY, 0.1f);
    EXPECT_NEAR(enter(1, "Down"), 2 * STOREY, 0.1f);
    EXPECT_NEAR(enter(1, "Up"), STOREY, 0.1f);
}

TEST_F(WorldActionsTest, AMachineAndItsDriverPassOverATeleporter) {
    Place(R"({ "use": "World/Objects/Teleporter", "WorldActionTeleporter": { "targetPosition": [0, 40, 0] } })");
    WorldBlockGroup& car = *Templates::Find("World/Machines/Car")->Instantiate(OUTSIDE, {}).Get<ReadyMadeMachine>()->Build();
    SceneObject& driver = MakeBody(true);
    driver.Get<WorldPlayerController>()->character->vehicle = car.vehicleController;
    // The blocks take on the layer of the player, so the layer alone cannot tell them from a body
    // that may be teleported.
    car.SwitchLayer(driver.layer);
    Move(driver, INSIDE);
    Move(car.object(), INSIDE, 20);
    // The target is 40 m up, so a height below 10 means that nothing was carried off. The blocks
    // are checked one by one, as a single one could be torn away.
    EXPECT_LT(driver.position().y, 10);
    for (const WorldBlockObject& block : LiveList(car.objects)) EXPECT_LT(block.object().position().y, 10) << block.object().name;
}

TEST_F(WorldActionsTest, AnObjectIsTeleportedWholeAndArrivesAtRest) {
    SceneObject& pad = Place(R"({
        "BoxCollider": { "isTrigger": true, "center": [0, 5, 0], "size": [4, 4, 4] }, "WorldObject": {},
        "WorldActionTeleporter": { "initLayerMask": ["Object"], "targetPosition": [20, 5, 0], "isLockInPlace": true, "isSelectTriggerAction": true },
    })");
    SceneObject& crate = Place(R"({
        "at": [0, 5, 0], "layer": "Object", "RigidBody": {}, "WorldObject": {}, "WorldActionSkillTeleport": {},
        "/Lid": { "at": [0, 1, 0], "BoxCollider": {}, "WorldObjectLinker": { "mainObject": "Placed" } },
    })");
    // In these frames the crate begins to fall, which gives it a speed that the teleport has to
    // take away.
    RunFrames(3, 0.02f);
    pad.Get<WorldObject>()->EventOnSelect(0);
    // The lid keeps its offset of one metre above the crate: the target at y = 5 gives exactly 6.
    EXPECT_EQ(crate.Find("Lid")->position(), (Vector3{20, 6, 0}));
    EXPECT_EQ(crate.Get<RigidBody>()->velocity, Vector3());
    // The pad has isLockInPlace set, yet the body must not stay kinematic after the arrival.
    EXPECT_FALSE(crate.Get<RigidBody>()->isKinematic);
}

TEST_F(WorldActionsTest, WaterTeleportersMoveOnlyTheLocalPlayer) {
    const struct {
        const char* kind;
        Vector3 facing;
    } cases[] = {{"EmergeTeleporter", Vector3::FORWARD}, {"DiveTeleporter", -Vector3::RIGHT}};
    constexpr Vector3 TARGET{20, 0, 1};
    SceneObject &me = MakeBody(true), &other = MakeBody(false);
    for (const auto& [kind, facing] : cases) {
        SceneObject& area =
            Place(Text(R"({ "/Target": { "at": [20, 0, 1] }, "/Area": { "target": "Target", "use": "World/Objects/)", kind, "\" } }"));
        // The other player spends 0.4 s in the area and must still be within a metre of the
        // origin.
        Move(other, INSIDE, 20);
        EXPECT_LT(other.position().length(), 1) << kind;
        Move(other, OUTSIDE);
        Move(me, INSIDE, 20);
        EXPECT_LT(Distance(me.position(), TARGET), 0.2f) << kind;
        // Arriving also turns the player: each kind has its own direction, taken from the table
        // above.
        EXPECT_LT(Distance(me.forward(), facing), 0.05f) << kind;
        area.Destroy();
    }
}

TEST_F(WorldActionsTest, ARingRefillsOxygenUpToTheMaximum) {
    SceneObject& me = MakeBody(true);
    PlayerData& player = *PlayerManager::playerData();
    Place(R"({ "use": "World/Objects/OxygenRing", "value": 30 })");
    me.Get<WorldPlayerController>()->enabled = false;  // otherwise the player would breathe
    player.maxOxygen = 100;
    // 10 + 30 gives 40, while 90 + 30 would be 120 and is cut to the maximum of 100.
    for (const auto& [before, after] : {std::pair{10.f, 40.f}, {90.f, 100.f}}) {
        player.oxygen = before;
        Move(me, INSIDE);
        EXPECT_EQ(player.oxygen, after);
        // Leaves the ring, so that the next round enters it anew.
        Move(me, OUTSIDE);
    }
}

TEST_F(WorldActionsTest, HighlightSparesMarkedRenderersAndForeignMaterials) {
    // The marker stands at the end of one name and at the beginning of the other. Only the name
    // that begins with it is spared.
    SceneObject& lamp = Place(R"({
        "WorldObject": {}, "WorldActionObjectHighlight": {}, "/Body_nohl_": { "MeshRenderer": {} }, "/_nohl_glass": { "MeshRenderer": {} },
    })");
    // A reference to the list itself, so it shows what the highlight adds and removes later on.
    auto& materials = lamp.Find("Body_nohl_")->Get<MeshRenderer>()->materials;
    lamp.Get<WorldObject>()->EventOnOver();
    EXPECT_EQ(materials.size(), 2u);
    EXPECT_TRUE(lamp.Find("_nohl_glass")->Get<MeshRenderer>()->materials.empty());
    // A material from elsewhere now stands behind the two of the highlight. Going out must leave
    // the list alone then, instead of cutting off what is not its own.
    materials.push_back(std::make_shared<Material>());
    lamp.Get<WorldObject>()->EventOnOut();
    EXPECT_EQ(materials.size(), 3u);
}

TEST_F(WorldActionsTest, AShopStandOpensItsItemUnlessThatIsStillToCome) {
    ShopManager::Initialise();
    ShopManager::EventSelectItem.Add(
        [this](const Shared<ItemShopData>& p_item, bool p_isViewOnly, const std::string&) { heard += Text(p_item->id, p_isViewOnly); });
    SceneObject& stand = Place(R"({ "use": "World/Objects/ShopStand", "item": "Data/BuildObjectVO/Furniture_Bench" })");
    EXPECT_EQ(stand.Find("Price")->Get<Label>()->text, "60");
    // The item that is still to come goes first and must send nothing, so the string is still
    // empty for the second round. The True at the end there is p_isViewOnly: the stand only shows
    // the item.
    for (const bool isCommingSoon : {true, false}) {
        ShopManager::GetItemShop("Furniture_Bench")->isCommingSoon = isCommingSoon;
        stand.Get<WorldObject>()->EventOnSelect(0);
        EXPECT_EQ(heard, isCommingSoon ? "" : "Furniture_BenchTrue");
    }
}

TEST_F(WorldActionsTest, TheTerraformDecalFacesOutOfAWallAndTellsTheMode) {
    const Ref<WorldTerraformIndicator> indicator = WorldListIndicators().GenerateTerraformIndicator();
    EXPECT_FALSE(indicator->isShow());
    auto& input = SceneObject::Make("Input").Add<InputController>();
    input.raycastHit.point = {5, 1, 0};
    input.raycastHit.normal = -Vector3::RIGHT;
    indicator->UpdateIndicator(input);
    // The wall faces along -x, and the decal is moved 0.1 out along that normal, from 5 to 4.9, so
    // it does not lie in the surface itself.
    EXPECT_EQ(indicator->object().position(), (Vector3{4.9f, 1, 0}));
    EXPECT_EQ(indicator->render->object().up(), -Vector3::RIGHT);
    for (const auto mode : {VoxelTerrainEditMode::ADD, VoxelTerrainEditMode::FLATTEN}) {
        indicator->SetEditMode(mode);
        // There is no picture of its own for FLATTEN: it shows the one for digging.
        EXPECT_EQ(indicator->render->OwnMaterial().texture, Texture::Find(mode == VoxelTerrainEditMode::ADD ? "Indicators/Add" : "Indicators/Dig"));
    }
}

TEST_F(WorldActionsTest, SignsFadeWhileTheyCoverThePlayer) {
    auto& camera = MakeAt("Camera", {0, 4, -8}).Add<Camera>();
    camera.object().tag = "MainCamera";
    camera.hole.radius = 1;
    const Ref<Widget> icon = Place(R"({ "use": "World/Objects/SignedPad" })").FindBelow("Icon")->Get<Widget>();
    // The sign stands at the origin and the camera 8 m before it. The line to a player at (0, 1,
    // 12) passes over the sign's place, so it fades; for (6, 1, 12) it passes 2.4 m to the side.
    // In the last two cases the player is at the sign or in front of it, and it stays visible.
    for (const auto& [place, alpha] : {std::pair(Vector3{0, 1, 12}, 0.f), {{6, 1, 12}, 1.f}, {{0, 1, 0.5f}, 1.f}, {{0, 1, -3}, 1.f}}) {
        camera.hole.place = place;
        Frame::Run(0.02f);
        EXPECT_EQ(icon->shownAlpha(), alpha) << place.x << ", " << place.z;
    }
    // Now the camera is about 5.4 m from the sign instead of 8.9. The sign must fade for being so
    // near, although the player is off to one side.
    camera.object().SetPosition({2, 3, -4});
    camera.hole.place = {9, 1, 4};
    Frame::Run(0.02f);
    EXPECT_EQ(icon->shownAlpha(), 0) << "beside the player, but it would fill the picture";
}

}  // namespace game::world_actions_test
