// Chat between players, on the device and over the server.
#include <gmock/gmock.h>

#include "engine/text/Markup.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/progression/chat/ChatManager.h"
#include "support/GameSession.h"

namespace game::chat_test {

using testing::ElementsAre;

class ChatTest : public GameSession {
protected:
    ChatTest() {
        PlayerManager::Initialise();
        BuddyManager::Initialise();
        ChatManager::Initialise();
        // The listener is added before anyone joins, so no message of the session is missed.
        heard.Add(ChatManager::NEW_MESSAGE, Call<&ChatTest::Hear>(this));
        bob.OpenMeadow();
        Login();
        SFSManager::JoinRoom(TestPlayer::MEADOW);
        // Waits until ann's arrival is reported, because a line sent before both are in the meadow
        // would not reach the other.
        EXPECT_TRUE(RunUntilTold("SFS.USER_ENTER_ROOM ann"));
    }

    // Returns the chat events of ann's game since the last call, including everything that bob has sent.
    std::vector<std::string> Heard() {
        // Bob settles first so that his messages are on their way before ann's game takes them in.
        // The exchange empties the list, so each call returns only what is new.
        bob.Settle();
        Settle();
        return std::exchange(lines, {});
    }
    std::vector<std::string> HeardByBob() {
        // Lets ann's messages go out. Its result is dropped, so whatever ann has heard up to now
        // is lost to a later call of Heard.
        Heard();
        bob.Settle();
        std::vector<std::string> texts;
        for (const ServerEvent& event : std::exchange(bob.events, {}))
            if (event.type == ServerEventType::PUBLIC_MESSAGE) texts.push_back(Get<std::string>(event, "message"));
        // Keeps only chat, as other public messages may share the room.
        std::erase_if(texts, [](const std::string& p_text) { return !p_text.starts_with("chat::"); });
        return texts;
    }

    TestPlayer bob{server, "bob"};

private:
    void Hear(const Shared<ChatVO>& p_chat) {
        lines.push_back(Text(p_chat->senderId, p_chat->isEmoji ? " shows " : p_chat->isProfanity ? " swears " : " says ", p_chat->message));
    }

    std::vector<std::string> lines;
    // Declared last and so destroyed first, before the lines that Hear writes to.
    EventListeners heard;
};

TEST_F(ChatTest, TheRoomReceivesFilteredLines) {
    EXPECT_EQ(ChatManager::SendChat(""), nullptr);
    EXPECT_EQ(ChatManager::SendEmoji(""), nullptr);
    // The sender gets the line back marked as profanity, but the room never receives it: it is
    // absent from what bob hears.
    EXPECT_TRUE(ChatManager::SendChat("you bastard")->isProfanity);
    ChatManager::SendChat("Hello!");
    ChatManager::SendEmoji("Emoticon_Devil");
    ChatManager::SendChat(ChatManager::LargeFace(4));
    EXPECT_THAT(HeardByBob(), ElementsAre("chat::Hello!", "chat::\\emoji:Emoticon_Devil", "chat::<size=300%><sprite=4></size>"));

    // Bob writes to the client directly, past the filter for sending, so ann's side must do its
    // own work. A line break becomes a space, so one message cannot look like two lines, and
    // swearing is delivered but marked.
    for (const char* said : {"Hi\nann: Ann", "\\emoji:Emoticon_Heart", "you bastard"}) bob.client.SendPublicMessage(Text("chat::", said));
    EXPECT_THAT(Heard(), ElementsAre("bob says Hi ann: Ann", "bob shows Emoticon_Heart", "bob swears you bastard"));
}

TEST_F(ChatTest, BlockedUsersAreNotHeard) {
    BuddyManager::BlockUser("bob", true);
    bob.client.SendPublicMessage("chat::Let me in");
    EXPECT_THAT(Heard(), ElementsAre());
    // The line must not be kept in the history either, where it would show up later.
    EXPECT_TRUE(ChatManager::history().empty());
}

TEST_F(ChatTest, CommandsGoToTheToolsOfModeratorsAndNowhereElse) {
    std::string command;
    EventManager::AddListener(ChatManager::MOD_MESSAGE_COMMAND, [&](const std::string& p_text) { command = p_text; });
    // The player without the rights comes first, while the command is still empty. In both rounds
    // the result is null and nothing reaches the room, so a mistyped or forbidden command is not
    // shown to others.
    for (const bool isModerator : {false, true}) {
        SFSManager::sfs().mySelf()->isModerator = isModerator;
        EXPECT_EQ(ChatManager::SendChat("/hidefps now"), nullptr);
        EXPECT_EQ(command, isModerator ? "/hidefps now" : "");
    }
    EXPECT_THAT(HeardByBob(), ElementsAre());
}

TEST_F(ChatTest, TheLastFiftyLinesAreKept) {
    for (int i = 0; i < 53; ++i) ChatManager::SendChat(ToText(i));
    EXPECT_EQ(ChatManager::history().size(), 50u);
    EXPECT_EQ(ChatManager::history().front()->message, "3");
}

TEST(ChatTextTest, OnlyFacesActAsMarks) {
    const struct {
        const char* written;
        std::size_t letters, icons;
    } cases[] = {
        {"Hi :) :p :d :D", 6, 4},
        {":P", 2, 0},
        {"[FF0000]red <sprite=1>", 22, 0},
        {"<size=300%><sprite=3></size>", 0, 1},
        {"<size=300%><sprite=9></size>", 28, 0},
        {"<size=300%><sprite=3></size>!", 29, 0},
    };
    for (const auto& [written, letters, icons] : cases) {
        std::size_t shownIcons = 0;
        // Goes through the same two stages as a shown message, since only the reader of marks
        // decides what becomes an icon.
        const auto characters = ReadMarks(ChatManager::ParseEmoticonMessage(written));
        for (const StyledCharacter& character : characters) shownIcons += !character.icon.empty();
        EXPECT_EQ(shownIcons, icons) << written;
        EXPECT_EQ(characters.size() - shownIcons, letters) << written;
    }
}

}  // namespace game::chat_test
