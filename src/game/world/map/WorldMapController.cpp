/*
 * Builds the map of a realm or of space and drives its two views, the minimap and the big map.
 * Init creates the map objects, fits them to the realm, adds the player's marker and listens to
 * events; only then does OnFrame start to work. The minimap follows the player, while the big map
 * pans and shows tooltips only between EventShowMapTeleporter and OnMapExit. Presses arrive
 * through EventTriggerMiniMapAction, and a short one on a point asks whether to warp there. Quest
 * markers are worked out again when quests change or one is chosen. CallDestroy removes the
 * listeners, markers and map objects.
 */
#include "game/world/map/WorldMapController.h"

#include <algorithm>

#include "engine/data/Find.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Touches.h"
#include "game/character/input/InputScheme.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/map/MapPlane.h"
#include "game/world/map/WorldMapFloorPlan.h"
#include "game/world/map/WorldMapImage.h"
#include "game/world/map/WorldMapIndicator.h"
#include "game/world/map/WorldMapPointIndicator.h"
#include "game/world/map/WorldMapPoints.h"
#include "game/world/map/WorldTeleportController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/SpaceHandlers.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(WorldMapController)

// ---- Building the map

void WorldMapController::Init(const WorldController& p_world, const std::string& p_roomName) {
    Init(p_world.mainPlayer()->object(), *p_world.handlerRoom->roomInfo, p_roomName);
}

void WorldMapController::Init(const SpaceWorldController& p_space, const std::string& p_roomName) {
    // Must be set before the shared Init, which creates the player's marker from this path.
    markerPath = "UI/Map/SpaceMapIndicator";
    Init(p_space.mainPlayer()->object(), *p_space.handlerRoom->roomInfo, p_roomName);
}

void WorldMapController::Init(SceneObject& p_player, WorldRoomInfo& p_realm, const std::string& p_roomName) {
    playerTransform = &p_player;
    // The order matters: BuildMap finds the camera and the images that FitToRealm adjusts, and
    // FitToRealm may change the magnification that AddMapIndicator copies into the marker.
    BuildMap(p_roomName);
    FitToRealm(p_realm);
    AddMapIndicator(*playerTransform, true);
    listeners.Add(WorldEventId::TRIGGER_MINIMAP_ACTION, Call<&WorldMapController::EventTriggerMiniMapAction>(this));
    listeners.Add(WorldUIEventId::SHOW_MAP_TELEPORTER, Call<&WorldMapController::EventShowMapTeleporter>(this));
    // The land listeners hold a plain pointer to the aerial image, so they are added only when the
    // map has one.
    if (aerialImage) ListenToLand();
    listeners.Add(QuestManager::EVENT_QUEST_UNLOCK, Call<&WorldMapController::OnEventQuestUnlock>(this));
    listeners.Add(QuestManager::EVENT_QUEST_COMPLETE, Call<&WorldMapController::ReloadQuests>(this));
    CheckAllQuests();
    initialized = true;
}

static Shared<MiniMapVO> FindMap(const std::vector<Shared<MiniMapVO>>& p_maps, std::string_view p_name) {
    return FindWhere(p_maps, [p_name](const Shared<MiniMapVO>& p_map) { return p_map->mapName == p_name; });
}

void WorldMapController::BuildMap(const std::string& p_roomName) {
    currentMap = FindMap(mapVOs, p_roomName);
    // A room without a map of its own gets the WorldVoid map, so mapVOs must contain that entry:
    // the next line already reads from it.
    if (!currentMap) currentMap = FindMap(mapVOs, "WorldVoid");
    mapImage = &currentMap->imagePrefab()->Instantiate(*mapImagesParent);
    aerialImage = mapImage->Get<WorldMapImage>();

    SceneObject& points = currentMap->pointPrefab()->Instantiate(object());
    mapPoints = points.Get<WorldMapPoints>();
    mapPointIndicators = points.GetAllInChildren<WorldMapPointIndicator>();
    for (WorldMapPointIndicator& point : LiveList(mapPointIndicators)) point.Init();
    minimapBigCam = points.GetInChildren<Camera>();
    // The camera's initial half height is the reference for zoom, pan limits and marker scale, so
    // it is stored before anything can zoom.
    defaultBigCamSize = minimapBigCam->halfHeight;
}

// The big camera pans around its parent. A voxel terrain has its corner at the origin, and any other realm its middle.
void WorldMapController::FitToRealm(WorldRoomInfo& p_realm) {
    constexpr float STANDARD_TERRAIN = 256, OVERVIEW_MARGIN = 128;  // metres
    const Ref<VoxelTerrainControl> terrain = p_realm.voxelTerrain;
    const float side = terrain ? static_cast<float>(terrain->terrainSize) : STANDARD_TERRAIN;
    const Vector3 center = terrain ? Vector3{side / 2, 0, side / 2} : Vector3{};
    // The pan limits of a map are written for a side of 256 m. A terrain of 512 m gives a scale of
    // 2, which doubles them, and a center of (256, 0, 256).
    realmScale = side / STANDARD_TERRAIN;
    minimapBigCam->object().parent()->SetLocalPosition(ToMapPlane(center));
    if (aerialImage) aerialImage->Init(center, side + OVERVIEW_MARGIN, terrain);
    if (const Ref<WorldMapFloorPlan> plan = mapImage->Get<WorldMapFloorPlan>()) {
        plan->Init(p_realm);
        magnification = plan->magnification;
    }
}

// The land changes through the player's own tools, which are put away at the end, and through others.
void WorldMapController::ListenToLand() {
    WorldMapImage* image = aerialImage.Get();
    const auto onTool = [image](bool p_isOn) {
        // Only switching a tool off asks for a renewal, so the edits made while it is on do not
        // each cause one. Terraforming reports a mode instead of a flag, and NONE counts as off.
        if (!p_isOn) image->RenewSoon();
    };
    listeners.Add(WorldEventId::TERRAFORM_MODE_TRIGGER,
                  {image, [=](VoxelTerrainEditMode p_mode, bool) { onTool(p_mode != VoxelTerrainEditMode::NONE); }});
    listeners.Add(WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER, {image, onTool});
    listeners.Add(WorldEventId::REMOTE_TERRAFORM_ACTION, Call<&WorldMapImage::RenewInTime>(image));
    listeners.Add(AnswerTo(SFSCommand::WORLD_BLOCK_ADD), Call<&WorldMapImage::RenewInTime>(image));
    listeners.Add(AnswerTo(SFSCommand::WORLD_BLOCK_REMOVE), Call<&WorldMapImage::RenewInTime>(image));
}

void WorldMapController::AddMapIndicator(SceneObject& p_player, bool p_isMain) {
    const Ref<WorldMapIndicator> marker = CreateMapIndicator(markerPath);
    if (!marker) return;
    marker->Init(p_player, p_isMain);
    // The marker has to use the same factor as the minimap camera, or the two would drift apart on
    // a magnified floor plan.
    marker->magnification = magnification;
    mapIndicators.push_back(marker);
}

Ref<WorldMapIndicator> WorldMapController::CreateMapIndicator(const std::string& p_path) {
    if (const Ref<SceneObject> found = Templates::Find(p_path)) return &CreateMapIndicator(*found);
    DbLog::LogWarning("Can't load WorldMapIndicator from resources: " + p_path);
    return nullptr;
}

WorldMapIndicator& WorldMapController::CreateMapIndicator(const SceneObject& p_template) {
    return *p_template.Instantiate(object()).Get<WorldMapIndicator>();
}

void WorldMapController::CallDestroy() {
    // Does nothing before Init or on a second call. Clearing the flag also stops OnFrame from
    // using the objects destroyed below.
    if (!std::exchange(initialized, false)) return;
    listeners.Clear();
    for (WorldMapIndicator& indicator : LiveList(mapIndicators)) indicator.object().Destroy();
    mapIndicators.clear();
    if (mapImage) mapImage->Destroy();
    if (mapPoints) mapPoints->object().Destroy();
}

// ---- Each frame

// A camera renders only while its picture can be seen, and with as many pixels as that has on the screen.
static bool RenderWhileShown(Camera& p_camera, const Ref<Picture>& p_picture) {
    const bool isShown = p_picture && p_picture->object().isActive();
    p_camera.enabled = isShown;
    // The size is in units of the reference screen, and dividing by nativeScreenScale turns it
    // into real pixels: 200 units at a local scale of 1.2 and a screen scale of 0.5 give 480
    // pixels.
    if (isShown) ShowCameraIn(*p_picture, p_camera, p_picture->size * (p_picture->object().localScale().x / InputScheme::nativeScreenScale()));
    return isShown;
}

void WorldMapController::OnFrame() {
    if (!initialized || !playerTransform) return;
    UpdateMinimap();
    // RenderWhileShown comes first in the condition because it must also run while the map is
    // closed, to switch the camera off.
    if (RenderWhileShown(*minimapBigCam, bigMapPicture) && isMapOpen) UpdateBigMap();
}

void WorldMapController::UpdateMinimap() {
    SceneObject& camera = minimapCam->object();
    // A player at x = 10 with a magnification of 3 puts the camera at x = 30. Its own z is kept,
    // as that is its distance from the map plane.
    camera.SetLocalPosition(ToMapPlane(playerTransform->position() * magnification, camera.localPosition().z));
    RenderWhileShown(*minimapCam, minimapPicture);
}

void WorldMapController::UpdateBigMap() {
    // Checked before Pan, so that a lifted finger stops the map in the same frame. A RELEASED
    // event that follows finds mapPressed already false and has no effect.
    const TouchPoint* touch = FindTouch();
    if (touch && !touch->isDown()) OnMapReleased();  // another finger still presses the panel, which only reports the last one
    Pan();
    // Zoomed in to half the default half height, the markers get a scale of 0.5. Zoomed out, the
    // scale stays at 1, so they shrink along with the map.
    ScaleMarkers(std::min(1.f, minimapBigCam->halfHeight / defaultBigCamSize));
    if (!question) UpdateTooltip();
    // Comes after Pan so that the aerial image follows the camera's place of this frame.
    if (aerialImage) aerialImage->FollowView(*minimapBigCam);
}

// When the map is zoomed out so far that the limits cross, the view is centered between them.
static float ClampPan(float p_value, float p_min, float p_max) { return p_min < p_max ? std::clamp(p_value, p_min, p_max) : (p_min + p_max) / 2; }

// The further the pointer is from where it was pressed, the faster the map moves.
void WorldMapController::Pan() {
    constexpr float ZOOM_STEP = 50;                            // metres of the camera's half height
    constexpr Vector2 LEFT_BOTTOM{67, 34}, RIGHT_TOP{70, 30};  // metres by which the limits move inwards for each step that the map is zoomed out
    SceneObject& camera = minimapBigCam->object();
    Vector3 place = camera.localPosition();
    if (mapPressed) {
        // The camera moves against the pointer, as if the map were pulled: a pointer 100 pixels
        // left of the press moves it 100 * 0.02 = 2 m to the east in a frame of 0.02 s.
        const Vector2 step = (initMousePos - pointer()) * Clock::delta();
        place += Vector3{step.x, step.y, 0};
    }
    // With a half height 50 m above the default this is 1, and the left limit moves in by 67 m and
    // the right one by 70 m. Zoomed in it is negative, which widens the limits.
    const float zoomedOut = (minimapBigCam->halfHeight - defaultBigCamSize) / ZOOM_STEP;
    const Vector3 min = currentMap->mapMinPos * realmScale, max = currentMap->mapMaxPos * realmScale;
    place.x = ClampPan(place.x, min.x + LEFT_BOTTOM.x * zoomedOut, max.x - RIGHT_TOP.x * zoomedOut);
    // The limits are points of the realm, where north is z, while the map plane has north on y.
    place.y = ClampPan(place.y, min.z + LEFT_BOTTOM.y * zoomedOut, max.z - RIGHT_TOP.y * zoomedOut);
    camera.SetLocalPosition(place);
}

void WorldMapController::UpdateMapView(float p_zoom) {
    constexpr float ZOOM_RANGE = 140;  // metres of the camera's half height
    // A zoom of 0.5 gives the default view, 0 adds 70 m to the half height, and 1 takes 70 m away.
    minimapBigCam->halfHeight = defaultBigCamSize - (p_zoom - 0.5f) * ZOOM_RANGE;
}

// Markers keep their size on the screen when the map is zoomed.
void WorldMapController::ScaleMarkers(float p_scale) const {
    for (WorldMapPointIndicator& point : LiveList(mapPointIndicators)) point.object().SetLocalScale(Vector3::ONE * p_scale);
    for (WorldMapIndicator& marker : LiveList(mapIndicators)) marker.object().SetLocalScale(Vector3::ONE * p_scale);
}

const TouchPoint* WorldMapController::FindTouch() const { return mapPressed ? Input::FindTouch(finger) : nullptr; }

// Another finger may still rest on the screen, such as the thumb that was steering when the map opened.
Vector2 WorldMapController::pointer() const {
    const TouchPoint* touch = FindTouch();
    return touch ? touch->position : Input::mousePosition();
}

Ref<WorldMapPointIndicator> WorldMapController::FindPointUnderPointer() const {
    constexpr float REACH = 1000;
    const Vector2 onPicture = Touches::ToPlane(bigMapPicture->object(), pointer());
    // Moves the origin from the picture's middle to its corner and scales to 0..1: a point 50
    // units right of the middle of a picture 200 wide becomes 0.75.
    const Vector2 viewport{onPicture.x / bigMapPicture->size.x + 0.5f, onPicture.y / bigMapPicture->size.y + 0.5f};
    // A point can be found only if its collider is on LAYER_GLOBAL_3 and on the same object as its
    // indicator; trigger colliders count as well.
    const Hit hit = Physics::CastRay(minimapBigCam->ViewportToRay(viewport), REACH, LayerMask{LayerHelper::LAYER_GLOBAL_3}, Triggers::HIT);
    return hit ? hit.collider->object().Get<WorldMapPointIndicator>() : nullptr;
}

// Shows the tooltip of the point under the mouse, or under a finger that rests on it.
void WorldMapController::UpdateTooltip() {
    const Ref<WorldMapPointIndicator> point = Input::isMouseHovering() || mapPressed ? FindPointUnderPointer() : nullptr;
    if (point == currentPoint) return;
    // The old tooltip is hidden before the new one is shown. Moving off a point gives null, which
    // only hides.
    if (currentPoint) mapPoints->HideTooltip(*currentPoint->tooltip);
    if (point) mapPoints->ShowTooltip(*point->tooltip);
    currentPoint = point;
}

// ---- Events of the panel

void WorldMapController::EventShowMapTeleporter(PanelState p_state) {
    // Hiding is ignored here, because OnMapExit closes the map and needs to find isMapOpen still
    // set to do its cleanup.
    if (p_state != PanelState::HIDE) isMapOpen = true;
}

void WorldMapController::EventTriggerMiniMapAction(const std::variant<int, float, std::string>& p_action) {
    // The type of the value selects its meaning: a float is a zoom, a string is an action, and an
    // int is ignored. A string that is none of the three named actions closes the map.
    if (const auto* zoom = std::get_if<float>(&p_action)) return UpdateMapView(*zoom);
    const auto* action = std::get_if<std::string>(&p_action);
    if (!action) return;
    if (*action == MapAction::PRESSED) OnClickMap();
    else if (*action == MapAction::RELEASED) OnMapReleased();
    else if (*action == MapAction::PINCHED) mapPressed = false;  // neither pans nor taps
    else OnMapExit();
}

void WorldMapController::OnClickMap() {
    if (question) return;
    // The flag and the finger must be set before pointer() is called, since FindTouch needs both;
    // otherwise the start would be read from the mouse position.
    mapPressed = true;
    finger = Touches::current();
    initMousePos = pointer();
    intialPressTimer = Clock::realTime();
}

void WorldMapController::OnMapReleased() {
    constexpr float LONGEST_CLICK = 0.15f, LONGEST_TAP = 0.35f;  // seconds; a longer press is a drag, or shows a tooltip if the pointer has not moved
    constexpr float STILL = 24;                                  // pixels of the reference screen
    // The distance and the point are found before mapPressed is cleared, because pointer() follows
    // the pressing finger only while it is set.
    const bool isStill = (pointer() - initMousePos).length() * InputScheme::nativeScreenScale() < STILL;
    const float longest = isStill ? LONGEST_TAP : LONGEST_CLICK;
    const Ref<WorldMapPointIndicator> point = FindPointUnderPointer();
    // Ends the press in any case, but only a short one counts as a click: 0.3 s with the pointer
    // still is accepted, while 0.3 s with a move of 30 pixels is over the 0.15 s limit.
    if (!std::exchange(mapPressed, false) || Input::earliestTime() - intialPressTimer > longest) return;
    if (point) ClickedPoint(*point);
}

void WorldMapController::OnMapExit() {
    if (!std::exchange(isMapOpen, false)) return;
    // The member is already null when Withdraw runs, so the map no longer counts as waiting for an
    // answer.
    NotificationDialogManager::Withdraw(std::exchange(question, nullptr));
    // Cleared before ReloadQuests, so that all active quests are considered again and not just the
    // chosen one.
    chosenQuest = nullptr;
    ReloadQuests();
    mapPressed = false;
    currentPoint = nullptr;
    minimapBigCam->object().SetLocalPosition({0, 0, minimapBigCam->object().localPosition().z});
    // UpdateBigMap, which scales the markers to the zoom, no longer runs once the map is closed,
    // so their full size is restored here.
    ScaleMarkers(1);
    if (aerialImage) aerialImage->EndView();
}

void WorldMapController::ClickedPoint(const WorldMapPointIndicator& p_point) {
    // Without a teleport controller the points can still show tooltips, but a click on them does
    // nothing.
    if (!worldTeleportController) return;
    question = NotificationDialogManager::ShowMessage("WARP", Text("Do you want to warp to ", p_point.GetLocationName(), "?"), "YES", "NO", true);
    // The name is captured instead of the point, so the answer does not depend on the point still
    // being there. Both answers clear the question, which lets the map take presses and update
    // tooltips again.
    question->EventClickYesButton = {this, [this, name = p_point.object().name](NotificationDialogMessageDAO&) {
                                         worldTeleportController->OnClickMapByName(name);
                                         question = nullptr;
                                         return true;
                                     }};
    question->EventClickNoButton = {this, [this](NotificationDialogMessageDAO&) {
                                        question = nullptr;
                                        return true;
                                    }};
}

// ---- Quest markers

void WorldMapController::CheckAllQuests() const {
    for (const Shared<QuestVO>& quest : QuestManager::activeQuests)
        if (!chosenQuest || quest == chosenQuest) CheckActiveQuestsOnMap(quest);
}

void WorldMapController::CheckActiveQuestsOnMap(const Shared<QuestVO>& p_quest) const {
    // Filters here, so a chosen quest that is not meant for the map, or is completed, also gets no
    // marker.
    if (!p_quest->isShowInMap || p_quest->isCompleted()) return;
    for (WorldMapPointIndicator& point : LiveList(mapPointIndicators)) point.CheckActiveQuests(p_quest);
}

bool WorldMapController::ChooseQuest(const Shared<QuestVO>& p_quest) {
    // Choosing a completed quest removes the choice, which brings back the markers of all active
    // quests.
    chosenQuest = p_quest->isCompleted() ? nullptr : p_quest;
    ReloadQuests();
    // Tells the caller whether a point now carries this quest. Entries of the list can be null, so
    // each is tested before it is read.
    return std::ranges::any_of(mapPointIndicators, [&](const auto& p_point) { return p_point && p_point->activeQuest == p_quest; });
}

void WorldMapController::ReloadQuests() const {
    // Points are reset before the quests are offered to them again, so the result depends on the
    // current quests and choice, not on an earlier round.
    for (WorldMapPointIndicator& point : LiveList(mapPointIndicators)) point.Reset();
    CheckAllQuests();
}

}  // namespace game
