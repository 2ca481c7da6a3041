#include "game/world/ui/photo/PhotoCamera.h"

#include "engine/object/Register.h"
#include "game/world/ui/photo/PhotoStorage.h"

namespace game {

REGISTER(PhotoCamera)

void PhotoCamera::InitCounter() {
    if (resetIndex) PhotoStorage::PHOTO_INDEX = 0;
    index = PhotoStorage::PHOTO_INDEX;
}

bool PhotoCamera::CheckAndTakePhotograph() {
    if (std::exchange(takingPhoto, true)) return false;
    if (PhotoStorage::ALLOWED_SAVING) {
        ++index;
        ++PhotoStorage::PHOTO_INDEX;
    }
    TakePhotograph();
    return true;
}

Routine PhotoCamera::Shoot() {
    co_await NextFrame();
    co_await EndOfFrame();
    const Shared<Texture> photo = std::make_shared<Texture>(Render());
    PhotoStorage::SavePhoto(photo->image().EncodeJpeg());
    co_await Seconds(0.5f);
    ShowPolaroid(photo);
    co_await Seconds(1);
    takingPhoto = false;
}

// The camera takes its aspect ratio from the target, so the photo is the square in the middle of the screen.
Image PhotoCamera::Render() const {
    const Shared<Texture> film = std::make_shared<Texture>(Image(PHOTO_SIZE, PHOTO_SIZE));
    const Shared<Texture> previous = std::exchange(cam->target, film);
    cam->Draw();
    cam->target = previous;
    return film->Read();
}

}  // namespace game
