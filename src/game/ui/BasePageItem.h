#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

class ItemVO;

// A record that is displayed as a sprite.
struct PageData : Record {
    std::string spriteName;
};

// Shows an icon with the given height, or less if it would be too wide. p_icon may be null.
void ShowIcon(const Ref<Sprite>& p_icon, const std::string& p_spriteName, int p_height, int p_widest = 1'000'000);

// A card on a page. Its touch area calls OnSelect or OnSelectItem.
class BasePageItem : public Component {
    EXPOSE(BasePageItem, Component, itemName, icon, picture, height, OnSelect, OnSelectItem)
public:
    using Selected = Callback<void(const Shared<Record>&)>;

    std::string itemName;
    Ref<Sprite> icon;
    Ref<Picture> picture;  // the model of an item; replaces the icon
    Selected onSelectButton, onDeSelectButton;
    Shared<Record> dataObject;
    bool disabled = false;
    bool isInUse = false;  // false while it waits in the pool of its page
    int height = 150;      // the height of the icon; the width follows

    virtual void Init() {}
    virtual void SetName(const std::string& p_name) { itemName = p_name; }
    virtual void SetIcon(const std::string& p_spriteName);
    void ShowItem(const Shared<ItemVO>& p_item);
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
