#include "game/world/ui/WorldPanelManager.h"

#include "engine/object/Register.h"
#include "game/progression/ChatMessageHistory.h"

namespace game {

REGISTER(WorldPanelManager)

static const std::map<std::string, BasePanel& (*)()> PANELS{
    {"WORLDUI.SHOW_CHAT_MESSAGE_HISTORY", []() -> BasePanel& { return ChatMessageHistory::GeneratePanel(); }},
};

void WorldPanelManager::AddEvents() {
    for (const auto& [event, generate] : PANELS) Listen(event, Call<&WorldPanelManager::EventShowPanel>(this));
}

void WorldPanelManager::EventShowPanel(const EventObject& p_event) {
    const std::string event = p_event.eventId;
    const int state = p_event.data.As<int>();
    const bool isShown = panels[event] && panels[event]->isShow();
    const bool shows = state > 1 ? !isShown : state == 1;
    if (shows == isShown) return;
    HideAllPanels();
    if (!shows) return;
    if (!panels[event]) {
        panels[event] = &PANELS.at(event)();
        panels[event]->object().SetParent(&object(), false);
    }
    panels[event]->Show();
}

void WorldPanelManager::HideAllPanels() {
    for (const auto& [event, panel] : panels)
        if (panel && panel->isShow()) panel->Hide();
}

}  // namespace game
