#include "game/core/BadWordFilter.h"

#include <optional>
#include <set>
#include <utility>

#include "engine/data/Pattern.h"
#include "engine/data/Table.h"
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

std::vector<std::pair<std::string, std::string>> leets;
std::optional<Pattern> blacks;
std::set<std::string, std::less<>> whites;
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
    Routine LoadFile(const WordList& p_list, std::string p_address) {
        const int version = p_list.version;
        DbLog::LogWarning(Text("Load badword ", p_list.type, " from url: ", p_address));
        const Shared<WebAnswer> answer = Web::Get(p_address, {.bytes = 1 << 20});
        co_await answer->Done();
        try {
            if (!answer->error.empty()) throw DataError(answer->error);
            DbLog::Log(Text("Loaded new badword ", p_list.type, " file"));
            const bool isZip = p_address.find(".zip") != p_address.npos;
            const std::string text = isZip ? Unzip(answer->content, Text(p_list.type, ".txt")) : answer->content;
            if (p_list.version == version) p_list.load(text);  // otherwise a newer list is being downloaded
        } catch (const std::exception& error) {
            DbLog::LogWarning(Text("Load badword ", p_list.type, " file error: ", p_address, " \n", error.what()));
        }
        object().Destroy();
    }
};
REGISTER(BadWordLoader)

std::vector<std::string> LinesOf(std::string_view p_text) {
    const std::string text = Join(Split(p_text, "\r"), "\n");
    std::vector<std::string> lines;
    for (const std::string_view line : Split(text, "\n"))
        if (!line.empty()) lines.emplace_back(line);  // an empty expression would match everywhere
    return lines;
}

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
        const int version = config.Get(Text(list.type, "_ver"), 0);
        if (version <= list.version) continue;
        list.version = version;
        BadWordLoader::Load(list, config.Get(list.type, Text(ServerConfig::WEB_HOST, "/bwf/", list.type, ".zip")));
    }
}

bool BadWordFilter::isLoading() { return static_cast<bool>(SceneObject::FindFirst<BadWordLoader>()); }

void BadWordFilter::LoadLeetData(std::string_view p_text) {
    const auto lines = LinesOf(p_text);
    if (lines.empty()) return;
    constexpr std::size_t MOST = 1000;
    leets.clear();
    for (const std::string& line : lines) {
        const auto parts = Split(line, "\t");
        const bool isSound = parts.size() == 2 && !parts[0].empty() && parts[1].size() <= parts[0].size();  // a text must not grow with each line
        if (isSound && leets.size() < MOST) leets.emplace_back(parts[0], parts[1]);
    }
    DbLog::Log(Text("Load BWF leets: ", lines.size()));
}

void BadWordFilter::LoadBlackData(std::string_view p_text) {
    const auto lines = LinesOf(p_text);
    if (!lines.empty()) blacks = Pattern(Text(R"((?<![\w\d])()", Join(lines, "|"), R"()s?(?![\w\d]))"), Pattern::Letters::ANY_CASE);
}

void BadWordFilter::LoadWhiteData(std::string_view p_text) {
    const auto lines = LinesOf(p_text);
    if (lines.empty()) return;
    whites = {lines.begin(), lines.end()};
    DbLog::Log(Text("Load BWF whites: ", lines.size()));
}

std::vector<std::string> BadWordFilter::GetAll(std::string_view p_text) {
    Initialise();
    std::vector<std::string> found;
    try {
        for (const std::string& word : blacks->FindAll(ReplaceLeet(p_text)))
            if (!whites.contains(ToLower(word)) && !Contains(found, word)) found.push_back(word);
    } catch (const DataError& error) {  // a text that would take too long to search is refused as a whole
        DbLog::LogWarning(error.what());
        found.emplace_back(p_text);
    }
    return found;
}

std::string BadWordFilter::ReplaceLeet(std::string_view p_text) {
    std::string text(p_text);
    for (const auto& [disguise, letter] : leets) text = Join(Split(text, disguise), letter);
    return ClearSpaces(text);
}

std::string BadWordFilter::ClearSpaces(std::string_view p_text) {
    static const Pattern BLANKS(R"(\s+)");
    return Trim(BLANKS.Replace(p_text, " "));
}

std::string BadWordFilter::ClearLineEndings(std::string_view p_text) {
    static const Pattern LINE_ENDS("[\r\n]");
    return Trim(LINE_ENDS.Replace(p_text, ""));
}

}  // namespace game
