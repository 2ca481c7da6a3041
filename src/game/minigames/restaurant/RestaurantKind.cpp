/*
 * Holds the two constant rows of sounds, ranges and wording through which the shared restaurant
 * code tells one restaurant from the other.
 */
#include "game/minigames/restaurant/RestaurantKind.h"

namespace game::restaurant {

const RestaurantKind RestaurantKind::SUSHI{
    .music = "oru_music_sushi",
    .soundPrefix = "sus_",
    .entranceSound = "sus_selectdoor_entersushiresto",
    .clickSound = "",
    .greetingSound = "",
    .newOrderSound = "sus_neworderappear",
    .waitingSound = "sus_handiconappear",
    .cook = "Chef",
    .monitorRange = 1.52f,
    .handRange = 3,
    .plateDistance = 0.6f,
};
// A raised hand 2.5 metres away is too far here, where handRange is 2, but within reach in the
// sushi restaurant, where it is 3.
const RestaurantKind RestaurantKind::PIZZA{
    .music = "oru_music_pizza",
    .soundPrefix = "piz_",
    .entranceSound = "piz_selectdoor_enterpizzeria",
    .clickSound = "piz_ui_select",
    .greetingSound = "piz_ui_toggle",
    .newOrderSound = "piz_neworderalert",
    .waitingSound = "piz_pizzaiconappear",
    .cook = "Cook",
    .monitorRange = 1.5f,
    .handRange = 2,
    .plateDistance = 0.7f,
};

}  // namespace game::restaurant
