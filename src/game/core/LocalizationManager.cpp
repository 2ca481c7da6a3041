/*
 * Turns the nested texts of a language file into one flat map, and fills labels from it. Load
 * keeps the parsed groups in rawTexts and lets Flatten enter their texts into the map. A language
 * loaded after English only overrides the keys it has, so the English texts remain for the rest.
 * Lookups fall back to the key or code itself, which is how Show recognises that no text was
 * found.
 */
#include "game/core/LocalizationManager.h"

#include <utility>

#include "engine/data/Json.h"
#include "engine/resources/Texts.h"
#include "engine/ui/Label.h"
#include "game/core/DbLog.h"

namespace game {

static Table rawTexts;
const Table& LocalizationManager::rawData() { return rawTexts; }

void LocalizationManager::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE LocalizationManager =====");
    Load("en");
}

void LocalizationManager::Load(const std::string& p_language) {
    DbLog::Log("Load language: " + p_language);
    currentLanguage = p_language;
    const auto texts = Texts::Find("Locale/" + p_language);
    // The texts that were loaded before stay in the map.
    if (!texts || texts->empty()) return DbLog::LogError(Text("Locale file '", p_language, texts ? "' empty!" : "' not found!"));
    rawTexts = InFile(Text("assets/Texts/Locale/", p_language, ".json"), [&] { return ParseJson(*texts).As<Table>(); });
    Flatten("", rawTexts);
}

// A text "l001" in the group "error" is entered as "error.l001" and as "l001". Deeper groups
// lengthen the path in the same way.
void LocalizationManager::Flatten(const std::string& p_parent, const Table& p_texts) {
    for (const auto& [key, value] : p_texts) {
        const std::string path = p_parent + key;
        if (value.Is<Table>()) Flatten(path + ".", value.As<Table>());
        if (!value.Is<std::string>()) continue;
        data[path] = value.As<std::string>();
        // Groups share these short keys: if two of them have the same last part, the one visited
        // later wins, while the full paths stay distinct.
        if (!key.empty()) data[key] = data[path];
    }
}

std::string LocalizationManager::GetText(std::string_view p_key) {
    const auto text = data.find(p_key);
    return std::string(text == data.end() ? p_key : text->second);
}

// Returns the text for a code in a group of keys, or the code itself if there is none.
static std::string Find(const char* p_group, std::string_view p_code) {
    // Only the full path is tried, so a code that has a text in another group alone is returned
    // unchanged.
    const std::string key = Text(p_group, p_code);
    return LocalizationManager::HasText(key) ? LocalizationManager::GetText(key) : std::string(p_code);
}

std::string LocalizationManager::GetError(std::string_view p_code) { return Find("error.", p_code); }
std::string LocalizationManager::GetMessage(std::string_view p_code) { return Find("message.", p_code); }

// Shows a text. If it has no key, it comes from the server, and its markup is escaped.
static void Show(Label& p_label, const std::string& p_text, std::string_view p_key) {
    p_label.text = p_text == p_key ? WithoutMarks(p_text) : p_text;
}

void LocalizationManager::SetText(Label& p_label, std::string_view p_key) { Show(p_label, GetText(p_key), p_key); }
void LocalizationManager::SetErrorText(Label& p_label, std::string_view p_code) { Show(p_label, GetError(p_code), p_code); }
void LocalizationManager::SetMessageText(Label& p_label, std::string_view p_code) { Show(p_label, GetMessage(p_code), p_code); }

}  // namespace game
