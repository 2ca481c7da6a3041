#pragma once

#include <string>
#include <string_view>

#include "game/Engine.h"

namespace game {

// What players write about an account, before the server is asked.
struct Registration {
    std::string userName, password, retypedPassword, email, displayName, promoCode;
};

// The code of the first thing that is wrong, or nothing.
std::string_view CheckLogin(const std::string& p_userName, const std::string& p_password);
std::string_view CheckRegistration(const Registration& p_form);
std::string_view CheckDisplayName(const std::string& p_name);
bool IsValidEmail(const std::string& p_email);

}  // namespace game
