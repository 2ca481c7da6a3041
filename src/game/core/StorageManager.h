#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Vector.h"
#include "engine/object/Callback.h"
#include "game/Engine.h"

namespace game {

// The settings and folders of the current profile: that of the latest login on this device, or "Guest". Each server has its own profiles, so that a
// malicious server cannot read or change the data of another. Settings are written to disk within a second, and at once by Save.
class StorageManager {
public:
    static inline std::string server;  // where the server of these profiles was met first: "example.org:9933", or empty for the game's own server

    static void UseNewServer(const std::string& p_place);  // for a server that this device has never met, which has no data of an older client

    static void Initialise();
    static const std::string& GetPlayerProfile() { return playerProfile; }
    static void SetProfile(const std::string& p_profile);
    static void CreateProfileFolder();

    static std::string GetProfileFolder();
    static std::string GetVoxelTerrainFolder() { return GetProfileFolder() + "/world"; }
    static std::string GetBlockBuilderFolder() { return GetProfileFolder() + "/world"; }
    static std::string GetPhotoFolderPath() { return GetProfileFolder() + "/photo"; }

    static bool HasKey(std::string_view p_id);
    static int GetInt(std::string_view p_id, int p_default = 0);
    static float GetFloat(std::string_view p_id, float p_default = 0);
    static std::string GetString(std::string_view p_id, const std::string& p_default = "");
    static bool GetBool(std::string_view p_id, bool p_default = false) { return GetInt(p_id, p_default) == 1; }
    static void SetInt(std::string_view p_id, int p_value);
    static void SetFloat(std::string_view p_id, float p_value);
    static void SetString(std::string_view p_id, const std::string& p_value);
    static void SetBool(std::string_view p_id, bool p_value) { SetInt(p_id, p_value); }
    static void Delete(std::string_view p_id);

    static bool soundOn() { return GetBool("soundOn", true); }
    static bool musicOn() { return GetBool("musicOn", true); }  // includes ambient sounds
    static void SetSoundOn(bool p_isOn) { SetBool("soundOn", p_isOn); }
    static void SetMusicOn(bool p_isOn) { SetBool("musicOn", p_isOn); }

    static std::string GetNarratives() { return GetString("narratives"); }  // the guide dialogues that the player has seen
    static void SaveNarratives(const std::string& p_text) { SetString("narratives", p_text); }

    static std::string loginUserName();  // the name of the last login to this server, which selects the profile
    static void SetLogin(const std::string& p_userName, const std::string& p_password);  // the password is stored by Credentials
    static void FindPassword(Callback<void(const std::string&)> p_found);                // the password of the last login; see Credentials::Find

    static std::string SerializeVector3(float p_x, float p_y, float p_z) { return ToText(Vector3{p_x, p_y, p_z}); }
    static Vector3 DeserializeVector3(std::string_view p_text);  // "1,2,3"; throws unless there are three numbers

    static void Save();
    static void ResetAll();              // all settings of all profiles; files are kept
    static void DeleteAllUpdatedData();  // deletes the stored realms; defined in app/Startup.cpp

private:
    static void OpenProfile(const std::string& p_name);

    static inline std::string playerProfile = "Guest";
    static inline bool isInited = false;
};

}  // namespace game
