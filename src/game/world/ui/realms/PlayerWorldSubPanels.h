#pragma once

#include <string>
#include <vector>

#include "engine/ui/TextField.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/world/ui/realms/PermissionDroplist.h"

namespace game {

// The base of the dialogs that open over the realm list.
class PlayerWorldSubPanel : public BasePanel {
    EXPOSE(PlayerWorldSubPanel, BasePanel, OnUIClickCancel)
public:
    Callback<void()> EventClose;  // raised once

    void Close(bool p_destroy) override;
    void OnUIClickCancel() { Close(false); }
};

// The base of the dialogs that edit a realm's name and permissions.
class PlayerWorldFormPanel : public PlayerWorldSubPanel {
    EXPOSE(PlayerWorldFormPanel, PlayerWorldSubPanel, inputName, viewPermission, builderPermission, terraformPermission, lblResponse)
public:
    Ref<TextField> inputName;
    Ref<PermissionDroplist> viewPermission, builderPermission, terraformPermission;
    Ref<Label> lblResponse;

protected:
    SFSHandlerWorld::Settings settings() const;  // the name is trimmed
    bool CheckName();                            // shows a message if the name is invalid
    void SetResponse(std::string_view p_code);
    void SetErrorResponse(std::string_view p_code);
};

// Creates a realm from one of the realm items that the player holds.
class PlayerWorldCreatePanel : public PlayerWorldFormPanel {
    EXPOSE(PlayerWorldCreatePanel, PlayerWorldFormPanel, btnCreate, btnCancel, btnRealms, OnUIClickCreate)
public:
    Ref<SceneObject> btnCreate, btnCancel;
    std::vector<Ref<BaseButtonUI>> btnRealms;  // their ids are those of realm items
    std::string currentCreateWorldItem;

    void AddEvents() override;
    void Show() override;
    void OnUIClickCreate();

private:
    void ReloadButtonRealms();
    void OnUISelectRealm(BaseButtonUI& p_button);
    void AllowCreateWorld(bool p_allow);
    void EventCreateWorld(const Table& p_reply, const std::string& p_error);
};

// Changes the name and the permissions of a realm.
class PlayerWorldSettingPanel : public PlayerWorldFormPanel {
    EXPOSE(PlayerWorldSettingPanel, PlayerWorldFormPanel, OnUIClickUpdate)
public:
    Callback<void(const Shared<WorldDAO>&)> EventUpdateSetting;
    Shared<WorldDAO> worldDAO;

    using BasePanel::Show;
    void AddEvents() override;
    void Show(const Shared<WorldDAO>& p_world);
    void OnUIClickUpdate();

private:
    void EventAnswer(const Table& p_reply, const std::string& p_error);

    Callback<void()> takeBack;  // undoes the latest change
};

// Asks before a realm is reset.
class PlayerWorldRemovePanel : public PlayerWorldSubPanel {
    EXPOSE(PlayerWorldRemovePanel, PlayerWorldSubPanel, lblContent, OnUIClickRemove)
public:
    Callback<void(const Shared<WorldDAO>&)> EventRemoveWorld;
    Ref<Label> lblContent;
    Shared<WorldDAO> worldDAO;

    using BasePanel::Show;
    void Show(const Shared<WorldDAO>& p_world);
    void OnUIClickRemove();
};

}  // namespace game
