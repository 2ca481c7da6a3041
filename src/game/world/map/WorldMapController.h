#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/ui/Sprite.h"
#include "game/core/EventManager.h"
#include "game/data/WorldRoomVO.h"

namespace engine {
struct TouchPoint;
}

namespace game {

class NotificationDialogMessageDAO;
class QuestVO;
class SpaceWorldController;
class WorldController;
class WorldMapImage;
class WorldMapIndicator;
class WorldMapPointIndicator;
class WorldMapPoints;
class WorldRoomInfo;
class WorldTeleportController;
enum class PanelState;

// The map of the current realm. It lies flat, far below the realm and at the same x and z, where two cameras look down on it: one follows the
// player for the HUD's minimap, and the player pans and zooms the other one in WorldMapTeleporterPanel, and taps its points to warp.
class WorldMapController : public Component {
    EXPOSE(WorldMapController, Component, mapVOs, worldTeleportController, minimapCam, minimapPicture, mapImagesParent)
public:
    std::vector<Shared<MiniMapVO>> mapVOs;
    Ref<WorldTeleportController> worldTeleportController;  // without it the points do nothing
    Ref<Camera> minimapCam;
    Ref<SceneObject> mapImagesParent;
    Ref<Picture> minimapPicture, bigMapPicture;  // where the two cameras are shown

    Shared<MiniMapVO> currentMap;
    Ref<Camera> minimapBigCam;
    std::vector<Ref<WorldMapIndicator>> mapIndicators;
    std::vector<Ref<WorldMapPointIndicator>> mapPointIndicators;
    bool isMapOpen = false;

    void Init(const WorldController& p_world, const std::string& p_roomName);
    void Init(const SpaceWorldController& p_space, const std::string& p_roomName);
    void AddMapIndicator(SceneObject& p_player, bool p_isMain);
    Ref<WorldMapIndicator> CreateMapIndicator(const std::string& p_path);  // null without that template
    WorldMapIndicator& CreateMapIndicator(const SceneObject& p_template);
    void UpdateMapView(float p_zoom);                  // 0 is far, 0.5 the default and 1 near
    bool ChooseQuest(const Shared<QuestVO>& p_quest);  // marks no other one until the map is closed; returns whether it is marked anywhere
    void CallDestroy();

    void OnFrame() override;

private:
    void Init(SceneObject& p_player, WorldRoomInfo& p_realm, const std::string& p_roomName);
    void BuildMap(const std::string& p_roomName);
    void FitToRealm(WorldRoomInfo& p_realm);

    void ListenToLand();
    void UpdateMinimap();
    void UpdateBigMap();
    void Pan();
    void ScaleMarkers(float p_scale) const;
    Ref<WorldMapPointIndicator> FindPointUnderPointer() const;
    void UpdateTooltip();
    const TouchPoint* FindTouch() const;  // that presses the map; null if there is none
    Vector2 pointer() const;              // the finger on the map, or else the mouse

    void EventShowMapTeleporter(PanelState p_state);
    void EventTriggerMiniMapAction(const std::variant<int, float, std::string>& p_action);
    void OnClickMap();
    void OnMapReleased();
    void OnMapExit();
    void ClickedPoint(const WorldMapPointIndicator& p_point);

    void CheckAllQuests() const;
    void CheckActiveQuestsOnMap(const Shared<QuestVO>& p_quest) const;
    void OnEventQuestUnlock(const Shared<QuestVO>& p_quest) const { CheckActiveQuestsOnMap(p_quest); }
    void ReloadQuests() const;

    EventListeners listeners;
    std::string markerPath = "UI/Map/WorldMapIndicator";
    Ref<SceneObject> playerTransform;
    Ref<SceneObject> mapImage;
    Ref<WorldMapImage> aerialImage;  // none indoors
    Ref<WorldMapPoints> mapPoints;
    Ref<WorldMapPointIndicator> currentPoint;  // the point whose tooltip is shown
    float defaultBigCamSize = 0;
    float realmScale = 1;     // stretches the record's pan bounds, since player realms come in several sizes
    float magnification = 1;  // magnification of a floor plan
    Shared<QuestVO> chosenQuest;
    Shared<NotificationDialogMessageDAO> question;  // whether to warp, until it is answered
    bool initialized = false;
    bool mapPressed = false;
    int finger = 0;               // the one that has pressed the map
    double intialPressTimer = 0;  // real time of the press
    Vector2 initMousePos;
};

}  // namespace game
