/*
 * Binds the generic item, configuration and list classes to EmoticonVO, so that a list takes its
 * entries from a ListEmoticonsVO.
 */
#pragma once

#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseListUI.h"

namespace game {

// An emoticon in a list.
class WorldEmoticonItemUI : public BaseItemUI<WorldEmoticonItemUI, EmoticonVO> {
    EXPOSE(WorldEmoticonItemUI, BaseItemUI)
public:
    void SetItemData(const Shared<EmoticonVO>& p_emoticon) override;
};

// The configuration of a list of emoticons.
class EmoticonConfigListUI : public BaseConfigListUI<EmoticonVO> {
    EXPOSE(EmoticonConfigListUI, BaseConfigListUI, listItems)
public:
    Shared<ListEmoticonsVO> listItems;
    // Falls back to the base class's items while listItems is unset, so callers need no null
    // check.
    const Items& allItems() const override { return listItems ? listItems->items : BaseConfigListUI::allItems(); }
};

class WorldEmoticonListUI : public BaseListUI<WorldEmoticonItemUI, EmoticonConfigListUI, EmoticonVO> {
    EXPOSE(WorldEmoticonListUI, BaseListUI)
};

}  // namespace game
