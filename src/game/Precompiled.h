#pragma once

// The precompiled header: what nearly every file of the game and its tests includes, and what rarely changes. Only the build includes it.
#include <algorithm>
#include <chrono>
#include <cmath>
#include <deque>
#include <functional>
#include <set>
#include <unordered_map>

#include "engine/gameserver/ServerClient.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/Engine.h"
#include "game/core/EventManager.h"
