#pragma once

#include <string>
#include <vector>

#include "engine/physics/RigidBody.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/arcade/common/PausePanelControl.h"

namespace game::arcade::dizavurod {

// Shows a copy of an effect, if there is one, at an object's place.
void ShowEffect(const Ref<SceneObject>& p_effect, const SceneObject& p_place);

// The pause of robot rush. Holding its button for five seconds repairs the robot.
class PausePanelControl : public arcade::PausePanelControl {
    EXPOSE(PausePanelControl, arcade::PausePanelControl, OnPausePress, OnPauseRelease)
public:
    void OnPausePress() { isPress = true; }
    void OnPauseRelease();

    void OnFrame() override;

private:
    bool isPress = false;
    float pressCount = 0;  // seconds for which the button has been held
};

// A row of icons, of which the first ones are lit and the others grey: lives, stars.
class IconRow : public Component {
    EXPOSE(IconRow, Component, icon)
public:
    Ref<Sprite> icon;  // the first icon, which is copied for the others

    void Show(int p_lit, int p_all);

    void OnCreate() override { litColor = icon->color; }

private:
    Color litColor;
};

// Turns its object towards another one, which may be given by a tag, when it appears or in every frame.
class ZODLookAt : public Component {
    EXPOSE(ZODLookAt, Component, lookAtObject, lookAtTag, lookAtPosition, alwaysLookAtTarget, lookAwayFromTarget)
public:
    Ref<SceneObject> lookAtObject;
    std::string lookAtTag = "MainCamera";  // used if lookAtObject is not set
    Vector3 lookAtPosition;                // used while no object has the tag
    bool alwaysLookAtTarget = false;
    bool lookAwayFromTarget = false;

    void OnCreate() override { Look(); }
    void OnFrame() override;

private:
    void Look();
};

// Removes its object after some time, which includes the closing clip.
class ZODRemoveAfterTime : public Component {
    EXPOSE(ZODRemoveAfterTime, Component, removeAfterTime, removeAnimation, removeEffect)
public:
    float removeAfterTime = 10;   // seconds
    std::string removeAnimation;  // optional: the closing clip
    Ref<SceneObject> removeEffect;

    void OnStart() override;

private:
    void Remove();
};

// Throws the pieces of a broken object apart.
class ZODExplodeGibs : public Component {
    EXPOSE(ZODExplodeGibs, Component, gibObjects, explosionCenter, explosionPower)
public:
    std::vector<Ref<RigidBody>> gibObjects;
    Vector3 explosionCenter;  // relative to its object
    float explosionPower = 10;

    void OnStart() override;
};

// Lets the return key and the gamepad press the main button of a screen, unless another panel covers it.
class ZODSelectButton : public Component {
    EXPOSE(ZODSelectButton, Component, selectedButton)
public:
    static constexpr int ORDER = -1;  // runs before a panel that covers it closes

    Ref<SceneObject> selectedButton;

    void OnFrame() override;
};

// Plays music that continues from scene to scene.
class ZODGlobalMusic : public Component {
    EXPOSE(ZODGlobalMusic, Component, music)
public:
    std::string music;

    void OnStart() override;
};

}  // namespace game::arcade::dizavurod
