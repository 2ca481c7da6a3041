#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/framework/panels/MinigameSounds.h"
#include "game/ui/BasePanel.h"

namespace game {

// Presents the chosen mode: the player joins it, invites buddies first, or closes the panel. An invitee waits here for the squad leader.
class MinigameStartGamePanel : public BasePanel {
    EXPOSE(MinigameStartGamePanel, BasePanel, lblTitle, lblDescription, btnInvite, btnYes, btnNo, waitingNote, sounds, OnUIClickJoin,
           OnUIClickInviteFriends)
public:
    Callback<void(const Shared<MinigameModeVO>&)> OnEventJoin;
    Callback<void()> EventInviteFriend;

    Ref<Label> lblTitle, lblDescription;
    Ref<SceneObject> btnInvite, btnYes, btnNo;
    Ref<SceneObject> waitingNote;  // shown to an invitee in place of the first two buttons
    MinigameSounds sounds;
    Shared<MinigameModeVO> currentModeVO;

    using BasePanel::Show;
    virtual void Show(const Shared<MinigameModeVO>& p_mode);
    void SetInvitedMode(bool p_isInvited);
    virtual void JoinGameMode(const Shared<MinigameModeVO>& p_mode) { OnEventJoin(p_mode); }
    void RemoveEvents() override;

    virtual void OnUIClickJoin();
    void OnUIClickInviteFriends();
    void OnUIClickClose() override;

protected:
    virtual void PlaySoundDialogAppear();
    virtual void PlaySoundSelectJoin();
    virtual void PlaySoundSelectClose();
    virtual void PlaySoundSelectInvite();
};

}  // namespace game
