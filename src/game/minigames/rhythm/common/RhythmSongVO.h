#pragma once

#include <string>
#include <vector>

#include "engine/audio/LayeredMusic.h"
#include "game/Engine.h"

namespace game::rhythm {

// A stem, named by its sound, and the notes that belong to it. Stems are large, and only loaded while they are needed.
struct SongLayer {
    EXPOSE(SongLayer, void, clip, events)
public:
    std::string clip;
    Shared<MusicEvents> events;  // optional
};

// A song: its stems, the speed of its notes, and the hit windows.
class RhythmSongVO : public Asset {
    EXPOSE(RhythmSongVO, Asset, songID, songName, difficulty, eventID, hitWindowRangeInMS, perfect, great, good, noteSpeed, leadInTime, maxScore,
           musicLayer)
public:
    int songID = 0;  // the room variable "songID"
    std::string songName = "MY SONG";
    std::string difficulty;  // the text in the list of songs
    std::string eventID;     // the track of its notes
    float hitWindowRangeInMS = 150;
    int perfect = 2000, great = 4000, good = 6615;  // samples
    float noteSpeed = 5;                            // metres a second
    float leadInTime = 5;                           // seconds before the music begins
    float maxScore = 10000;
    std::vector<SongLayer> musicLayer;

    std::vector<MusicLayer> LoadLayers() const;
};

}  // namespace game::rhythm
