#pragma once

#include "game/net/SFSVariable.h"

namespace server {

using game::Key;

}
