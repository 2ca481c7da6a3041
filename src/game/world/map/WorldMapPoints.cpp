/*
 * Collects the tooltips under the points' root by their tag when it is created, hides them, and
 * then switches them all together as map actions arrive.
 */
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

// Goes through the whole tree, the root included, and also looks below an object that has the tag.
void WorldMapPoints::GetToolTips(SceneObject& p_root) {
    if (p_root.tag == tooltipTag) toolTips.emplace_back(&p_root);
    for (const auto& child : p_root.children()) GetToolTips(*child);
}

void WorldMapPoints::EventMapAction(const std::variant<int, float, std::string>& p_action) {
    // Only the exit text hides the tooltips. Zoom values, which are floats, the other texts and
    // states of 0 or less change nothing.
    if (const auto* action = std::get_if<std::string>(&p_action); action && *action == MapAction::EXIT) ShowMapTooltip(false);
    else if (const auto* state = std::get_if<int>(&p_action); state && *state > 0) ShowMapTooltip(*state);
}

void WorldMapPoints::ShowMapTooltip(int p_state) {
    DbLog::Log(Text("State:", p_state));
    ShowMapTooltip(p_state > 0);
}

void WorldMapPoints::ShowMapTooltip(bool p_show) {
    for (SceneObject& tooltip : LiveList(toolTips)) tooltip.SetActive(p_show);
}

}  // namespace game
