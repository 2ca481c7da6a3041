/*
 * Looks up the template path of a built-in film, so that "551765411" gives "UI/Help/Films/KickIt",
 * and takes the address and token for streaming from a configuration table.
 */
#include "game/progression/guide/videos/VideoConfig.h"

#include "engine/data/Table.h"
#include "engine/data/Text.h"

namespace game {

std::string VideoConfig::GetFilmPath(std::string_view p_id) {
    for (const Topic& topic : TOPICS)
        if (topic.id == p_id && topic.film) return Text("UI/Help/Films/", topic.film);
    return "";
}

void VideoConfig::LoadConfig(const Table& p_config) {
    streamAddress = p_config.Get("help_video_address", streamAddress);
    accessToken = p_config.Get("help_video_token", accessToken);
}

}  // namespace game
