/*
 * Turns enumeration values into their names and back, for one enumeration with a negative value
 * and a gap, and for one with values far apart.
 */
#include "engine/data/Names.h"

#include <gtest/gtest.h>

#include "engine/data/DataError.h"

namespace game {

enum class Season { NONE = -1, SPRING, SUMMER = 5 };

enum class Accessory { HAT = 1, SCARF = 127, SHOE = 702 };
// The parameter has no name as just its type matters, which selects the overload. The number must
// follow the greatest value, SHOE.
constexpr int LastValueOf(Accessory) { return 702; }

}  // namespace game

namespace engine::names_test {

using game::Accessory;
using game::Season;

TEST(NamesTest, KnowsTheValuesOfEnumerations) {
    EXPECT_EQ(NameOf(Season::NONE), "NONE");
    EXPECT_EQ(NameOf(Season::SUMMER), "SUMMER");
    // 3 lies in the gap between SPRING and SUMMER, and -2 below the first value. Neither is an
    // error here, unlike an unknown name.
    EXPECT_EQ(NameOf(static_cast<Season>(3)), "");
    EXPECT_EQ(NameOf(static_cast<Season>(-2)), "");
    EXPECT_EQ(ValueOf<Season>("SPRING"), Season::SPRING);
    EXPECT_THROW(ValueOf<Season>("spring"), DataError);
    EXPECT_THROW(ValueOf<Season>(""), DataError);

    EXPECT_EQ(NameOf(Accessory::SHOE), "SHOE");
    EXPECT_EQ(ValueOf<Accessory>("SCARF"), Accessory::SCARF);
    EXPECT_EQ(NameOf<Season>(), "Season");
}

}  // namespace engine::names_test
