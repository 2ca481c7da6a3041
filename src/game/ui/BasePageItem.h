#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

class ItemVO;

// A record that is shown by a sprite.
struct PageData : Record {
    std::string spriteName;
};

// Gives an icon this height, unless it would then be too wide. No icon is fine, too.
void ShowIcon(const Ref<Sprite>& p_icon, const std::string& p_spriteName, int p_height, int p_widest = 1'000'000);

// A card on a page. Its touch area calls OnSelect or OnSelectItem.
class BasePageItem : public Component {
    EXPOSE(BasePageItem, Component, itemName, icon, picture, height, OnSelect, OnSelectItem)
public:
    using Selected = Callback<void(const Shared<Record>&)>;

    std::string itemName;
    Ref<Sprite> icon;
    Ref<Picture> picture;  // of an item's model, in place of the icon
    Selected onSelectButton, onDeSelectButton;
    Shared<Record> dataObject;
    bool disabled = false;
    int height = 150;  // of the icon, whose width follows

    virtual void Init() {}
    virtual void SetName(const std::string& p_name) { itemName = p_name; }
    virtual void SetIcon(const std::string& p_spriteName);
    void ShowItem(const ItemVO& p_item);
    virtual void SetData(const Shared<Record>& p_data) { dataObject = p_data; }
    virtual void OnSelect() { onSelectButton(dataObject); }
    virtual void OnSelectItem() { onSelectButton(dataObject); }
    virtual void OnDeselect() { onDeSelectButton(dataObject); }
    virtual void DisableItem();
    virtual void EnableItem();

private:
    void SetAlpha(float p_alpha) const;
};

}  // namespace game
