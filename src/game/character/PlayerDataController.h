#pragma once

#include "game/character/CharacterUIHandler.h"
#include "game/data/UserData.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"

namespace game {

class WorldObjectPlayer;

// The base of the controllers that represent a user in a scene. It has the user's data, transform synchronisation and overhead display. The login
// name is the id; the display name is only shown.
class PlayerDataController : public Component {
    EXPOSE(PlayerDataController, Component)
public:
    Ref<SFSSyncPlayerTransform> syncTransform;
    Shared<UserData> userData;
    Ref<CharacterUIHandler> uiHandler;
    bool hidesBlockedName = false;  // in realms, since blocked players could write with their name; games may need it to tell players apart

    bool isMe() const { return userData && userData->isMe; }
    bool isNPC() const { return userData && userData->isNPC; }
    virtual bool isModelLoaded() const { return false; }
    virtual bool isShowing() const { return false; }

    virtual void Show() { object().SetActive(true); }
    virtual void Hide() { object().SetActive(false); }
    virtual void EnablePhysics(bool) {}

    virtual void SetUserData(const Shared<UserData>& p_user);
    virtual WorldObjectPlayer& GenerateObjectPlayer();
    virtual void SetTag(const std::string& p_tag);  // also sets it for all colliders below
    virtual void AutoUpdatePlayerLayer() {}

    // Adds the transform synchronisation. Each player has only one; a second call changes the settings of the first.
    template <class T = SFSSyncPlayerTransform>
    Ref<T> AddSyncTransform(std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode = SFSSyncMode::EXTRAPOLATION) {
        if (syncTransform) syncTransform->UpdateSyncInfo(p_id, p_isSender, p_syncMode);
        else syncTransform = SFSSyncData::Sync<T>(&object(), p_id, p_isSender, !p_isSender, p_syncMode);
        FollowSyncTransform(!p_isSender);
        return syncTransform.As<T>();
    }
    // Adds another synchronised channel, such as shots. A channel that exists already gets the new id and keeps its role, unless there may be
    // several.
    template <class T> Ref<T> AddSyncData(std::string_view p_id, bool p_isSender, bool p_isReceiver, SFSSyncMode p_syncMode = SFSSyncMode::NONE,
                                          bool p_checkDuplicated = true) {
        const Ref<T> found = p_checkDuplicated ? object().Get<T>() : nullptr;
        if (!found) return SFSSyncData::Sync<T>(&object(), p_id, p_isSender, p_isReceiver, p_syncMode);
        Rename(*found, p_id);
        return found;
    }
    virtual void EventReceiveSyncTarget(bool /*p_hasTarget*/, Vector3 /*p_target*/) {}

    virtual Ref<CharacterUIHandler> AddUIHandler(const std::string& p_path = "");
    virtual Ref<CharacterUIHandler> AddUIHandler(const Ref<SceneObject>& p_template);
    virtual void ReloadCharacterHeight() {}
    virtual void ReloadName();
    virtual void ShowName(bool p_show);
    virtual void SetName(const std::string& p_name);  // escapes the name, so that it cannot contain markup

    virtual void CallDestroy();

protected:
    virtual void FollowSyncTransform(bool p_follow);  // whether the object follows the received transform
    Ref<CharacterUIHandler> LoadUIHandler(const std::string& p_path, const char* p_class);

private:
    EventListeners listeners;

    static void Rename(SFSSyncData& p_sync, std::string_view p_id);
};

}  // namespace game
