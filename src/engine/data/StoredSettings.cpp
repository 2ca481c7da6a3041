/*
 * Keeps all settings in one sorted map in memory and mirrors it to a JSON file in the data folder.
 * The first call of Stored() loads the file, so Files::dataFolder must be set before it, or Reload
 * called afterwards. Getters read only the map, and changes to it raise isChanged. Save and
 * SaveInBackground write the whole map at once, but only if that flag is set.
 */
#include "engine/data/StoredSettings.h"

#include <cstdio>
#include <map>

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Log.h"

namespace engine {

namespace {

struct Store {
    std::map<std::string, Value, std::less<>> values;
    bool isChanged = false;

    Store() { Load(); }
    static std::string Path() { return Files::dataFolder + "/Settings.json"; }

    void Load() {
        // A background write may still be under way, and must reach the disk before the file is
        // read.
        FileWriter::Finish();
        values.clear();
        isChanged = false;
        if (!Files::Exists(Path())) return;
        try {
            const Value stored = ParseJson(Files::Read(Path()));
            for (const auto& [key, value] : stored.As<Table>()) values[key] = value;
        } catch (const DataError& error) {  // a damaged file is kept under another name, since somebody may have edited it
            WriteLog(LogLevel::WARNING, Text(Path(), " cannot be read and is kept as Settings.json.bad: ", error.what()));
            std::rename(Path().c_str(), (Path() + ".bad").c_str());  // works without reading it, and on a full disk
        }
    }
    std::string ToText() const { return ToJson(Table(std::vector<Table::Entry>(values.begin(), values.end()))); }
    // The result refers into the map, so it holds only until that entry is changed or deleted.
    const Value& Find(std::string_view p_key) const {
        static const Value absent;
        const auto found = values.find(p_key);
        return found == values.end() ? absent : found->second;
    }
};

Store& Stored() {
    static Store store;
    return store;
}

// As throws a DataError for a value of another kind, which ends in the default just as a missing
// key does.
template <class T> T Get(std::string_view p_key, const T& p_default) {
    try {
        const Value& value = Stored().Find(p_key);
        return value.isAbsent() ? p_default : value.As<T>();
    } catch (const DataError&) {
        return p_default;
    }
}

}  // namespace

bool StoredSettings::Has(std::string_view p_key) { return !Stored().Find(p_key).isAbsent(); }
bool StoredSettings::HasAny(std::string_view p_beginning) {
    // Sorted keys with the same beginning stand together, and lower_bound finds where they would
    // start: for "b." among "a.x", "b.y" and "c" it is "b.y". If that key begins otherwise, no key
    // begins so.
    const auto first = Stored().values.lower_bound(p_beginning);
    return first != Stored().values.end() && first->first.starts_with(p_beginning);
}
std::string StoredSettings::FindKey(std::string_view p_beginning, const std::string& p_text) {
    const auto& values = Stored().values;
    for (auto next = values.lower_bound(p_beginning); next != values.end() && next->first.starts_with(p_beginning); ++next)
        if (GetText(next->first) == p_text) return next->first;
    return "";
}
int StoredSettings::GetInt(std::string_view p_key, int p_default) { return Get(p_key, p_default); }
float StoredSettings::GetFloat(std::string_view p_key, float p_default) { return Get(p_key, p_default); }
std::string StoredSettings::GetText(std::string_view p_key, const std::string& p_default) { return Get(p_key, p_default); }

void StoredSettings::Set(std::string_view p_key, Value p_value) {
    constexpr std::size_t LONGEST = 64 << 10;  // every start reads all of them, and some come from servers
    if (p_value.Is<std::string>() && p_value.As<std::string>().size() > LONGEST) throw DataError(Text("the setting ", p_key, " is too long"));
    Stored().values[std::string(p_key)] = std::move(p_value);
    Stored().isChanged = true;
}

void StoredSettings::CopyNew(std::string_view p_beginning, std::string_view p_newBeginning) {
    // Set inserts while this loop runs, so it walks over a copy; from "a" to "ab" it would
    // otherwise meet its own new keys.
    const auto all = Stored().values;
    for (auto next = all.lower_bound(p_beginning); next != all.end() && next->first.starts_with(p_beginning); ++next)
        if (const std::string key = Text(p_newBeginning, next->first.substr(p_beginning.size())); !Has(key)) Set(key, next->second);
}

void StoredSettings::Delete(std::string_view p_key) {
    const auto found = Stored().values.find(p_key);
    if (found == Stored().values.end()) return;
    Stored().values.erase(found);
    Stored().isChanged = true;
}

void StoredSettings::DeleteAll() {
    Stored().values.clear();
    Stored().isChanged = true;
}

void StoredSettings::Save() {
    FileWriter::Finish();  // or an older state would replace this one
    if (!Stored().isChanged) return;
    Files::Write(Store::Path(), Stored().ToText());
    // Cleared only after the write, so that an exception leaves the changes marked for the next
    // attempt.
    Stored().isChanged = false;
}

void StoredSettings::SaveInBackground() {
    if (!Stored().isChanged) return;
    // The text is made now, so later changes wait for the next save. A failed write raises the
    // flag again, and |= keeps a change that was made in the meantime.
    FileWriter::Write(Store::Path(), Stored().ToText(), [](bool p_isWritten) { Stored().isChanged |= !p_isWritten; });
    Stored().isChanged = false;
}

// Changes that have not been saved are dropped.
void StoredSettings::Reload() { Stored().Load(); }

}  // namespace engine
