#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseListUI.h"

namespace game {

// One buddy who can be invited, and what has become of the invitation.
class InviteFriendItemUI : public BaseItemUI<InviteFriendItemUI, UserData> {
    EXPOSE(InviteFriendItemUI, BaseItemUI, lblName, iconStatus, collider, normalColor, disabledColor, acceptedColor)
public:
    Ref<Label> lblName;
    Ref<Sprite> iconStatus;
    Ref<TouchArea> collider;
    Color normalColor{1, 1, 1, 1}, disabledColor{0.5f, 0.5f, 0.5f, 1}, acceptedColor{0, 0, 1, 1};  // of the background

    std::string username;  // the login name

    void Init() override;
    void ResetForPooling() override;
    void SetItemData(const Shared<UserData>& p_user) override;

    void SetUser(const Shared<UserData>& p_user);
    void SetName(const std::string& p_name) { lblName->text = WithoutMarks(p_name); }
    void SetIconCharacter(const std::string& p_spriteName);
    void SetIconStatus(const std::string& p_spriteName);
    void SetIconStatusNone() { SetIconStatus(""); }
    void SetIconStatusRejected() { SetIconStatus(""); }
    void SetIconStatusAccepted() { SetIconStatus("Icon-Check"); }

    void DisableInvite(bool p_disable);
    void SetAccepted(bool p_isAccepted);
    void SetRejected(bool p_isRejected);
};

// The layout of the list of buddies.
class InviteFriendConfigListUI : public BaseConfigListUI<UserData> {
    EXPOSE(InviteFriendConfigListUI, BaseConfigListUI)
};

// The buddies of the invite panel. A touch ticks one, and another one unticks them.
class InviteFriendListUI : public BaseListUI<InviteFriendItemUI, InviteFriendConfigListUI, UserData> {
    EXPOSE(InviteFriendListUI, BaseListUI)
public:
    using Users = std::vector<Shared<UserData>>;

    using Parent::GetItem;
    Ref<InviteFriendItemUI> GetItem(const std::string& p_username) override;
    void OnSelectItem(InviteFriendItemUI& p_item) override;
    void ReloadUser(const Shared<UserData>& p_user);

    void SetSelectedFriends(const Users& p_users);
    void DisableInvitedFriends(const Users& p_users) { Mark(p_users, &InviteFriendItemUI::DisableInvite); }
    void SetAcceptFriends(const Users& p_users) { Mark(p_users, &InviteFriendItemUI::SetAccepted); }
    void SetRejectedFriends(const Users& p_users) { Mark(p_users, &InviteFriendItemUI::SetRejected); }

private:
    void Mark(const Users& p_users, void (InviteFriendItemUI::*p_mark)(bool));
};

}  // namespace game
