#include "game/ui/StatusBanner.h"

#include "engine/Application.h"
#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/core/EventManager.h"
#include "game/net/SFSEventId.h"

namespace game {

REGISTER(StatusBanner)

void StatusBanner::Initialise() {
    EventManager::AddListener(SFSEventId::CONNECTION_RETRY, Call<&StatusBanner::ShowReconnecting>());
    EventManager::AddListener(SFSEventId::CONNECTION_RESUME, Call<&StatusBanner::Hide>());
    EventManager::AddListener(SFSEventId::CONNECTION_LOST, Call<&StatusBanner::Hide>());
}

// A browser that was started may still fail, so the address is shown either way.
void StatusBanner::OpenLink(const std::string& p_address) {
    constexpr float SECONDS = 8;
    const bool isOpened = Application::OpenWebPage(p_address);
    if (!isOpened) Window::SetClipboard(p_address);
    StatusBanner& banner = Show((isOpened ? "Opening " : "No browser found. Link copied: ") + p_address, false);
    banner.CallLater(SECONDS, Call<&StatusBanner::Expire>(&banner));
}

StatusBanner& StatusBanner::Show(const std::string& p_text, bool p_isBusy) {
    Hide();
    instance = Templates::Instantiate<StatusBanner>("UI/Common/StatusBanner");
    instance->label->text = p_text;
    instance->spinner->SetActive(p_isBusy);
    instance->icon->SetActive(!p_isBusy);
    return *instance;
}

void StatusBanner::Hide() {
    if (instance) instance->Expire();
}

}  // namespace game
