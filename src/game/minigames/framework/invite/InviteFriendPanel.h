#pragma once

#include <string_view>

#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/invite/InviteFriendListUI.h"
#include "game/ui/BasePanel.h"

namespace game {

// Stands beside the start panel and the lobby. A touch on a row invites that online buddy into the same game and mode, and the row shows the status
// of the invitation. A player who has been invited sees only the inviter in it.
class InviteFriendPanel : public BasePanel {
    EXPOSE(InviteFriendPanel, BasePanel, lblTitle, buddyListUI)
public:
    using Users = std::vector<Shared<UserData>>;

    Ref<Label> lblTitle;
    Ref<InviteFriendListUI> buddyListUI;

    static InviteFriendPanel& GeneratePanel(SceneObject& p_parent, const Vector3& p_localPosition);

    void Init() override;
    void AddEvents() override;
    void Show() override;

    void SetGame(const Shared<MinigameVO>& p_game) { gameVO = p_game; }
    void SetGameData(std::string_view p_key, const Value& p_value);  // a further parameter of the invitations
    void SetInviter(const Shared<UserData>& p_inviter);              // the player has been invited
    void RebuildList();

    static bool HasBuddyToInvite();  // whether a buddy is online who is not in the player's room

private:
    static Users SortedBuddies();
    void KeepOnScreen();
    void EventSelectItem(InviteFriendItemUI& p_item, bool);

    Shared<MinigameVO> gameVO;
    Table inviteGameData;
    Shared<UserData> inviter;
    float wantedX = 0;
};

}  // namespace game
