#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

// The base of the components that take photos. A shot renders a camera into a square picture, saves that in the album and then shows it.
class PhotoCamera : public Component {
    EXPOSE(PhotoCamera, Component, resetIndex)
public:
    static constexpr int PHOTO_SIZE = 512;  // pixels

    Ref<Camera> cam;
    bool resetIndex = false;   // the shot counter starts again at 0
    int index = 0;             // index of the next shot
    bool takingPhoto = false;  // no other shot starts meanwhile

    virtual bool CheckAndTakePhotograph();  // returns whether a shot has started
    void TakePhotograph() { StartRoutine(Shoot()); }

    void OnDisable() override { takingPhoto = false; }

protected:
    void InitCounter();
    virtual void ShowPolaroid(const Shared<Texture>& p_texture) = 0;

private:
    Routine Shoot();
    Image Render() const;
};

}  // namespace game
