/*
 * Shows a single banner for connection trouble, links and news. Show replaces the one in instance,
 * callers then adjust its lifetime, and OnFrame places it and counts down until it expires.
 */
#include "game/ui/StatusBanner.h"

#include "engine/Application.h"
#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Layout.h"
#include "game/core/EventManager.h"
#include "game/net/SFSEventId.h"

namespace game {

REGISTER(StatusBanner)

void StatusBanner::Initialise() {
    EventManager::AddListener(SFSEventId::CONNECTION_RETRY, Call<&StatusBanner::ShowReconnecting>());
    EventManager::AddListener(SFSEventId::CONNECTION_RESUME, Call<&StatusBanner::Hide>());
    EventManager::AddListener(SFSEventId::CONNECTION_LOST, Call<&StatusBanner::Hide>());
}

// Also stays in front of the clouds while the scene changes.
void StatusBanner::ShowReconnecting() {
    ShowBusy("Reconnecting to the server...");
    instance->object().isKept = true;
}

// Opens a web page. The address is always shown, since the browser may fail after it has been started.
void StatusBanner::OpenLink(const std::string& p_address) {
    const bool isOpened = Application::OpenWebPage(p_address);
    // The clipboard holds the address before the banner says that it was copied.
    if (!isOpened) Window::SetClipboard(p_address);
    ShowForAWhile((isOpened ? "Opening " : "No browser found. Link copied: ") + p_address, "link-variant");
}

void StatusBanner::ShowNewsInNextScene(const std::string& p_text) {
    ShowNews(p_text);
    instance->object().isKept = true;
}

void StatusBanner::ShowForAWhile(const std::string& p_text, const char* p_icon) {
    constexpr float SECONDS = 8;
    // Set after Show, which already runs OnFrame once, so that call takes nothing off the 8
    // seconds.
    Show(p_text, p_icon).secondsLeft = SECONDS;
}

StatusBanner& StatusBanner::Show(const std::string& p_text, const std::string& p_icon) {
    Hide();
    instance = Templates::Instantiate<StatusBanner>("UI/Common/StatusBanner");
    instance->label->text = p_text;
    instance->spinner->SetActive(p_icon.empty());
    instance->icon->object().SetActive(!p_icon.empty());
    instance->icon->spriteName = p_icon;
    // Places the banner by its new text at once, instead of leaving it where the template has it
    // until the next frame.
    instance->OnFrame();
    return *instance;
}

void StatusBanner::OnFrame() {
    constexpr float DOCK = 712, MARGIN = 72;  // the HUD's dock in the upper right corner, and the end of the plate
    Edges& edges = *label->object().Get<Edges>();
    // Tells whether a centered text would run into the dock. On a screen 1920 wide, 960 - 712 =
    // 248 are free to the right of the middle, less 72 for the plate, so texts wider than 352 go
    // below the HUD unless the banner is at the bottom.
    const bool reachesDock = label->Measure().x / 2 + MARGIN > screenSize().x / 2 - DOCK;
    edges.top = edges.bottom = {};
    if (isAtBottom) edges.bottom = BOTTOM;
    else edges.top = isBelowHUD || reachesDock ? BELOW_HUD : TOP;
    edges.Place();
    if ((secondsLeft -= Clock::awakeDelta()) <= 0) Expire();
}

void StatusBanner::Hide() {
    if (instance) instance->Expire();
}

// Compares the edge that OnFrame has set last, so a text that reaches the dock counts as well as
// isBelowHUD.
bool StatusBanner::isBelowDock() { return instance && instance->label->object().Get<Edges>()->top > TOP; }

}  // namespace game
