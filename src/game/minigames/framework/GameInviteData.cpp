#include "game/minigames/framework/GameInviteData.h"

#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerGame.h"

namespace game {

bool GameInviteData::isLeaderLost() const {
    const Shared<UserData> buddy = inviter ? BuddyManager::GetBuddy(inviter->username) : nullptr;
    return isTooLate || (buddy && buddy->sfsBuddy && buddy->sfsBuddy->id != invitation->inviter->id);  // they may be back, in a new session
}

void GameInviteData::SetInvitation(const Shared<ServerInvitation>& p_invitation) {
    invitation = p_invitation;
    inviter = PlayerManager::AddUser(p_invitation->inviter);
    inviteData = p_invitation->params;
    randomSeed = GetGameDataInt(SFSVariable::SEED);
    const std::string name = GetGameDataString(SFSVariable::NAME);
    if (!name.empty() && inviter->name == inviter->username) inviter->name = name;  // an inviter in another room is only known by login name
}

UserSquad& GameInviteData::MakeSquad() {
    if (!squad) SFSManager::handlerGame().squad = squad = std::make_shared<UserSquad>();
    return *squad;
}

}  // namespace game
