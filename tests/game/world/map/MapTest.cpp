/*
 * Checks the ways in which a player picks a destination: the pins of the town's map, the big map
 * inside a realm, the marker in space, the globe of the atlas and the panel of the first teleport.
 * The tests of the teleport controller catch its events and write them into a string, so no realm
 * is entered. Those of the big map and the atlas play a session with fingers and frames, and most
 * results there appear only after enough simulated time. Quests reach a pin through the data of
 * their tasks, which must match the room or the game behind the pin.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/world/map/SpaceMapIndicator.h"
#include "game/world/map/WorldInitRealmTeleportPanel.h"
#include "game/world/map/WorldMapController.h"
#include "game/world/map/WorldMapPointIndicator.h"
#include "game/world/map/WorldMapTeleporterPanel.h"
#include "game/world/map/WorldTeleportController.h"
#include "game/world/map/atlas/AtlasWorldController.h"
#include "support/Fingers.h"
#include "support/RealmSession.h"

namespace game::map_test {

// Records what the teleport controller requests from a realm.
class TeleportTest : public testing::Test {
protected:
    TeleportTest() {
        WorldRoomManager::Initialise();
        GameGateway::LoadGameData();
        // Every listener appends to the same string, which thus shows the order and the number of
        // requests as well: "move, close" means that the player was moved before the map was told
        // to close.
        listeners.Add(WorldEventId::TRIGGER_SWITCH_ROOM, [this](const WorldSwitchRoomData& p_destination) { asked += p_destination.worldRoom->id; });
        listeners.Add(WorldEventId::TRIGGER_MINIGAME, [this](const WorldTriggerGameData& p_game) { asked += p_game.gameId; });
        listeners.Add(WorldEventId::MAP_TELEPORT_PLAYER, [this](const Vector3& p_position, const std::optional<Quaternion>& p_rotation) {
            asked += "move";
            position = p_position;
            // The rotation is kept as the direction into which it turns forward, so that a test
            // can compare it with a line between two places.
            facing = *p_rotation * Vector3::FORWARD;
        });
        listeners.Add(WorldUIEventId::SHOW_MAP_TELEPORTER, [this](PanelState) { asked += ", close"; });
    }

    WorldTeleportController& teleporter = *Templates::Instantiate<WorldTeleportController>("World/Map/Map");
    EventListeners listeners;
    std::string asked;
    Vector3 position, facing;
};

TEST_F(TeleportTest, PointsLeadToRoomsGamesOrEntrancesByTheirExactName) {
    // The flag is what the click returns: true for a room or a game, false for a move within the
    // realm and also for an unknown name. A wrong capital is enough to make a name unknown, and
    // then nothing is requested.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"CommunityPoint", "WorldCommunity", true}, {"ArcadePoint", "InteriorArcade", true}, {"MisoHungry", "SushiGame", true},
        {"PizzaPoint", "PizzaGame", true},          {"FunPark", "move, close", false},       {"communityPoint", "", false},
    };
    for (const auto& [name, request, leavesRealm] : cases) {
        EXPECT_EQ(teleporter.OnClickMapByName(name), leavesRealm) << name;
        // Reads the requests and empties the string in one step, so that each case begins with
        // nothing recorded.
        EXPECT_EQ(std::exchange(asked, ""), request) << name;
    }
}

TEST_F(TeleportTest, EveryPinOfTheTownLeadsSomewhereAndEntrancesFaceTheirGates) {
    // Pins without a room or a game of their own, with the object in town to which each belongs. A
    // new pin of this kind needs an entry here, because at() throws for a missing name.
    const std::map<std::string, const char*> places{
        {"SoccerStadiumPoint", "SoccerStadium"}, {"LazerTagPoint", "LazerTag"}, {"RobotStadiumPoint", "RobotStadium"},
        {"WaterparkPoint", "WaterPark"},         {"FunPark", "FunPark"},        {"ArcticWaterParkPoint", "ArcticWaterPark"},
        {"PortalsPoint", "TowerPlaza"},
    };
    // The town is not instantiated; places and entrances are read from the template itself.
    SceneObject& town = *Templates::Find("World/Community");
    for (const auto& pin : Templates::Find("World/Map/CommunityPoints")->GetAllInChildren<WorldMapPointIndicator>()) {
        const std::string& name = pin->object().name;
        // Pins that lead to a room or a game do not move the player, so there is no position to
        // compare.
        if (WorldTeleportController::FindDestination(name)) continue;
        teleporter.OnClickMapByName(name);
        SceneObject& place = *town.FindBelow(places.at(name));
        EXPECT_LT(Distance(position, place.Find("Entrance")->position()), 1) << name;
        // The line from the arrival point to the place is flattened, as a high or low centre must
        // not count as looking the wrong way.
        EXPECT_LT(Angle(facing, (place.position() - position).flat()), 10) << name;
    }
}

TEST_F(TeleportTest, ARestaurantsPinIsMarkedForItsGameAndForTheRoomBehindIt) {
    SceneObject& points = Templates::Find("World/Map/CommunityPoints")->Instantiate(SceneObject::Scene());
    WorldMapPointIndicator& pin = *points.FindBelow("PizzaPoint")->Get<WorldMapPointIndicator>();
    pin.Init();
    EXPECT_EQ(pin.GetLocationName(), WorldRoomManager::GetRoom("InteriorPizzaPlace")->worldInfoName);
    // The same pin answers to the id of the game and to the id of the room, but not to another
    // restaurant's game.
    for (const auto& [task, isMarked] : {std::pair{"PizzaGame", true}, {"InteriorPizzaPlace", true}, {"SushiGame", false}}) {
        const Shared<QuestVO> quest = std::make_shared<QuestVO>();
        quest->tasks.tasks.emplace_back().data = task;
        pin.CheckActiveQuests(quest);
        EXPECT_EQ(bool(pin.activeQuest), isMarked) << task;
        // A pin keeps the first quest that it accepts, so without this the quest of one case could
        // still be there in the next.
        pin.Reset();
    }
}

TEST_F(TeleportTest, TheTownsMapMarksEveryQuestThatItIsToShow) {
    SceneObject& points = Templates::Find("World/Map/CommunityPoints")->Instantiate(SceneObject::Scene());
    for (const Shared<QuestVO>& quest : Assets::FindAll<QuestVO>("Data/QuestVO")) {
        // Quests that need no mark start as passed; for the others a single marked pin is enough.
        bool isMarked = !quest->isShowInMap || quest->id == "QuestHome";  // the button "MY REALMS" leads there
        for (const Ref<WorldMapPointIndicator>& pin : points.GetAllInChildren<WorldMapPointIndicator>()) {
            pin->Init();
            pin->CheckActiveQuests(quest);
            isMarked |= bool(pin->activeQuest);
        }
        EXPECT_TRUE(isMarked) << quest->id;
    }
}

// A restaurant is a room in town and a minigame, and both have a card.
TEST_F(TeleportTest, NoTwoDestinationsHaveTheSameName) {
    std::set<std::string> names;
    // insert() reports false for a name that is already in the set, so it is the second of two
    // equal names that fails.
    for (const Shared<MapDestinationVO>& destination : Assets::FindAll<MapDestinationVO>(MapDestinationVO::FOLDER))
        EXPECT_TRUE(names.insert(destination->displayName()).second) << destination->displayName();
}

TEST_F(TeleportTest, DestinationsWithoutContentAreNotAvailable) {
    MapDestinationVO destination;
    destination.roomId = "WorldForest";
    EXPECT_TRUE(destination.isAvailable());
    // Changes the record that the availability check looks up: the room is still known, but its
    // path leads to no template.
    WorldRoomManager::GetRoom("WorldForest")->worldPath = "World/NotBuilt";
    EXPECT_FALSE(destination.isAvailable()) << "a record without its template";
    destination.roomId = "WorldNowhere";
    EXPECT_FALSE(destination.isAvailable());
    // The unknown room stays set, so now neither of the two ids leads to anything.
    destination.gameId = "NoSuchGame";
    EXPECT_FALSE(destination.isAvailable());
}

// ---- The big map

class BigMapTest : public RealmSession {
protected:
    // Brings the session to an open map with no dialog showing. The notifications are cleared only
    // after the entry has settled, since a dialog left from it would look like the question that
    // the tests wait for. The map opens last and gets two frames before a test touches it.
    void SetUp() override {
        Enter();
        RunFrames(10, 0.1f);  // the clouds of the loading screen open
        Settle();
        NotificationDialogManager::Clear();
        NotificationDialogManager::SetAllowNotification(true);
        NotificationDialogManager::SetEnableNotification(true, 0);
        EventManager::DispatchEvent(WorldUIEventId::SHOW_MAP_TELEPORTER, PanelState::SHOW);
        RunFrames(2, 0.02f);
    }

    static WorldMapController& map() { return *world().mapController; }
    static WorldMapTeleporterPanel& panel() { return *SceneObject::FindFirst<WorldMapTeleporterPanel>(); }
    // The big camera pans in its local x and y, while the bounds in the map's record are given in
    // x and z. The tests therefore compare y with z.
    static Vector3 pan() { return map().minimapBigCam->object().localPosition(); }
    // Turns the pin's place in the camera's view, which runs from 0 to 1, into finger coordinates
    // with their origin in the middle. On a texture 400 wide, a pin seen at 0.75 lies at (0.75 -
    // 0.5) * 400 = 100. It is computed anew on each call, so it follows the camera.
    static Vector2 TownPin() {
        const Vector3 seen = map().minimapBigCam->WorldToViewport(map().mapPointIndicators.front()->object().position());
        return {(seen.x - 0.5f) * panel().mapTexture->size.x, (seen.y - 0.5f) * panel().mapTexture->size.y};
    }
    // The finger jumps to its end point and then rests there for the given frames before it is
    // lifted; 50 frames are one second.
    static void Drag(const Vector2& p_delta, int p_frames) {
        PutFinger({0, 0});
        PutFinger(p_delta);
        RunFrames(p_frames, 0.02f);
        LiftFinger(p_delta);
    }
};

TEST_F(BigMapTest, HoldingAPinShowsItsNameAndOnlyAShortTapAsksToWarp) {
    const Ref<WorldMapPointIndicator> pin = map().mapPointIndicators.front();
    PutFinger(TownPin());
    // These 0.4 seconds are too long for a tap, so the touch becomes a hold: it shows the name,
    // and lifting the finger asks nothing.
    RunFrames(20, 0.02f);
    EXPECT_TRUE(pin->tooltip->isActive());
    LiftFinger(TownPin());
    RunFrames(3, 0.02f);
    EXPECT_FALSE(pin->tooltip->isActive());
    EXPECT_FALSE(NotificationDialogManager::isShowing());

    TapAt(TownPin());
    RunFrames(3, 0.02f);
    EXPECT_TRUE(NotificationDialogManager::isShowing());
}

TEST_F(BigMapTest, ATapCountsWhenAFrameTakesLongerThanATapMay) {
    PutFinger(TownPin());
    // The release goes directly into the input, and the next frame lasts 0.25 seconds. The length
    // of that frame must not turn the touch into a hold.
    Input::SetFinger(0, ToScreen(TownPin()), false);
    RunFrames(3, 0.25f);
    EXPECT_TRUE(NotificationDialogManager::isShowing());
}

TEST_F(BigMapTest, AQuestionThatWaitsBehindOtherNewsEndsWithTheMap) {
    // The level-up is queued first, so the question that the tap raises has to wait for its turn.
    const auto askBehindNews = [] {
        NotificationDialogManager::AddLevelUp(1, 2);
        TapAt(TownPin());
    };
    askBehindNews();
    panel().Hide();
    // Six seconds are enough for the level-up to go by. The question would show now if hiding the
    // panel had not withdrawn it.
    RunFrames(60, 0.1f);
    EXPECT_FALSE(NotificationDialogManager::isShowing());

    EventManager::DispatchEvent(WorldUIEventId::SHOW_MAP_TELEPORTER, PanelState::SHOW);
    RunFrames(2, 0.02f);
    // The same steps with the map left open end in the question. This shows that in the first half
    // it was the closing that removed it, not a tap that missed.
    askBehindNews();
    RunFrames(60, 0.1f);
    EXPECT_EQ(NotificationDialogManager::type, NotificationDialogType::MESSAGE);
}

TEST_F(BigMapTest, PanningStopsAtBoundsThatWidenWithTheZoomAndClosingRecenters) {
    const MiniMapVO& record = *map().currentMap;
    // The camera moves against the finger: a drag to the right and upwards ends at the lower
    // bounds. The drag is held long enough to run into them, so the result is the bound and not
    // the length of the drag.
    Drag({400, 300}, 50);
    EXPECT_NEAR(pan().x, record.mapMinPos.x, 0.01f);
    EXPECT_NEAR(pan().y, record.mapMinPos.z, 0.01f);

    // At this end of the scroll bar the limits lie beyond those of the record. The way from one
    // corner to the other is longer too, hence twice the frames.
    panel().scrollBar->Set(1);
    Drag({-400, -300}, 100);
    EXPECT_NEAR(pan().x, record.mapMaxPos.x + 98, 0.01f);
    EXPECT_NEAR(pan().y, record.mapMaxPos.z + 42, 0.01f);

    // At the other end the lower bound has passed the upper one, and the camera has to stay near
    // the middle instead of jumping between them.
    panel().scrollBar->Set(0);
    Drag({400, 0}, 50);
    EXPECT_NEAR(pan().x, 0, 3) << "the bounds have crossed";

    panel().Hide();
    // No frame runs after hiding, so the camera must be recentred at once.
    EXPECT_EQ(pan().y, 0);
}

TEST_F(BigMapTest, PinShowsTheFirstQuestThatLeadsThereUntilThatIsComplete) {
    const WorldMapPointIndicator& pin = *map().mapPointIndicators.front();
    // Entering the realm may have left quests on the list and on the pin. Both are emptied, so
    // that only the quests made below count.
    QuestManager::activeQuests.clear();
    map().mapPointIndicators.front()->Reset();
    const auto unlock = [](const char* p_room, bool p_isShowInMap) {
        const Shared<QuestVO> quest = std::make_shared<QuestVO>();
        quest->isShowInMap = p_isShowInMap;
        quest->tasks.tasks.emplace_back().data = p_room;
        // The quest joins the list before the event goes out, so whoever hears the event can
        // already find it there.
        QuestManager::activeQuests.push_back(quest);
        EventManager::DispatchEvent(QuestManager::EVENT_QUEST_UNLOCK, quest);
        return quest;
    };
    // Nothing here takes the quest off the list of active ones; it is only marked as completed
    // before the event.
    const auto complete = [](const Shared<QuestVO>& p_quest) {
        p_quest->SetCompleted();
        EventManager::DispatchEvent(QuestManager::EVENT_QUEST_COMPLETE, p_quest, false);
    };
    // Neither of these may mark the pin: the first leads to another room, the second is not to be
    // shown on the map.
    unlock("WorldForest", true);
    unlock("WorldCommunity", false);
    EXPECT_FALSE(pin.activeQuest);

    // Both quests lead to the pin. The earlier one holds it, and the later one moves up when the
    // first is complete, without being unlocked again.
    const Shared<QuestVO> first = unlock("WorldCommunity", true), second = unlock("WorldCommunity", true);
    EXPECT_EQ(pin.activeQuest, first);
    EXPECT_EQ(pin.iconIndicator->spriteName, pin.questIcon);
    complete(first);
    EXPECT_EQ(pin.activeQuest, second);
    complete(second);
    EXPECT_EQ(pin.iconIndicator->spriteName, pin.defaultIcon);
}

// ---- Space

TEST(SpaceMapIndicatorTest, FarOutAnArrowPointsBackToThePlanet) {
    SceneObject& ship = SceneObject::Make("Ship");
    SpaceMapIndicator& marker = *Templates::Instantiate<SpaceMapIndicator>("UI/Map/SpaceMapIndicator");
    marker.Init(ship, true);
    // The first place is 8 from the origin, where the arrow stays hidden. The others lie beyond
    // 100, the last at about 212 as both its axes count.
    for (const Vector3& place : {Vector3{0, 0, -8}, {200, 0, 0}, {0, 0, 200}, {-150, 0, -150}}) {
        ship.SetPosition(place);
        marker.OnFrame();
        // The arrow's offset from the marker must point along the marker's position reversed,
        // which is the way to the origin. This is checked even while the arrow is hidden.
        const Vector3 arrow = marker.wayBack->Find("Arrow")->position() - marker.object().position();
        EXPECT_EQ(marker.wayBack->isActive(), place.length() > 100) << ToText(place);
        EXPECT_LT(Angle(arrow, marker.object().position() * -1), 1) << ToText(place);
    }
}

// ---- The atlas

class AtlasTest : public RealmSession {
protected:
    AtlasTest() {
        Scenes::Load("ScreenAtlas");
        RunFrames(10, 0.1f);
        atlas = SceneObject::FindFirst<AtlasWorldController>();
    }

    // Taps the spot where the town lies on the globe as the atlas opens, then lets three seconds
    // pass so that the choice has taken effect. A globe turned beforehand would put something else
    // there.
    void TapTown() const {
        TapAt({0, 110});
        RunFrames(60, 0.05f);
    }

    Ref<AtlasWorldController> atlas;
};

TEST_F(AtlasTest, DivingWithNoRealmChosenDoesNothing) {
    // Without the ocean's collider this tap chooses no realm, and the click that follows has no
    // target.
    atlas->globeColliders->Find("WorldOcean")->SetActive(false);
    TapAt({0, -300});
    atlas->ClickTarget();
    RunFrames(40, 0.1f);
    EXPECT_FALSE(WorldRoomManager::nextRoom);

    TapTown();
    EXPECT_TRUE(atlas->infoPanel.container->isActive()) << "it still takes input";
    // Closing the panel must also drop the choice, or the next click would dive into the town.
    atlas->OnClickClosePanel();
    atlas->ClickTarget();
    RunFrames(40, 0.1f);
    EXPECT_FALSE(WorldRoomManager::nextRoom);
    EXPECT_EQ(atlas->mainCamera->fieldOfView, 60);
}

TEST_F(AtlasTest, DragTurnsGlobeAndCollidersOnlyWhenItBeginsOnTheGlobe) {
    const Quaternion before = atlas->globe->rotation();
    // The same drag of 200 begins once beside the globe and once on it. The outer one comes first
    // and must turn nothing, so the rotation taken at the start serves for both.
    for (const float x : {-800.f, 0.f}) {
        for (const float distance : {0.f, 100.f, 200.f}) PutFinger({x + distance, -130});
        LiftFinger({x + 200, -130});
        EXPECT_EQ(Angle(before, atlas->globe->rotation()) > 10, x == 0) << x;
    }
    // The colliders decide which realm a tap hits. If they lagged behind the globe, a tap would
    // choose another realm than the one seen.
    EXPECT_EQ(atlas->globe->rotation(), atlas->globeColliders->rotation());
}

TEST_F(AtlasTest, LockedRealmShowsItsQuestsWarningInsteadOfADive) {
    const Shared<QuestVO> quest = std::make_shared<QuestVO>();
    quest->id = "EarnTheTown";
    quest->displayInfo.warningMessage = "Not yet!";
    quest->tasks.tasks.emplace_back().data = "Food_Unheard";
    // The reward ties the quest to the town: as long as the quest is unfinished, the realm that it
    // unlocks stays locked.
    quest->reward.rewards.push_back({RewardType::UNLOCK, "WorldCommunity"});
    QuestManager::AddQuest(quest);
    TapTown();
    EXPECT_EQ(atlas->infoPanel.lockIcon->spriteName, "Icon_Lock");
    EXPECT_EQ(atlas->infoPanel.progressBar->fill, 0);

    // Removes what the session has shown so far, so that the current message can only come from
    // the click.
    NotificationDialogManager::Clear();
    atlas->ClickTarget();
    RunFrames(40, 0.1f);
    EXPECT_FALSE(WorldRoomManager::nextRoom);
    EXPECT_EQ(NotificationDialogManager::instance->notificationMessage->currentMessage->content, "Not yet!");
}

TEST_F(AtlasTest, RealmThatTheCatalogueLacksIsEnteredBehindAFade) {
    // Puts an empty record in place of the town's, so the dive finds none of the data that it
    // normally has.
    atlas->GetInfo("WorldCommunity")->dataVO = std::make_shared<WorldRoomVO>();
    TapTown();
    atlas->ClickTarget();
    // Stops as soon as the scene changes and gives up after 60 frames, which are three seconds.
    for (int frame = 0; frame < 60 && Scenes::active() == "ScreenAtlas"; ++frame) Frame::Run(0.05f);
    EXPECT_EQ(Scenes::active(), "ScreenWorld");
}

// ---- The first teleport

TEST(FirstTeleportTest, ReportsOnlyTheFirstChoiceAfterThreeSeconds) {
    WorldInitRealmTeleportPanel& panel = WorldInitRealmTeleportPanel::GeneratePanel();
    std::string chosen;
    panel.EventSelectPlayerRealm = [&] { chosen += "own"; };
    panel.EventSelectCentralRealm = [&] { chosen += "town"; };
    // Both buttons are touched within the waiting time. As the handlers append, a second report
    // would show up as a longer text.
    Touch(*panel.btnRealm2);
    Touch(*panel.btnRealm1);
    // 2.8 seconds are still too early; one more second passes the limit.
    RunFrames(28, 0.1f);
    EXPECT_EQ(chosen, "");
    RunFrames(10, 0.1f);
    EXPECT_EQ(chosen, "town");
}

}  // namespace game::map_test
