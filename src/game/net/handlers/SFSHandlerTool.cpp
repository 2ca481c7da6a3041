/*
 * Turns chat lines of moderators into requests to the server's extension or into local actions.
 * ProcessCommand checks the player's rights, finds the first word in COMMANDS, checks the number
 * of words and runs the entry's function on a Line. That function reads its arguments from the
 * Line and calls a SendExt method, another handler or a debug switch. Wrong input is reported as a
 * DataError, which ProcessCommand answers in the chat together with the expected form.
 */
#include "game/net/handlers/SFSHandlerTool.h"

#include <algorithm>
#include <map>

#include "game/character/input/InputScheme.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/FPS.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerGameEvent.h"
#include "game/progression/chat/ChatManager.h"
#include "game/world/player/WorldHandlerPlayer.h"

namespace game {

void SFSHandlerTool::InitSFSEvents() { EventManager::AddListener(ChatManager::MOD_MESSAGE_COMMAND, Call<&SFSHandlerTool::ProcessCommand>(this)); }

namespace {

// A command line from the chat, split at every space. The first word is the command.
struct Line {
    SFSHandlerTool& tool;
    SFSHandlerGameEvent& events;
    std::string text;
    std::vector<std::string> words;

    // Counts the command itself, so "/kick bob" has size 2 and its first argument is word 1.
    std::size_t size() const { return words.size(); }
    std::string Word(std::size_t p_index) const { return p_index < size() ? words[p_index] : ""; }
    // The default stands in for a missing word only; a word that is there is always parsed.
    int Number(std::size_t p_index, int p_default = 0) const { return p_index < size() ? FromText<int>(words[p_index]) : p_default; }
    int Milliseconds(std::size_t p_index, int p_default) const {
        // Seconds become milliseconds: "1.5" gives 1500. The limits keep the product within the
        // range of int, whose greatest value is about 2.147e9, so "3000000" gives 2e9 instead of
        // an undefined conversion.
        return p_index < size() ? static_cast<int>(std::clamp(FromText<float>(words[p_index]) * 1000, -2e9f, 2e9f)) : p_default;
    }

    // The user that a command is about. An optional name comes first: "/addcoin 5", "/addcoin bob 5".
    std::string User(std::size_t p_sizeWithUser) const { return size() < p_sizeWithUser ? SFSManager::userName() : words[1]; }
};

// Removes every occurrence of p_part, not just the first. p_part must not be empty, since an empty
// string is found at every position and the loop would not end.
std::string Without(std::string p_text, const std::string& p_part) {
    for (auto at = p_text.find(p_part); at != p_text.npos; at = p_text.find(p_part, at)) p_text.erase(at, p_part.size());
    return p_text;
}

// One row of the command table. It holds a plain function pointer, so the lambdas cannot capture
// anything and get all they need from the Line.
struct Command {
    const char* form;         // of what follows the command; shown to a moderator who has written something else
    // Both numbers include the command word: one required argument means a least of 2.
    std::size_t least, most;  // the least and the greatest number of words
    void (*run)(const Line&);
};
// For commands that ignore further words or take free text. It is still a limit: a line of more
// than 1000 words gets the form as its answer.
constexpr std::size_t ANY = 1000;

// Where the user is optional, User(3) takes word 1 as the name only if there are at least three
// words, and the value is the last word: "/addcoin 5" is for the player, "/addcoin bob 5" for bob.
// "/additem" needs the user before it can take an amount, so in "/additem bob hat" the item is
// word 2 and the amount 1. Names are matched exactly, including case.
const std::map<std::string, Command, std::less<>> COMMANDS{
    {"/addexp",
     {"[USER] AMOUNT", 2, 3, [](const Line& p_line) { p_line.tool.SendExtModAddExp(p_line.User(3), FromText<float>(p_line.words.back())); }}},
    {"/setlevel",
     {"[USER] LEVEL", 2, 3, [](const Line& p_line) { p_line.tool.SendExtModSetLevel(p_line.User(3), FromText<int>(p_line.words.back())); }}},
    {"/addcoin",
     {"[USER] AMOUNT", 2, 3, [](const Line& p_line) { p_line.tool.SendExtModAddCoin(p_line.User(3), FromText<int>(p_line.words.back())); }}},
    {"/additem",
     {"ITEM, or USER ITEM [AMOUNT]", 2, 4,
      [](const Line& p_line) { p_line.tool.SendExtModRewardItem(p_line.User(3), p_line.Word(p_line.size() == 2 ? 1 : 2), p_line.Number(3, 1)); }}},
    {"/kick",
     {"USER [REASON_IN_ONE_WORD [SECONDS UNTIL THEN]]", 2, 4,
      [](const Line& p_line) { p_line.tool.SendExtModKick(p_line.Word(1), p_line.Word(2), p_line.Number(3)); }}},
    {"/ban",
     {"USER [MINUTES [REASON_IN_ONE_WORD [SECONDS UNTIL THEN]]]", 2, 5,
      [](const Line& p_line) { p_line.tool.SendExtModBan(p_line.Word(1), p_line.Number(2), p_line.Word(3), p_line.Number(4)); }}},
    {"/unban", {"USER", 2, ANY, [](const Line& p_line) { p_line.tool.SendExtModUnBan(p_line.Word(1)); }}},
    {"/modmes",
     {"USER,USER TEXT", 3, ANY,
      [](const Line& p_line) { p_line.tool.SendExtModMessage(p_line.Word(1), Without(p_line.text, Text("/modmes ", p_line.Word(1), " "))); }}},
    {"/cmd", {"TEXT", 1, ANY, [](const Line& p_line) { p_line.tool.SendExtModCommand(Trim(Without(p_line.text, "/cmd"))); }}},
    {"/triggerevent",
     {"EVENT [SECONDS UNTIL THEN] [SECONDS]", 2, 4,
      [](const Line& p_line) { p_line.events.SendExtTriggerEvent(p_line.Word(1), p_line.Milliseconds(2, 0), p_line.Milliseconds(3, -1)); }}},
    {"/endevent", {"EVENT", 2, 2, [](const Line& p_line) { p_line.events.SendExtEndEvent(p_line.Word(1)); }}},
    {"/loottime", {"SECONDS", 2, ANY, [](const Line& p_line) { WorldHandlerPlayer::LOOT_CHECK_TIME = FromText<float>(p_line.Word(1)); }}},
    {"/goroom",
     {"ROOM", 2, 2,
      [](const Line& p_line) {
          // The next room must be set before it is loaded. The exception leaves the current realm
          // alone and becomes the answer in the chat.
          if (!WorldRoomManager::SetNextRoom(p_line.Word(1))) throw DataError(Text("There is no realm ", p_line.Word(1)));
          WorldRoomManager::LoadNextRoom();
      }}},
    {"/showusername", {"", 1, ANY, [](const Line&) { WorldHandlerPlayer::ShowLoginNames(true); }}},
    {"/hideusername", {"", 1, ANY, [](const Line&) { WorldHandlerPlayer::ShowLoginNames(false); }}},
    {"/showfps", {"", 1, ANY, [](const Line&) { FPS::ShowOverlay(); }}},
    {"/hidefps", {"", 1, ANY, [](const Line&) { FPS::HideOverlay(); }}},
    {"/debuginput", {"[0]", 1, ANY, [](const Line& p_line) { InputScheme::DEBUG_INFO = p_line.Word(1) != "0"; }}},
    {"/spawntestplayer",
     {"COUNT [true]", 2, ANY,
      [](const Line& p_line) {
          // The flag counts only if the line has exactly three words; its case does not matter.
          EventManager::DispatchEvent(WorldEventId::TEST_SPAWN_PLAYER, p_line.Number(1), p_line.size() == 3 && ToLower(p_line.Word(2)) == "true");
      }}},
};

// Answers in the moderator's own chat, which nobody else sees.
void Answer(const std::string& p_text) { ChatManager::AddChat(*PlayerManager::playerData(), p_text, false, false); }

}  // namespace

void SFSHandlerTool::ProcessCommand(const std::string& p_line) {
    const Shared<ServerUser> self = sfs().mySelf();
    // Lines from anybody else are dropped without an answer, as are those that come before there
    // is a user of one's own.
    if (!self || (!self->isModerator && !self->isAdministrator)) return;
    const auto words = Split(p_line, " ");
    const auto command = COMMANDS.find(words.front());
    if (command == COMMANDS.end()) return Answer(Text("There is no command ", words.front(), "."));
    // Built before the checks because both a wrong number of words and a DataError show it.
    const std::string form = Text("Write it like this: ", command->first, " ", command->second.form);
    if (words.size() < command->second.least || words.size() > command->second.most) return Answer(form);
    try {
        // The untouched line goes along with the words, since "/modmes" and "/cmd" cut their free
        // text out of it.
        command->second.run({*this, *sfserver.handlerGameEvent, p_line, {words.begin(), words.end()}});
    } catch (const DataError& error) {
        // "/goroom x" with an unknown realm answers "There is no realm x. Write it like this:
        // /goroom ROOM". Other kinds of exception pass through to the caller.
        Answer(Text(error.what(), ". ", form));
    }
}

// ---- Requests

void SFSHandlerTool::SendExtModAddExp(const std::string& p_user, double p_exp) {
    SendExtension(SFSCommand::MOD_ADD_EXP, {{Key::UPDATE_USER, p_user}, {Key::EXP, p_exp}});
}
void SFSHandlerTool::SendExtModSetLevel(const std::string& p_user, int p_level) {
    SendExtension(SFSCommand::MOD_SET_LEVEL, {{Key::UPDATE_USER, p_user}, {Key::LEVEL, p_level}});
}
void SFSHandlerTool::SendExtModRewardItem(const std::string& p_user, const std::string& p_itemId, int p_amount) {
    SendExtension(SFSCommand::MOD_REWARD_ITEM, {{Key::UPDATE_USER, p_user}, {Key::ITEM_ID, p_itemId}, {Key::AMOUNT, p_amount}});
}
void SFSHandlerTool::SendExtModAddCoin(const std::string& p_user, int p_coins) {
    SendExtension(SFSCommand::MOD_ADD_COIN, {{Key::UPDATE_USER, p_user}, {Key::COIN, p_coins}});
}

// Builds what a kick and a ban have in common. A delay of zero or less and an empty message are
// left out of the request instead of being sent as empty values.
static Table Removal(const std::string& p_user, const std::string& p_message, int p_delay) {
    Table removal{{Key::USER, p_user}};
    if (p_delay > 0) removal[Key::DELAY_TIME] = p_delay;
    if (!p_message.empty()) removal[Key::MESSAGE] = p_message;
    return removal;
}

void SFSHandlerTool::SendExtModKick(const std::string& p_user, const std::string& p_message, int p_delay) {
    SendExtension(SFSCommand::MOD_KICK, Removal(p_user, p_message, p_delay));
}
void SFSHandlerTool::SendExtModBan(const std::string& p_user, int p_minutes, const std::string& p_message, int p_delay) {
    Table ban = Removal(p_user, p_message, p_delay);
    // Without a positive number of minutes the request names no duration, as with "/ban bob".
    if (p_minutes > 0) ban[Key::DURATION] = p_minutes;
    SendExtension(SFSCommand::MOD_BAN, ban);
}
void SFSHandlerTool::SendExtModUnBan(const std::string& p_user) { SendExtension(SFSCommand::MOD_UNBAN, {{Key::USER, p_user}}); }

// p_targets may hold several names separated by commas and is passed on as one string. Nothing is
// sent if either part is empty.
void SFSHandlerTool::SendExtModMessage(const std::string& p_targets, const std::string& p_message) {
    if (!p_targets.empty() && !p_message.empty()) SendExtension(SFSCommand::MOD_MESSAGE, {{Key::USER, p_targets}, {Key::MESSAGE, p_message}});
}
void SFSHandlerTool::SendExtModCommand(const std::string& p_text) { SendExtension(SFSCommand::MOD_COMMAND, {{Key::DATA, p_text}}); }

// The remaining time is sent in whole milliseconds: 2.5 seconds become 2500.
void SFSHandlerTool::SendExtModHatchEgg(const std::string& p_user, const std::string& p_eggId, float p_seconds) {
    SendExtension(SFSCommand::PET_FORCE_HATCH_EGG,
                  {{Key::UPDATE_USER, p_user}, {Key::UNIQUE_ID, p_eggId}, {Key::REMAIN_TIME, static_cast<int>(p_seconds * 1000)}});
}

}  // namespace game
