#pragma once

#include <algorithm>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"
#include "game/data/WorldRoomVO.h"

namespace game {

// Base of the components that start a realm's sounds with its scene. Each entry of the list names the realm that it is for.
template <class Config> class WorldSfxController : public Component {
    EXPOSE(WorldSfxController, Component, configList)
public:
    std::vector<Config> configList;

    virtual void Init() { PlayAudio(); }
    virtual void PlayAudio() {}
    virtual void AddListener() {}
    virtual void RemoveListener() {}

    void OnCreate() override { AddListener(); }
    void OnStart() override { Init(); }
    void OnDestroy() override { RemoveListener(); }

protected:
    // Returns the first entry for the realm, or null.
    const Config* FindConfig(const WorldRoomVO& p_room) const {
        const auto found = std::ranges::find_if(configList, [&](const Config& p_config) { return p_config.roomId == p_room.id; });
        return found == configList.end() ? nullptr : &*found;
    }
};

}  // namespace game
