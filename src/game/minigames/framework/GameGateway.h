#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/data/NotificationMessageManager.h"
#include "game/minigames/framework/GameInviteData.h"
#include "game/minigames/framework/GatewayEventId.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game {

class GameGatewayHandler;
struct GameInvitationReply;

// The catalogue of minigames, and the way into and out of them: SetPlayGame and LoadGame lead from a realm into a game, and QuitGame leads back. It
// also sends and answers the invitations to minigames and social games.
class GameGateway {
public:
    using Users = std::vector<Shared<UserData>>;

    // The invited users, the game or the id of the social game, and the parameters.
    static constexpr EventId<Users, Shared<MinigameVO>, Table> EVENT_INVITE_GAME{"Game.InviteGame"};
    static constexpr EventId<Users, std::string, Table> EVENT_SOCIAL_INVITE_GAME{"SocialGame.InviteGame"};
    // The invitation has already been queued as a notification.
    static constexpr EventId<Shared<ServerInvitation>> EVENT_RECEIVE_INVITE{"Game.ReceiveInvite"};
    static constexpr EventId<Shared<ServerInvitation>> EVENT_RECEIVE_SOCIAL_GAME_INVITE{"SocialGame.ReceiveInvite"};
    // The invitee, the answer and its parameters.
    static constexpr EventId<Shared<UserData>, InvitationReply, Table> EVENT_RECEIVE_INVITE_REPLY{"Game.ReceiveInviteReply"};
    static constexpr EventId<Shared<UserData>, InvitationReply, Table> EVENT_RECEIVE_SOCIAL_GAME_INVITE_REPLY{"SocialGame.ReceiveInviteReply"};

    using Notification = Shared<NotificationMessageDAO>;

    static inline Shared<MinigameVO> gameVO;            // the game being played, or the last one
    static inline bool isJustQuitGame = false;          // true until the realm's loader has brought the player back
    static inline Ref<GameGatewayHandler> gameHandler;  // null while no minigame runs
    static inline Shared<GameInviteData> invitedData;
    static inline int randomSeed = 0;            // drawn for each game; invited players get the inviter's
    static inline std::string replayedMode;      // the id of the mode that is played again, until the game has been loaded
    static inline bool isReplayedAlone = false;  // whether nobody else has taken part in that match

    static void Initialise();
    static void ReceiveInvitations();  // called after the network has been initialised
    static void ClearInvitedData();    // a leader also tells the squad, whose members may still be waiting

    // ---- The catalogue
    static inline std::map<std::string, Shared<MinigameVO>> games;  // by id
    static inline std::map<std::string, Shared<SocialGameVO>> socialGames;
    static void LoadGameData();
    static void AddGame(const Shared<MinigameVO>& p_game);
    static void AddSocialGame(const Shared<SocialGameVO>& p_game);
    static Shared<MinigameVO> GetGame(const std::string& p_id) { return HasGame(p_id) ? games.at(p_id) : nullptr; }
    static Shared<SocialGameVO> GetSocialGame(const std::string& p_id) { return HasSocialGame(p_id) ? socialGames.at(p_id) : nullptr; }
    static bool HasGame(const std::string& p_id) { return games.contains(p_id); }
    static bool HasSocialGame(const std::string& p_id) { return socialGames.contains(p_id); }

    // ---- Entering and leaving a game. With an unknown game, these functions return null and change nothing.
    static Shared<MinigameVO> SetPlayGame(const std::string& p_id) { return SetPlayGame(GetGame(p_id)); }
    static Shared<MinigameVO> SetPlayGame(const Shared<MinigameVO>& p_game);
    static void LoadGame();
    static void InitGame(const Shared<MinigameVO>& p_game);  // called by the game's screen; leaves the realm's room
    static void LeaveOldRoom(const Callback<void()>& p_onLeave = nullptr);
    static void QuitGame();                           // returns to the realm from which the player came
    static void TeleportTo(const std::string& p_id);  // leads into another realm, without reporting that the game is complete
    static void ReplayGame();                         // after a match, returns to a lobby of the same mode; before it, to the first screen
    static void ChangeGame(const std::string& p_id);  // leads from one game into another
    static void LeaveCompany();                       // ends the squad, and leaves the companions
    static void LeaveCompanions();                    // those of the last match no longer wait for the player to join them again

    // ---- Invitations to minigames. Those that arrive during a game are refused.
    static void SendInviteGame(const Users& p_users, const Shared<MinigameVO>& p_game, Table p_data = {});
    static void ReceiveInviteGameAction(const Shared<ServerInvitation>& p_invitation);
    static void AcceptInviteGame(const Notification& p_notification);
    static void RefuseInviteGame(const Notification& p_notification);
    static void RefuseInviteGame(const Shared<ServerInvitation>& p_invitation);
    static void ReceiveInviteGameReply(const GameInvitationReply& p_reply);
    static void ReceiveSquadRoom(const std::string& p_roomName, const std::string& p_roomPass);
    static void ReceiveRequestSquadRoom(const Shared<ServerUser>& p_sender);

    // ---- Invitations to social games, which form no squad
    static void SendInviteSocialGame(const Shared<UserData>& p_user, const std::string& p_gameId, Table p_data = {});
    static void ReceiveSocialGameInviteAction(const Shared<ServerInvitation>& p_invitation);
    static void AcceptSocialGameInvite(const Notification& p_notification);
    static void RefuseSocialGameInvite(const Notification& p_notification);
    static void RefuseSocialGameInvite(const Shared<ServerInvitation>& p_invitation);
    static void ReceiveSocialGameInviteReply(const GameInvitationReply& p_reply);

private:
    static void DrawSeed();
    static void EndGame(const char* p_logLine, bool p_mayPlayAgain = false);
    static void EventRoomJoin(const ServerEvent& p_event);
    static void AddInviterData(Table& p_data);
    static void TakeInvitation(const Shared<ServerInvitation>& p_invitation);

    static inline bool isInited = false;
};

}  // namespace game
