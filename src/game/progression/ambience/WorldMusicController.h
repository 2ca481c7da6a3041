#pragma once

#include <string>

#include "game/core/EventManager.h"
#include "game/progression/ambience/WorldSfxController.h"

namespace game {

// The music of one realm.
struct MusicAudioData {
    EXPOSE(MusicAudioData, void, roomId, musicId)
public:
    std::string roomId;   // the id of the WorldRoomVO
    std::string musicId;  // the id of a piece or a playlist; empty for silence
};

// Plays the jingle with which the player enters a realm, and then the realm's music.
class WorldMusicController final : public WorldSfxController<MusicAudioData> {
    EXPOSE(WorldMusicController, WorldSfxController, forestRealm)
public:
    using AudioData = MusicAudioData;

    Shared<WorldRoomVO> forestRealm;  // has a jingle of its own

    void PlayAudio() override;
    void AddListener() override;
    void RemoveListener() override;

    void OnDestroy() override;

private:
    void PlayRealm(RoomType p_type, const std::string& p_id) const;
    void EventWorldReady();

    EventListeners listeners;
    std::string musicId;  // the music that this component has started
};

}  // namespace game
