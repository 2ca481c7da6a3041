/*
 * Reads JSON files into tables, either record by record through a callback or whole as optional
 * settings.
 */
#include "server/JsonFiles.h"

#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/JsonFile.h"

namespace server {

void ForEachRecord(const std::string& p_file, const RecordFunction& p_function) {
    InFile(p_file, [&] {
        const auto records = ReadJson<Table>(p_file);
        for (const auto& [id, record] : records) InPlace(id, record.line, [&, &id = id, &record = record] { p_function(id, record.As<Table>()); });
    });
}

void ForEachRecordBelow(const std::string& p_folder, const RecordFunction& p_function) {
    // With an error code, a folder that cannot be opened gives an empty iteration instead of an
    // exception, so no record is read.
    std::error_code isMissing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(p_folder, isMissing))
        if (entry.path().extension() == ".json") ForEachRecord(entry.path(), p_function);
}

Table ReadOptionalFile(const std::string& p_file) { return Files::Exists(p_file) ? ReadJson<Table>(p_file) : Table(); }

}  // namespace server
