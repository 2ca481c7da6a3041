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
    Ref<ParticleSystem> particle;  // extinguishes the stations that it hits
    int fireToolIndex = 0;         // the index in the list of the game controller

    void GetFireExtinguisher(const std::string& p_userName, RestaurantGameController& p_gameController);  // called when that player takes it
    void ReturntoOrigPos();
    void FireFighter();  // starts to spray
    void StopFireExt();
    const std::string& carrier() const { return holder; }  // the player's name; empty on its stand
    bool isFree() const;                                   // on its stand, or held by somebody who lets a fire burn

    void OnCreate() override;
    void OnConstraint() override;
    void OnDestroy() override { RetreiveOnDestroy(); }

private:
    void Aim();                // turns the spray to the nearest fire, or straight ahead
    void RetreiveOnDestroy();  // puts an extinguisher back when its carrier is destroyed

    Ref<RestaurantGameController> gameController;  // null until it has been taken
    std::string holder;
    double holdTime = 0;  // when its holder took it
    Ref<SceneObject> stand;
    Vector3 origPos;
    Quaternion origRot;
    Ref<Sound> sprayAudio;
};

}  // namespace game::restaurant
