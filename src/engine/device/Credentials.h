#pragma once

#include <string>

#include "engine/object/Callback.h"

namespace engine {

// Remembered passwords, kept in the desktop's keyring (Secret Service) and never in the game's files. Calls are asynchronous; without a keyring
// nothing is remembered.
class Credentials {
public:
    static void Remember(const std::string& p_user, const std::string& p_password);
    static void Forget(const std::string& p_user);

    // The callback runs in a later frame, with an empty password when none is remembered.
    static void Find(const std::string& p_user, Callback<void(const std::string&)> p_found);

    static void Update();  // once a frame
};

}  // namespace engine
