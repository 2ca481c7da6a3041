#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/arcade/spacehunter/GroundController.h"

namespace game::arcade::spacehunter {

// Lets the only child of its object slide in from the side, or grow, as soon as it appears.
class SlideIn : public Component {
    EXPOSE(SlideIn, Component, offset, grows, seconds, delay, waits)
public:
    Vector3 offset;  // the start of the movement, relative to the place; in units of the interface
    bool grows = false;
    float seconds = 0.5f, delay = 0;
    bool waits = false;  // does not move before Show

    void Show(bool p_isShown, float p_delay = 0);

    void OnEnable() override;

private:
    void Place(float p_part) const;

    float shown = 0;
    Routine moving;
};

// The base of the screens that the game has outside of its cabinet: "Home", "Character" and "Ingame". They lead to each other through the scene
// "Loading".
class ViewManager : public Component {
    EXPOSE(ViewManager, Component)
public:
    void LoadScene(const std::string& p_scene, float p_delay);  // after p_delay seconds

    void OnCreate() override;

protected:
    void LoadSceneAfterClick(const std::string& p_scene);                                          // after the sound of the click
    static void Show(const std::vector<Ref<SlideIn>>& p_parts, bool p_isShown, float p_interval);  // one after the other, and back in reverse order
};

// Shows the progress of loading the next scene, over the ground of the chosen environment.
class LoadingViewController : public Component {
    EXPOSE(LoadingViewController, Component, loadingTxt, loadingSliderImg)
public:
    static inline std::string targetScene = "Home";

    Ref<Label> loadingTxt;
    Ref<Sprite> loadingSliderImg;

    void OnStart() override;

private:
    Routine Load();
};

// A ship on display, which flies ahead forever.
class Showcase : public Component {
    EXPOSE(Showcase, Component, ship, speed)
public:
    Ref<SceneObject> ship;  // the parent of the displayed model
    float speed = 10;       // units a second

    void Show(const SceneObject& p_ship) const;

    void OnFrame() override;
};

}  // namespace game::arcade::spacehunter
