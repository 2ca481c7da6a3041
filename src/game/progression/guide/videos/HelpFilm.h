#pragma once

#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

// One shot of a help film: all that is below its object, and a caption.
class HelpScene : public Component {
    EXPOSE(HelpScene, Component, caption, seconds)
public:
    std::string caption;
    float seconds = 6;
};

// A help video made of the game's own models and widgets. Its scenes are active one after the other, in front of what its camera sees.
class HelpFilm : public Component {
    EXPOSE(HelpFilm, Component, camera, scenes)
public:
    Ref<Camera> camera;
    std::vector<Ref<HelpScene>> scenes;
    bool isPaused = false;  // the scene stays, and goes on moving

    Shared<Texture> OpenCamera(const Vector2& p_size);  // the texture that it draws into from now on
    void Seek(float p_progress);
    float progress() const { return time / length(); }
    std::string caption() const { return shown ? shown->caption : ""; }

    void OnCreate() override { Seek(0); }
    void OnFrame() override;

private:
    float length() const;
    void ShowScene();

    float time = 0;  // seconds
    Ref<HelpScene> shown;
};

}  // namespace game
