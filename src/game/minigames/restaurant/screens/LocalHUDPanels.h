/*
 * Declares six classes that each derive from one World panel or list and add nothing but their
 * EXPOSE line, so a change to a base class reaches the restaurants too, unless an override is
 * added here. Each class has its matching REGISTER line in LocalHUDPanels.cpp.
 */
#pragma once

#include "game/world/ui/hud/WorldHUDBottomPanel.h"
#include "game/world/ui/hud/WorldHUDChatPanel.h"
#include "game/world/ui/hud/WorldHUDNotificationMessagePanel.h"
#include "game/world/ui/menus/WorldHUDEmoticonPanel.h"

// The restaurants' subclasses of the realms' HUD panels. Their behaviour is inherited.
namespace game::restaurant {

class LocalHUDBottomPanel : public WorldHUDBottomPanel {
    EXPOSE(LocalHUDBottomPanel, WorldHUDBottomPanel)
};
class LocalHUDChatPanel : public WorldHUDChatPanel {
    EXPOSE(LocalHUDChatPanel, WorldHUDChatPanel)
};
class LocalEmoticonItemUI : public WorldEmoticonItemUI {
    EXPOSE(LocalEmoticonItemUI, WorldEmoticonItemUI)
};
class LocalEmoticonListUI : public WorldEmoticonListUI {
    EXPOSE(LocalEmoticonListUI, WorldEmoticonListUI)
};
class LocalHUDEmoticonPanel : public WorldHUDEmoticonPanel {
    EXPOSE(LocalHUDEmoticonPanel, WorldHUDEmoticonPanel)
};
class LocalHUDNotificationPanel : public WorldHUDNotificationMessagePanel {
    EXPOSE(LocalHUDNotificationPanel, WorldHUDNotificationMessagePanel)
};

}  // namespace game::restaurant
