#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"
#include "game/world/map/MapDestinationVO.h"

namespace game {

class QuestVO;

// A pin on the map. Its object's name tells WorldTeleportController where it leads. One that leads to a destination takes its icon and color
// from there, and also its name if it has none; the others have their own. While an active quest leads there, it shows the quest icon.
class WorldMapPointIndicator : public Component {
    EXPOSE(WorldMapPointIndicator, Component, defaultName, defaultIcon, questIcon, roomsInside, minigamesInside, iconIndicator, bgPanel, nameTooltip,
           tooltip, questHalo)
public:
    std::string defaultName;
    SpriteName defaultIcon, questIcon;
    std::vector<std::string> roomsInside, minigamesInside;  // ids of the rooms and minigames that are reached through this place
    Ref<Sprite> iconIndicator, bgPanel;
    Ref<Label> nameTooltip;
    Ref<SceneObject> tooltip, questHalo;
    Shared<QuestVO> activeQuest;  // the first one that matched

    void Init();  // hides the pin of a destination that is not available
    void Reset();
    void CheckActiveQuests(const Shared<QuestVO>& p_quest);  // marks the pin when it leads to one of the quest's tasks
    void SetQuestIndicator(const Shared<QuestVO>& p_quest);  // marks the pin without any check
    const std::string& GetLocationName() const { return nameTooltip->text; }

private:
    bool LeadsTo(const std::string& p_id) const;

    Shared<MapDestinationVO> destination;
};

}  // namespace game
