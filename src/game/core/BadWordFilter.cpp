/*
 * Feeds one shared word filter from three lists and passes queries on to it. Initialise loads the
 * lists that come with the game, and LoadConfig starts a download for each list whose configured
 * version is higher than the current one. A finished download replaces its list through the same
 * load function. Initialise has to run before that happens, since it would otherwise put the older
 * lists back.
 */
#include "game/core/BadWordFilter.h"

#include <utility>

#include "engine/data/Pattern.h"
#include "engine/data/Table.h"
#include "engine/data/WordFilter.h"
#include "engine/data/Zip.h"
#include "engine/object/Register.h"
#include "engine/resources/Texts.h"
#include "engine/web/Web.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/ServerConfig.h"

namespace game {

namespace {

struct WordList {
    const char* type;
    void (*load)(std::string_view);
    int version = 1;  // of the current list; 1 is the list that comes with the game
};

WordList lists[] = {
    {"leet", &BadWordFilter::LoadLeetData},
    {"black", &BadWordFilter::LoadBlackData},
    {"white", &BadWordFilter::LoadWhiteData},
};

WordFilter filter;
bool isInited = false;

// Downloads newer lists while the game is running.
class BadWordLoader : public Component {
    EXPOSE(BadWordLoader, Component)
public:
    static void Load(const WordList& p_list, const std::string& p_address) {
        SceneObject& object = SceneObject::Make("BWF Loader");
        object.isKept = true;
        BadWordLoader& loader = object.Add<BadWordLoader>();
        loader.StartRoutine(loader.LoadFile(p_list, p_address));
    }

private:
    // The list is taken by reference, which stays valid during the wait because it refers to the
    // static array. The address is taken by value, since the caller's string may be a temporary
    // that is gone by then.
    Routine LoadFile(const WordList& p_list, std::string p_address) {
        // LoadConfig may raise the version in the list during the wait. If this download began for
        // version 2 and the list is at 3 when it ends, its text is dropped.
        const int version = p_list.version;
        DbLog::LogWarning(Text("Load badword ", p_list.type, " from url: ", p_address));
        const Shared<WebAnswer> answer = Web::Get(p_address, {.bytes = 1 << 20});
        co_await answer->Done();
        try {
            // A failed download takes the same way out as a broken archive: it is logged, and the
            // list is not replaced.
            if (!answer->error.empty()) throw DataError(answer->error);
            DbLog::Log(Text("Loaded new badword ", p_list.type, " file"));
            std::string text = answer->content;
            // An address that contains ".zip" in any place is unpacked, and the archive must hold
            // a file named after the list, such as black.txt. The content from other addresses is
            // used as it is.
            if (p_address.find(".zip") != p_address.npos) {
                text = Unzip(text, Text(p_list.type, ".txt"));
                DbLog::Log(Text("unzip ", p_list.type));
            }
            if (p_list.version == version) p_list.load(text);  // otherwise a newer list is being downloaded
        } catch (const std::exception& error) {
            DbLog::LogWarning(Text("Load badword ", p_list.type, " file error: ", p_address, " \n", error.what()));
        }
        // Reached after success and failure alike, because isLoading reports true for as long as
        // it finds a loader.
        object().Destroy();
    }
};
REGISTER(BadWordLoader)

}  // namespace

void BadWordFilter::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE BadWordFilter =====");
    LoadBlackData("damn");  // a fallback, until a valid list has been loaded
    for (const WordList& list : lists) list.load(Texts::Find(Text("BWF/", list.type)).value());
}

void BadWordFilter::LoadConfig(const Table& p_config) {
    const Table& config = GameConfig::FindGroup(p_config, "bwf");
    for (WordList& list : lists) {
        // A missing version counts as 0 and so starts nothing. With the current version at 1, a
        // configured 1 is skipped and a 2 is downloaded.
        const int version = config.Get(Text(list.type, "_ver"), 0);
        if (version <= list.version) continue;
        // Raised before the download starts, so that applying the same configuration again does
        // not fetch the list twice.
        list.version = version;
        BadWordLoader::Load(list, config.Get(list.type, Text(ServerConfig::WEB_HOST, "/bwf/", list.type, ".zip")));
    }
}

bool BadWordFilter::isLoading() { return static_cast<bool>(SceneObject::FindFirst<BadWordLoader>()); }

void BadWordFilter::LoadLeetData(std::string_view p_text) {
    if (const std::size_t lines = filter.LoadLeet(p_text)) DbLog::Log(Text("Load BWF leets: ", lines));
}
void BadWordFilter::LoadBlackData(std::string_view p_text) { filter.LoadBlack(p_text); }
void BadWordFilter::LoadWhiteData(std::string_view p_text) {
    if (const std::size_t lines = filter.LoadWhite(p_text)) DbLog::Log(Text("Load BWF whites: ", lines));
}

std::vector<std::string> BadWordFilter::GetAll(std::string_view p_text) {
    Initialise();
    return filter.FindAll(p_text);
}

std::string BadWordFilter::ReplaceLeet(std::string_view p_text) { return filter.ReplaceLeet(p_text); }
std::string BadWordFilter::ClearSpaces(std::string_view p_text) { return WordFilter::ClearSpaces(p_text); }

std::string BadWordFilter::ClearLineEndings(std::string_view p_text) {
    // Line ends are removed without a blank in their place, so "ab\ncd" becomes "abcd".
    static const Pattern LINE_ENDS("[\r\n]");
    return Trim(LINE_ENDS.Replace(p_text, ""));
}

}  // namespace game
