#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "game/data/UserData.h"

namespace game {

// One player slot of a lobby. Until its player is ready, their name and level have not arrived.
class MinigameLobbyPlayerSlotUI : public Component {
    EXPOSE(MinigameLobbyPlayerSlotUI, Component, lblName, lblLevel, iconStatus, emptyLook, OnUIClickPlayer)
public:
    Ref<Label> lblName, lblLevel;
    Ref<SceneObject> iconStatus;  // shown while the player is ready
    Ref<SceneObject> emptyLook;   // shown while the slot is free

    Shared<UserData> userData;
    int slotIndex = 0;

    bool isMe() const { return userData && userData->isMe; }

    virtual void Init(int p_index);
    virtual void SetUser(const Shared<UserData>& p_user);
    virtual void RemoveUser() { SetUser(nullptr); }
    virtual void SetReady(bool /*p_isReady*/) { Reload(); }
    virtual void CallDestroy();

    virtual void SetName(const std::string& p_name);
    virtual void SetLevel(int p_level);
    virtual void SetReadyStatus(bool p_isReady);
    virtual void ReloadName();
    virtual void ReloadLevel() { SetLevel(isUserReady() ? userData->level : 0); }
    virtual void ReloadReady() { SetReadyStatus(isUserReady()); }

    void OnUIClickPlayer();  // shows their card

private:
    bool isUserReady() const { return userData && userData->isReady; }
    void Reload();
};

// The slots of a lobby: slot i shows the player with the id i + 1. A player without a slot is shown nowhere.
class MinigameLobbyListPlayerUI : public Component {
    EXPOSE(MinigameLobbyListPlayerUI, Component, slots)
public:
    std::vector<Ref<MinigameLobbyPlayerSlotUI>> slots;

    virtual void Init();
    virtual void UserEnterRoom(const Shared<UserData>& p_user);
    virtual void UserExitRoom(const Shared<UserData>& p_user);
    virtual void UserIsReady(const Shared<UserData>& p_user);
    virtual void CallDestroy();

private:
    Ref<MinigameLobbyPlayerSlotUI> FindSlot(const Shared<UserData>& p_user) const;
};

}  // namespace game
