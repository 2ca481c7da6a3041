/*
 * Writes photos into the album folder, lists them by age and decodes them, either at once or on a
 * worker. The file name is the only record of a photo's time, so saving and sorting share one
 * pattern.
 */
#include "game/world/ui/photo/PhotoStorage.h"

#include <algorithm>
#include <optional>

#include "engine/data/DataError.h"
#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/object/Background.h"
#include "game/core/StorageManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

// ChronologicalKey finds the year and month by their place in this pattern, so each field must be
// as wide as its letters. After a change of length, existing photos would count as the oldest.
static constexpr std::string_view PHOTO_NAME = "_dd-MM-yyyy-HH-mm-ss-f", PHOTO_EXTENSION = ".jpg";

void PhotoStorage::SavePhoto(std::string p_jpeg) {
    if (!ALLOWED_SAVING) return;
    FileWriter::Write(Text(StorageManager::GetPhotoFolderPath(), "/", FormatTime(PHOTO_NAME), PHOTO_EXTENSION), std::move(p_jpeg),
                      [](bool p_isWritten) {
                          if (!p_isWritten) StatusBanner::ShowNews("Your photo could not be saved. Is the disk full?");
                      });
}

void PhotoStorage::Delete(const std::string& p_filename) {
    if (ALLOWED_SAVING) Files::Delete(p_filename);
}

// A key that sorts by age: the year and the month, then the name, which begins with the day. Files named otherwise count as the oldest.
static std::string ChronologicalKey(std::string_view p_path) {
    const std::string_view name = p_path.substr(p_path.rfind('/') + 1);
    if (name.size() != PHOTO_NAME.size() + PHOTO_EXTENSION.size()) return "";
    // The name alone would put 31 January after 1 February. With the year and month in front, the
    // keys go on with 01_31 and 02_01, which sort correctly.
    return Text(name.substr(PHOTO_NAME.find("yyyy"), 4), name.substr(PHOTO_NAME.find("MM"), 2), name);
}

std::vector<Shared<PolaroidFilmData>> PhotoStorage::GetFilmDatas() {
    // Pending writes are finished first, or a photo just taken could be missing from the list.
    FileWriter::Finish();
    Files::MakeFolder(StorageManager::GetPhotoFolderPath());
    std::vector<std::pair<std::string, std::string>> files;
    for (const std::string& path : Files::List(StorageManager::GetPhotoFolderPath(), Text("*", PHOTO_EXTENSION)))
        files.emplace_back(ChronologicalKey(path), path);
    std::ranges::sort(files, std::greater());

    std::vector<Shared<PolaroidFilmData>> photos;
    for (auto& [key, path] : files) {
        const auto photo = std::make_shared<PolaroidFilmData>();
        // Ids are renumbered in each listing, so they must not be kept from one to the next.
        photo->id = ToText(photos.size());
        photo->filename = std::move(path);
        photos.push_back(photo);
    }
    PHOTO_LENGTH = static_cast<int>(photos.size());
    return photos;
}

static std::optional<Image> DecodePhoto(const std::string& p_filename) {
    try {
        return Image::Decode(Files::Read(p_filename));
    } catch (const DataError&) {
        return std::nullopt;
    }
}

// The worker holds the record weakly, so that no texture is ever released on its thread.
void PhotoStorage::LoadInBackground(const Shared<PolaroidFilmData>& p_photo) {
    // The worker gets a copy of the file name and only decodes. The function it returns fills in
    // the record, or drops the image if the record is gone by then.
    Background::Run([filename = p_photo->filename, record = std::weak_ptr<PolaroidFilmData>(p_photo)](const std::stop_token&) {
        return [record, image = DecodePhoto(filename)]() mutable {
            const auto photo = record.lock();
            if (!photo) return;
            photo->isDamaged = !image;
            if (image) photo->texture = std::make_shared<Texture>(std::move(*image));
        };
    });
}

Shared<Texture> PhotoStorage::LoadTextureToFile(const std::string& p_filename) {
    std::optional<Image> image = DecodePhoto(p_filename);
    return image ? std::make_shared<Texture>(std::move(*image)) : nullptr;
}

std::vector<Shared<Texture>> PhotoStorage::GetSavedPhotos() {
    std::vector<Shared<Texture>> textures;
    // Of five files with one damaged, this returns four textures, while PHOTO_LENGTH is 5.
    for (const auto& photo : GetFilmDatas())
        if (const Shared<Texture> texture = LoadTextureToFile(photo->filename)) textures.push_back(texture);
    return textures;
}

}  // namespace game
