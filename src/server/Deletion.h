#pragma once

#include <string>
#include <vector>

namespace server {

class Storage;

// Deletes accounts with everything that the server stores about the players. Their realms go, too; whoever has built there gets the items back. The
// names may stay in the options of a service: an account that is registered later under one of them is only deleted after a start without it.
void DeleteAccounts(Storage& p_storage, const std::vector<std::string>& p_names);

}  // namespace server
