// Registration, which clients use as guests.

#include "engine/gameserver/Secrets.h"
#include "game/net/AccountRules.h"
#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Connection.h"
#include "server/Validation.h"

namespace server {

using game::AccountRules;

// Turns the result of a rule check into a refusal. An empty text means that the check has passed;
// any other is passed on as the error code.
static void Require(std::string_view p_error) {
    if (!p_error.empty()) throw Refusal(p_error);
}

// Checks what needs no other data of the server. The returned parameters contain the password only as a hash.
static Table CheckRegistration(const Table& p_params) {
    const auto& name = p_params.Get<std::string>("username");
    Require(AccountRules::CheckUserName(name));
    // The name must also pass the server's own test, since it becomes the key of stored records.
    if (!Account::IsName(name)) throw Refusal(SFSErrorCode::USERNAME_INVALID);
    Require(AccountRules::CheckPassword(p_params.Get<std::string>("password")));
    if (!AccountRules::IsValidEmail(p_params.Get<std::string>("email"))) throw Refusal(SFSErrorCode::EMAIL_INVALID);
    Table checked = p_params;
    // The rules for passwords can only be checked on the plain text, so the hash replaces it after
    // them.
    checked["password"] = HashPassword(p_params.Get<std::string>("password"));
    return checked;
}

// All checks come before the two writes, so a refused registration stores nothing.
static Table Register(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("username");
    const std::string displayName = ValidatePlayerName(p_call, p_call.params.Get<std::string>("name"));
    if (!p_call.zone.badWords.FindAll(name).empty()) throw Refusal(SFSErrorCode::USERNAME_CONTAINS_PROFANITY);
    if (Account::Find(p_call.storage, name)) throw Refusal(SFSErrorCode::USERNAME_ALREADY_EXISTS);
    // Taken last, so that a name that is refused or already in use does not count against the
    // limit of the address. Without signUps there is no limit.
    if (p_call.zone.signUps && !p_call.zone.signUps->TryTake(p_call.player.connection.address)) throw Refusal(SFSErrorCode::TIME_NOT_REACH);
    // This is already the hash, because CheckRegistration has prepared the parameters.
    Account{.name = name, .passwordHash = p_call.params.Get<std::string>("password"), .email = p_call.params.Get<std::string>("email")}.Write(
        p_call.storage);
    p_call.storage.Write("player", name, {{"name", displayName}});
    return {};
}
COMMAND(SFSCommand::USER_REGISTER, Register, .right = Right::GUEST, .prepare = CheckRegistration)

// Links the account to that of a parent, which is found by its e-mail address.
static Table LinkAccount(Call& p_call) {
    const auto& email = p_call.params.Get<std::string>(Key::DATA);
    if (!AccountRules::IsValidEmail(email)) throw Refusal(SFSErrorCode::EMAIL_INVALID);
    Account account = Account::Find(p_call.storage, p_call.player.name).value();
    // A link is made once; a second call cannot replace the parent or the code.
    if (!account.parent.empty()) throw Refusal(SFSErrorCode::HAS_LINK_ACCOUNT);
    std::vector<std::string> parents = Account::FindNamesByEmail(p_call.storage, email);
    // The player's own account may have the same address, and must not become its own parent.
    std::erase(parents, account.name);
    if (parents.empty()) throw Refusal(SFSErrorCode::PARENT_ACCOUNT_NO_FOUND);
    // If several accounts share the address, the first one found is taken.
    account.parent = parents.front();
    account.linkCode = ToHex(MakeKey(4));
    account.Write(p_call.storage);
    return {{Key::CODE, account.linkCode}};
}
COMMAND(SFSCommand::PLAYER_LINK_ACCOUNT, LinkAccount, .longest = 1 << 10, .perMinute = 5)

}  // namespace server
