#pragma once

#include <string>

#include "game/core/EventId.h"

namespace game {

class ItemShopData;
class UserData;

// What an event asks a panel to do. Any other number toggles it as well.
enum class PanelState {
    HIDE,
    SHOW,
    TOGGLE,
    AVATAR_WEAPONS,  // toggles the avatar editor, and opens its weapons
    PET_SHOP,        // always shows the shop, with the items for the kind of pet that the hub shows
};

// The events of the HUD and its panels.
struct WorldUIEventId {
    static constexpr EventId<bool> PANEL_OVERLAY{"WORLDUI.PANEL_OVERLAY"};  // a panel covers the world
    static constexpr EventId<bool> LOCK_MAINHUD{"WORLDUI.LOCK_MAINHUD"};
    static constexpr EventId<bool> DISABLE_TEST_UI{"WORLDUI.DISABLE_TEST_UI"};

    static constexpr EventId<PanelState> SHOW_AVATAR_MANAGER{"WORLDUI.SHOW_AVATAR_,AMAGER"};
    static constexpr EventId<PanelState> SHOW_BUDDY_PANEL{"WORLDUI.SHOW_BUDDY_PANEL"};
    static constexpr EventId<PanelState> SHOW_CHAT_MESSAGE_HISTORY{"WORLDUI.SHOW_CHAT_MESSAGE_HISTORY"};
    static constexpr EventId<PanelState, float> SHOW_COIN_BALANCE{"WORLDUI.SHOW_COIN_BALANCE"};  // seconds until it hides
    static constexpr EventId<PanelState> SHOW_GAME_SELECTION_PANEL{"WORLDUI.SHOW_GAME_SELECTION_PANEL"};
    static constexpr EventId<PanelState> SHOW_HELP_HELP_PANEL{"WORLDUI.SHOW_HELP_HELP_PANEL"};
    static constexpr EventId<PanelState> SHOW_HELP_MODERATOR_PANEL{"WORLDUI.SHOW_HELP_MODERATOR_PANEL"};
    static constexpr EventId<PanelState> SHOW_HELP_PROMO_PANEL{"WORLDUI.SHOW_HELP_PROMO_PANEL"};
    static constexpr EventId<PanelState> SHOW_HELP_SETTINGS_PANEL{"WORLDUI.SHOW_HELP_SETTINGS_PANEL"};
    static constexpr EventId<PanelState> SHOW_LINK_ACCOUNT_PANEL{"WORLDUI.SHOW_LINK_ACCOUNT_PANEL"};
    static constexpr EventId<PanelState> SHOW_MAP_TELEPORTER{"WORLDUI.SHOW_MAP_TELEPORTER"};
    static constexpr EventId<PanelState> SHOW_PLAYER_PETS{"WORLDUI.SHOW_PLAYER_PETS"};
    static constexpr EventId<PanelState, Shared<UserData>> SHOW_PLAYER_PREVIEW{"WORLDUI.SHOW_PLAYER_PREVIEW"};
    static constexpr EventId<PanelState, Shared<UserData>> SHOW_PLAYER_WORLD{"WORLDUI.SHOW_PLAYER_WORLD"};  // the owner
    static constexpr EventId<PanelState> SHOW_POLAROID_PANEL{"WORLDUI.SHOW_POLAROID_PANEL"};
    static constexpr EventId<PanelState, Shared<ItemShopData>> SHOW_QUICK_PURCHASE{"WORLDUI.SHOW_QUICK_PURCHASE"};
    static constexpr EventId<PanelState, std::string> SHOW_REPORT_PLAYER_PANEL{"WORLDUI.SHOW_REPORT_PLAYER_PANEL"};  // user name
    static constexpr EventId<PanelState> SHOW_SHOP{"WORLDUI.SHOW_SHOP"};
};

}  // namespace game
