/*
 * Builds a song's playable layers in the order of its stems, so a stem's index is also its layer
 * number.
 */
#include "game/minigames/rhythm/common/RhythmSongVO.h"

#include "engine/object/Register.h"

namespace game::rhythm {

REGISTER(SongLayer)
REGISTER(RhythmSongVO)

std::vector<MusicLayer> RhythmSongVO::LoadLayers() const {
    std::vector<MusicLayer> layers;
    for (const SongLayer& layer : musicLayer) layers.push_back({AudioClip::Find(layer.clip), layer.events});
    return layers;
}

}  // namespace game::rhythm
