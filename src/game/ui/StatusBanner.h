#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game {

// One line at the top of any screen, in front of everything: somebody is reconnecting, or a link has been opened.
class StatusBanner : public Component {
    EXPOSE(StatusBanner, Component, label, spinner, icon)
public:
    Ref<Label> label;
    Ref<SceneObject> spinner, icon;

    static void Initialise();
    static void OpenLink(const std::string& p_address);  // in the browser; without one the address goes to the clipboard
    static void ShowBusy(const std::string& p_text) { Show(p_text, true); }
    static void Hide();

private:
    static StatusBanner& Show(const std::string& p_text, bool p_isBusy);
    static void ShowReconnecting() { ShowBusy("Reconnecting to the server..."); }
    void Expire() { object().Destroy(); }

    static inline Ref<StatusBanner> instance;
};

}  // namespace game
