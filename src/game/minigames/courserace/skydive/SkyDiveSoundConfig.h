#pragma once

namespace game::skydive {

// The race's own sounds. Wind and parachute sound as on the dive into a realm.
struct SkyDiveSoundConfig {
    using Id = const char*;

    static constexpr Id MUSIC_BACKGROUND = "sky_music", SKY_PLATFORM_AMBIENCE = "sky_ambience_platform", SKY_ENTER_ARENA = "sky_enterarena_sting",
                        ENDGAME_STING = "sky_endgame_sting";
    static constexpr Id SKY_PASS_RING = "sky_player_passtarget", SKY_FREEFALL_PASSTUNNEL = "sky_passtunnel", SKY_GET_ITEM = "sky_getcollectible";
    static constexpr Id SKY_POWERUP_MAGNET_ACTIVATE = "sky_powerup_magnet", SKY_POWERUP_MAGNET_USE_LOOP = "sky_powerup_magnetloop",
                        SKY_POWERUP_GLIDEUP_ACTIVATE = "sky_player_speedincrease", SKY_POWERUP_GLIDEUP_USE_LOOP = "sky_player_speedincreaseloop",
                        SKY_POWERUP_SLOWDOWN_ACTIVATE = "sky_powerup_slowdown", SKY_POWERUP_SLOWDOWN_USE_LOOP = "sky_powerup_slowdownloop",
                        SKY_POWERUP_NET_ACTIVATE = "sky_powerup_net", SKY_POWERUP_NET_AMBIENCE = "sky_powerup_netambience",
                        SKY_POWERUP_NET_HIT = "sky_player_hitnet", SKY_HAZARD_LIGHTNING_HIT = "sky_obstacles_lightning";
    static constexpr Id SKY_LAND_ALERT = "sky_land_alert", SKY_LAND_IN_PAD = "sky_land_insidearea", SKY_LAND_OUT_PAD = "sky_land_outsidearea",
                        SKY_LAND_FAIL = "sky_land_bad";
};

}  // namespace game::skydive
