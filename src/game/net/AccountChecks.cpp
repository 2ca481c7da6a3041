/*
 * Finds the first problem in the text of a login, a registration or a new display name. A login is
 * held to loose limits of its own, while the other two follow AccountRules and add the bad word
 * filter. The order of the tests decides which error the player sees.
 */
#include "game/net/AccountChecks.h"

#include "engine/data/Text.h"
#include "game/core/BadWordFilter.h"
#include "game/net/AccountRules.h"
#include "game/net/SFSErrorCode.h"

namespace game {

std::string_view CheckLogin(const std::string& p_userName, const std::string& p_password) {
    // Older accounts were created under looser rules, and with other lists of bad words: only the server knows which names exist.
    constexpr int MIN_USERNAME = 2, MAX_USERNAME = 30, MIN_PASSWORD = 6;
    // Tested before the length, or an empty name would be reported as too short.
    if (p_userName.empty()) return SFSErrorCode::MISSING_USER_PASS;
    if (LengthOf(p_userName) < MIN_USERNAME) return SFSErrorCode::USERNAME_SHORT;
    if (LengthOf(p_userName) > MAX_USERNAME) return SFSErrorCode::USERNAME_LONG;
    if (p_password.empty()) return SFSErrorCode::MISSING_USER_PASS;
    // Five characters are refused and six pass; a login has no upper limit here.
    return LengthOf(p_password) < MIN_PASSWORD ? SFSErrorCode::PASSWORD_SHORT : "";
}

std::string_view CheckDisplayName(const std::string& p_name) {
    // For the minimum, CheckName leaves out spaces and invisible characters, so ten spaces count
    // as length 0.
    if (const std::string_view error = AccountRules::CheckName(p_name); !error.empty()) return error;
    return BadWordFilter::HasBadWord(p_name) ? SFSErrorCode::NAME_CONTAINS_PROFANITY : "";
}

std::string_view CheckRegistration(const Registration& p_form) {
    if (p_form.userName.empty()) return SFSErrorCode::MISSING_USER_PASS;
    if (const std::string_view error = AccountRules::CheckUserName(p_form.userName); !error.empty()) return error;
    if (BadWordFilter::HasBadWord(p_form.userName)) return SFSErrorCode::USERNAME_CONTAINS_PROFANITY;
    if (p_form.password.empty()) return SFSErrorCode::MISSING_USER_PASS;
    if (const std::string_view error = AccountRules::CheckPassword(p_form.password); !error.empty()) return error;
    // Compared exactly, and only once the password itself has passed, so a weak password is
    // reported before a mistyped repetition.
    if (p_form.password != p_form.retypedPassword) return SFSErrorCode::PASSWORD_NOT_SAME;
    if (!AccountRules::IsValidEmail(p_form.email)) return SFSErrorCode::EMAIL_INVALID;
    return CheckDisplayName(p_form.displayName);
}

}  // namespace game
