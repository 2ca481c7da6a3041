/*
 * Turns the flags and numbers of a record into text and back; each value brings its own comma in
 * front, so that a record without state fields, such as a plate, leaves no gap.
 */
#include "game/minigames/restaurant/kitchen/KitchenRecords.h"

#include "game/minigames/restaurant/orders/MenuRecords.h"

namespace game::restaurant {

Ingredient::Ingredient(const IngredientsVO& p_kind) { voID = p_kind.id; }

namespace record_text {

void Append(std::string& p_text, bool p_flag) { Append(p_text, int(p_flag)); }
void Append(std::string& p_text, int p_number) { p_text.append(",").append(ToText(p_number)); }
void Append(std::string& p_text, float p_number) { p_text.append(",").append(ToText(p_number)); }

void Read(std::string_view p_part, bool& p_flag) { p_flag = FromText<int>(p_part) == 1; }

}  // namespace record_text

}  // namespace game::restaurant
