#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/ui/BasePanel.h"
#include "game/world/map/MapDestinationVO.h"
#include "game/world/map/WorldBuilderTabUI.h"

namespace game {

class QuestVO;

// The map screen: the big map, the list of destinations and the quests, one at a time, and the way to the atlas and the player's realms.
class WorldMapTeleporterPanel : public BasePanel {
    EXPOSE(WorldMapTeleporterPanel, BasePanel, teleportPanel, miniMapPanel, questsPanel, mapTab, quickStartTab, questsTab, mapTexture, scrollBar,
           board, lblRealmName, realmList, placeList, gameList, OnUIClickToMap, OnUIClickQuickStart, OnUIClickQuests, OnUIClickDestination,
           OnUIClickPlayerWorld, OnUIClickGoToAtlas, OnClickMapScrollPlus, OnClickMapScrollMinus, OnMapPressed, OnMapReleased)
public:
    Ref<SceneObject> teleportPanel, miniMapPanel, questsPanel;
    Ref<WorldBuilderTabUI> mapTab, quickStartTab, questsTab;
    Ref<Widget> board;
    Ref<Picture> mapTexture;
    Ref<Slider> scrollBar;  // the zoom
    Ref<Label> lblRealmName;
    Ref<SceneObject> realmList, placeList, gameList;  // each in a section of its own, which is hidden while no card of it is listed

    static WorldMapTeleporterPanel& GeneratePanel(const std::string& p_path = "UI/Map/WorldMapTeleporterPanel");

    void Init() override;
    void Reload() override;
    void Show() override;
    void Hide() override;

    void OnUIClickToMap() { ShowSubPanel(miniMapPanel); }
    void ShowQuest(const Shared<QuestVO>& p_quest);  // on the map, or if it goes on elsewhere, in the list of destinations
    void OnUIClickQuickStart();
    void OnUIClickQuests() { ShowSubPanel(questsPanel); }
    void OnUIClickDestination(const std::string& p_id);  // the id of a MapDestinationVO
    void OnUIClickPlayerWorld();
    void OnUIClickGoToAtlas();

    void OnClickMapScrollPlus();
    void OnClickMapScrollMinus();
    void OnMapPressed();
    void OnMapReleased();

    void OnFrame() override;  // zooms with the mouse wheel and with two fingers

private:
    void AddCard(const Shared<MapDestinationVO>& p_destination);
    bool ListDestinations(const QuestVO* p_quest);
    void ShowSubPanel(const Ref<SceneObject>& p_panel);
    void AdjustMapSize();
    void OnMapScrollUpdate(float p_zoom);
    void CheckPinch();

    std::vector<int> fingers;  // those that have pressed the map
    float pinchDistance = 0;   // between two of them, in pixels; otherwise 0
};

}  // namespace game
