/*
 * Registers the six restaurant panel classes with the engine; they need no other code here.
 */
#include "game/minigames/restaurant/screens/LocalHUDPanels.h"

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(LocalHUDBottomPanel)
REGISTER(LocalHUDChatPanel)
REGISTER(LocalEmoticonItemUI)
REGISTER(LocalEmoticonListUI)
REGISTER(LocalHUDEmoticonPanel)
REGISTER(LocalHUDNotificationPanel)

}  // namespace game::restaurant
