/*
 * Leads from the HUD to the help panels and updates the account button when the menu opens. The
 * click handlers go through CloseAndPublish with a TOGGLE event for their panel, so the menu holds
 * no reference to the panels.
 */
#include "game/world/ui/help/WorldHUDHelpMenu.h"

#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"

namespace game {

REGISTER(WorldHUDHelpMenu)

void WorldHUDHelpMenu::ShowMenu(bool p_show) {
    constexpr float DIMMED = 0.2f;
    Parent::ShowMenu(p_show);
    if (!p_show) return;
    const PlayerData& player = *PlayerManager::playerData();
    // False only for a linked account without a stored code, when there would be nothing to show.
    const bool hasContent = !player.isParentLinked || !player.linkCode.empty();  // the form, or afterwards the code
    // The touch area is switched along with the alpha, because dimming alone would leave the
    // button clickable.
    btnLinkAccount->object().Get<TouchArea>()->enabled = hasContent;
    btnLinkAccount->alpha = hasContent ? 1 : DIMMED;
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_MAINHUD);
}

void WorldHUDHelpMenu::OnUIClickModerator() { CloseAndPublish(WorldUIEventId::SHOW_HELP_MODERATOR_PANEL, PanelState::TOGGLE); }
void WorldHUDHelpMenu::OnUIClickHelp() { CloseAndPublish(WorldUIEventId::SHOW_HELP_HELP_PANEL, PanelState::TOGGLE); }
void WorldHUDHelpMenu::OnUIClickSettings() { CloseAndPublish(WorldUIEventId::SHOW_HELP_SETTINGS_PANEL, PanelState::TOGGLE); }
void WorldHUDHelpMenu::OnUIClickPromoCode() { CloseAndPublish(WorldUIEventId::SHOW_HELP_PROMO_PANEL, PanelState::TOGGLE); }
void WorldHUDHelpMenu::OnUIClickLinkAccount() { CloseAndPublish(WorldUIEventId::SHOW_LINK_ACCOUNT_PANEL, PanelState::TOGGLE); }

}  // namespace game
