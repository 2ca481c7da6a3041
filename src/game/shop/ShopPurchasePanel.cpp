/*
 * Holds what the selling panels share: the coin display, which follows the player's balance, and
 * the choice of preview by the category of an item. Derived panels call ShowPreview and
 * HidePreviewPanel as their own views change.
 */
#include "game/shop/ShopPurchasePanel.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/shop/ShopAvatarPreviewPanel.h"
#include "game/shop/ShopConfirmationPanel.h"
#include "game/shop/ShopItemViewPanel.h"
#include "game/shop/ShopPetPreviewPanel.h"

namespace game {

REGISTER(ShopPurchasePanel)

void ShopPurchasePanel::Init() {
    Parent::Init();
    itemViewPanel->Init();
}

void ShopPurchasePanel::AddEvents() { ReloadOn({PlayerManager::EVENT_UPDATE_PLAYER_COIN}); }
void ShopPurchasePanel::Reload() { SetCoins(PlayerManager::playerData()->coins); }

// Lets ShowPreview treat both kinds of preview alike; a missing preview is skipped.
template <class Panel> static void TryOn(const Ref<Panel>& p_preview, const ItemShopData& p_entry) {
    if (p_preview) p_preview->TryOn(p_entry);
}

void ShopPurchasePanel::ShowPreview(const ItemShopData& p_entry) {
    // Both previews are hidden first, so an avatar never remains beside a pet, and other
    // categories end with neither.
    HidePreviewPanel();
    switch (p_entry.shopInfo().category) {
        case ShopCategory::ESPORTS:
        case ShopCategory::AVATAR:
        case ShopCategory::LOADOUT: return TryOn(avatarPreviewPanel, p_entry);
        case ShopCategory::DRONE:
        case ShopCategory::PETS: return TryOn(petPreviewPanel, p_entry);
        default: return;
    }
}

void ShopPurchasePanel::HidePreviewPanel() {
    if (avatarPreviewPanel) avatarPreviewPanel->Hide();
    if (petPreviewPanel) petPreviewPanel->Hide();
}

void ShopPurchasePanel::SetCoins(int p_amount) {
    if (lblCoins) lblCoins->text = FormatNumber(p_amount, "#,##0");
}

}  // namespace game
