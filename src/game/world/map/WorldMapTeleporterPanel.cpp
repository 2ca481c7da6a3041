/*
 * Runs the map screen, of which one sub panel is shown at a time. Init builds a card for each
 * available destination, and ListDestinations later only shows or hides these cards, either all or
 * those that suit a quest. The buttons, the mouse wheel and a pinch all move the zoom slider,
 * whose change event passes the value on. Zoom, presses and releases leave the panel as
 * TRIGGER_MINIMAP_ACTION events, so it never moves the map's camera itself.
 */
#include "game/world/map/WorldMapTeleporterPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "engine/resources/Assets.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Touches.h"
#include "game/character/input/InputScheme.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/progression/quests/QuestVO.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/map/WorldMapController.h"
#include "game/world/map/WorldMapPoints.h"
#include "game/world/map/WorldTeleportController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(WorldMapTeleporterPanel)

static constexpr float MAP_ZOOM_STEP = 0.1f;

static void PublishMapAction(const std::string& p_action) { EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIMAP_ACTION, p_action); }

// The space realm's map goes first whenever that realm's controller exists. The result can be
// null, so callers check it.
static Ref<WorldMapController> FindMapController() {
    return SpaceWorldController::instance ? SpaceWorldController::worldMapControl() : WorldController::worldMapControl();
}

WorldMapTeleporterPanel& WorldMapTeleporterPanel::GeneratePanel(const std::string& p_path) {
    return InstantiatePanel<WorldMapTeleporterPanel>(p_path);
}

void WorldMapTeleporterPanel::Init() {
    Parent::Init();
    scrollBar->EventChange.Add(Call<&WorldMapTeleporterPanel::OnMapScrollUpdate>(this));
    Screen::EventResize.Add(Call<&WorldMapTeleporterPanel::AdjustMapSize>(this));
    // Availability is read only here, so a destination that is unavailable now gets no card later
    // either.
    for (const Shared<MapDestinationVO>& destination : Assets::FindAll<MapDestinationVO>(MapDestinationVO::FOLDER))
        if (destination->isAvailable()) AddCard(destination);
    Arrange(object());

    if (const Ref<WorldMapController> map = FindMapController()) map->bigMapPicture = mapTexture;
}

void WorldMapTeleporterPanel::Reload() {
    const Shared<WorldRoomVO> room = WorldController::currentRoom();
    // A player's realm goes by the full name from its own record, and a realm without such a
    // record by its general name. With no current room the label keeps its text.
    if (room) lblRealmName->text = WithoutMarks(room->isPlayerWorld && room->worldDAO ? room->worldDAO->FullName() : room->worldInfoName);
}

void WorldMapTeleporterPanel::AddCard(const Shared<MapDestinationVO>& p_destination) {
    const Shared<WorldRoomVO> room = p_destination->roomData().worldRoom;
    // A destination without a room is listed as a game, one with an interior as a place, and the
    // rest as realms.
    SceneObject& list = *(!room ? gameList : room->type == RoomType::INTERIOR ? placeList : realmList);
    TouchArea& area = *Templates::Instantiate<TouchArea>("UI/Map/DestinationCard", list);
    SceneObject& card = area.object();
    // ListDestinations finds the destination of a card again by this name, so it has to stay the
    // id.
    card.name = p_destination->id;
    card.Find("Title")->Get<Label>()->text = p_destination->displayName();
    card.Find("Tile")->Get<Sprite>()->color = p_destination->color;
    card.Find("Tile/Icon")->Get<Sprite>()->spriteName = p_destination->icon;
    // The handler holds its own copy of the id, since it runs long after this call has ended.
    area.EventClick.Add({this, [this, id = p_destination->id] { OnUIClickDestination(id); }});
}

// Finished tasks count, as on the map, since what is left to do may be in the same realm.
static bool GoesOnAt(const QuestVO& p_quest, const MapDestinationVO& p_destination) {
    const auto leadsTo = [&](const QuestTaskItem& p_task) { return p_destination.LeadsTo(p_task.data); };
    // A destination that leads to the current room never counts, whatever the quest's tasks are.
    return !p_destination.LeadsTo(WorldController::currentRoom()->id) && std::ranges::any_of(p_quest.tasks.tasks, leadsTo);
}

// Lists all destinations, or only those elsewhere at which a quest goes on. Returns whether there are any.
bool WorldMapTeleporterPanel::ListDestinations(const QuestVO* p_quest) {
    bool isAnyListed = false;
    for (const Ref<SceneObject>& list : {realmList, placeList, gameList}) {
        bool isListed = false;
        for (const auto& card : list->children()) {
            card->SetActive(!p_quest || GoesOnAt(*p_quest, *MapDestinationVO::Find(card->name)));
            // Asks for the card's own flag, since the section around it may still be hidden from
            // an earlier call.
            isListed |= card->isActiveSelf();
        }
        list->parent()->SetActive(isListed);
        isAnyListed |= isListed;
    }
    Arrange(object());
    return isAnyListed;
}

void WorldMapTeleporterPanel::ShowQuest(const Shared<QuestVO>& p_quest) {
    const Ref<WorldMapController> map = FindMapController();
    const bool isOnMap = map && map->ChooseQuest(p_quest);
    // The cards are filtered only if the quest is not marked on the map and not completed. In all
    // other cases the map is shown, even when no pin is marked.
    const bool isElsewhere = !isOnMap && !p_quest->isCompleted() && ListDestinations(p_quest.get());
    ShowSubPanel(isElsewhere ? teleportPanel : miniMapPanel);
}

void WorldMapTeleporterPanel::OnUIClickQuickStart() {
    // Brings back the cards that ShowQuest may have filtered out.
    ListDestinations(nullptr);
    ShowSubPanel(teleportPanel);
}

void WorldMapTeleporterPanel::OnUIClickDestination(const std::string& p_id) {
    object().Get<WorldTeleportController>()->OnUIClickDestination(p_id);
    Audio::Play("map_transition");
}

void WorldMapTeleporterPanel::Show() {
    // Starts on the map each time, whichever tab was open last.
    OnUIClickToMap();
    Parent::Show();
    AdjustMapSize();
    Audio::Play("map_mapappear");
}

void WorldMapTeleporterPanel::Hide() {
    Parent::Hide();
    // WorldMapPoints hides its tooltips at this.
    PublishMapAction(MapAction::EXIT);
    Audio::Play("map_ui_cancel");
}

// The sizes are those for a screen 1920 wide. On a narrower one the picture is scaled down to keep its margin, and on a wider one the controls
// stay on the map.
void WorldMapTeleporterPanel::AdjustMapSize() {
    constexpr float WIDE = 1.77f, SQUARISH = 1.33f, WIDEST = 16.f / 9, MARGIN = 52;
    const float aspect = Screen::aspect();
    // An aspect of 1.6 takes the second size. Below 1.33 neither applies and the picture keeps the
    // size it has, so that only the scale below fits it to the board.
    if (aspect >= WIDE) mapTexture->size = {1827, 1027};
    else if (aspect >= SQUARISH) mapTexture->size = {1761, 1243};
    board->size = Vector2{std::min(aspect, WIDEST), 1} * InputScheme::GAME_HEIGHT;
    const Vector2 room = board->size - Vector2{MARGIN, MARGIN};
    // The tighter side decides, and the 1 keeps the picture from being enlarged. If 1700 by 1028
    // is free for a picture of 1761 by 1243, the ratios are 0.965 and 0.827, and it is scaled by
    // 0.827.
    mapTexture->object().SetLocalScale(Vector3::ONE * std::min({1.f, room.x / mapTexture->size.x, room.y / mapTexture->size.y}));
}

// Plays no sound, since the tab does.
void WorldMapTeleporterPanel::ShowSubPanel(const Ref<SceneObject>& p_panel) {
    for (const auto& [panel, tab] : {std::pair{miniMapPanel, mapTab}, {teleportPanel, quickStartTab}, {questsPanel, questsTab}}) {
        panel->SetActive(panel == p_panel);
        tab->SetSelected(panel == p_panel, true);
    }
}

void WorldMapTeleporterPanel::OnUIClickPlayerWorld() {
    Audio::Play("dari_menu_select");
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_WORLD, PanelState::TOGGLE, Shared<UserData>(PlayerManager::playerData()));
}

void WorldMapTeleporterPanel::OnUIClickGoToAtlas() {
    Audio::Play("dari_menu_select");
    Audio::Play("map_ui_opensolarsystem");
    CloudCoverLoader::LoadScene("ScreenAtlas", false);
}

// ---- The big map, which WorldMapController moves

void WorldMapTeleporterPanel::OnMapScrollUpdate(float p_zoom) { EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIMAP_ACTION, p_zoom); }

void WorldMapTeleporterPanel::OnClickMapScrollPlus() {
    scrollBar->Set(scrollBar->value + MAP_ZOOM_STEP);
    Audio::Play("map_ui_zoomin");
}

void WorldMapTeleporterPanel::OnClickMapScrollMinus() {
    scrollBar->Set(scrollBar->value - MAP_ZOOM_STEP);
    Audio::Play("map_ui_zoomout");
}

void WorldMapTeleporterPanel::OnFrame() {
    const float steps = Input::mouseWheel().y;
    // The wheel zooms only while the map's own touch area is the one found under the pointer.
    if (steps != 0 && Touches::Find(Input::mousePosition()) == mapTexture->object().Get<TouchArea>())
        scrollBar->Set(scrollBar->value + steps * MAP_ZOOM_STEP);
    CheckPinch();
}

// Two fingers on the map zoom it, and neither of them pans it or taps a pin.
void WorldMapTeleporterPanel::CheckPinch() {
    constexpr float ZOOM_SPEED = 0.5f;  // lets the land follow the fingers, more or less
    std::vector<Vector2> places;
    // Drops the fingers that have been lifted and gathers the places of the others in the same
    // pass.
    std::erase_if(fingers, [&places](int p_finger) {
        const TouchPoint* touch = Input::FindTouch(p_finger);
        const bool isDown = touch && touch->isDown();
        if (isDown) places.push_back(touch->position);
        return !isDown;
    });
    // The distance is 0 unless exactly two fingers are down. The first frame of a pinch therefore
    // has nothing to compare with, and the zoom does not jump.
    const float before = std::exchange(pinchDistance, places.size() == 2 ? (places[1] - places[0]).length() : 0);
    // Sent again in each frame while two or more fingers are down.
    if (places.size() > 1) PublishMapAction(MapAction::PINCHED);
    // Fingers that move from 200 to 220 pixels apart give (1.1 - 1) * 0.5, which raises the zoom
    // by 0.05.
    if (before > 0 && pinchDistance > 0) scrollBar->Set(scrollBar->value + (pinchDistance / before - 1) * ZOOM_SPEED);
}

void WorldMapTeleporterPanel::OnMapPressed() {
    // Remembered until CheckPinch finds the finger lifted; OnMapReleased does not remove it.
    fingers.push_back(Touches::current());
    PublishMapAction(MapAction::PRESSED);
}

void WorldMapTeleporterPanel::OnMapReleased() { PublishMapAction(MapAction::RELEASED); }

}  // namespace game
