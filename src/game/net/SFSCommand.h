#pragma once

#include <string_view>

namespace game {

// The names of the server's extension commands.
struct SFSCommand {
    // The groups, which are the prefix before the dot
    static constexpr std::string_view GROUP_USER = "user", GROUP_PLAYER = "player", GROUP_BUDDY = "buddy", GROUP_PROCESS = "wp", GROUP_DATA = "data",
                                      GROUP_GAME = "game", GROUP_WORLD = "world", GROUP_EVENT = "event", GROUP_PET = "pet", GROUP_MOD = "mod",
                                      GROUP_TRACK = "tk";

    // Accounts
    static constexpr std::string_view ACCOUNT_MULTIPLE_LOGIN = "account.notifyMultipleLogin";
    static constexpr std::string_view USER_REGISTER = "user.register";
    static constexpr std::string_view USER_FORGOT_PASSWORD = "user.forgotPassword";

    // Buddies
    static constexpr std::string_view BUDDY_GET_BUDDY = "buddy.getBuddy";
    static constexpr std::string_view BUDDY_ADD_BUDDY = "buddy.addBuddy";
    static constexpr std::string_view BUDDY_REMOVE_BUDDY = "buddy.removeBuddy";
    static constexpr std::string_view BUDDY_ACCEPT_BUDDY = "buddy.acceptBuddy";
    static constexpr std::string_view BUDDY_REJECT_BUDDY = "buddy.rejectBuddy";
    static constexpr std::string_view BUDDY_BLOCK_BUDDY = "buddy.blockBuddy";
    static constexpr std::string_view BUDDY_UNBLOCK_BUDDY = "buddy.unblockBuddy";

    // The player
    static constexpr std::string_view PLAYER_GET_DATA = "player.getData";
    static constexpr std::string_view PLAYER_COLLECT_BADGE = "player.collectBadge";
    static constexpr std::string_view PLAYER_COLLECT_ITEM = "player.collectItem";
    static constexpr std::string_view PLAYER_GET_SHOP_DATA = "player.getShopData";
    static constexpr std::string_view PLAYER_USE_COIN = "player.useCoin";
    static constexpr std::string_view PLAYER_USE_ITEM = "player.useItem";
    static constexpr std::string_view PLAYER_PURCHASE_ITEM = "player.purchaseItem";
    static constexpr std::string_view PLAYER_GIFT_PURCHASE_ITEM = "player.giftPurchaseItem";
    static constexpr std::string_view PLAYER_SEE_GIFT = "player.seeGift";
    static constexpr std::string_view PLAYER_CRAFTING_ITEM = "player.craftingItem";
    static constexpr std::string_view PLAYER_USE_PROMO = "player.usePromo";
    static constexpr std::string_view PLAYER_USE_BOOST_EXP = "player.useBoostExp";
    static constexpr std::string_view PLAYER_RECEIVE_BOOSTXP = "player.receiveBoostXP";
    static constexpr std::string_view PLAYER_UPDATE_AVATAR = "player.updateAvatar";
    static constexpr std::string_view PLAYER_UPDATE_AVATAR_CHANGE_NAME = "player.updateAvatarChangeName";
    static constexpr std::string_view PLAYER_UPDATE_SHIP = "player.updateShip";
    static constexpr std::string_view PLAYER_UPDATE_PET = "player.updatePet";
    static constexpr std::string_view PLAYER_GET_PLAYER_WORLD = "player.getPlayerWorld";
    static constexpr std::string_view PLAYER_JOIN_PLAYER_WORLD = "player.joinPlayerWorld";
    static constexpr std::string_view PLAYER_UPDATE_COIN = "player.updateCoin";
    static constexpr std::string_view PLAYER_UPDATE_EXP = "player.updateExp";
    static constexpr std::string_view PLAYER_REPORT_USER = "player.reportUser";
    static constexpr std::string_view PLAYER_SUMMON_MODERATOR = "player.summonMod";
    static constexpr std::string_view PLAYER_LINK_ACCOUNT = "player.linkAccount";

    // Activities in a realm
    static constexpr std::string_view PROCESS_CHECK_LOOTING = "wp.lt";
    static constexpr std::string_view PROCESS_REWARD_LOOTING = "wp.rlt";
    static constexpr std::string_view PROCESS_DAILY_REWARD = "wp.dlr";
    static constexpr std::string_view PROCESS_TRACK_DATA = "wp.trdt";
    static constexpr std::string_view PROCESS_QUEST_COMPLETE = "wp.questComplete";
    static constexpr std::string_view PROCESS_PLAYER_LOCK_POSITION = "wp.plLockpos";
    static constexpr std::string_view PROCESS_PLAYER_HOLD_ITEM = "wp.plHoldItem";
    static constexpr std::string_view PROCESS_UPDATE_SPAWN_MACHINE = "wp.updateSpawnMachine";
    static constexpr std::string_view PROCESS_REMOVE_MACHINE = "wp.removeMachine";
    static constexpr std::string_view PROCESS_SPAWN_MACHINE = "wp.spawnMachine";
    static constexpr std::string_view PROCESS_UNSPAWN_MACHINE = "wp.unspawnMachine";

    // Synchronised state
    static constexpr std::string_view DATA_SYNC_DATA = "data.sd";
    static constexpr std::string_view DATA_UPDATE_ROOM_VARIABLE = "data.ur";

    // Minigames
    static constexpr std::string_view GAME_CREATE_ROOM = "game.createRoom";
    static constexpr std::string_view GAME_FIND_ROOM = "game.findRoom";
    static constexpr std::string_view GAME_CLOSE_ROOM = "game.closeRoom";
    static constexpr std::string_view GAME_INIT_GAME = "game.initGame";
    static constexpr std::string_view GAME_START_GAME = "game.startGame";
    static constexpr std::string_view GAME_COMPLETE_GAME = "game.completeGame";
    static constexpr std::string_view GAME_REWARD_PLAY_TIME = "game.rewardPlayTime";
    static constexpr std::string_view GAME_PLAYER_IN_GAME = "game.playerInGame";
    static constexpr std::string_view GAME_PLAYER_OUT_GAME = "game.playerOutGame";
    static constexpr std::string_view GAME_KICK_PLAYER = "game.kickPlayer";
    static constexpr std::string_view GAME_SOCIAL_JOIN_GAME = "game.socialJoinGame";
    static constexpr std::string_view GAME_SOCIAL_COMPLETE_GAME = "game.socialCompleteGame";

    // Realms
    static constexpr std::string_view WORLD_LOAD_ALL = "world.loadAll";
    static constexpr std::string_view WORLD_LOAD_CHUNK = "world.loadChunk";
    static constexpr std::string_view WORLD_LOAD_TERRAIN_CHUNK = "world.loadTerrainChunk";
    static constexpr std::string_view WORLD_UPDATE_TERRAIN_CHUNK = "world.updateTerrainChunk";
    static constexpr std::string_view WORLD_BLOCK_ADD = "world.ba";
    static constexpr std::string_view WORLD_BLOCK_REMOVE = "world.br";
    static constexpr std::string_view WORLD_BLOCK_TRANFORM_UPDATE = "world.bu";
    static constexpr std::string_view WORLD_BLOCK_DATA_UPDATE = "world.bd";
    static constexpr std::string_view WORLD_DO_TERRAFROM = "world.dt";
    static constexpr std::string_view WORLD_CREATE_WORLD = "world.createWorld";
    static constexpr std::string_view WORLD_REMOVE_WORLD = "world.removeWorld";
    static constexpr std::string_view WORLD_RESET_WORLD = "world.resetWorld";
    static constexpr std::string_view WORLD_UPDATE_THUMBNAIL = "world.updateThumbNail";
    static constexpr std::string_view WORLD_UPDATE_SETTING = "world.updateSetting";

    // Timed events
    static constexpr std::string_view EVENT_GET_EVENTS = "event.getEvents";
    static constexpr std::string_view EVENT_ADD_EVENT_SCHEDULE = "event.addEventSchedule";
    static constexpr std::string_view EVENT_TRIGGER_EVENT = "event.triggerEvent";
    static constexpr std::string_view EVENT_END_EVENT = "event.endEvent";

    // Pets
    static constexpr std::string_view PET_DO_ACTION = "pet.doAction";
    static constexpr std::string_view PET_COLLECT_EGG = "pet.collectEgg";
    static constexpr std::string_view PET_OPEN_EGG = "pet.openEgg";
    static constexpr std::string_view PET_START_HATCH_EGG = "pet.startHatchingEgg";
    static constexpr std::string_view PET_FORCE_HATCH_EGG = "pet.forceHatchingEgg";
    static constexpr std::string_view PET_FEEDING = "pet.feeding";
    static constexpr std::string_view PET_CHANGE_NAME = "pet.changeName";

    // Moderators
    static constexpr std::string_view MOD_REWARD_ITEM = "mod.modRewardItem";
    static constexpr std::string_view MOD_ADD_EXP = "mod.modAddExp";
    static constexpr std::string_view MOD_SET_LEVEL = "mod.modSetLevel";
    static constexpr std::string_view MOD_ADD_COIN = "mod.modAddCoin";
    static constexpr std::string_view MOD_KICK = "mod.modKick";
    static constexpr std::string_view MOD_BAN = "mod.modBan";
    static constexpr std::string_view MOD_UNBAN = "mod.modUnBan";
    static constexpr std::string_view MOD_MUTE = "mod.modMute";
    static constexpr std::string_view MOD_UNMUTE = "mod.modUnmute";
    static constexpr std::string_view MOD_MESSAGE = "mod.modMessage";
    static constexpr std::string_view MOD_COMMAND = "mod.modCommand";

    // Telemetry
    static constexpr std::string_view TRACK_SESSION = "tk.ts";
    static constexpr std::string_view TRACK_ANALYTICS = "tk.an";
    static constexpr std::string_view TRACK_CRASH = "tk.cr";
};

}  // namespace game
