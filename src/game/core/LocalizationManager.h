#pragma once

#include <map>
#include <string>
#include <string_view>

#include "game/Engine.h"

namespace engine {
class Label;
class Table;
}  // namespace engine

namespace game {

// The texts of the interface by their keys, from assets/Texts/Locale/en.json. A key is the whole path, "error.l001", or its last part, "l001". For a
// key without a text the key itself is returned, so that numbers and names can be shown in the same way.
class LocalizationManager {
public:
    static void Initialise();
    static void Load(const std::string& p_language);  // overrides texts with the same keys
    static const std::string& language() { return currentLanguage; }
    static const Table& rawData();  // the texts of the current language in their groups, as in the file

    static bool HasText(std::string_view p_key) { return data.contains(p_key); }
    static std::string GetText(std::string_view p_key);
    static std::string GetError(std::string_view p_code);
    static std::string GetMessage(std::string_view p_code);

    static void SetText(Label& p_label, std::string_view p_key);
    static void SetErrorText(Label& p_label, std::string_view p_code);
    static void SetMessageText(Label& p_label, std::string_view p_code);

private:
    static void Flatten(const std::string& p_parent, const Table& p_texts);

    static inline std::map<std::string, std::string, std::less<>> data;
    static inline std::string currentLanguage;
    static inline bool isInited = false;
};

}  // namespace game
