#pragma once

#include <string>
#include <string_view>

#include "engine/object/Callback.h"
#include "game/Engine.h"

namespace game {

// Settings and folders of the current profile: whoever has logged in last on this device, or "Guest". Each server has profiles of its own, since
// one that lies must not reach what was stored for another. What is set here is on the disk within a second, and at once after Save.
class StorageManager {
public:
    static inline std::string server;  // whose profiles these are: "example.org:9933", or nothing for the server that the game brings itself

    static void UseNewServer(const std::string& p_place);  // one that this device has never met, so no older client has left anything for it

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

    static bool soundOn() { return GetBool("soundOn", true); }
    static bool musicOn() { return GetBool("musicOn", true); }  // and the sounds of the surroundings
    static void SetSoundOn(bool p_isOn) { SetBool("soundOn", p_isOn); }
    static void SetMusicOn(bool p_isOn) { SetBool("musicOn", p_isOn); }

    static std::string GetNarratives() { return GetString("narratives"); }  // which guide dialogues have been seen
    static void SaveNarratives(const std::string& p_text) { SetString("narratives", p_text); }

    static std::string loginUserName();                                                  // of the last login to this server; it chooses the profile
    static void SetLogin(const std::string& p_userName, const std::string& p_password);  // the password is kept as Credentials do
    static void FindPassword(Callback<void(const std::string&)> p_found);                // of the last login; see Credentials::Find

    static void Save();
    static void ResetAll();              // every setting of every profile; files stay
    static void DeleteAllUpdatedData();  // what this device remembers of the realms

private:
    static void OpenProfile(const std::string& p_name);

    static inline std::string playerProfile = "Guest";
    static inline bool isInited = false;
};

}  // namespace game
