#pragma once

#include <limits>
#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// A status line at the top of the screen, in front of everything else: a player is reconnecting, a link has been opened, an invitation has ended.
class StatusBanner : public Component {
    EXPOSE(StatusBanner, Component, label, spinner, icon)
public:
    Ref<Label> label;
    Ref<SceneObject> spinner;
    Ref<Sprite> icon;

    static inline bool isBelowHUD = false;  // during a match, to leave its score and clock in sight
    static inline bool isAtBottom = false;  // while the top is needed, for example by the results of a match

    static void Initialise();
    static void OpenLink(const std::string& p_address);  // copies the address to the clipboard if there is no browser
    static void ShowBusy(const std::string& p_text) { Show(p_text, ""); }
    static void ShowNews(const std::string& p_text) { ShowForAWhile(p_text, "information"); }
    static void ShowNewsInNextScene(const std::string& p_text);  // from now on, and while that is loading
    static void Hide();
    static bool isBelowDock();  // a long line hangs where the HUD has its notices and requests

    void OnFrame() override;

private:
    static constexpr float TOP = 56, BELOW_HUD = 176, BOTTOM = 32;

    static void ShowForAWhile(const std::string& p_text, const char* p_icon);
    static StatusBanner& Show(const std::string& p_text, const std::string& p_icon);  // an empty icon shows that something is in progress
    static void ShowReconnecting();
    void Expire() { object().Destroy(); }

    static inline Ref<StatusBanner> instance;

    float secondsLeft = std::numeric_limits<float>::infinity();  // in real time, since a game may be paused
};

}  // namespace game
