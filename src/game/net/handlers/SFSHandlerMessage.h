#pragma once

#include <map>
#include <string>

#include "game/net/handlers/SFSHandler.h"

namespace game {

class ChatVO;

// Messages between players. The first six characters are the type of a message: chat, synchronised state, messages within a squad, or an action.
class SFSHandlerMessage : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    static constexpr std::string_view PREFIX_CHAT = "chat::", PREFIX_SYNC = "sync::", PREFIX_SQUAD = "sqad::";
    static constexpr std::string_view PREFIX_CHARACTER_ACTION = "cact::", PREFIX_TERRAFORM_ACTION = "tefm::", PREFIX_PET_ACTION = "pact::",
                                      PREFIX_SOCIAL_GAME_ACTION = "sact::";

    // Messages to everybody in the room.
    void SendChatMessage(const std::string& p_text) { SendPublicMessage(Text(PREFIX_CHAT, p_text)); }
    void SendSyncData(const std::string& p_text) { SendPublicMessage(Text(PREFIX_SYNC, p_text)); }
    template <class T> void SendCharacterAction(T& p_action) { SendPublicMessage(Text(PREFIX_CHARACTER_ACTION, p_action.ToString())); }
    template <class T> void SendTerrafromAction(T& p_action) { SendPublicMessage(Text(PREFIX_TERRAFORM_ACTION, p_action.ToString())); }
    template <class T> void SendPetAction(T& p_action) { SendPublicMessage(Text(PREFIX_PET_ACTION, p_action.ToString())); }
    template <class T> void SendSocialGameAction(T& p_action) { SendPublicMessage(Text(PREFIX_SOCIAL_GAME_ACTION, p_action.ToString())); }
    void SendPublicMessage(const std::string& p_text, const std::optional<Table>& p_params = {}) { sfs().SendPublicMessage(p_text, p_params); }

    void SendSquadData(int p_userId, const Table& p_params) { SendPrivateMessage(p_userId, std::string(PREFIX_SQUAD), p_params); }
    void SendPrivateMessage(int p_userId, const std::string& p_text, const std::optional<Table>& p_params = {}) {
        sfs().SendPrivateMessage(p_text, p_userId, p_params);
    }

    // Registers a class of actions. Messages of other players with the prefix are parsed into pooled records of that class and dispatched on the
    // event bus: handlerMessage().MapAction<CharacterActionDAO>(PREFIX_CHARACTER_ACTION, WorldEventId::COMMAND_CHARACTER_ACTION)
    template <class T> void MapAction(std::string_view p_prefix, EventId<Shared<T>> p_eventId) {
        actions[std::string(p_prefix)] = [p_eventId](const std::string& p_userName, std::string_view p_text, int p_number) {
            const auto action = T::GetNewDAO();
            action->Parse(p_text);
            action->user = p_userName;
            if constexpr (requires { action->number; }) action->number = p_number;
            EventManager::DispatchEvent(p_eventId, action);
        };
    }

    Callback<void(const std::string&)> EventReceiveModeratorMessage;

private:
    void OnPlayerSendChat(const Shared<ChatVO>& p_chat);
    void OnPublicMessage(ServerEvent& p_event);
    void OnPrivateMessage(ServerEvent& p_event);
    void OnModeratorMessage(const ServerEvent& p_event);
    void ParseMessage(ServerEvent& p_event);
    void Deliver(ServerEvent& p_event, std::string_view p_prefix, const std::string& p_body);

    std::map<std::string, Callback<void(const std::string&, std::string_view, int)>, std::less<>> actions;
};

}  // namespace game
