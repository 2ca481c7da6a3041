/*
 * Turns the description of a player into an account on the server and into the steps that bring a
 * fresh game to the described place. The constructor splits the description into clauses and lets
 * the matching table entry fill in the fields. CreateAccount writes them to the storage, and
 * StepsToArrive lists the lines to play. Both derive the same user name and password, so the first
 * step can log in to the account that was created.
 */
#include "playthrough/director/ReadyPlayer.h"

#include "engine/gameserver/Secrets.h"
#include "playthrough/language/Arguments.h"
#include "server/Accounts.h"
#include "server/Buddies.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Pets.h"
#include "server/Profile.h"
#include "server/Quests.h"

namespace playthrough {

namespace {

constexpr const char* PASSWORD = "secret-1";

// "Mira" becomes "mira_player", so names that differ only in case share an account.
std::string UserNameOf(const std::string& p_name) { return ToLower(p_name) + "_player"; }

struct Clause {
    Phrase phrase;
    void (*apply)(ReadyPlayer&, const Phrase::Arguments&);
};

// Repeating a clause replaces a single value such as the coins or the level, while pets, items and
// buddies add up.
const Clause CLAUSES[] = {
    {"in $realm...", [](auto& p_player, auto& p_words) { p_player.realm = p_words[0]; }},
    {"at $place", [](auto& p_player, auto& p_words) { p_player.place = p_words[0]; }},
    {"$amount coins", [](auto& p_player, auto& p_words) { p_player.coins = ArgumentAs<int>(p_words[0]); }},
    {"level $level", [](auto& p_player, auto& p_words) { p_player.level = ArgumentAs<int>(p_words[0]); }},
    {"$pet called $name", [](auto& p_player, auto& p_words) { p_player.pets.emplace_back(p_words[0][0], p_words[1][0]); }},
    {"$amount $item", [](auto& p_player, auto& p_words) { p_player.items.emplace_back(p_words[1][0], ArgumentAs<int>(p_words[0])); }},
    {"buddy $name", [](auto& p_player, auto& p_words) { p_player.buddies.push_back(p_words[0][0]); }},
    {"moderator rights", [](auto& p_player, auto&) { p_player.isModerator = true; }},
    {"daily reward", [](auto& p_player, auto&) { p_player.hasDailyReward = true; }},
    {"guide", [](auto& p_player, auto&) { p_player.hasGuide = true; }},
    {"quests", [](auto& p_player, auto&) { p_player.hasQuests = true; }},
};

// "in WorldCommunity at Fountain with 900 coins" becomes "in WorldCommunity", "at Fountain" and
// "900 coins". The words "in" and "at" start a clause and stay in it, because the phrases begin
// with them; separators are dropped.
std::vector<Words> SplitClauses(const Words& p_description) {
    std::vector<Words> clauses(1);
    for (const std::string& word : p_description) {
        const bool isSeparator = word == "with" || word == "," || word == "and";
        if (isSeparator || word == "in" || word == "at") clauses.emplace_back();
        if (!isSeparator) clauses.back().push_back(word);
    }
    // Neighbouring separators, or a description that starts with "in", leave empty clauses behind.
    // An empty description gives none at all.
    std::erase(clauses, Words());
    return clauses;
}

// Writes one direction only, as already accepted, so the caller has to add the reverse. The
// buddy's account must exist.
void AddBuddy(server::Storage& p_storage, const std::string& p_name, const std::string& p_buddy) {
    if (!server::Account::Find(p_storage, UserNameOf(p_buddy))) throw std::invalid_argument(Text("There is no player ", p_buddy, " yet."));
    Table relations = server::ReadRelations(p_storage, UserNameOf(p_name));
    relations[UserNameOf(p_buddy)] = server::Relation{.displayName = p_buddy, .isAccepted = true}.ToTable();
    server::WriteRelations(p_storage, UserNameOf(p_name), relations);
}

// Completes all quests. The player gets their unlocks, but not their other rewards.
void CompleteAllQuests(server::Profile& p_profile) {
    for (const auto& [id, quest] : server::Quest::All()) {
        p_profile.SetCounter("Quest|" + id, 1);
        for (const server::Reward& reward : quest.rewards)
            if (reward.type == server::Reward::Type::UNLOCK) p_profile.SetCounter("Unlock|" + reward.id, reward.amount);
    }
}

}  // namespace

ReadyPlayer::ReadyPlayer(const std::string& p_name, const Words& p_description) : name(p_name) {
    for (const Words& words : SplitClauses(p_description)) {
        const auto clause = FindMatch(CLAUSES, words);
        if (!clause) throw std::invalid_argument(Text("A player cannot begin with \"", JoinWords(words), "\"."));
        clause.entry->apply(*this, clause.arguments);
    }
}

void ReadyPlayer::CreateAccount(server::Storage& p_storage) const {
    constexpr int CHEAPEST_HASH = 1, LOGINS = 10;
    // In milliseconds: 24 * 3,600,000 = 86,400,000.
    constexpr std::int64_t DAY = 24 * 3'600'000;
    const std::string userName = UserNameOf(name);
    if (server::Account::Find(p_storage, userName)) throw std::invalid_argument(Text(name, " has an account already; use \"restart ", name, "\"."));
    const server::Right right = isModerator ? server::Right::MODERATOR : server::Right::PLAYER;
    server::Account{
        .name = userName, .passwordHash = HashPassword(PASSWORD, CHEAPEST_HASH), .email = userName + "@example.org", .right = right, .logins = LOGINS}
        .Write(p_storage);

    server::Profile profile(p_storage, userName);
    profile.displayName = name;
    profile.Equip();
    // Adds the difference to what the profile already holds: with 100 coins, a wish for 900 adds
    // 800, and a wish for 0 takes 100 away. Without a wish, the amount stays as it is.
    if (coins) profile.AddCoins(*coins - profile.coins());
    if (level) profile.SetLevel(*level);
    for (const auto& [item, amount] : items) {
        if (!server::Goods::All().contains(item)) throw std::invalid_argument(Text("There is no item ", item, "."));
        // Eggs do not go through AddItem with an amount; each one is added by its own call.
        if (!server::Goods::Of(item).isEgg) profile.AddItem(item, amount);
        else
            for (int i = 0; i < amount; ++i) server::AddEgg(profile, item);
    }
    for (const auto& [pet, petName] : pets) server::AddNewPet(profile, pet, petName);
    if (!hasQuests) CompleteAllQuests(profile);
    // Moves the next reward a day ahead, so that it cannot be collected yet.
    if (!hasDailyReward) profile.gameData["nextDailyReward"] = server::Now() + DAY;
    profile.Write();

    // Comes after the account is written, since the reverse relation looks up this player's
    // account as well.
    for (const std::string& buddy : buddies) {
        AddBuddy(p_storage, name, buddy);
        AddBuddy(p_storage, buddy, name);
    }
}

// The order matters: the game has to be connected first, and the teleport happens within the scene
// reached just before it. A place without a realm is therefore looked for in ScreenHome.
std::vector<Words> ReadyPlayer::StepsToArrive() const {
    std::vector<Words> steps{SplitWords(Text("connect as ", UserNameOf(name), " ", PASSWORD))};
    if (!hasGuide) steps.push_back(SplitWords("dismiss the guide"));
    steps.push_back(SplitWords(realm.empty() ? "load scene ScreenHome" : "travel to " + JoinWords(realm)));
    if (!place.empty()) steps.push_back(SplitWords("teleport to " + JoinWords(place)));
    return steps;
}

}  // namespace playthrough
