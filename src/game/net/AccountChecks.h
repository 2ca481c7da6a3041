#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/ui/TextField.h"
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

// What the forms for it have in common: a line that says how it goes, and controls that wait meanwhile.
void ShowMessage(Label& p_label, std::string_view p_message);
void ShowError(Label& p_label, std::string_view p_error);
void Allow(bool p_allow, const std::vector<Ref<SceneObject>>& p_buttons, const std::vector<Ref<TextField>>& p_fields);

}  // namespace game
