#pragma once

#include "game/net/SFSCommand.h"
#include "game/net/SFSVariable.h"

namespace server {

using game::Key;
using game::SFSCommand;
using game::SFSStatus;

}  // namespace server
