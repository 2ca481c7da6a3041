#pragma once

#include <string_view>

#include "engine/ui/Controls.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/invite/InviteFriendListUI.h"
#include "game/ui/BasePanel.h"

namespace game {

class MinigameLobbyPanel;

// Stands beside the start panel or the lobby. The player ticks online buddies and invites them into the same game and mode, and each row shows the
// status of its invitation. A player who has been invited sees only the inviter in it.
class InviteFriendPanel : public BasePanel {
    EXPOSE(InviteFriendPanel, BasePanel, lblTitle, buddyListUI, btnInvite, OnUISelectInvite)
public:
    using Users = std::vector<Shared<UserData>>;

    Ref<Label> lblTitle;
    Ref<InviteFriendListUI> buddyListUI;
    Ref<Button> btnInvite;
    Users listSelected;  // the buddies who are ticked

    static InviteFriendPanel& GeneratePanel(SceneObject& p_parent, const Vector3& p_localPosition);

    void Init() override;
    void AddEvents() override;
    void Reload() override;
    void Hide() override;

    void StandBeside(const Ref<MinigameLobbyPanel>& p_lobby);  // covers neither its slots nor its buttons
    void SetGame(const Shared<MinigameVO>& p_game) { gameVO = p_game; }
    void SetGameData(std::string_view p_key, const Value& p_value);  // a further parameter of the invitations
    void SetInviter(const Shared<UserData>& p_inviter);              // the player has been invited
    void OnUISelectInvite();

    static bool HasBuddyToInvite();  // whether a buddy is online who is not in the player's room

private:
    static Users SortedBuddies();
    void KeepOnScreen();
    void StepAside();
    void EventSelectItem(InviteFriendItemUI& p_item, bool p_selected);
    void ShowSelection();

    Shared<MinigameVO> gameVO;
    Table inviteGameData;
    Shared<UserData> inviter;
    Ref<MinigameLobbyPanel> lobby;  // which it stands beside, if any
    float wantedX = 0;
};

}  // namespace game
