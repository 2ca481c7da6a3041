/*
 * Binds the shared item, list and panel classes to WorldDAO, and keeps in targetUser whose realms
 * are on view. A panel from GeneratePanel is already initialised, so ShowUser can follow directly.
 */
#pragma once

#include <string>

#include "engine/object/Payload.h"
#include "game/data/UserData.h"
#include "game/data/WorldDAO.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseListUI.h"
#include "game/ui/BasePanel.h"

namespace game {

// A realm to go to.
class PlayerWorldItemUI : public BaseItemUI<PlayerWorldItemUI, WorldDAO> {
    EXPOSE(PlayerWorldItemUI, BaseItemUI)
public:
    void SetItemData(const Shared<WorldDAO>& p_world) override;
};

class PlayerWorldConfigListUI : public BaseConfigListUI<WorldDAO> {
    EXPOSE(PlayerWorldConfigListUI, BaseConfigListUI)
};

class PlayerWorldListUI : public BaseListUI<PlayerWorldItemUI, PlayerWorldConfigListUI, WorldDAO> {
    EXPOSE(PlayerWorldListUI, BaseListUI)
};

// The realms of one player, as far as whoever looks may go there.
class PlayerWorldPanel : public BasePanel {
    EXPOSE(PlayerWorldPanel, BasePanel, lblHeader, worldListUI, loadingContainer)
public:
    Ref<Label> lblHeader;
    Ref<PlayerWorldListUI> worldListUI;
    // On while another player's realms are awaited; off for one's own.
    Ref<SceneObject> loadingContainer;
    // Null until the first ShowUser. Answers for a different username are ignored.
    Shared<UserData> targetUser;

    static PlayerWorldPanel& GeneratePanel();

    void Init() override;
    void AddEvents() override;
    void ShowUser(const Shared<UserData>& p_user);

private:
    // Takes an empty list too, as after a refusal.
    void ShowWorldList(const std::vector<Shared<WorldDAO>>& p_worlds);
    void EventGetPlayerWorld(const EventObject& p_event);
    void EventSelectWorld(PlayerWorldItemUI& p_item, bool p_selected);
};

}  // namespace game
