#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseListUI.h"

namespace game {

// One buddy who can be invited, and what has become of the invitation.
class InviteFriendItemUI : public BaseItemUI<InviteFriendItemUI, UserData> {
    EXPOSE(InviteFriendItemUI, BaseItemUI, lblName, lblStatus, iconStatus, collider, normalColor, disabledColor, acceptedColor)
public:
    Ref<Label> lblName, lblStatus;
    Ref<Sprite> iconStatus;
    Ref<TouchArea> collider;
    Color normalColor{1, 1, 1, 1}, disabledColor{0.5f, 0.5f, 0.5f, 1}, acceptedColor{0, 0, 1, 1};  // of the background

    std::string username;  // the login name

    void ResetForPooling() override;
    void SetItemData(const Shared<UserData>& p_user) override;
    void SelectEffect(bool p_select) override;

    void SetUser(const Shared<UserData>& p_user);
    void SetName(const std::string& p_name) { lblName->text = WithoutMarks(p_name); }
    void SetIconCharacter(const std::string& p_spriteName);
    void SetStatus(InvitationStatus p_status);
};

// The layout of the list of buddies.
class InviteFriendConfigListUI : public BaseConfigListUI<UserData> {
    EXPOSE(InviteFriendConfigListUI, BaseConfigListUI)
};

// The buddies of the invite panel. A touch ticks one, or takes the tick away.
class InviteFriendListUI : public BaseListUI<InviteFriendItemUI, InviteFriendConfigListUI, UserData> {
    EXPOSE(InviteFriendListUI, BaseListUI)
public:
    using Parent::GetItem;
    Ref<InviteFriendItemUI> GetItem(const std::string& p_username) override;
    void OnSelectItem(InviteFriendItemUI& p_item) override;
    void ReloadUser(const Shared<UserData>& p_user);
};

}  // namespace game
