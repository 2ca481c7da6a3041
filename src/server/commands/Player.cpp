// The player's own data: loading it, spending coins and items, promo codes, avatar and name.

#include <algorithm>

#include "game/core/GameConfig.h"
#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Machines.h"
#include "server/Pets.h"
#include "server/Profile.h"
#include "server/Realms.h"
#include "server/Rewards.h"
#include "server/Validation.h"

namespace server {

// Loads and changes the stored data of the player who sends the request. The handlers open a
// profile by the player's name, change it in memory and then write it, or leave the rest to
// GiveRewards when a code is redeemed. Loading first brings the stored data up to date, adds the
// login count and the realms, and leaves the machine list to a second step that can only read the
// storage. Looks are also set as user variables, and a new name is copied into each of the
// player's realms.
static void GetData(Call& p_call) {
    const std::string& name = p_call.player.name;
    while (ReturnNextItems(p_call.storage, p_call.zone, name)) continue;
    // Opened only after the loop above has finished, because that works on the storage by name and
    // a profile read earlier could miss its changes.
    Profile profile(p_call.storage, name);
    profile.Equip();
    LetPetsLive(profile);
    Machines(p_call.storage, name).MigrateFrom(profile);
    // The account must exist here, since value() throws if nothing was found.
    profile.gameData[Key::LOGIN] = Account::Find(p_call.storage, name).value().logins;
    Value::List realms;
    for (auto& [id, realm] : Realm::ListOf(p_call.storage, name)) realms.push_back(std::move(realm));
    profile.gameData[Key::USER_WORLDS] = std::move(realms);
    // The lambda holds its own copies of the name and the profile's data, so it does not depend on
    // the call or the profile still existing when it runs. It is mutable because it adds to that
    // copy and then moves it out.
    p_call.slowAnswer = [name, displayName = profile.displayName, gameData = profile.ToTable()](const StorageReader& p_storage) mutable {
        const Value::List levels(game::GameConfig::LEVEL_ENDS.begin(), game::GameConfig::LEVEL_ENDS.end());
        gameData[Key::MACHINE_INVENTORY] = Machines::List(p_storage, name);
        return Table{{"name", displayName}, {"gameData", std::move(gameData)}, {"levels", Table{{Key::EXP, levels}}}};
    };
}
COMMAND(SFSCommand::PLAYER_GET_DATA, GetData)

static Table UseCoin(Call& p_call) {
    const int coins = p_call.params.Get<int>(Key::COIN);
    // A negative amount would turn spending into earning: -5 would add 5 coins. Zero is accepted
    // and changes nothing.
    if (coins < 0) throw Refusal(SFSErrorCode::INVALID_TRANSACTION);
    Profile profile(p_call.storage, p_call.player.name);
    profile.AddCoins(-coins);
    profile.Write();
    return {{Key::COIN, profile.coins()}};
}
COMMAND(SFSCommand::PLAYER_USE_COIN, UseCoin)

static Table UseItem(Call& p_call) {
    const auto& item = p_call.params.Get<std::string>(Key::ITEM_ID);
    Profile profile(p_call.storage, p_call.player.name);
    // This is the number that remains, and the client gets it as the amount.
    const int left = profile.TakeItem(item);
    profile.Write();
    return {{Key::ITEM_ID, item}, {Key::AMOUNT, left}};
}
COMMAND(SFSCommand::PLAYER_USE_ITEM, UseItem)

// Redeems a promo code. Each player can use each code once.
static Table UsePromo(Call& p_call) {
    const std::string typed = ToUpper(Trim(p_call.params.Get<std::string>(Key::CODE)));
    if (typed.empty()) throw Refusal(SFSErrorCode::CODE_BLANK);
    // Both sides are compared in upper case, so " summer " finds a code that is listed as
    // "Summer".
    const auto known = std::ranges::find_if(p_call.zone.codes, [&](const auto& p_code) { return ToUpper(p_code.first) == typed; });
    if (known == p_call.zone.codes.end()) throw Refusal(SFSErrorCode::CODE_INVALID);
    // Use is recorded under the listed spelling, not the typed one. Otherwise the same code could
    // be redeemed again in different case.
    const std::string& code = known->first;
    Table used = p_call.storage.Read("usedCodes", p_call.player.name);
    if (used.Has(code)) throw Refusal(SFSErrorCode::CODE_USED);
    used[code] = Now();
    p_call.storage.Write("usedCodes", p_call.player.name, used);

    Profile profile(p_call.storage, p_call.player.name);
    std::vector<Reward> rewards;
    for (const Table& reward : p_call.zone.codes.Get<std::vector<Table>>(code)) {
        // The reference is valid only until the vector grows again, so it must not be kept beyond
        // this round of the loop.
        const Reward& added = rewards.emplace_back(Reward::FromTable(reward));
        if (added.type == Reward::Type::ITEM && !Goods::All().contains(added.id)) throw Refusal(SFSErrorCode::CODE_INVALID);  // stays unused
    }
    // Reached only once the whole list has passed the check, so a code with one unknown item does
    // not hand out the others.
    return {{Key::REWARD, GiveRewards(p_call, profile, rewards)}};
}
COMMAND(SFSCommand::PLAYER_USE_PROMO, UsePromo, .perMinute = 20)

// ---- Looks

// Saves the avatar or the ship, and shows it to other players through a user variable.
static Table UpdateLook(Call& p_call, const char* p_name, const char* p_variable) {
    Profile profile(p_call.storage, p_call.player.name);
    profile.gameData[p_name] = p_call.params;
    profile.Write();
    // Other players get the same table that was just saved, so they see what the owner will load
    // next time.
    p_call.zone.SetVariables(p_call.player, {{p_variable, p_call.params}});
    return {};
}
static Table UpdateAvatar(Call& p_call) { return UpdateLook(p_call, "avatar", Key::AVATAR); }
static Table UpdateShip(Call& p_call) { return UpdateLook(p_call, "ship", Key::SHIP); }
COMMAND(SFSCommand::PLAYER_UPDATE_AVATAR, UpdateAvatar)
COMMAND(SFSCommand::PLAYER_UPDATE_SHIP, UpdateShip)

static Table ChangeName(Call& p_call) {
    const std::string name = ValidatePlayerName(p_call, p_call.params.Get<std::string>(Key::NAME));
    Profile profile(p_call.storage, p_call.player.name);
    // Only the displayed name changes. The profile, the realms and the used codes are still found
    // by the player's login name.
    profile.displayName = name;
    profile.Write();
    for (auto& [id, realm] : Realm::ListOf(p_call.storage, p_call.player.name)) {  // each of them tells visitors whose it is
        realm[Key::OWNER_NAME] = name;
        // Each realm is a record of its own, so it has to be written back separately under its id.
        p_call.storage.Write("realm", id, realm);
    }
    return {{Key::NAME, name}};
}
COMMAND(SFSCommand::PLAYER_UPDATE_AVATAR_CHANGE_NAME, ChangeName)

}  // namespace server
