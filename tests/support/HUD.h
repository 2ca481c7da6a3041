#pragma once

#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"
#include "game/world/ui/hud/WorldMainHUD.h"
#include "support/Fingers.h"
#include "support/GameSession.h"

namespace game {

// The HUD of a realm without the realm itself. The player is "ann", who is logged in and has an avatar.
class HUDSession : public GameSession {
protected:
    HUDSession() {
        GameConfig::Initialise();
        DbLog::LOG = true;  // needed by Sent
        Login();
        NarrativeManager::MarkAllSeen();
        PlayerManager::playerData()->SetAvatarData(PlayerManager::GenerateRandomAvatarData());
        screen = &MakeInterface(R"({ "ScreenWorld": { "mainHUD": "HUD" }, "InputController": {}, "/HUD": { "use": "UI/HUD/WorldMainHUD" } })");
        hud = screen->Find("HUD")->Get<WorldMainHUD>();
        bar = hud->bottomPanel;
    }
    ~HUDSession() override { ClearScene(); }

    // Finds an object by a path that begins at any object of the screen: "Menus/Tools".
    SceneObject& At(const std::string& p_path) const {
        const std::size_t slash = std::min(p_path.find('/'), p_path.size());
        return *screen->FindBelow(p_path.substr(0, slash))->Find(p_path.substr(std::min(slash + 1, p_path.size())));
    }
    void Tap(const std::string& p_path) const { TapAt({At(p_path).position().x, At(p_path).position().y}); }
    template <class Panel> static Ref<Panel> Shown() { return SceneObject::FindFirst<Panel>(); }

    Ref<SceneObject> screen;
    Ref<WorldMainHUD> hud;
    Ref<WorldHUDBottomPanel> bar;
};

}  // namespace game
