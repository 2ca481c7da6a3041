#include "game/world/map/WorldMapPoints.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/WorldEventId.h"

namespace game {

REGISTER(WorldMapPoints)

void WorldMapPoints::OnCreate() {
    Init();
    GetToolTips(object());
    ShowMapTooltip(false);
}

void WorldMapPoints::AddEvents() { Listen(WorldEventId::TRIGGER_MINIMAP_ACTION, Call<&WorldMapPoints::EventMapAction>(this)); }

void WorldMapPoints::GetToolTips(SceneObject& p_root) {
    if (p_root.tag == tooltipTag) toolTips.emplace_back(&p_root);
    for (const auto& child : p_root.children()) GetToolTips(*child);
}

void WorldMapPoints::EventMapAction(const EventObject& p_event) {
    if (p_event.data.Is<std::string>() && p_event.data.As<std::string>() == MapAction::EXIT) ShowMapTooltip(false);
    else if (p_event.data.Is<int>() && p_event.data.As<int>() > 0) ShowMapTooltip(p_event.data.As<int>());
}

void WorldMapPoints::ShowMapTooltip(int p_state) {
    DbLog::Log(Text("State:", p_state));
    ShowMapTooltip(p_state > 0);
}

void WorldMapPoints::ShowMapTooltip(bool p_show) {
    for (SceneObject& tooltip : LiveList(toolTips)) tooltip.SetActive(p_show);
}

}  // namespace game
