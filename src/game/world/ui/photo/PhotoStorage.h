#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"
#include "game/Engine.h"

namespace game {

// One photo of the album.
struct PolaroidFilmData : Record {
    std::string id;           // its position in the listing
    std::string filename;     // the full path
    Shared<Texture> texture;  // none until it is loaded
    bool isDamaged = false;   // found out by loading
};

// The player's album: the JPEG files in the profile's photo folder, named after the time at which they were taken.
class PhotoStorage {
public:
    static inline bool ALLOWED_SAVING = true;  // also applies to deleting
    static inline int PHOTO_INDEX = 0;         // counts the shots of all cameras
    static inline int PHOTO_LENGTH = 0;        // photos in the last listing

    static void SavePhoto(std::string p_jpeg);
    static void Delete(const std::string& p_filename);

    static std::vector<Shared<PolaroidFilmData>> GetFilmDatas();  // the newest first, not yet loaded
    static void LoadInBackground(const Shared<PolaroidFilmData>& p_photo);

    // These decode at once, and skip damaged files.
    static Shared<Texture> LoadTextureToFile(const std::string& p_filename);
    static std::vector<Shared<Texture>> GetSavedPhotos();
};

}  // namespace game
