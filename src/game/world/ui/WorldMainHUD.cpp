#include "game/world/ui/WorldMainHUD.h"

#include "engine/object/Register.h"
#include "engine/ui/Touches.h"

namespace game {

REGISTER(WorldMainHUD)

void WorldMainHUD::Init() {
    WorldBasePanel::Init();
    panelManager->Init();
    chatPanel->Init();
    emoticonPanel->Init();
    characterActionPanel->Init();
    terraformActionPanel->Init();
}

void WorldMainHUD::AddEvents() {
    Listen("WORLDUI.PANEL_OVERLAY", Call<&WorldMainHUD::EventPanelOverlay>(this));
    Listen("WORLD.ALLOW_TERRAFORM_MODE", Call<&WorldMainHUD::EventAllowTerraform>(this));
}

void WorldMainHUD::LockControl(bool p_lock) {
    chatPanel->LockControl(p_lock);
    emoticonPanel->LockControl(p_lock);
    characterActionPanel->LockControl(p_lock);
    terraformActionPanel->LockControl(p_lock);
    btnHome->Get<TouchArea>()->enabled = !p_lock;
}

}  // namespace game
