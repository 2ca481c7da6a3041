#pragma once

#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "game/progression/ambience/WorldSfxController.h"

namespace game {

// The ambient sounds of one realm.
struct AmbienceAudioData {
    EXPOSE(AmbienceAudioData, void, roomId, ambienceId, sfxId)
public:
    std::string roomId;              // the id of the WorldRoomVO
    std::string ambienceId;          // the looped sound
    std::vector<std::string> sfxId;  // incidental sounds, one of which is played now and then
};

// Plays the ambience loop and the incidental sounds of the current realm. In the ocean the loop changes as the player dives and surfaces.
class WorldAmbienceController final : public WorldSfxController<AmbienceAudioData> {
    EXPOSE(WorldAmbienceController, WorldSfxController, oceanRealm)
public:
    using AudioData = AmbienceAudioData;

    static constexpr float WAIT_MIN = 1, WAIT_MAX = 8;  // seconds before an incidental sound
    static constexpr float VOL_MIN = 0.3f, VOL_MAX = 0.5f;

    Shared<WorldRoomVO> oceanRealm;
    AudioData audioData;  // the entry of the current realm

    void PlayAudio() override;

    void OnFrame() override;
    void OnDestroy() override;

private:
    bool isInRestaurantGame() const;
    void PlayRestaurantSounds();
    Routine PlayIncidentalSounds();

    Ref<Sound> incidental;  // the current or delayed incidental sound
};

}  // namespace game
