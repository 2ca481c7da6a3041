#include "game/net/handlers/SFSHandlerMessage.h"

#include <algorithm>

#include "game/data/ActionRecords.h"
#include "game/data/BuddyManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"
#include "game/net/SFServer.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerSync.h"
#include "game/pets/PetManager.h"
#include "game/progression/chat/ChatManager.h"

namespace game {

void SFSHandlerMessage::InitSFSEvents() {
    sfs().AddEventListener(ServerEventType::PUBLIC_MESSAGE, Call<&SFSHandlerMessage::OnPublicMessage>(this));
    sfs().AddEventListener(ServerEventType::PRIVATE_MESSAGE, Call<&SFSHandlerMessage::OnPrivateMessage>(this));
    sfs().AddEventListener(ServerEventType::MODERATOR_MESSAGE, Call<&SFSHandlerMessage::OnModeratorMessage>(this));
    EventManager::AddListener(ChatManager::PLAYER_SEND_MESSAGE, Call<&SFSHandlerMessage::OnPlayerSendChat>(this));
}

void SFSHandlerMessage::OnPlayerSendChat(const Shared<ChatVO>& p_chat) { SendChatMessage(ChatManager::GetFullMessage(*p_chat)); }

static bool IsOwn(const ServerEvent& p_event) {
    const Shared<ServerUser> sender = SFSExtensions::GetSender(p_event);
    return !sender || sender->isItMe;
}

// Returns whether the sender needs its own copy of a message, which the server relays back. The copy shows in which order all clients receive such
// messages.
static bool IsOrdered(const ServerEvent& p_event) {
    const std::string message = SFSExtensions::GetMessage(p_event);
    const auto isSocial = [&](const char* p_action) { return message.starts_with(Text(SFSHandlerMessage::PREFIX_SOCIAL_GAME_ACTION, p_action)); };
    return message.starts_with(SFSHandlerMessage::PREFIX_SYNC) || message.starts_with(SFSHandlerMessage::PREFIX_TERRAFORM_ACTION) ||
           std::ranges::any_of(SocialGameActionDAO::IN_SERVER_ORDER, isSocial);
}

void SFSHandlerMessage::OnPublicMessage(ServerEvent& p_event) {
    if (!IsOwn(p_event)) EventManager::DispatchEvent(SFSEventId::RECEIVE_PUBLIC_MESSAGE, p_event);
    else if (!SFSExtensions::GetSender(p_event) || !IsOrdered(p_event)) return;
    ParseMessage(p_event);
}

void SFSHandlerMessage::OnPrivateMessage(ServerEvent& p_event) {
    if (IsOwn(p_event)) return;
    EventManager::DispatchEvent(SFSEventId::RECEIVE_PRIVATE_MESSAGE, p_event);
    const std::string message = SFSExtensions::GetMessage(p_event);
    if (message.starts_with(PREFIX_SQUAD) || message.starts_with(PREFIX_CHAT)) ParseMessage(p_event);  // all else is for everybody in a room
}

void SFSHandlerMessage::OnModeratorMessage(const ServerEvent& p_event) { EventReceiveModeratorMessage(SFSExtensions::GetMessage(p_event)); }

void SFSHandlerMessage::ParseMessage(ServerEvent& p_event) {
    const std::string message = SFSExtensions::GetMessage(p_event);
    const std::string_view prefix = std::string_view(message).substr(0, PREFIX_CHAT.size());
    if (prefix.size() < PREFIX_CHAT.size()) return;
    try {
        Deliver(p_event, prefix, message.substr(prefix.size()));
    } catch (const DataError& error) {
        LogFault(Text(SFSExtensions::GetSender(p_event)->name, " ", prefix), Text("Faulty message: ", message, "\n", error.what()));
    }
}

// Returns whether a message only shows something: a gesture, a dance with its music and its floor, or what a pet does. Whoever has blocked its sender
// neither sees nor hears that. All other actions count for everybody, such as the start of a ride.
static bool IsOnlyShown(std::string_view p_prefix, std::string_view p_action) {
    if (p_prefix == SFSHandlerMessage::PREFIX_CHARACTER_ACTION) return p_action.starts_with(CharacterActionDAO::DO_EXPRESSION);
    if (p_prefix == SFSHandlerMessage::PREFIX_SOCIAL_GAME_ACTION)
        return p_action.starts_with(SocialGameActionDAO::FLASHDANCE) || p_action.starts_with(SocialGameActionDAO::MAKE_SNOWANGEL);
    return p_prefix == SFSHandlerMessage::PREFIX_PET_ACTION && !p_action.starts_with(PetActionDAO::CANCEL_ACTION);  // or it would sleep for ever
}

void SFSHandlerMessage::Deliver(ServerEvent& p_event, std::string_view p_prefix, const std::string& p_body) {
    const Shared<ServerUser> sender = SFSExtensions::GetSender(p_event);
    if (IsOnlyShown(p_prefix, p_body) && BuddyManager::IsBlocked(sender->name)) return;
    if (p_prefix == PREFIX_CHAT) ChatManager::AddChat(*sender, p_body);
    else if (p_prefix == PREFIX_SYNC) sfserver.handlerSync->ReceivedSyncData(sender, p_body);
    else if (p_prefix == PREFIX_SQUAD) sfserver.handlerGame->ReceivedSquadData(p_event, sender);
    else if (const auto action = actions.find(p_prefix); action != actions.end())
        action->second(sender->name, p_body, SFSExtensions::GetData(p_event).Get(Key::STROKE, 0));
}

}  // namespace game
