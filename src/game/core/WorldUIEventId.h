#pragma once

#include <string_view>

#include "game/core/EventId.h"

namespace game {

// What an event asks a panel to do. Any other number toggles it as well.
enum class PanelState {
    HIDE,
    SHOW,
    TOGGLE,
    AVATAR_WEAPONS,  // toggles the avatar editor, and opens its weapons
    PET_SHOP,        // always shows the shop, with the items for the kind of pet that the hub shows
};

// The events of the HUD and its panels. A SHOW_ event carries a PanelState; its comment names data2.
struct WorldUIEventId {
    static constexpr EventId<bool> PANEL_OVERLAY{"WORLDUI.PANEL_OVERLAY"};  // a panel covers the world
    static constexpr EventId<bool> LOCK_MAINHUD{"WORLDUI.LOCK_MAINHUD"};
    static constexpr EventId<bool> DISABLE_TEST_UI{"WORLDUI.DISABLE_TEST_UI"};

    static constexpr std::string_view SHOW_AVATAR_MANAGER = "WORLDUI.SHOW_AVATAR_,AMAGER";
    static constexpr std::string_view SHOW_BUDDY_PANEL = "WORLDUI.SHOW_BUDDY_PANEL";
    static constexpr std::string_view SHOW_CHAT_MESSAGE_HISTORY = "WORLDUI.SHOW_CHAT_MESSAGE_HISTORY";
    static constexpr std::string_view SHOW_COIN_BALANCE = "WORLDUI.SHOW_COIN_BALANCE";  // float: seconds until it hides
    static constexpr std::string_view SHOW_GAME_SELECTION_PANEL = "WORLDUI.SHOW_GAME_SELECTION_PANEL";
    static constexpr std::string_view SHOW_HELP_HELP_PANEL = "WORLDUI.SHOW_HELP_HELP_PANEL";
    static constexpr std::string_view SHOW_HELP_MODERATOR_PANEL = "WORLDUI.SHOW_HELP_MODERATOR_PANEL";
    static constexpr std::string_view SHOW_HELP_PROMO_PANEL = "WORLDUI.SHOW_HELP_PROMO_PANEL";
    static constexpr std::string_view SHOW_HELP_SETTINGS_PANEL = "WORLDUI.SHOW_HELP_SETTINGS_PANEL";
    static constexpr std::string_view SHOW_LINK_ACCOUNT_PANEL = "WORLDUI.SHOW_LINK_ACCOUNT_PANEL";
    static constexpr std::string_view SHOW_MAP_TELEPORTER = "WORLDUI.SHOW_MAP_TELEPORTER";
    static constexpr std::string_view SHOW_PLAYER_PETS = "WORLDUI.SHOW_PLAYER_PETS";
    static constexpr std::string_view SHOW_PLAYER_PREVIEW = "WORLDUI.SHOW_PLAYER_PREVIEW";  // UserData or a user name
    static constexpr std::string_view SHOW_PLAYER_WORLD = "WORLDUI.SHOW_PLAYER_WORLD";      // the same, of the owner
    static constexpr std::string_view SHOW_POLAROID_PANEL = "WORLDUI.SHOW_POLAROID_PANEL";
    static constexpr std::string_view SHOW_QUICK_PURCHASE = "WORLDUI.SHOW_QUICK_PURCHASE";            // ItemShopData
    static constexpr std::string_view SHOW_REPORT_PLAYER_PANEL = "WORLDUI.SHOW_REPORT_PLAYER_PANEL";  // UserData or a user name
    static constexpr std::string_view SHOW_SHOP = "WORLDUI.SHOW_SHOP";
};

}  // namespace game
