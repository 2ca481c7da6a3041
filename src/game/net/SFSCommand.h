#pragma once

#include <string_view>

namespace game {

// The names of the server's extension commands, each below what it carries: {the request} -> {the response}. Some responses come without a request. A
// refusal carries "error", one of SFSErrorCode, and the ids of the request. Our server refuses the commands that are "for other servers".
//
// These keys mean the same everywhere, unless a line says otherwise. One with "?" may be missing.
//     a   amount          i       item                      rw  rewards: [{ty: Reward::Type, a, i?}]
//     cn  coins           ii      pet or egg of a player    ri  reference of a deal
//     n   display name    ur, uu  login name                tm  seconds
struct SFSCommand {
    // The groups, which are the prefix before the dot
    static constexpr std::string_view GROUP_USER = "user", GROUP_PLAYER = "player", GROUP_BUDDY = "buddy", GROUP_PROCESS = "wp", GROUP_DATA = "data",
                                      GROUP_GAME = "game", GROUP_WORLD = "world", GROUP_EVENT = "event", GROUP_PET = "pet", GROUP_MOD = "mod",
                                      GROUP_TRACK = "tk";

    // ---- Accounts
    // -> {}, when the account logs in elsewhere
    static constexpr std::string_view ACCOUNT_MULTIPLE_LOGIN = "account.notifyMultipleLogin";
    // {username, password, email, name: display name, code: promo code, age} -> {}
    static constexpr std::string_view USER_REGISTER = "user.register";
    // for other servers
    static constexpr std::string_view USER_FORGOT_PASSWORD = "user.forgotPassword";

    // ---- Buddies
    // {} -> {bds: [{ur, n, rq: asked by the player, acp: accepted, bl: blocked, nw?: accepted while the player was away}]}
    static constexpr std::string_view BUDDY_GET_BUDDY = "buddy.getBuddy";
    // {ur} -> {ur, n, status: 1 asked, 2 both have asked}, and to the other player {ur, n, status: 1, nt: true}
    static constexpr std::string_view BUDDY_ADD_BUDDY = "buddy.addBuddy";
    // {ur} -> {ur, status: 1}, and to the other player as above
    static constexpr std::string_view BUDDY_REMOVE_BUDDY = "buddy.removeBuddy";
    // {ur} -> {ur, status: 1}, and to the other player as above
    static constexpr std::string_view BUDDY_ACCEPT_BUDDY = "buddy.acceptBuddy";
    // {ur} -> {ur, status: 1}, and to the other player as above
    static constexpr std::string_view BUDDY_REJECT_BUDDY = "buddy.rejectBuddy";
    // {ur} -> {ur, status: 1}
    static constexpr std::string_view BUDDY_BLOCK_BUDDY = "buddy.blockBuddy";
    // {ur} -> {ur, status: 1}
    static constexpr std::string_view BUDDY_UNBLOCK_BUDDY = "buddy.unblockBuddy";

    // ---- The player
    // {} -> {name: display name, gameData: the profile, levels: {e: [experience at the end of each level]}}
    static constexpr std::string_view PLAYER_GET_DATA = "player.getData";
    // for other servers
    static constexpr std::string_view PLAYER_COLLECT_BADGE = "player.collectBadge";
    // for other servers
    static constexpr std::string_view PLAYER_COLLECT_ITEM = "player.collectItem";
    // {} -> {d: [{id: item, rw: amount, and the fields of ItemShopData::LoadData that have changed}]}
    static constexpr std::string_view PLAYER_GET_SHOP_DATA = "player.getShopData";
    // {cn, i?: what for} -> {cn: total}
    static constexpr std::string_view PLAYER_USE_COIN = "player.useCoin";
    // {i} -> {i, a: total}
    static constexpr std::string_view PLAYER_USE_ITEM = "player.useItem";
    // {ri, i, a: 1, d?: details} -> {ri, i, a: total, cn: total}
    static constexpr std::string_view PLAYER_PURCHASE_ITEM = "player.purchaseItem";
    // {ri, i, a: 1, fe: receiver, d?} -> {ri, i, gift: true, status: 1, fe, n, cn: total}, to the receiver {.., status: 2, fe: sender, a: total}
    static constexpr std::string_view PLAYER_GIFT_PURCHASE_ITEM = "player.giftPurchaseItem";
    // {i, fe: sender}
    static constexpr std::string_view PLAYER_SEE_GIFT = "player.seeGift";
    // {ri, i: recipe, p: [item in each cell]} -> {ri, i, s: success, r: [item made], d: {item: total}}
    static constexpr std::string_view PLAYER_CRAFTING_ITEM = "player.craftingItem";
    // {co: promo code} -> {rw}
    static constexpr std::string_view PLAYER_USE_PROMO = "player.usePromo";
    // for other servers: {} -> {bs: boost}
    static constexpr std::string_view PLAYER_USE_BOOST_EXP = "player.useBoostExp";
    // for other servers: -> {bs: boost}
    static constexpr std::string_view PLAYER_RECEIVE_BOOSTXP = "player.receiveBoostXP";
    // AvatarData::ToSFSObject -> {}
    static constexpr std::string_view PLAYER_UPDATE_AVATAR = "player.updateAvatar";
    // {n} -> {n}
    static constexpr std::string_view PLAYER_UPDATE_AVATAR_CHANGE_NAME = "player.updateAvatarChangeName";
    // ShipData::ToSFSObject -> {}
    static constexpr std::string_view PLAYER_UPDATE_SHIP = "player.updateShip";
    // {ii, i?: [worn item]}
    static constexpr std::string_view PLAYER_UPDATE_PET = "player.updatePet";
    // {id: owner} -> {id, n, ws: [realm, as "world.createWorld" returns it]}
    static constexpr std::string_view PLAYER_GET_PLAYER_WORLD = "player.getPlayerWorld";
    // {id: realm} -> {id}
    static constexpr std::string_view PLAYER_JOIN_PLAYER_WORLD = "player.joinPlayerWorld";
    // -> {cn: total}
    static constexpr std::string_view PLAYER_UPDATE_COIN = "player.updateCoin";
    // -> {e: total experience, lv?: new level, rw?: for new levels}
    static constexpr std::string_view PLAYER_UPDATE_EXP = "player.updateExp";
    // {ur, rs: number of the reason} -> {ur}
    static constexpr std::string_view PLAYER_REPORT_USER = "player.reportUser";
    // {ur: the player, rm: name of the room} -> {status: whether a moderator is online}
    static constexpr std::string_view PLAYER_SUMMON_MODERATOR = "player.summonMod";
    // {d: e-mail address of the parent} -> {co: code}
    static constexpr std::string_view PLAYER_LINK_ACCOUNT = "player.linkAccount";

    // ---- Activities in a realm
    // {ty: "area" or "monster", d: which}, answered by "wp.rlt" if there is something
    static constexpr std::string_view PROCESS_CHECK_LOOTING = "wp.lt";
    // -> {ty: "area" or "monster", rw}
    static constexpr std::string_view PROCESS_REWARD_LOOTING = "wp.rlt";
    // {} -> {status: 1 granted, 0 too early, rw, tm: of the next one, in Unix milliseconds}
    static constexpr std::string_view PROCESS_DAILY_REWARD = "wp.dlr";
    // {id: counter, a: 1, ur?} -> {d: {id, a: total}}, to the player whose counter it is
    static constexpr std::string_view PROCESS_TRACK_DATA = "wp.trdt";
    // {id: quest} -> {id}
    static constexpr std::string_view PROCESS_QUEST_COMPLETE = "wp.questComplete";
    // {trg: whether the player is seated, lkdt?: {ii: seat}} -> {trg, lkdt?}
    static constexpr std::string_view PROCESS_PLAYER_LOCK_POSITION = "wp.plLockpos";
    // {trg: whether the player holds something, hddt?: what} -> {trg, hddt?}
    static constexpr std::string_view PROCESS_PLAYER_HOLD_ITEM = "wp.plHoldItem";
    // {id: machine, d?: new blueprint, ic?: its icon, ac: 1, x, y, z: position, rx, ry, rz, rw: rotation} -> {id}
    static constexpr std::string_view PROCESS_UPDATE_SPAWN_MACHINE = "wp.updateSpawnMachine";
    // {id: machine} -> {id}
    static constexpr std::string_view PROCESS_REMOVE_MACHINE = "wp.removeMachine";
    // for other servers
    static constexpr std::string_view PROCESS_SPAWN_MACHINE = "wp.spawnMachine";
    // {id: machine} -> {id}
    static constexpr std::string_view PROCESS_UNSPAWN_MACHINE = "wp.unspawnMachine";

    // ---- Synchronised state
    // {id: of the SFSSyncData, and its fields} -> {the same, sd: login name of the sender}, to the others in the room
    static constexpr std::string_view DATA_SYNC_DATA = "data.sd";
    // {rm: id of the room, d: [{n: name, ty: type, or 0 to remove it, d: value}]}
    static constexpr std::string_view DATA_UPDATE_ROOM_VARIABLE = "data.ur";

    // ---- Minigames
    // for other servers: {id: game, n: name, pw: password, hd: host data, us: places, ve: version, d?: variables, as above}
    static constexpr std::string_view GAME_CREATE_ROOM = "game.createRoom";
    // {id: game, gr: group, ve: version, d?: MatchExpression::ToList} -> {status: 1 none found}
    static constexpr std::string_view GAME_FIND_ROOM = "game.findRoom";
    // for other servers: {n: name of the room}
    static constexpr std::string_view GAME_CLOSE_ROOM = "game.closeRoom";
    // {uu, id: game}
    static constexpr std::string_view GAME_INIT_GAME = "game.initGame";
    // {uu, id: game}
    static constexpr std::string_view GAME_START_GAME = "game.startGame";
    // {uu, id: game, tm, sk: skill, cm: whether it was played to the end}
    static constexpr std::string_view GAME_COMPLETE_GAME = "game.completeGame";
    // {uu: worker, id: game, tm, sk: skill} -> {uu, c: coins}
    static constexpr std::string_view GAME_REWARD_PLAY_TIME = "game.rewardPlayTime";
    // {ur: {id: login name, n, a: avatar, px, py, pz: position, rx, ry, rz, rw: rotation, ga: game}}
    static constexpr std::string_view GAME_PLAYER_IN_GAME = "game.playerInGame";
    // {rm: name of the room, ur?}
    static constexpr std::string_view GAME_PLAYER_OUT_GAME = "game.playerOutGame";
    // {ur} -> {ur}
    static constexpr std::string_view GAME_KICK_PLAYER = "game.kickPlayer";
    // {t: place, id: game} -> {ii: round, st: start, in Unix milliseconds}
    static constexpr std::string_view GAME_SOCIAL_JOIN_GAME = "game.socialJoinGame";
    // {ii: round, cm: whether it was played to the end, tm?}
    static constexpr std::string_view GAME_SOCIAL_COMPLETE_GAME = "game.socialCompleteGame";
    // {}, from the host of a lobby with too few players: moves all of them into another lobby
    static constexpr std::string_view GAME_JOIN_OTHERS = "game.joinOthers";
    // {}: the player plays no other match with those of the last one
    static constexpr std::string_view GAME_LEAVE_COMPANIONS = "game.leaveCompanions";
    // {}: ends all unanswered invitations of the player
    static constexpr std::string_view GAME_WITHDRAW_INVITATIONS = "game.withdrawInvitations";
    // -> {id: invitation}, to the invitee, when it expires or its inviter withdraws it
    static constexpr std::string_view GAME_END_INVITATION = "game.endInvitation";

    // ---- Realms
    // {id: realm, ai: edition in the cache} -> {id, ai, kc: whether the cache is valid, chunks, terrains, strokes, sz?: size}
    static constexpr std::string_view WORLD_LOAD_ALL = "world.loadAll";
    // for other servers: {id: realm, x, y, z: chunk, ai: edition}
    static constexpr std::string_view WORLD_LOAD_CHUNK = "world.loadChunk";
    // for other servers: {id: realm, x, y, z: chunk, ai: edition}
    static constexpr std::string_view WORLD_LOAD_TERRAIN_CHUNK = "world.loadTerrainChunk";
    // {id: realm, x, y, z: chunk, d: its content, n?: number of the last stroke in it}
    static constexpr std::string_view WORLD_UPDATE_TERRAIN_CHUNK = "world.updateTerrainChunk";
    // BlockDAO::ToSFSObject -> {the same, ow: owner, oid?: its id before the server changed it, status: 1, or 2 for the others there}
    static constexpr std::string_view WORLD_BLOCK_ADD = "world.ba";
    // BlockDAO::ToSFSObject -> {the same, status: as above}
    static constexpr std::string_view WORLD_BLOCK_REMOVE = "world.br";
    // BlockDAO::ToSFSObject -> {the same, status: as above}
    static constexpr std::string_view WORLD_BLOCK_TRANFORM_UPDATE = "world.bu";
    // BlockDAO::ToSFSObject -> {the same, status: as above}
    static constexpr std::string_view WORLD_BLOCK_DATA_UPDATE = "world.bd";
    // {i: realm, tm}
    static constexpr std::string_view WORLD_DO_TERRAFROM = "world.dt";
    // {id: item, n: name, pm, tp, bp, mp, cp: permissions} -> {i: realm, ow: owner, on: display name, sz: size, n, pm, tp, bp, mp, cp}
    static constexpr std::string_view WORLD_CREATE_WORLD = "world.createWorld";
    // {i: realm} -> {i, inventory?: [{i, a: total}]}
    static constexpr std::string_view WORLD_REMOVE_WORLD = "world.removeWorld";
    // {i: realm} -> {i, inventory?: [{i, a: total}]}, and {i, status: 2} to the others there
    static constexpr std::string_view WORLD_RESET_WORLD = "world.resetWorld";
    // for other servers
    static constexpr std::string_view WORLD_UPDATE_THUMBNAIL = "world.updateThumbNail";
    // {id: realm, n: name, pm, tp, bp, mp, cp} -> {as "world.createWorld"}, also to the others there
    static constexpr std::string_view WORLD_UPDATE_SETTING = "world.updateSetting";

    // ---- Timed events
    // {} -> {d: [{id: event, st: start, et: end, in Unix milliseconds}]}
    static constexpr std::string_view EVENT_GET_EVENTS = "event.getEvents";
    // for other servers: {id: event, d: duration in milliseconds, rt: GameEventRepeatType, rc: count}
    static constexpr std::string_view EVENT_ADD_EVENT_SCHEDULE = "event.addEventSchedule";
    // {id: event, d: duration, nt: time until then, in milliseconds} -> {id, st, et, status: 2}, to everybody
    static constexpr std::string_view EVENT_TRIGGER_EVENT = "event.triggerEvent";
    // {id: event} -> {id, status: 2}, to everybody
    static constexpr std::string_view EVENT_END_EVENT = "event.endEvent";

    // ---- Pets
    // {ii, i: action} -> {ii, i, d: {g: energy, a: affection, s: satisfaction, e: experience, p: progress}}
    static constexpr std::string_view PET_DO_ACTION = "pet.doAction";
    // {ow: finder, ev: game} -> {ow, ii, i: {i, a, ii, d}}, to the finder
    static constexpr std::string_view PET_COLLECT_EGG = "pet.collectEgg";
    // {ii} -> {ii, i: the pet, as {i, a, ii, d}}
    static constexpr std::string_view PET_OPEN_EGG = "pet.openEgg";
    // for other servers
    static constexpr std::string_view PET_START_HATCH_EGG = "pet.startHatchingEgg";
    // for other servers: {uu, ii, rt: milliseconds left}
    static constexpr std::string_view PET_FORCE_HATCH_EGG = "pet.forceHatchingEgg";
    // {ii, i: food} -> {ii, i, d: as for "pet.doAction", without p}
    static constexpr std::string_view PET_FEEDING = "pet.feeding";
    // {ii, n} -> {ii, n}
    static constexpr std::string_view PET_CHANGE_NAME = "pet.changeName";

    // ---- Moderators
    // {uu, i, a} -> {uu, i, a: total}, also to the player
    static constexpr std::string_view MOD_REWARD_ITEM = "mod.modRewardItem";
    // {uu, e: experience} -> {uu}
    static constexpr std::string_view MOD_ADD_EXP = "mod.modAddExp";
    // {uu, lv: level} -> {uu}
    static constexpr std::string_view MOD_SET_LEVEL = "mod.modSetLevel";
    // {uu, cn} -> {uu}
    static constexpr std::string_view MOD_ADD_COIN = "mod.modAddCoin";
    // {ur, me?: reason, dl?: seconds until then} -> {ur}
    static constexpr std::string_view MOD_KICK = "mod.modKick";
    // {ur, d?: minutes, me?: reason, dl?: seconds until then} -> {ur}
    static constexpr std::string_view MOD_BAN = "mod.modBan";
    // {ur} -> {ur}
    static constexpr std::string_view MOD_UNBAN = "mod.modUnBan";
    // for other servers
    static constexpr std::string_view MOD_MUTE = "mod.modMute";
    // for other servers
    static constexpr std::string_view MOD_UNMUTE = "mod.modUnmute";
    // {ur: names with commas between them, or "all", me: message} -> {}
    static constexpr std::string_view MOD_MESSAGE = "mod.modMessage";
    // for other servers: {d: text}
    static constexpr std::string_view MOD_COMMAND = "mod.modCommand";

    // ---- Telemetry
    // GameSessionManager::record
    static constexpr std::string_view TRACK_SESSION = "tk.ts";
    // {n: what to count, and details}
    static constexpr std::string_view TRACK_ANALYTICS = "tk.an";
    // {ur, ss: token of that session, d: report, dv?: device}
    static constexpr std::string_view TRACK_CRASH = "tk.cr";
};

}  // namespace game
