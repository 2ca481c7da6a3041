#include "game/minigames/arcade/common/StoredNumber.h"

#include <algorithm>

#include "engine/data/StoredSettings.h"
#include "game/core/StorageManager.h"

namespace game::arcade {

int StoredNumber::Get() const {
    const int ofDevice = StoredSettings::GetInt(key, byDefault);  // older versions stored one value for everybody
    const int value = StorageManager::GetInt(key, ofDevice);
    return value < 0 || value > most ? byDefault : value;
}

int StoredNumber::GetIndex(std::size_t p_count) const { return std::clamp(Get(), 0, std::max(0, static_cast<int>(p_count) - 1)); }

void StoredNumber::Set(int p_value) const { StorageManager::SetInt(key, std::clamp(p_value, 0, most)); }

bool StoredNumber::Raise(int p_value) const {
    if (p_value <= Get()) return false;
    Set(p_value);
    return true;
}

}  // namespace game::arcade
