#pragma once

#include <string>

namespace server {

class Storage;

// Deletes an account with everything that the server stores about the player. Their realms go, too; whoever has built there gets the items back. An
// unknown name is an error.
void DeleteAccount(Storage& p_storage, const std::string& p_name);

}  // namespace server
