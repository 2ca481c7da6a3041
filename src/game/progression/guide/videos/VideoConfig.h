#pragma once

#include <string>
#include <string_view>

#include "game/Engine.h"

namespace engine {
class Table;
}

namespace game {

// The ids and sources of the help videos. A topic with an empty id has no video.
class VideoConfig {
public:
    static constexpr const char* PREFIX = "VIDEO_";

    static constexpr const char* HELP_MAINHUD = "551765401";
    static constexpr const char* HELP_FRIENDSMANAGER = "551765402";
    static constexpr const char* HELP_PLAYERPRIVACY = "551765403";
    static constexpr const char* HELP_SHOPGIFT = "551765404";
    static constexpr const char* HELP_AVATARMANAGER = "551765405";
    static constexpr const char* HELP_PETDRONES = "551765406";
    static constexpr const char* HELP_BUILDERTOOLS = "551765407";
    static constexpr const char* HELP_TERRAFORMING = "551765408";
    static constexpr const char* HELP_BATTLESKILLS = "551765409";
    static constexpr const char* HELP_GETAJOB = "";
    static constexpr const char* HELP_KICKIT = "551765411";
    static constexpr const char* HELP_ORBITJUMP = "551765415";
    static constexpr const char* HELP_DRONERACE = "551765416";
    static constexpr const char* HELP_DEEPDIVE = "";
    static constexpr const char* HELP_MISSIONROVER = "551765418";
    static constexpr const char* HELP_DRONETANKS = "551765419";

    struct Topic {
        const char* id;
        const char* film;  // the built-in film, if any: a template in UI/Help/Films
    };
    static constexpr Topic TOPICS[] = {
        {HELP_MAINHUD, "MainHUD"},           {HELP_FRIENDSMANAGER, "Friends"},    {HELP_PLAYERPRIVACY, "Realms"}, {HELP_AVATARMANAGER, "Avatar"},
        {HELP_TERRAFORMING, "Terraforming"}, {HELP_ORBITJUMP, "OrbitJump"},       {HELP_SHOPGIFT, "Shop"},        {HELP_PETDRONES, "Pets"},
        {HELP_BUILDERTOOLS, "Building"},     {HELP_BATTLESKILLS, "BattleSkills"}, {HELP_KICKIT, "KickIt"},        {HELP_DRONERACE, "DroneRace"},
        {HELP_MISSIONROVER, "MissionRover"}, {HELP_DRONETANKS, "DroneTanks"},
    };

    // Set by the configuration. With an address, videos are streamed from there; "{id}" in it is replaced by the id of the video.
    static inline std::string streamAddress, accessToken;

    static std::string GetID(std::string_view p_id) { return PREFIX + std::string(p_id); }  // the flag for having seen the video
    static std::string GetFilmPath(std::string_view p_id);                                  // empty without a built-in film
    static void LoadConfig(const Table& p_config);
};

}  // namespace game
