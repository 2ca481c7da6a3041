#include "game/minigames/arcade/common/StoredNumber.h"

#include <algorithm>

#include "engine/data/StoredSettings.h"
#include "game/core/StorageManager.h"

namespace game::arcade {

int StoredNumber::Get() const {
    if (isOfProfile) return Check(StorageManager::GetInt(key, StoredSettings::GetInt(key, byDefault)));  // older versions stored one for everybody
    TakeOverFromProfile();
    return Check(StoredSettings::GetInt(key, byDefault));
}

// Earlier versions stored all numbers per profile. The device keeps the greater value, so that nobody loses a record or a purchase.
void StoredNumber::TakeOverFromProfile() const {
    if (!StorageManager::HasKey(key)) return;
    const int ofProfile = Check(StorageManager::GetInt(key, byDefault));
    StoredSettings::Set(key, std::max(ofProfile, StoredSettings::Has(key) ? Check(StoredSettings::GetInt(key, byDefault)) : 0));
    StorageManager::Delete(key);
}

int StoredNumber::GetIndex(std::size_t p_count) const { return std::clamp(Get(), 0, std::max(0, static_cast<int>(p_count) - 1)); }

void StoredNumber::Set(int p_value) const {
    const int value = std::clamp(p_value, 0, most);
    if (isOfProfile) return StorageManager::SetInt(key, value);
    StorageManager::Delete(key);
    StoredSettings::Set(key, value);
}

bool StoredNumber::Raise(int p_value) const {
    if (p_value <= Get()) return false;
    Set(p_value);
    return true;
}

}  // namespace game::arcade
