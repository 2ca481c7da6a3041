/*
 * On scene start, PlayAudio looks up the current room in the configured list, plays the jingle for
 * entering it and then starts or stops the music. The base class ties the rest together: it calls
 * AddListener from OnCreate, PlayAudio from OnStart and RemoveListener from OnDestroy. The member
 * musicId remembers what was started, so that OnDestroy can tell whether that music is still
 * playing.
 */
#include "game/progression/ambience/WorldMusicController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"
#include "game/core/WorldEventId.h"
#include "game/data/WorldRoomManager.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(MusicAudioData)
REGISTER(WorldMusicController)

static constexpr std::string_view ATLAS_SCENE = "ScreenAtlas";  // in this scene the last realm is still the current one

void WorldMusicController::AddListener() { listeners.Add(WorldEventId::WORLD_READY, Call<&WorldMusicController::EventWorldReady>(this)); }
void WorldMusicController::RemoveListener() { listeners.Clear(); }

void WorldMusicController::PlayAudio() {
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    const AudioData* config = room && Scenes::active() != ATLAS_SCENE ? FindConfig(*room) : nullptr;
    if (!config) return;
    PlayRealm(room->type, room->id);
    musicId = config->musicId;
    // An entry with an empty id stops the music, whereas a realm without an entry has returned
    // above and leaves it alone.
    if (musicId.empty()) Audio::StopMusic();
    else Audio::PlayMusic(musicId);
}

void WorldMusicController::PlayRealm(RoomType p_type, const std::string& p_id) const {
    // The forest is tested first, so it gets its own jingle whatever its type.
    if (forestRealm && p_id == forestRealm->id) Audio::Play("dari_enterworld");
    else if (p_type != RoomType::INTERIOR) Audio::Play("oru_enterrealm_sting");
}

// Attaches itself to the player, so that positional sounds on this object follow them.
void WorldMusicController::EventWorldReady() {
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    if (player) object().SetParent(&player->object(), false);
}

void WorldMusicController::OnDestroy() {
    WorldSfxController::OnDestroy();
    if (Audio::IsPlaying(musicId)) Audio::StopMusic();
}

}  // namespace game
