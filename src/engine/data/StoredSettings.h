#pragma once

#include <string>
#include <string_view>

#include "engine/data/Table.h"

namespace engine {

// Persistent key-value settings. Saving is atomic; the program also saves once a second and at its end.
class StoredSettings {
public:
    static bool Has(std::string_view p_key);
    static bool HasAny(std::string_view p_beginning);                                     // any key that begins so
    static std::string FindKey(std::string_view p_beginning, const std::string& p_text);  // the first key that begins so and has that value, or ""
    static int GetInt(std::string_view p_key, int p_default = 0);  // also returns the default when the value is of another kind
    static float GetFloat(std::string_view p_key, float p_default = 0);
    static std::string GetText(std::string_view p_key, const std::string& p_default = "");

    static void Set(std::string_view p_key, Value p_value);  // a whole number, a number or a text of at most 64 KB; a longer one is an error
    static void CopyNew(std::string_view p_beginning, std::string_view p_newBeginning);  // copies all keys with that beginning, but replaces none
    static void Delete(std::string_view p_key);
    static void DeleteAll();

    static void Save();              // now, if anything has changed
    static void SaveInBackground();  // the same without waiting for the disk
    static void Reload();            // reads the file again after Files::dataFolder has changed
};

}  // namespace engine
