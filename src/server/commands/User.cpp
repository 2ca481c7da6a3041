// Registration, which clients use as guests.

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/data/Pattern.h"
#include "engine/gameserver/Secrets.h"
#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Connection.h"
#include "server/Validation.h"

namespace server {

// Checks for exactly one "@", with a name before it and a domain of several parts after it.
static bool IsEmail(std::string_view p_text) {
    const auto at = p_text.find('@');
    if (at == 0 || at == p_text.npos || p_text.find('@', at + 1) != p_text.npos || p_text.size() > 254) return false;
    if (std::ranges::any_of(p_text, [](unsigned char p_character) { return p_character <= ' ' || p_character > '~'; })) return false;
    const auto parts = Split(p_text.substr(at + 1), ".");
    return parts.size() > 1 && !Contains(parts, "");
}

static void CheckLength(std::string_view p_text, std::string_view p_tooShort, std::string_view p_tooLong) {
    constexpr int SHORTEST = 8, LONGEST = 15;
    if (LengthOf(p_text) < SHORTEST) throw Refusal(p_tooShort);
    if (LengthOf(p_text) > LONGEST) throw Refusal(p_tooLong);
}

static void CheckPassword(const std::string& p_password) {
    static const Pattern letter("\\p{L}"), digit("\\p{Nd}"), sign("[^\\p{L}\\p{Nd}]");  // of any script, as the registration form has it
    for (const Pattern* kind : {&letter, &digit, &sign})
        if (kind->FindAll(p_password).empty()) throw Refusal(SFSErrorCode::PASSWORD_STRICT_REQUIREMENT);
    CheckLength(p_password, SFSErrorCode::PASSWORD_SHORT, SFSErrorCode::PASSWORD_LONG);
}

// Checks what needs no other data of the server. The returned parameters contain the password only as a hash.
static Table CheckRegistration(const Table& p_params) {
    const auto& name = p_params.Get<std::string>("username");
    CheckLength(name, SFSErrorCode::USERNAME_SHORT, SFSErrorCode::USERNAME_LONG);
    if (!Account::IsName(name)) throw Refusal(SFSErrorCode::USERNAME_INVALID);
    CheckPassword(p_params.Get<std::string>("password"));
    if (!IsEmail(p_params.Get<std::string>("email"))) throw Refusal(SFSErrorCode::EMAIL_INVALID);
    Table checked = p_params;
    checked["password"] = HashPassword(p_params.Get<std::string>("password"));
    return checked;
}

static Table Register(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("username");
    const std::string displayName = ValidateName(p_call, p_call.params.Get<std::string>("name"));
    if (!p_call.zone.badWords.FindAll(name).empty()) throw Refusal(SFSErrorCode::USERNAME_CONTAINS_PROFANITY);
    if (Account::Find(p_call.storage, name)) throw Refusal(SFSErrorCode::USERNAME_ALREADY_EXISTS);
    if (p_call.zone.signUps && !p_call.zone.signUps->TryTake(p_call.player.connection.address)) throw Refusal(SFSErrorCode::TIME_NOT_REACH);
    Account{.name = name, .passwordHash = p_call.params.Get<std::string>("password"), .email = p_call.params.Get<std::string>("email")}.Write(
        p_call.storage);
    p_call.storage.Write("player", name, {{"name", displayName}});
    return {};
}
COMMAND("user.register", Register, .right = Right::GUEST, .prepare = CheckRegistration)

// Links the account to that of a parent, which is found by its e-mail address.
static Table LinkAccount(Call& p_call) {
    const auto& email = p_call.params.Get<std::string>(Key::DATA);
    if (!IsEmail(email)) throw Refusal(SFSErrorCode::EMAIL_INVALID);
    Account account = Account::Find(p_call.storage, p_call.player.name).value();
    if (!account.parent.empty()) throw Refusal(SFSErrorCode::HAS_LINK_ACCOUNT);
    std::vector<std::string> parents = Account::FindNamesByEmail(p_call.storage, email);
    std::erase(parents, account.name);
    if (parents.empty()) throw Refusal(SFSErrorCode::PARENT_ACCOUNT_NO_FOUND);
    account.parent = parents.front();
    account.linkCode = ToHex(MakeKey(4));
    account.Write(p_call.storage);
    return {{Key::CODE, account.linkCode}};
}
COMMAND("player.linkAccount", LinkAccount, .longest = 1 << 10, .perMinute = 5)

}  // namespace server
