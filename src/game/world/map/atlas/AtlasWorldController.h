#pragma once

#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "game/core/EventManager.h"
#include "game/core/ScreenBase.h"
#include "game/data/WorldRoomVO.h"
#include "game/world/map/atlas/InfoPanelData.h"
#include "game/world/map/atlas/LevelFadeController.h"

namespace game {

class QuestVO;

// A realm on the globe.
struct PointInfo {
    EXPOSE(PointInfo, void, dataVO, colliderTransform)
public:
    Shared<WorldRoomVO> dataVO;
    Ref<SceneObject> colliderTransform;  // its name identifies the point
    float progress = 1;                  // progress towards unlocking the realm, from 0 to 1
    bool isLock = false;
    Shared<QuestVO> questVO;  // the quest that unlocks the realm, while it is locked

    void CheckUnlock();
};

// The atlas screen: the planet as a globe. The player turns it by dragging, taps a realm to read about it, and dives into it from the sky.
class AtlasWorldController : public ScreenBase {
    EXPOSE(AtlasWorldController, ScreenBase, globe, globeColliders, solarSystem, mainCamera, infoPanel, hint, pointInfos, levelFadeController,
           globeFaceDirection, speed, timerMax, ClickTarget, OnClickClosePanel, OnClickBack, OnClickExit, PlaySelectPositiveSfx,
           PlaySelectNegativeSfx)
public:
    static constexpr int ORDER = 0;  // after the input controller, unlike other screens
    static constexpr float RotationSpeed = 35;

    Ref<SceneObject> globe, globeColliders;  // are turned together
    Ref<SceneObject> solarSystem;            // plays "DiveToPoint"
    Ref<Camera> mainCamera;
    InfoPanelData infoPanel;
    Ref<SceneObject> hint;  // optional; hidden while a realm's card is open
    std::vector<PointInfo> pointInfos;
    Ref<LevelFadeController> levelFadeController;
    Ref<SceneObject> globeFaceDirection;  // the direction that a chosen realm is turned to
    float speed = 5;                      // blend factor per second of that turn
    float timerMax = 1.5f;                // seconds after which that turn ends

    void ClickTarget();
    void OnClickClosePanel();
    void OnClickBack();
    void OnClickExit();
    void PlaySelectPositiveSfx();
    void PlaySelectNegativeSfx();
    PointInfo* GetInfo(const std::string& p_name);  // null for the planet itself

    void CallDestroy() override;
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<SceneObject> Pick(float p_distance) const;
    void CheckClick();
    void CheckPointClick();
    void SetGlobeRotation(const Quaternion& p_rotation) const;

    Routine TurnToPoint(PointInfo& p_point);
    void ShowNarrative();
    Routine ShowInfoPanel(PointInfo& p_point);
    void HideInfoPanel();
    Routine ResetCamera();
    Routine Dive(const PointInfo& p_point);
    Routine PlayRings();

    EventListeners listeners;
    Ref<SceneObject> planetCollider;
    Ref<SceneObject> target, oldTarget;  // the collider of the chosen realm, or that of the planet when none is chosen
    Vector2 clickPos;
    bool isInit = false;        // input is accepted
    bool clickedMap = false;    // the touch began on the globe
    bool panelShowing = false;  // the globe is turning or the camera zooming in
    bool cameraResetting = false;
};

}  // namespace game
