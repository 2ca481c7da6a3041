/*
 * Checks the shop through both of its doors: ShopWindow is loaded directly and asked for the
 * offers at a given time, and a real server is asked by a player who looks at offers and buys. The
 * first two tests use the server's default shop file, while the others write a small file of their
 * own into the server's folder. A player's purchases are judged by the coins left or the error
 * code in the answer.
 */
#include "server/ShopWindow.h"

#include "engine/data/Json.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "support/Errors.h"
#include "support/Server.h"

namespace engine::shop_window_test {

using server::ShopWindow;

constexpr std::int64_t DAY = 86'400'000;

TEST(ShopWindowTest, AnnouncesTheDealsOfTheDayWithTheirEnd) {
    ShopWindow window;
    window.Load(server::ServerOptions().shop);
    const Table settings = ParseJson(Files::Read(server::ServerOptions().shop)).As<Table>();
    const auto days = settings.Get<Value::List>("deals");
    // Runs one day past the list on purpose: with 3 lists the last round has day 3, which must
    // show list 0 again.
    for (std::size_t day = 0; day <= days.size(); ++day) {
        // The day number is a multiple of the list's length plus the day. With 3 lists and day 1
        // it is 60001, and 60001 % 3 is 1.
        const std::int64_t start = static_cast<std::int64_t>(20'000 * days.size() + day) * DAY;
        for (const Value& item : days[day % days.size()].As<Value::List>())
            for (const std::int64_t time : {start, start + DAY - 1}) {
                // Both the first and the last millisecond of the day must announce the same end,
                // which is the first millisecond of the next day.
                const Table offer = window.ListOffers(time).Get<Table>(item.As<std::string>());
                EXPECT_EQ(offer.Get<std::int64_t>("et"), start + DAY);
                EXPECT_EQ(offer.Get<float>("dc"), settings.Get<float>("discount"));
            }
    }
}

// Every advertised item is for sale. A deal costs whole coins, so that the displayed price is the one that is paid.
TEST(ShopWindowTest, AdvertisesOnlyWhatIsForSale) {
    ShopWindow window;
    window.Load(server::ServerOptions().shop);
    for (int day = 0; day < 14; ++day)
        for (const auto& [id, offer] : window.ListOffers(day * DAY)) {
            const server::Goods& goods = server::Goods::Of(id);
            EXPECT_TRUE(goods.isAvailable && goods.price > 0) << id;
            const float price = goods.price * (1 - offer.As<Table>().Get("dc", 0.f));
            EXPECT_NEAR(price, std::round(price), 0.001f) << id;
        }
}

TEST(ShopWindowTest, ADealIsPaidAsItIsShown) {
    TestServer server;
    server.options.shop = server.options.folder + "/Window.json";
    std::filesystem::create_directories(server.options.folder);
    Files::Write(server.options.shop, R"({ "discount": 0.27, "deals": [["Food_Cake"]] })");
    server.AddAccounts({"ann"});
    TestPlayer ann(server, "ann");
    const int before = ann.Ask("player.getData").Get<Table>("gameData").Get<int>("cn");
    const auto discount = ann.Ask("player.getShopData").Get<std::vector<Table>>("d").at(0).Get<float>("dc");
    // The tolerance is wide because the discount may be moved until the price is whole. The
    // payment below is therefore compared with the discount that was shown, not with 0.27.
    EXPECT_NEAR(discount, 0.27f, 0.1f);
    const Table answer = ann.Ask("player.purchaseItem", {{"ri", "1"}, {"i", "Food_Cake"}, {"a", 1}});
    EXPECT_NEAR(before - answer.Get("cn", 0), server::Goods::Of("Food_Cake").price * (1 - discount), 0.001f);
}

TEST(ShopWindowTest, WhatTheHostPricesAtNothingIsNotForSale) {
    TestServer server;
    Files::Write(server.options.folder + "/Shop.json", R"({ "Food_Cake": { "p": 0 }, "Food_Pizza": { "p": 3 } })");
    server.AddAccounts({"ann"});
    TestPlayer ann(server, "ann");
    ann.Ask("player.getData");  // brings the first coins
    const auto buy = [&](const char* p_item) {
        return ann.Ask("player.purchaseItem", {{"ri", "1"}, {"i", p_item}, {"a", 1}}).Get<std::string>("error");
    };
    EXPECT_EQ(buy("Food_Cake"), game::SFSErrorCode::ITEM_INVALID);
    EXPECT_EQ(buy("Food_Pizza"), "");
}

TEST(ShopWindowTest, AMistakeInTheHostsFileCostsOnlyItsOwnOffer) {
    const Errors errors;
    TestServer server;
    // Two entries are damaged in different ways, a number in place of a table and a text as a
    // field, and stand before the good one, which must still be read.
    Files::Write(server.options.folder + "/Shop.json", R"({ "Food_Cake": 20, "Tool_Kite": { "pc": "no" }, "Food_Apple": { "p": 3 } })");
    server.AddAccounts({"ann"});
    TestPlayer ann(server, "ann");
    const auto offers = ann.Ask("player.getShopData").Get<std::vector<Table>>("d");
    ASSERT_EQ(offers.size(), 1U);
    EXPECT_EQ(offers[0].Get<std::string>("id"), "Food_Apple");
    EXPECT_TRUE(errors.lines.at(0).starts_with("Shop.json: Food_Cake: ")) << "the host reads which offer is missing";
}

}  // namespace engine::shop_window_test
