#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// One line at the top of any screen, in front of everything: somebody is reconnecting, a link has been opened, an invitation has ended.
class StatusBanner : public Component {
    EXPOSE(StatusBanner, Component, label, spinner, icon)
public:
    Ref<Label> label;
    Ref<SceneObject> spinner;
    Ref<Sprite> icon;

    static void Initialise();
    static void OpenLink(const std::string& p_address);  // in the browser; without one the address goes to the clipboard
    static void ShowBusy(const std::string& p_text) { Show(p_text, ""); }
    static void ShowNews(const std::string& p_text) { ShowForAWhile(p_text, "information"); }
    static void Hide();

private:
    static void ShowForAWhile(const std::string& p_text, const char* p_icon);
    static StatusBanner& Show(const std::string& p_text, const std::string& p_icon);  // without an icon it is busy
    static void ShowReconnecting() { ShowBusy("Reconnecting to the server..."); }
    void Expire() { object().Destroy(); }

    static inline Ref<StatusBanner> instance;
};

}  // namespace game
