#pragma once

#include <string_view>

#include "engine/data/Pattern.h"
#include "engine/data/Text.h"
#include "game/core/GameConfig.h"
#include "game/net/SFSErrorCode.h"

namespace game {

// The rules for new accounts, which the registration form and the server both check. Each check returns the code of the first error, or an empty
// text.
struct AccountRules {
    static std::string_view CheckUserName(std::string_view p_userName) {
        if (LengthOf(p_userName) < GameConfig::MIN_USERNAME) return SFSErrorCode::USERNAME_SHORT;
        return LengthOf(p_userName) > GameConfig::MAX_USERNAME ? SFSErrorCode::USERNAME_LONG : "";
    }
    static std::string_view CheckPassword(std::string_view p_password) {
        static const Pattern letter("\\p{L}"), digit("\\p{Nd}"), sign("[^\\p{L}\\p{Nd}]");  // of any script
        for (const Pattern* kind : {&letter, &digit, &sign})
            if (kind->FindAll(p_password).empty()) return SFSErrorCode::PASSWORD_STRICT_REQUIREMENT;
        if (LengthOf(p_password) < GameConfig::MIN_PASSWORD) return SFSErrorCode::PASSWORD_SHORT;
        return LengthOf(p_password) > GameConfig::MAX_PASSWORD ? SFSErrorCode::PASSWORD_LONG : "";
    }
    static std::string_view CheckName(std::string_view p_name) {
        // The last three are symbols without a picture.
        static const Pattern UNSEEN(R"([\s\p{sc:Inherited}\p{Default_Ignorable_Code_Point}\x{2800}\x{FFFC}\x{1D159}]+)");
        if (LengthOf(UNSEEN.Replace(p_name, "")) < GameConfig::MIN_NAME) return SFSErrorCode::NAME_SHORT;
        return LengthOf(p_name) > GameConfig::MAX_NAME ? SFSErrorCode::NAME_LONG : "";
    }
    static bool IsValidEmail(std::string_view p_email) {
        static const Pattern EMAIL_REGEX(
            "\\A[a-z0-9!#$%&'*+/=?^_{|}~`-]+(\\.[a-z0-9!#$%&'*+/=?^_{|}~`-]+)*@([a-z0-9]([a-z0-9-]*[a-z0-9])?\\.)+[a-z0-9]([a-z0-9-]*[a-z0-9])?\\z",
            Pattern::Letters::ANY_CASE);
        constexpr std::size_t LONGEST = 254;
        return p_email.size() <= LONGEST && !EMAIL_REGEX.FindAll(p_email).empty();
    }
};

}  // namespace game
