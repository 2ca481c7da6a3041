#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"
#include "game/world/ui/realms/PlayerWorldListUI.h"
#include "game/world/ui/realms/PlayerWorldSubPanels.h"

namespace game {

// The realms of one user, to travel to. The local player can create, change and reset their own; another user's list comes from the server.
class PlayerWorldPanel : public BasePanel {
    EXPOSE(PlayerWorldPanel, BasePanel, worldCreatePanel, worldSettingPanel, worldRemovePanel, worldListUI, lblHeader, lblAllowWorldCounter, lblError,
           lblNothing, loadingContainer, btnAddWorld, OnUIClickAddWorld)
public:
    static PlayerWorldPanel& GeneratePanel(const std::string& p_path = "UI/PlayerWorld/PlayerWorldPanel");

    Ref<PlayerWorldCreatePanel> worldCreatePanel;
    Ref<PlayerWorldSettingPanel> worldSettingPanel;
    Ref<PlayerWorldRemovePanel> worldRemovePanel;
    Ref<PlayerWorldListUI> worldListUI;
    Ref<Label> lblHeader;
    Ref<Label> lblAllowWorldCounter;  // how many realm items the player holds
    Ref<Label> lblError;              // why a list could not be loaded
    Ref<Label> lblNothing;            // what to do about an empty one
    Ref<SceneObject> loadingContainer, btnAddWorld;
    Shared<UserData> targetUser;

    void Init() override;
    void AddEvents() override;
    using BasePanel::Show;
    void Show(const Shared<UserData>& p_user);  // null for the local player
    void Show(const std::string& p_username);   // empty for the local player
    void Hide() override;                       // also hides the dialogs

    void OnUIClickAddWorld();
    void OnUIClickClose() override;

private:
    std::vector<Ref<PlayerWorldSubPanel>> SubPanels() const { return {worldCreatePanel, worldSettingPanel, worldRemovePanel}; }

    bool isShowingOther() const { return targetUser && !targetUser->isMe; }
    void ShowMainPlayerWorld();
    void LoadPlayerWorld(const Shared<UserData>& p_user);
    void ShowWorldList(const std::vector<Shared<WorldDAO>>& p_worlds);
    void ShowLoading(bool p_show);
    void ReloadWorldCounter();
    void EventGetPlayerWorld(const std::string& p_owner, const std::string& p_error, const std::vector<Shared<WorldDAO>>& p_worlds);
    void EventOwnWorldsChanged();

    void OnOpenSubPanel(PlayerWorldSubPanel& p_panel);
    void OnCloseSubPanel() { ShowButtonClose(true); }
    void EventSelectWorld(PlayerWorldItemUI& p_item, bool p_selected);
    void EventSelectConfigWorld(PlayerWorldItemUI& p_item);
    void EventSelectRemoveWorld(PlayerWorldItemUI& p_item);
    void EventUpdateWorldSetting(const Shared<WorldDAO>& p_world);
    void EventConfirmRemoveWorld(const Shared<WorldDAO>& p_world);
    void TravelTo(const Shared<WorldDAO>& p_world);
};

}  // namespace game
