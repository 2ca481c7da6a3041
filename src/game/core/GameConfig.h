#pragma once

#include <array>
#include <string>

#include "game/Engine.h"

namespace engine {
class Table;
}

namespace game {

// Starts the client, reads its configuration, and holds the constants that all modules share.
class GameConfig {
public:
    static constexpr const char* VERSION = "1.10";
    static constexpr const char* DATA_VERSION = "1.2";  // the version of the stored realms on this device

    static constexpr bool RELEASE = true, DEBUG = false;
    static constexpr float GAME_WIDTH = 1920, GAME_HEIGHT = 1080;

    // The grid of building in a realm and on a machine. Angles are in degrees.
    static constexpr float BLOCK_DEFAULT_SCALE = 0.75f;
    static constexpr float SNAP_GRID = 0.75f, SNAP_SCALE = 0.75f, SNAP_ANGLE = 90;
    static constexpr float SNAP_GRID_MACHINE = 0.25f, SNAP_SCALE_MACHINE = 0.25f, SNAP_ANGLE_MACHINE = 90;
    static constexpr float DEFAULT_MASS_UNIT = 10;

    // How far the ray of a touch reaches into the world, in metres.
    static constexpr float MAX_RAYCAST = 60, MAX_RAYCAST_TERRAFORM = 40, MAX_RAYCAST_BUILDER = 50, MAX_RAYCAST_MACHINE_BUILDER = 30;

    static constexpr const char* DEFAULT_ROOM = "WorldCommunity";  // the central realm
    static constexpr const char* TEST_GAME = "BattleArenaGame";    // started by the game screen if no game was chosen

    // Lengths of names and passwords in letters.
    static constexpr int MIN_USERNAME = 8, MAX_USERNAME = 15;
    static constexpr int MIN_PASSWORD = 8, MAX_PASSWORD = 15;
    static constexpr int MIN_NAME = 2, MAX_NAME = 15;
    static constexpr int MIN_PET_NAME = MIN_NAME, MAX_PET_NAME = MAX_NAME;  // checked by the same form

    // The experience at which each level ends, from level 0 on.
    static constexpr auto LEVEL_ENDS = [] {
        std::array<double, 300> ends;
        for (std::size_t level = 0; level < ends.size(); ++level) ends[level] = static_cast<double>(level * (80 + 20 * level));
        return ends;
    }();

    static inline bool SHOW_USERNAME = false;         // shows login names to moderators
    static inline bool SHOW_MAINPLAYER_NAME = false;  // shows players their own name

    // Codes that testers enter as user name; the first is followed by a server's name. Empty codes are off.
    static inline std::string CODE_SELECT_SERVER, CODE_HIDE_FPS;

    static inline std::string configFile = "assets/Config.ini";

    static void Initialise();  // later calls do nothing; app/Startup.cpp defines the order

    // Called for each profile before it is used. Otherwise the next start would take a new player's data for that of an older client, and delete it.
    static void CheckAndResetQuality();
    static void SetQuality(int p_quality);  // of the graphics, as in Screen::quality; stored in the profile

    // Applies a configuration document: the one on this device, or that of the server. Defined in app/Startup.cpp.
    static void LoadConfigData(const std::string& p_text);

    // Finds a group of settings: the table of that name, which may be nested in others, or else the document itself.
    static const Table& FindGroup(const Table& p_config, const char* p_name);

private:
    static void LoadConfigFile();
    static void LoadConfig(const Table& p_config);
    static inline bool isInit = false;
};

}  // namespace game
