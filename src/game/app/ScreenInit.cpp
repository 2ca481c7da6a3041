/*
 * Makes sure the game's content has been downloaded before the home scene is loaded. A stored flag
 * records an earlier success, so later starts skip the check.
 */
#include "game/app/ScreenInit.h"

#include "engine/data/Log.h"
#include "engine/data/StoredSettings.h"
#include "engine/device/ExpansionFiles.h"
#include "engine/object/Register.h"
#include "game/core/SceneLoader.h"

namespace game {

REGISTER(ScreenInit)

static constexpr const char* DOWNLOADED = "DownloadedOBB";  // shared by all profiles

void ScreenInit::OnStart() { StartRoutine(StoredSettings::GetInt(DOWNLOADED) == 1 ? GoHome() : WaitForContent()); }

Routine ScreenInit::WaitForContent() {
    const std::string storage = ExpansionFiles::storage();
    if (storage.empty()) {
        // Ends the routine with the flag still unset, so the next start checks again.
        WriteLog(LogLevel::WARNING, "External storage is not available!");
        co_return;
    }
    if (ExpansionFiles::FindMain(storage).empty()) {
        WriteLog(LogLevel::INFO, "The game needs to download 200MB of game content. It's recommanded to use WIFI connexion.");
        // The loop below learns that the download is complete only by looking for the file every
        // half second.
        ExpansionFiles::Fetch();
        while (ExpansionFiles::FindMain(storage).empty()) co_await Seconds(0.5f);
    }
    // Reached only once the main file has been found, so an interrupted download never counts as
    // done.
    StoredSettings::Set(DOWNLOADED, 1);
    StoredSettings::Save();
    co_await StartRoutine(GoHome());
}

Routine ScreenInit::GoHome() {
    co_await Seconds(0.5f);
    SceneLoader::LoadScene("ScreenHome", true);
}

}  // namespace game
