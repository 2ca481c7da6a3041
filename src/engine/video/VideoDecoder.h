#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <string>

#include "engine/audio/Synthesizer.h"
#include "engine/render/Image.h"

namespace engine {

// Demuxes and decodes a video on a thread of its own, a little ahead of playback.
class VideoDecoder {
public:
    // Decodes a file or a web address. Returns at its end or after Stop, and throws when it cannot be read. The first p_start seconds are skipped,
    // and the times of pictures count from there.
    void Read(const std::string& p_address, const std::string& p_bearerToken, float p_start);
    void Stop();

    std::optional<Image> TakePicture(float p_time);  // the picture for a time in seconds; none while it has not changed
    std::vector<Samples> TakeSound();                // the sound that has been decoded since the last call
    float length() const;                            // in seconds; 0 until it is known
    bool isReady() const;                            // whether there is something to take, or the video has ended
    bool isOver() const;                             // whether all pictures have been taken

private:
    struct Reader;

    struct Picture {
        float time;
        Image image;
    };
    void Add(Picture p_picture);
    void Add(Samples p_samples);
    bool isFull() const;
    bool hasStopped() const;

    mutable std::mutex lock;  // guards everything below
    std::condition_variable change;
    std::deque<Picture> pictures;
    std::vector<Samples> sound;
    std::size_t soundBytes = 0;
    float seconds = 0;
    bool hasBegun = false, isRead = false, isStopped = false;
};

}  // namespace engine
