#pragma once

#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

// One scene of a help film: the objects below its own, and a caption.
class HelpScene : public Component {
    EXPOSE(HelpScene, Component, caption, seconds)
public:
    std::string caption;
    float seconds = 6;
};

// A help video that is rendered from the game's own models and widgets. Its scenes are active one after the other, in front of its camera.
class HelpFilm : public Component {
    EXPOSE(HelpFilm, Component, camera, scenes)
public:
    Ref<Camera> camera;
    std::vector<Ref<HelpScene>> scenes;
    bool isPaused = false;  // the time stops, but the scene stays animated

    Shared<Texture> OpenCamera(const Vector2& p_size);  // creates the texture into which the film is rendered
    void Seek(float p_progress);
    float progress() const { return time / length(); }
    std::string caption() const { return shown ? shown->caption : ""; }

    void OnCreate() override { Seek(0); }
    void OnFrame() override;
    void OnDestroy() override;

private:
    float length() const;
    void ShowScene();

    float time = 0;  // seconds
    Ref<HelpScene> shown;
    Ref<Sound> voice;
};

}  // namespace game
