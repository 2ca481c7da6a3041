#include "game/net/AccountChecks.h"

#include "engine/data/Pattern.h"
#include "engine/data/Text.h"
#include "game/core/BadWordFilter.h"
#include "game/core/GameConfig.h"
#include "game/net/SFSErrorCode.h"

namespace game {

std::string_view CheckLogin(const std::string& p_userName, const std::string& p_password) {
    constexpr int MIN_USERNAME = 2, MAX_USERNAME = 30, MIN_PASSWORD = 6;  // older accounts were created under looser rules
    if (p_userName.empty()) return SFSErrorCode::MISSING_USER_PASS;
    if (LengthOf(p_userName) < MIN_USERNAME) return SFSErrorCode::USERNAME_SHORT;
    if (LengthOf(p_userName) > MAX_USERNAME) return SFSErrorCode::USERNAME_LONG;
    if (p_password.empty()) return SFSErrorCode::MISSING_USER_PASS;
    if (LengthOf(p_password) < MIN_PASSWORD) return SFSErrorCode::PASSWORD_SHORT;
    return BadWordFilter::HasBadWord(p_userName) ? SFSErrorCode::BAD_CREDENTIALS : "";
}

static std::string_view CheckUserName(const std::string& p_userName) {
    if (p_userName.empty()) return SFSErrorCode::MISSING_USER_PASS;
    if (LengthOf(p_userName) < GameConfig::MIN_USERNAME) return SFSErrorCode::USERNAME_SHORT;
    if (LengthOf(p_userName) > GameConfig::MAX_USERNAME) return SFSErrorCode::USERNAME_LONG;
    return BadWordFilter::HasBadWord(p_userName) ? SFSErrorCode::USERNAME_CONTAINS_PROFANITY : "";
}

static std::string_view CheckPassword(const std::string& p_password, const std::string& p_retyped) {
    if (p_password.empty()) return SFSErrorCode::MISSING_USER_PASS;
    static const Pattern letter("\\p{L}"), digit("\\p{Nd}"), sign("[^\\p{L}\\p{Nd}]");
    if (letter.FindAll(p_password).empty() || digit.FindAll(p_password).empty() || sign.FindAll(p_password).empty())
        return SFSErrorCode::PASSWORD_STRICT_REQUIREMENT;
    if (LengthOf(p_password) < GameConfig::MIN_PASSWORD) return SFSErrorCode::PASSWORD_SHORT;
    if (LengthOf(p_password) > GameConfig::MAX_PASSWORD) return SFSErrorCode::PASSWORD_LONG;
    return p_password == p_retyped ? "" : SFSErrorCode::PASSWORD_NOT_SAME;
}

std::string_view CheckDisplayName(const std::string& p_name) {
    if (LengthOf(p_name) < GameConfig::MIN_NAME) return SFSErrorCode::NAME_SHORT;
    if (LengthOf(p_name) > GameConfig::MAX_NAME) return SFSErrorCode::NAME_LONG;
    return BadWordFilter::HasBadWord(p_name) ? SFSErrorCode::NAME_CONTAINS_PROFANITY : "";
}

std::string_view CheckRegistration(const Registration& p_form) {
    if (const std::string_view error = CheckUserName(p_form.userName); !error.empty()) return error;
    if (const std::string_view error = CheckPassword(p_form.password, p_form.retypedPassword); !error.empty()) return error;
    if (!IsValidEmail(p_form.email)) return SFSErrorCode::EMAIL_INVALID;
    return CheckDisplayName(p_form.displayName);
}

bool IsValidEmail(const std::string& p_email) {
    static const Pattern EMAIL_REGEX(
        "\\A[a-z0-9!#$%&'*+/=?^_{|}~`-]+(\\.[a-z0-9!#$%&'*+/=?^_{|}~`-]+)*@([a-z0-9]([a-z0-9-]*[a-z0-9])?\\.)+[a-z0-9]([a-z0-9-]*[a-z0-9])?\\z",
        Pattern::Letters::ANY_CASE);
    return !EMAIL_REGEX.FindAll(p_email).empty();
}

}  // namespace game
