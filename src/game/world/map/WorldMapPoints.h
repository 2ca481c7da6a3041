#pragma once

#include <string>
#include <variant>
#include <vector>

#include "game/ui/BasePanel.h"

namespace game {

// The texts that WorldEventId::TRIGGER_MINIMAP_ACTION carries.
struct MapAction {
    static constexpr const char *PRESSED = "OnMapPressed", *RELEASED = "OnMapReleased", *PINCHED = "OnMapPinched", *EXIT = "OnMapExit";
};

// The root of a map's points. It shows and hides their tooltips.
class WorldMapPoints : public BasePanel {
    EXPOSE(WorldMapPoints, BasePanel, tooltipTag)
public:
    std::string tooltipTag = "Pickup";
    std::vector<Ref<SceneObject>> toolTips;

    void AddEvents() override;
    void ShowMapTooltip(bool p_show);  // shows or hides all tooltips
    void ShowMapTooltip(int p_state);  // shows them for a state above 0, and hides them otherwise
    void ShowTooltip(SceneObject& p_tooltip) { p_tooltip.SetActive(true); }
    void HideTooltip(SceneObject& p_tooltip) { p_tooltip.SetActive(false); }

    void OnCreate() override;

private:
    void GetToolTips(SceneObject& p_root);
    void EventMapAction(const std::variant<int, float, std::string>& p_action);
};

}  // namespace game
