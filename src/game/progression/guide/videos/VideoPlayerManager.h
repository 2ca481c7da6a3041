#pragma once

#include <string>

namespace game {

// Opens help videos over the current screen.
class VideoPlayerManager {
public:
    static inline bool isInited = false;
    static inline bool isPlaying = false;  // a video is open

    static void Initialise() { isInited = true; }
    static bool HasVideo(const std::string& p_videoID);   // streamed or built in
    static void PlayVideo(const std::string& p_videoID);  // does nothing if there is no such video
    static void CloseVideo();                             // does nothing if no video is open
};

}  // namespace game
