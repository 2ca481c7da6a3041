// The chat panels of a realm.
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "game/progression/chat/ChatManager.h"
#include "game/progression/chat/ChatMessageHistory.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/world/ui/WorldPanelManager.h"
#include "game/world/ui/hud/WorldHUDChatPanel.h"
#include "game/world/ui/menus/WorldHUDEmoticonPanel.h"
#include "support/Fingers.h"
#include "support/GameLog.h"

namespace game::world_hud_chat_test {

using testing::ElementsAre;

// Builds a small interface with a chat line, an emoticon menu and the panel manager, and plays it
// with keys and touches. Whatever the panels send comes back through the PLAYER_SEND_MESSAGE event
// and is collected in sent, which the tests compare as a whole, so an extra message fails them as
// well as a missing one. The history window is not part of the fixture: it appears in the scene
// when called for and leaves it after closing.
class WorldHUDChatTest : public testing::Test, public Object {
protected:
    WorldHUDChatTest() {
        NarrativeManager::MarkAllSeen();
        emoticons.Init();
        panels.Init();
        listeners.Add(ChatManager::PLAYER_SEND_MESSAGE, Call<&WorldHUDChatTest::Send>(this));
    }

    // The first Return opens the line and the second sends it. The frame between them lets the
    // typed text reach the field.
    static void Write(const char32_t* p_text) {
        PressAndLetGo(KeyCode::RETURN);
        Input::Type(p_text);
        Frame::Run(0.02f);
        PressAndLetGo(KeyCode::RETURN);
    }
    // Searches the scene each time, because the window may be gone or be a new one. The result is
    // empty when there is none.
    static Ref<ChatMessageHistory> History() { return SceneObject::FindFirst<ChatMessageHistory>(); }

    const GameLog log;
    // Must stay ahead of the references below: members are initialised in the order of their
    // declaration, and these look for their panels in this screen.
    SceneObject& screen = MakeInterface(R"({ "ScreenWorld": {}, "WorldPanelManager": {}, "/Chat": { "bottom": 0, "use": "UI/HUD/Chat" },
        "/Open": { "use": "UI/HUD/MenuButton" }, "/Emoticons": { "use": "UI/HUD/EmoticonPanel", "WorldHUDEmoticonPanel": { "btnAction": "Open" } } })");
    WorldPanelManager& panels = *screen.Get<WorldPanelManager>();
    WorldHUDChatPanel& chat = *screen.Find("Chat")->Get<WorldHUDChatPanel>();
    WorldHUDEmoticonPanel& emoticons = *screen.Find("Emoticons")->Get<WorldHUDEmoticonPanel>();
    std::vector<std::string> sent;

private:
    // Keeps the message in its full form, so an emoticon appears as the code that stands for it in
    // the chat.
    void Send(const Shared<ChatVO>& p_chat) { sent.push_back(ChatManager::GetFullMessage(*p_chat)); }
    EventListeners listeners;
};

TEST_F(WorldHUDChatTest, ReturnOpensTheLineSendsItAndGivesTheKeysBack) {
    Write(U"  Hello  ");
    // Blanks alone send nothing, yet Return still empties the line and gives up the focus.
    Write(U"   ");
    EXPECT_EQ(chat.inputChat->text(), "");
    EXPECT_FALSE(TextField::focused());
    Write(U"you bastard");
    EXPECT_TRUE(chat.refusal->isActive());
    EXPECT_EQ(chat.inputChat->text(), "you bastard") << "to be put right";
    // The refused words are still in the line and would spoil the next message.
    chat.inputChat->SetText("");
    Write(U"sorry");
    EXPECT_FALSE(chat.refusal->isActive());
    chat.LockControl(true);
    Write(U"locked");
    EXPECT_THAT(sent, ElementsAre("Hello", "sorry"));
}

TEST_F(WorldHUDChatTest, AnEmoticonIsSentEachTimeItIsTouched) {
    // The second round shows that a choice closes the menu and that the same emoticon can be sent
    // twice running.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(emoticons.isShowMenu());
        const Vector3 button = emoticons.btnAction->position();
        TapAt({button.x, button.y});
        EXPECT_TRUE(emoticons.isShowMenu()) << "the touch that opens it does not close it";
        const Vector3 first = emoticons.emoticonListUI->listItems.front()->object().position();
        TapAt({first.x, first.y});
    }
    EXPECT_THAT(sent, ElementsAre("\\emoji:Emoticon_Happy", "\\emoji:Emoticon_Happy"));
}

TEST_F(WorldHUDChatTest, TheHistoryShowsWhatCanBeReadAndFollows) {
    // Four messages but two lines: the emoticon and the refused words are left out, while a colour
    // code in front does not keep "two" from being listed.
    for (const char* line : {"one", "\\emoji:Emoticon_Heart", "you bastard", "[FF0000]two"}) ChatManager::SendChat(line);
    chat.OnUIClickChatHistory();
    ASSERT_TRUE(History());
    const auto lines = [] { return Split(History()->historyLabel->text, "\n").size(); };
    EXPECT_EQ(lines(), 2u);
    ChatManager::SendChat("three");
    EXPECT_EQ(lines(), 3u);
    History()->maxLine = 3;
    ChatManager::SendChat("four");
    // The limit is 3 and three lines are there already. The fourth leaves two, so the history
    // drops more than the single line that is over.
    EXPECT_EQ(lines(), 2u);

    History()->OnUIClickClose();
    // Called for again before the window has slid out. The closing under way must be cancelled, or
    // it would remove the window during the next 0.6 seconds.
    chat.OnUIClickChatHistory();
    RunFrames(6, 0.1f);
    ASSERT_TRUE(History()) << "it was called back while it slid out";
    History()->OnUIClickClose();
    RunFrames(6, 0.1f);
    EXPECT_FALSE(History());
    // The old window has left the scene by now, so this has to make a new one.
    chat.OnUIClickChatHistory();
    EXPECT_TRUE(History());
}

}  // namespace game::world_hud_chat_test
