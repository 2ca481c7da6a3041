#pragma once

#include <string>

#include "engine/audio/Audio.h"
#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game::restaurant {

class RestaurantGameController;

// A fire extinguisher, on its stand or in the hands of a player, who sprays at burning stations.
class FireExtinguisher : public Component {
    EXPOSE(FireExtinguisher, Component, particle, fireToolIndex)
public:
    Ref<ParticleSystem> particle;  // what it hits is extinguished
    int fireToolIndex = 0;         // in the list of the game controller

    void GetFireExtinguisher(const std::string& p_userName, RestaurantGameController& p_gameController);  // that player takes it
    void ReturntoOrigPos();
    void FireFighter();  // sprays
    void StopFireExt();
    const std::string& carrier() const { return holder; }  // the player's name; empty on its stand
    bool MayTake(const std::string& p_userName) const;     // of two who take it at once, the first in the alphabet

    void OnCreate() override;
    void OnConstraint() override;
    void OnDestroy() override { RetreiveOnDestroy(); }

private:
    void Aim();                // at the nearest fire, or straight on
    void RetreiveOnDestroy();  // one that goes with its carrier comes back

    Ref<RestaurantGameController> gameController;  // once it has been taken
    std::string holder;
    float holdTime = 0;  // since when
    Ref<SceneObject> stand;
    Vector3 origPos;
    Quaternion origRot;
    Ref<Sound> sprayAudio;
};

}  // namespace game::restaurant
