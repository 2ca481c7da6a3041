#include "game/core/StorageManager.h"

#include <utility>

#include "engine/data/DataError.h"
#include "engine/data/Files.h"
#include "engine/data/StoredSettings.h"
#include "engine/data/Text.h"
#include "engine/device/Credentials.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/object/Guard.h"
#include "game/core/DbLog.h"

namespace game {

static constexpr const char *LOGIN_USER_NAME = "loginUserName", *HAS_OWN_PROFILES = "hasOwnProfiles", *GUEST = "Guest";

static std::string AtServer(const std::string& p_name) { return StorageManager::server.empty() ? p_name : Text(p_name, "@", StorageManager::server); }

// Returns whether an older client has stored data for this server. Older clients had one profile for each name, shared by all servers.
static bool IsKnownFromOlderClient() {
    return !KnownServers::CertificateOf(StorageManager::server).empty() && !StoredSettings::Has(AtServer(HAS_OWN_PROFILES));
}

// Copies the settings and photos of that old profile, once for each server that the player knows from then. Settings that the new profile has already
// are kept, except the quality and the guide's flags, which were only reset. The session token and the stored realms may be another server's, and are
// left out.
static void AdoptOldProfile(const std::string& p_name) {
    static constexpr const char* IS_ADOPTED = ".isOldProfileAdopted";
    const std::string profile = AtServer(p_name);
    if (!IsKnownFromOlderClient() || StoredSettings::Has(profile + IS_ADOPTED)) return;
    const auto photosOf = [](const std::string& p_profile) { return Text(Files::dataFolder, "/", Files::SafeName(p_profile), "/photo"); };
    for (const std::string& path : Files::List(photosOf(p_name))) Files::Write(photosOf(profile) + path.substr(path.rfind('/')), Files::Read(path));
    for (const char* startedAnew : {".quality", ".narratives"})
        if (StoredSettings::Has(p_name + startedAnew)) StoredSettings::Delete(profile + startedAnew);
    StoredSettings::CopyNew(p_name + ".", profile + ".");
    StoredSettings::Delete(profile + ".token");
    StoredSettings::Set(profile + IS_ADOPTED, 1);
}

void StorageManager::UseNewServer(const std::string& p_place) {
    server = p_place;
    StoredSettings::Set(AtServer(HAS_OWN_PROFILES), 1);
}

Vector3 StorageManager::DeserializeVector3(std::string_view p_text) {
    const std::size_t count = Split(p_text, ",").size();
    if (count != 3) throw DataError(Text("component count mismatch. Expected 3 components but got ", count));
    return FromText<Vector3>(p_text);
}

void StorageManager::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE StorageManager =====");
    OpenProfile(loginUserName().empty() ? GUEST : loginUserName());
}

void StorageManager::SetProfile(const std::string& p_profile) {
    if (AtServer(p_profile) != playerProfile) OpenProfile(p_profile);
}

void StorageManager::OpenProfile(const std::string& p_name) {
    playerProfile = AtServer(p_name);
    Guard("StorageManager", [&p_name] { AdoptOldProfile(p_name); });
    CreateProfileFolder();
}

// Creates the folders of the profile. Errors are only logged, since a full disk must not prevent the login.
void StorageManager::CreateProfileFolder() {
    for (const std::string& folder : {GetVoxelTerrainFolder(), GetPhotoFolderPath()}) Guard("StorageManager", [&] { Files::MakeFolder(folder); });
}

std::string StorageManager::GetProfileFolder() { return Text(Files::dataFolder, "/", Files::SafeName(playerProfile)); }

static std::string KeyOf(std::string_view p_id) { return Text(StorageManager::GetPlayerProfile(), ".", p_id); }

bool StorageManager::HasKey(std::string_view p_id) { return StoredSettings::Has(KeyOf(p_id)); }
int StorageManager::GetInt(std::string_view p_id, int p_default) { return StoredSettings::GetInt(KeyOf(p_id), p_default); }
float StorageManager::GetFloat(std::string_view p_id, float p_default) { return StoredSettings::GetFloat(KeyOf(p_id), p_default); }
std::string StorageManager::GetString(std::string_view p_id, const std::string& p_default) { return StoredSettings::GetText(KeyOf(p_id), p_default); }
void StorageManager::SetInt(std::string_view p_id, int p_value) { StoredSettings::Set(KeyOf(p_id), p_value); }
void StorageManager::SetFloat(std::string_view p_id, float p_value) { StoredSettings::Set(KeyOf(p_id), p_value); }
void StorageManager::SetString(std::string_view p_id, const std::string& p_value) { StoredSettings::Set(KeyOf(p_id), p_value); }
void StorageManager::Delete(std::string_view p_id) { StoredSettings::Delete(KeyOf(p_id)); }

std::string StorageManager::loginUserName() {
    const std::string name = StoredSettings::GetText(AtServer(LOGIN_USER_NAME));
    return name.empty() && IsKnownFromOlderClient() ? StoredSettings::GetText(LOGIN_USER_NAME) : name;
}

void StorageManager::SetLogin(const std::string& p_userName, const std::string& p_password) {
    StoredSettings::Set(AtServer(LOGIN_USER_NAME), p_userName);
    SetProfile(p_userName);
    Credentials::Remember(playerProfile, p_password);
}

void StorageManager::FindPassword(Callback<void(const std::string&)> p_found) { Credentials::Find(AtServer(loginUserName()), std::move(p_found)); }

void StorageManager::Save() { StoredSettings::SaveInBackground(); }

void StorageManager::ResetAll() {
    DbLog::Log("===== RESET StorageManager =====");
    StoredSettings::DeleteAll();
    SetProfile(GUEST);
}

}  // namespace game
