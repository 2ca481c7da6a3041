#pragma once

#include <string>

#include "game/data/WorldDAO.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseListUI.h"

namespace game {

// One row of the realm list. The local player's own realms have buttons to change and to reset them.
class PlayerWorldItemUI : public BaseItemUI<PlayerWorldItemUI, WorldDAO> {
    EXPOSE(PlayerWorldItemUI, BaseItemUI, worldPreview, lblName, lblOwnerName, btnRemove, btnConfig, OnUISelectRemove, OnUISelectConfig)
public:
    Callback<void(PlayerWorldItemUI&)> EventSelectRemove, EventSelectConfig;

    Ref<Picture> worldPreview;  // optional
    Ref<Label> lblName, lblOwnerName;
    Ref<SceneObject> btnRemove, btnConfig;

    bool isOwn() const;

    void SetItemData(const Shared<WorldDAO>& p_world) override;
    void Reload();  // updates the name and the owner
    void SetName(const std::string& p_name) { lblName->text = WithoutMarks(p_name); }
    void SetOwner(const std::string& p_name) { lblOwnerName->text = WithoutMarks(p_name); }
    void ShowButtonConfig(bool p_show) { btnConfig->SetActive(p_show); }
    void ShowButtonRemove(bool p_show) { btnRemove->SetActive(p_show); }
    void ShowPreview(bool p_show, const Shared<Texture>& p_texture);

    void OnUISelectRemove() { EventSelectRemove(*this); }
    void OnUISelectConfig() { EventSelectConfig(*this); }
};

class PlayerWorldConfigListUI : public BaseConfigListUI<WorldDAO> {
    EXPOSE(PlayerWorldConfigListUI, BaseConfigListUI)
};

// A list of realms, which passes the clicks on their buttons on to its owner.
class PlayerWorldListUI : public BaseListUI<PlayerWorldItemUI, PlayerWorldConfigListUI, WorldDAO> {
    EXPOSE(PlayerWorldListUI, BaseListUI)
public:
    Callback<void(PlayerWorldItemUI&)> EventSelectRemove, EventSelectConfig;

    PlayerWorldItemUI& GetPoolingOrCreateItem(const Shared<WorldDAO>& p_world) override;

private:
    void OnSelectRemoveWorld(PlayerWorldItemUI& p_item) { EventSelectRemove(p_item); }
    void OnSelectConfigWorld(PlayerWorldItemUI& p_item) { EventSelectConfig(p_item); }
};

}  // namespace game
