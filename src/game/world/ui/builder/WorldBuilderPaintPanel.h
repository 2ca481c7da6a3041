#pragma once

#include "game/ui/BaseListTabButtonsUI.h"
#include "game/world/objects/builder/BuilderEventId.h"
#include "game/world/ui/builder/WorldBuilderLists.h"

namespace game {

class WorldBuilderPanel;

enum class WorldBuilderPaintTab { COLOR, TEXTURE, DECAL };

// The paints of the builder panel, in tabs, with a bucket and an eraser. The builder panel handles what is selected here.
class WorldBuilderPaintPanel : public Component {
    EXPOSE(WorldBuilderPaintPanel, Component, paintTabs, paintListUI, btnEraser, btnBucket, OnUIClickBucket, OnUIClickEraser)
public:
    Ref<BaseListTabButtonsUI> paintTabs;
    Ref<WorldBuilderPaintListUI> paintListUI;
    Ref<Sprite> btnEraser, btnBucket;  // green while they are in use
    WorldBuilderPaintTab currentTab = WorldBuilderPaintTab::COLOR;

    void Init(WorldBuilderPanel& p_builderPanel);
    void ShowTab(WorldBuilderPaintTab p_tab, bool p_force);
    void ReloadEditMode(WorldBuilderEditMode p_mode, bool p_hasPaint);
    void OnUIClickBucket();
    void OnUIClickEraser();

private:
    void EventSelectTab(const Ref<BaseButtonUI>& p_button);

    Ref<WorldBuilderPanel> builderPanel;
};

}  // namespace game
