/*
 * Checks that an order survives being written as text or table and read back, and that texts with
 * missing or unreadable fields are refused.
 */
#include <gtest/gtest.h>

#include "game/minigames/restaurant/orders/OrderData.h"

namespace game::restaurant::order_data_test {

TEST(OrderDataTest, IsTheSameAfterARoundTripAndRefusesBrokenTexts) {
    const std::string text = ",mira_player,Salmon Sushi,Salmon Sushi_1,1,1790000000123,7,3";
    OrderData order;
    order.LoadData(text);
    EXPECT_EQ(order.p_username, "mira_player");
    EXPECT_EQ(order.orderTime, 1790000000123);
    EXPECT_EQ(order.totalcnt, 3);
    EXPECT_EQ(order.ToString(), text);
    for (const char* broken : {"mira_player", ",a,b,b_1,x,1,1,1", ",a,b,b_1,1,1,1"}) EXPECT_THROW(OrderData().LoadData(broken), DataError) << broken;

    OrderData copy;
    copy.tableNo = 5;
    // This table has no table number, so the 5 stays; the full one below replaces it with 7.
    copy.LoadData(Table{{"on", "Tea"}, {"it", 3}});
    EXPECT_EQ(copy.orderName, "Tea");
    EXPECT_EQ(copy.tableNo, 5);
    copy.LoadData(order.ToSFSObject());
    EXPECT_EQ(copy.tableNo, 7);
    EXPECT_EQ(copy.orderId, "");
}

}  // namespace game::restaurant::order_data_test
