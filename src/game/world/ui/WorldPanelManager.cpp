#include "game/world/ui/WorldPanelManager.h"

#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/progression/chat/ChatMessageHistory.h"
#include "game/world/ui/PlayerWorldPanel.h"
#include "game/world/ui/WorldBuddyPanel.h"
#include "game/world/ui/WorldPlayerPreviewPanel.h"

namespace game {

REGISTER(WorldPanelManager)

// How a panel is made, and how one that shows a player is told which.
struct PanelKind {
    BasePanel& (*generate)();
    void (*setUser)(BasePanel& p_panel, const Shared<UserData>& p_user) = nullptr;
};
static const std::map<std::string_view, PanelKind> PANELS{
    {WorldUIEventId::SHOW_CHAT_MESSAGE_HISTORY, {[]() -> BasePanel& { return ChatMessageHistory::GeneratePanel(); }}},
    {WorldUIEventId::SHOW_BUDDY_PANEL, {[]() -> BasePanel& { return WorldBuddyPanel::GeneratePanel(); }}},
    {WorldUIEventId::SHOW_PLAYER_PREVIEW,
     {[]() -> BasePanel& { return WorldPlayerPreviewPanel::GeneratePanel(); },
      [](BasePanel& p_panel, const Shared<UserData>& p_user) { static_cast<WorldPlayerPreviewPanel&>(p_panel).SetUser(p_user); }}},
    {WorldUIEventId::SHOW_PLAYER_WORLD,
     {[]() -> BasePanel& { return PlayerWorldPanel::GeneratePanel(); },
      [](BasePanel& p_panel, const Shared<UserData>& p_user) { static_cast<PlayerWorldPanel&>(p_panel).ShowUser(p_user); }}},
};

// By his record, or by his login name.
static Shared<UserData> UserOf(const Payload& p_user) {
    return p_user.Is<std::string>() ? PlayerManager::GetUser(p_user.As<std::string>()) : p_user.As<Shared<UserData>>();
}

void WorldPanelManager::AddEvents() {
    for (const auto& [event, kind] : PANELS) Listen(event, Call<&WorldPanelManager::EventShowPanel>(this));
}

void WorldPanelManager::EventShowPanel(const EventObject& p_event) {
    const std::string event = p_event.eventId;
    const PanelKind& kind = PANELS.at(event);
    const Shared<UserData> user = kind.setUser ? UserOf(p_event.data2) : nullptr;  // hiding the others may forget him
    const int state = p_event.data.As<int>();
    const bool isShown = panels[event] && panels[event]->isShow();
    const bool shows = state > 1 ? !isShown : state == 1;
    if (shows && isShown && user) kind.setUser(*panels[event], user);
    if (shows == isShown) return;
    HideAllPanels();
    if (!shows || (kind.setUser && !user)) return;
    if (!panels[event]) {
        panels[event] = &kind.generate();
        panels[event]->object().SetParent(&object(), false);
    }
    panels[event]->Show();
    if (kind.setUser) kind.setUser(*panels[event], user);
}

void WorldPanelManager::HideAllPanels() {
    for (const auto& [event, panel] : panels)
        if (panel && panel->isShow()) panel->Hide();
}

}  // namespace game
