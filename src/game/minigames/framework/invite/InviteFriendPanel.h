#pragma once

#include <string_view>

#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/invite/InviteFriendListUI.h"
#include "game/ui/BasePanel.h"

namespace game {

// Stands beside the start panel: the player ticks online buddies, invites them into the same game and mode, and sees who accepts. An
// invitee sees only the inviter in it.
class InviteFriendPanel : public BasePanel {
    EXPOSE(InviteFriendPanel, BasePanel, buddyListUI, btnInvite, OnUISelectInvite)
public:
    using Users = InviteFriendListUI::Users;

    Ref<InviteFriendListUI> buddyListUI;
    Ref<SceneObject> btnInvite;

    Users listSelected, listInvited, listAccepted;
    Users listRejected;  // refused, or did not answer in time

    static InviteFriendPanel& GeneratePanel(SceneObject& p_parent, const Vector3& p_localPosition);

    void Init() override;
    void AddEvents() override;
    void Show() override;

    void SetGame(const Shared<MinigameVO>& p_game) { gameVO = p_game; }
    void SetGameData(std::string_view p_key, const Value& p_value);  // a further parameter of the invitations
    void SetInvitedMode(bool p_isInvited);
    void AddAcceptedUser(const Shared<UserData>& p_user);
    void ShowButtonInvite(bool p_show);
    void RebuildList();

    void OnUISelectInvite();

private:
    Users SortedBuddies() const;
    void KeepOnScreen();
    void EventSelectItem(InviteFriendItemUI& p_item, bool p_isSelected);
    void EventReceiveInviteReply(const EventObject& p_event);

    Shared<MinigameVO> gameVO;
    Table inviteGameData;
    bool isInvitedMode = false;
    float wantedX = 0;
};

}  // namespace game
