#include "game/minigames/restaurant/orders/ServingStations.h"

#include "game/minigames/restaurant/orders/OrderSystemController.h"

namespace game::restaurant {}
