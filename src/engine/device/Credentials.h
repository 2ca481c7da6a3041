#pragma once

#include <string>

#include "engine/object/Callback.h"

namespace engine {

// The passwords that players have asked the game to remember. They lie with the secret service of the desktop and never in files of
// the game. Without such a service nothing is remembered; nobody ever waits for it.
class Credentials {
public:
    static void Remember(const std::string& p_user, const std::string& p_password);
    static void Forget(const std::string& p_user);

    // Told in a later frame; the password is empty when none is remembered.
    static void Find(const std::string& p_user, Callback<void(const std::string&)> p_found);

    static void Update();  // once a frame
};

}  // namespace engine
