/*
 * Checks moderator commands from both ends: which request a typed chat line turns into, and what
 * the server does with such a request. The tests log the game in through the GameSession fixture,
 * then dispatch chat lines as events or send the request directly, and compare the requests, the
 * answers or the notices that follow. Account names matter here: chief may use the commands, and
 * ann is refused.
 */
#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "game/character/input/InputScheme.h"
#include "game/core/GameConfig.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/chat/ChatManager.h"
#include "support/GameSession.h"

namespace game::moderator_test {

class ModeratorTest : public GameSession {
protected:
    // Returns the requests that a chat line causes.
    static std::string Sent(const std::string& p_line) {
        // This function hides the one of the same name in the base class, which takes a function,
        // so the call has to name GameSession.
        return GameSession::Sent([&] { EventManager::DispatchEvent(ChatManager::MOD_MESSAGE_COMMAND, p_line); });
    }
};

TEST_F(ModeratorTest, CommandsAreReadAsTheyAreWritten) {
    Login("chief");
    // An empty expectation means that no request goes out. Without a name the sender is meant:
    // "/additem Egg" gives chief one Egg, "/additem bob Egg 5" gives bob five. A message after a
    // name needs a closing number, so "Spam 10" is sent as me and dl, while "Be nicer, please"
    // sends nothing.
    const struct {
        const char *line, *sent;
    } cases[] = {
        {"/addexp 250", R"(mod.modAddExp {"uu":"chief","e":250})"},
        {"/setlevel bob 3", R"(mod.modSetLevel {"uu":"bob","lv":3})"},
        {"/additem Egg", R"(mod.modRewardItem {"uu":"chief","i":"Egg","a":1})"},
        {"/additem bob Egg", R"(mod.modRewardItem {"uu":"bob","i":"Egg","a":1})"},
        {"/additem bob Egg 5", R"(mod.modRewardItem {"uu":"bob","i":"Egg","a":5})"},
        {"/kick bob", R"(mod.modKick {"ur":"bob"})"},
        {"/ban bob 30", R"(mod.modBan {"ur":"bob","d":30})"},
        {"/kick bob Spam 10", R"(mod.modKick {"ur":"bob","dl":10,"me":"Spam"})"},
        {"/kick bob Be nicer, please", ""},
        {"/ban bob rude words", ""},
        {"/ban bob 0 Bye 5", R"(mod.modBan {"ur":"bob","dl":5,"me":"Bye"})"},
        {"/modmes bob", ""},
        {"/modmes bob two words", R"(mod.modMessage {"ur":"bob","me":"two words"})"},
        {"/triggerevent Party 2.5", R"(event.triggerEvent {"id":"Party","d":-1,"nt":2500})"},
        {"/endevent Party now", ""},
        {"/cmd  restart ", R"(mod.modCommand {"d":"restart"})"},
        {"/addcoin many", ""},
        {"/AddCoin 5", ""},
        {"", ""},
    };
    for (const auto& [line, sent] : cases) EXPECT_EQ(Sent(line), sent) << line;
    // What is sent does not matter for these lines; their effect is a static flag that can be read
    // at once.
    Sent("/showusername");
    EXPECT_TRUE(GameConfig::SHOW_USERNAME);
    Sent("/debuginput");
    EXPECT_TRUE(InputScheme::DEBUG_INFO);
    Sent("/debuginput 0");
    EXPECT_FALSE(InputScheme::DEBUG_INFO);
}

TEST_F(ModeratorTest, OnlyModeratorsHaveTheCommands) {
    Login("ann");
    EXPECT_EQ(Sent("/addcoin 1000000"), "");
    // Goes past the chat line, so the refusal w001 comes from the server and not from the game.
    SFSManager::handlerExtension().SendExtension("mod.modAddCoin", {{"uu", "ann"}, {"cn", 1'000'000}});
    EXPECT_EQ(RunUntilAnswered("mod.modAddCoin").Get<std::string>("error"), "w001");
}

TEST_F(ModeratorTest, RewardsReachThePlayerAndLast) {
    Login("chief");
    TestPlayer bob(server, "bob");
    Sent("/addcoin bob 50");
    // Bob's events are read in order, so the coins have to be taken out before the item can be
    // seen.
    EXPECT_EQ(Get<Table>(bob.Next(ServerEventType::EXTENSION_RESPONSE), "params").Get<int>("cn"), 50);
    Sent("/additem bob Food_Cake 2");
    EXPECT_EQ(Get<Table>(bob.Next(ServerEventType::EXTENSION_RESPONSE), "params").Get<int>("a"), 2);
    // The server keeps the balance: 50 less 20 leaves 30, so 31 is one more than he has. A
    // negative amount has an error of its own.
    EXPECT_EQ(bob.Ask("player.useCoin", {{"cn", 20}}).Get<int>("cn"), 30);
    EXPECT_EQ(bob.Ask("player.useCoin", {{"cn", 31}}).Get<std::string>("error"), "v001");
    EXPECT_EQ(bob.Ask("player.useCoin", {{"cn", -5}}).Get<std::string>("error"), "v003");
    const Table data = bob.Ask("player.getData").Get<Table>("gameData");
    EXPECT_EQ(ToJson(data.Get<Value::List>("inventory").front()), R"({"i":"Food_Cake","a":2})");
}

TEST_F(ModeratorTest, BannedPlayersStayOut) {
    TestPlayer chief(server, "chief");
    Login("ann");
    chief.Ask("mod.modBan", {{"ur", "ann"}, {"d", 10}, {"me", "Enough."}});
    // The ban also ends the running session, so the loss of the connection has to arrive before
    // the login is tried again.
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_unknown"));
    SFSManager::Login("ann", TestServer::PASSWORD, "Default", true);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN_ERROR l002"));
    chief.Ask("mod.modUnBan", {{"ur", "ann"}});
    told.clear();
    Login("ann");
}

}  // namespace game::moderator_test
