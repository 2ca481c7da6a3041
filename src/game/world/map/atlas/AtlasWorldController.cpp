/*
 * Lets the player turn a globe, choose a realm on it and travel there. OnFrame casts a ray where a
 * touch begins; dragging turns the globe together with its colliders, while a short tap on a realm
 * runs TurnToPoint and then ShowInfoPanel. The shared field target holds the chosen realm's
 * collider, or the planet's when none is chosen, and its name leads back to the PointInfo. While a
 * routine turns the globe or moves the camera, panelShowing or cameraResetting holds touches back.
 * Leaving, through ClickTarget or OnClickExit, clears isInit, after which OnFrame and ClickTarget
 * no longer react to the player.
 */
#include "game/world/map/atlas/AtlasWorldController.h"

#include <algorithm>

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Layout.h"
#include "game/character/dive/WorldDiveController.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/core/SoundConfig.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/map/atlas/GlobeRotator.h"

namespace game {

REGISTER(PointInfo)
REGISTER(AtlasWorldController)

static constexpr const char *ATLAS_AMBIENCE = "sfx_solar_amb_lp", *TARGET_LOOP = "map_target_loop";
static constexpr float WIDE_VIEW = 60, CLOSE_VIEW = 40;  // the camera's field of view, in degrees

// A realm is locked only if the player has not unlocked it and a quest for it exists. Without such
// a quest it counts as open, with progress 1. So isLock implies that questVO is set, which
// ClickTarget relies on.
void PointInfo::CheckUnlock() {
    questVO = PlayerManager::trackData().HasUnlock(dataVO->id, 1) ? nullptr : QuestManager::GetQuestUnlockData(dataVO->id);
    isLock = bool(questVO);
    progress = isLock ? static_cast<float>(questVO->progress()) : 1;
}

void AtlasWorldController::OnStart() {
    constexpr float SECONDS_BEFORE_NOTIFICATIONS = 3, SECONDS_BEFORE_GUIDE = 2;
    isInit = true;
    InputController::instance->isLatestTouchMain = true;
    target = planetCollider = globeColliders->Find("PlanetCollider");
    // The rotation stays as it is, but the call aligns the colliders with the globe and turns the
    // names to the camera before the first drag.
    SetGlobeRotation(globe->rotation());
    NotificationDialogManager::SetAllowNotification(true);
    NotificationDialogManager::SetEnableNotification(true, SECONDS_BEFORE_NOTIFICATIONS);
    Invitations::Clear();  // they were for games in the realm
    listeners.Add(NotificationMessageManager::EVENT_NEW,
                  {this, [](const Shared<NotificationMessageDAO>& p_message) { Invitations::Announce(*p_message); }});
    Audio::PlayAmbience(ATLAS_AMBIENCE);
    SoundConfig::CheckAudioSettings();
    CallLater(SECONDS_BEFORE_GUIDE, Call<&AtlasWorldController::ShowNarrative>(this));

    CloudCoverLoader& clouds = CloudCoverLoader::ShowClosed();
    clouds.DestroyWhenDoneAnimation();
    clouds.OpenCloudAnimation();
}

void AtlasWorldController::ShowNarrative() { NarrativeManager::Instance().CheckAndShowAtlasIntro(); }

void AtlasWorldController::CallDestroy() {
    listeners.Clear();
    Audio::StopAmbience();
    Audio::StopAll(TARGET_LOOP);
    ScreenBase::CallDestroy();
}

// ---- Touching the globe

void AtlasWorldController::OnFrame() {
    ScreenBase::OnFrame();
    // Forgetting the touch here means that one begun before a routine started cannot count as a
    // tap once the routine has ended.
    if (!isInit || panelShowing || cameraResetting) {
        clickedMap = false;
        return;
    }
    const InputScheme& input = InputController::inputScheme();
    if (input.isMainTouchBegin && !input.isOverUI) {
        clickPos = input.position;
        CheckClick();
    }
    // The globe can be dragged only while no realm is chosen. The factor gives 35 * 0.1 = 3.5
    // degrees per unit of drag, and the new rotation stands on the left because it is in world
    // space.
    if (clickedMap && target == planetCollider)
        SetGlobeRotation(GlobeRotator::GetDragRotation(*mainCamera, input.dragAxes, RotationSpeed * 0.1f) * globe->rotation());
    // A release always ends the touch on the globe, but it chooses a realm only if the finger has
    // not moved far; otherwise it was a drag.
    if (input.isMainTouchRelease && std::exchange(clickedMap, false) && !input.isBigMovement()) CheckPointClick();
}

// Below a realm's collider is that of its name.
Ref<SceneObject> AtlasWorldController::Pick(float p_distance) const {
    const Hit hit = Physics::CastRay(mainCamera->ScreenToRay(clickPos), p_distance, LayerMask{LayerHelper::LAYER_GLOBAL_1});
    if (!hit) return nullptr;
    SceneObject& touched = hit.collider->object();
    // A hit on the planet or on a realm's collider is returned as it is. A hit one level deeper,
    // on a name, yields the realm's collider above it, so tapping the label selects the realm too.
    return touched.parent() == globeColliders ? &touched : touched.parent();
}

void AtlasWorldController::CheckClick() {
    const Ref<SceneObject> touched = Pick(6000);
    clickedMap = bool(touched);
    // Touching the sky or the bare planet closes an open card. Touching another realm does not,
    // since TurnToPoint swaps the card without zooming out in between.
    if (!touched || touched == planetCollider) HideInfoPanel();
}

void AtlasWorldController::CheckPointClick() {
    const Ref<SceneObject> touched = Pick(5000);
    if (!touched) return;
    // The former target is kept so that TurnToPoint can skip the turn when the same realm is
    // tapped again.
    oldTarget = std::exchange(target, touched);
    if (PointInfo* point = GetInfo(target->name)) StartRoutine(TurnToPoint(*point));
}

// The result points into pointInfos and the routines hold on to it across frames, so that list
// must not change while one of them runs.
PointInfo* AtlasWorldController::GetInfo(const std::string& p_name) {
    const auto found = std::ranges::find_if(pointInfos, [&](const PointInfo& p_point) { return p_point.colliderTransform->name == p_name; });
    return found == pointInfos.end() ? nullptr : &*found;
}

void AtlasWorldController::SetGlobeRotation(const Quaternion& p_rotation) const {
    // Normalizing keeps rounding errors from adding up over many small turns. The colliders have
    // to follow the globe, or taps would hit the wrong realm.
    for (const Ref<SceneObject>& part : {globe, globeColliders}) part->SetRotation(p_rotation.normalized());
    // Done after the colliders have turned, since that also turns the names below them.
    for (const PointInfo& point : pointInfos) point.colliderTransform->Find("Name")->SetRotation(mainCamera->object().rotation());
}

// ---- Selected realm

Routine AtlasWorldController::TurnToPoint(PointInfo& p_point) {
    // Stays set until the end of ShowInfoPanel, which this routine waits for.
    panelShowing = true;
    infoPanel.container->SetActive(false);
    Audio::StopAll(TARGET_LOOP);
    // The inverse takes the realm's own direction to straight ahead, and the first factor takes
    // that to the direction from the globe's centre to globeFaceDirection.
    const Quaternion facing =
        Quaternion::Looking(globeFaceDirection->position() - globe->position()) * Quaternion::Looking(target->localPosition()).inverse();
    // The time limit ends the turn, not its arrival. Each frame covers a share of the remaining
    // angle: at 60 frames per second and speed 5 that is 5 / 60, about 8 percent, so after 1.5
    // seconds hardly anything is left. The limit of 1 prevents overshooting in a long frame.
    for (float timer = 0; oldTarget != target && timer < timerMax; timer += Clock::delta()) {
        SetGlobeRotation(Slerp(globe->rotation(), facing, std::min(1.f, speed * Clock::delta())));
        co_await NextFrame();
    }
    co_await StartRoutine(ShowInfoPanel(p_point));
}

Routine AtlasWorldController::ShowInfoPanel(PointInfo& p_point) {
    constexpr float DEGREES_PER_SECOND = 20;
    p_point.CheckUnlock();
    Audio::Play("map_ui_zoomin");
    // From 60 to 40 degrees this takes one second. If the camera is already close, because another
    // card was open, the loop is skipped.
    while (mainCamera->fieldOfView > CLOSE_VIEW) {
        mainCamera->fieldOfView = MoveTowards(mainCamera->fieldOfView, CLOSE_VIEW, DEGREES_PER_SECOND * Clock::delta());
        co_await NextFrame();
    }
    infoPanel.title->text = p_point.dataVO->worldInfoName;
    infoPanel.description->text = p_point.dataVO->worldInfoDescripition;
    infoPanel.progressBar->fill = p_point.progress;
    infoPanel.lockIcon->spriteName = p_point.isLock ? "Icon_Lock" : "Icon_unLock";
    infoPanel.container->SetActive(true);
    if (hint) hint->SetActive(false);
    // Placed after the zoom, because the realm's position on the screen depends on the field of
    // view.
    PlaceOver(*infoPanel.container, target->position());
    for (const char* sound : {"map_dialogueappear", "map_target_retract", TARGET_LOOP}) Audio::Play(sound);
    panelShowing = false;
}

void AtlasWorldController::OnClickClosePanel() {
    if (isInit) HideInfoPanel();
}

void AtlasWorldController::HideInfoPanel() {
    if (panelShowing || !infoPanel.container->isActiveSelf()) return;
    infoPanel.container->SetActive(false);
    if (hint) hint->SetActive(true);
    StartRoutine(ResetCamera());
    Audio::Play("map_ui_cancel");
    Audio::StopAll(TARGET_LOOP);
    // With the planet as target, dragging turns the globe again and ClickTarget finds no point to
    // dive to.
    target = planetCollider;
}

Routine AtlasWorldController::ResetCamera() {
    constexpr float DEGREES_PER_SECOND = 50;
    cameraResetting = true;
    Audio::Play("map_ui_zoomout");
    while (mainCamera->fieldOfView < WIDE_VIEW) {
        mainCamera->fieldOfView = MoveTowards(mainCamera->fieldOfView, WIDE_VIEW, DEGREES_PER_SECOND * Clock::delta());
        co_await NextFrame();
    }
    cameraResetting = false;
}

// ---- Leaving

static void StoreIsFromAtlas(bool p_isDiving) {
    StoredSettings::Set(WorldDiveController::FROM_ATLAS_SETTING, p_isDiving ? 1 : 0);
    StoredSettings::SaveInBackground();
}

void AtlasWorldController::ClickTarget() {
    const PointInfo* point = GetInfo(target->name);
    if (!isInit || panelShowing || !point) return;
    // A locked realm shows its quest's message and leaves isInit set, so the player can go on
    // using the atlas.
    if (point->isLock) {
        NotificationDialogManager::ShowMessage(point->dataVO->worldInfoName, point->questVO->displayInfo.warningMessage, "OK", "", true);
        return;
    }
    isInit = false;
    StartRoutine(Dive(*point));
}

Routine AtlasWorldController::Dive(const PointInfo& p_point) {
    Audio::Play("map_transition");
    if (const Ref<ClipPlayer> animation = solarSystem->Get<ClipPlayer>()) animation->Play("DiveToPoint");
    // Hides just the card, since PlayRings still needs the "target" ring in the same container.
    infoPanel.container->Find("panel")->SetActive(false);
    co_await StartRoutine(PlayRings());
    StoreIsFromAtlas(true);
    co_await Seconds(1);
    if (!WorldRoomManager::SetNextRoom(p_point.dataVO->id)) levelFadeController->FadeToLevel("ScreenWorld");
    else WorldRoomManager::LoadNextRoom();
}

// The inner ring overtakes the outer one, which then fades.
Routine AtlasWorldController::PlayRings() {
    constexpr float FULL_SIZE = 532, GROWTH_PER_SECOND = 300, FADE_PER_SECOND = 10, FAINT = 0.2f;
    const Ref<Sprite> ring = infoPanel.container->Find("target")->Get<Sprite>(), inner = ring->object().Find("Sprite")->Get<Sprite>();
    inner->size = {100, 100};
    // A ring that starts at 232 needs (532 - 232) / 300 = 1 second, in which the inner one grows
    // from 100 to 700.
    while (ring->size.x < FULL_SIZE) {
        const Vector2 growth = Vector2{1, 1} * (GROWTH_PER_SECOND * Clock::delta());
        ring->size += growth;
        inner->size += growth * 2;
        co_await NextFrame();
    }
    inner->alpha = 0;
    while (ring->alpha > FAINT) {
        ring->alpha = std::max(0.f, ring->alpha - FADE_PER_SECOND * Clock::delta());
        co_await NextFrame();
    }
}

void AtlasWorldController::OnClickBack() {
    if (isInit) OnClickExit();
}

void AtlasWorldController::OnClickExit() {
    // Without a current room there is nothing to return to, so the atlas stays open.
    if (!WorldRoomManager::currentRoom) return;
    isInit = false;
    // Ends a turn or zoom that is still running before the room is loaded.
    StopRoutines();
    StoreIsFromAtlas(false);
    WorldRoomManager::SetNextRoom(WorldRoomManager::currentRoom);
    WorldRoomManager::LoadNextRoom();
}

void AtlasWorldController::PlaySelectPositiveSfx() { Audio::Play("map_dialogue_selectpositive"); }
void AtlasWorldController::PlaySelectNegativeSfx() { Audio::Play("map_dialogue_selectnegative"); }

}  // namespace game
