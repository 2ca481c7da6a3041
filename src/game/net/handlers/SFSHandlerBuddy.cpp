/*
 * Passes the server's buddy events on to the game, and sends the player's own buddy variables and
 * requests. Events reach the listeners set in InitSFSEvents and leave as game events. Variables go
 * through SetMyVariables to the client's buddy system, while requests about a user, apart from
 * AddBuddy, are extension commands that carry the user's name.
 */
#include "game/net/handlers/SFSHandlerBuddy.h"

#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"
#include "game/net/SFServer.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game {

void SFSHandlerBuddy::InitSFSEvents() {
    // Presence, changed variables and a new buddy share one listener, because each leads to the
    // same game event with the buddy concerned.
    const ServerClient::Listener onUpdate = Call<&SFSHandlerBuddy::OnBuddyVariableUpdate>(this);
    sfs().AddEventListener(ServerEventType::BUDDY_LIST_INIT, Call<&SFSHandlerBuddy::OnBuddyListInit>(this));
    sfs().AddEventListener(ServerEventType::BUDDY_ERROR, Call<&SFSHandlerBuddy::OnBuddyError>(this));
    sfs().AddEventListener(ServerEventType::BUDDY_ONLINE_STATE_UPDATE, onUpdate);
    sfs().AddEventListener(ServerEventType::BUDDY_VARIABLES_UPDATE, onUpdate);
    sfs().AddEventListener(ServerEventType::BUDDY_ADD, onUpdate);
    sfs().AddEventListener(ServerEventType::BUDDY_MESSAGE, Call<&SFSHandlerBuddy::OnBuddyMessage>(this));
}

void SFSHandlerBuddy::OnBuddyListInit() { EventManager::DispatchEvent(SFSEventId::UPDATE_BUDDY_LIST, sfs().buddyList()); }

void SFSHandlerBuddy::OnBuddyError(const ServerEvent& p_event) {
    LogError("The following error occurred in the buddy list system: " + SFSExtensions::GetErrorMessage(p_event));
}

void SFSHandlerBuddy::OnBuddyVariableUpdate(const ServerEvent& p_event) {
    // Changes of the player's own state arrive here too and are dropped, since they concern no
    // buddy.
    if (!SFSExtensions::GetIsItMe(p_event)) EventManager::DispatchEvent(SFSEventId::UPDATE_BUDDY_INFO, SFSExtensions::GetBuddy(p_event));
}

void SFSHandlerBuddy::OnBuddyMessage(ServerEvent& p_event) {
    // Both the echo of the player's own message and a message without a known buddy are dropped.
    // The whole event is passed on, not just the buddy.
    if (!SFSExtensions::GetIsItMe(p_event) && SFSExtensions::GetBuddy(p_event))
        EventManager::DispatchEvent(SFSEventId::RECEIVE_BUDDY_MESSAGE, p_event);
}

// ---- Buddy variables of the player

void SFSHandlerBuddy::SendMyBuddyInfo() {
    Log("Send My Buddy Info");
    // The player data is dereferenced at once, so it has to be loaded before this is called.
    const PlayerData& player = *PlayerManager::playerData();
    Table variables;
    variables[SFSVariable::BUDDY_NICKNAME] = player.name;
    // Without an avatar the variable is left out instead of being sent empty. SetAvatar keeps the
    // same rule.
    if (player.avatarData) variables[SFSVariable::BUDDY_AVATAR] = player.avatarData->SaveString();
    variables[SFSVariable::BUDDY_LEVEL] = player.level;
    SetMyVariables(variables);
}

void SFSHandlerBuddy::SetMyVariables(const Table& p_variables) {
    if (p_variables.size() > 0) sfs().SetBuddyVariables(p_variables);
}
void SFSHandlerBuddy::SetNickName(const std::string& p_name) { SetMyVariable(SFSVariable::BUDDY_NICKNAME, p_name); }
void SFSHandlerBuddy::SetAvatar(const std::string& p_avatar) {
    if (!p_avatar.empty()) SetMyVariable(SFSVariable::BUDDY_AVATAR, p_avatar);
}
void SFSHandlerBuddy::SetLevel(int p_level) { SetMyVariable(SFSVariable::BUDDY_LEVEL, p_level); }

// ---- Requests

void SFSHandlerBuddy::SendAbout(std::string_view p_command, const std::string& p_userName) {
    // This test serves the three requests below, which pass the name on unchecked.
    if (!p_userName.empty()) SendExtension(p_command, {{Key::USER, p_userName}});
}

void SFSHandlerBuddy::AddBuddyRequest(const std::string& p_userName) { SendAbout(SFSCommand::BUDDY_ADD_BUDDY, p_userName); }
void SFSHandlerBuddy::AcceptBuddyRequest(const std::string& p_userName) { SendAbout(SFSCommand::BUDDY_ACCEPT_BUDDY, p_userName); }
void SFSHandlerBuddy::RefuseBuddyRequest(const std::string& p_userName) { SendAbout(SFSCommand::BUDDY_REJECT_BUDDY, p_userName); }

void SFSHandlerBuddy::AddBuddy(const std::string& p_userName) {
    // Tested before the log, here and in the methods below, so an empty name leaves no misleading
    // line.
    if (p_userName.empty()) return;
    Log("Add Buddy: " + p_userName);
    // Goes to the client's own buddy list, whereas RemoveBuddy sends an extension command.
    sfs().AddBuddy(p_userName);
}

void SFSHandlerBuddy::RemoveBuddy(const std::string& p_userName) {
    if (p_userName.empty()) return;
    Log("Remove Buddy: " + p_userName);
    SendAbout(SFSCommand::BUDDY_REMOVE_BUDDY, p_userName);
}

void SFSHandlerBuddy::BlockUser(const std::string& p_userName, bool p_isBlocked) {
    if (p_userName.empty()) return;
    // The brackets are needed: without them, + would bind first and add the name only to the
    // second text.
    Log((p_isBlocked ? "Block User: " : "Unblock User: ") + p_userName);
    SendAbout(p_isBlocked ? SFSCommand::BUDDY_BLOCK_BUDDY : SFSCommand::BUDDY_UNBLOCK_BUDDY, p_userName);
}

void SFSHandlerBuddy::ReportUser(const std::string& p_userName, int p_reason) {
    if (p_userName.empty()) return;
    Log("Report user: " + p_userName);
    SendExtension(SFSCommand::PLAYER_REPORT_USER, {{Key::USER, p_userName}, {Key::REASON, p_reason}});
}

void SFSHandlerBuddy::SummonModerator(const std::string& p_userName) {
    if (p_userName.empty()) return;
    Log("Summon mod: " + p_userName);
    // Null outside a room. The request is still sent then, with an empty room name.
    const Shared<ServerRoom> room = sfserver.handlerRoom->currentRoom();
    SendExtension(SFSCommand::PLAYER_SUMMON_MODERATOR, {{Key::USER, p_userName}, {Key::ROOM, room ? room->name : ""}});
}

}  // namespace game
