#pragma once

#include <string>
#include <string_view>

#include "game/Engine.h"

namespace game {

// The input of the registration form.
struct Registration {
    std::string userName, password, retypedPassword, email, displayName, promoCode;
};

// Check the input before it is sent to the server. They return the error code of the first problem, or an empty text.
std::string_view CheckLogin(const std::string& p_userName, const std::string& p_password);
std::string_view CheckRegistration(const Registration& p_form);
std::string_view CheckDisplayName(const std::string& p_name);

}  // namespace game
