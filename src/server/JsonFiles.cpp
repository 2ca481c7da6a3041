#include "server/JsonFiles.h"

#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace server {

void ForEachRecord(const std::string& p_file, const RecordFunction& p_function) {
    InFile(p_file, [&] {
        const Value records = ParseJson(Files::Read(p_file));
        for (const auto& [id, record] : records.As<Table>()) p_function(id, record.As<Table>());
    });
}

void ForEachRecordBelow(const std::string& p_folder, const RecordFunction& p_function) {
    std::error_code isMissing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(p_folder, isMissing))
        if (entry.path().extension() == ".json") ForEachRecord(entry.path(), p_function);
}

Table ReadOptionalFile(const std::string& p_file) {
    if (!Files::Exists(p_file)) return {};
    return InFile(p_file, [&] { return ParseJson(Files::Read(p_file)).As<Table>(); });
}

}  // namespace server
