#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "game/Engine.h"

namespace game::arcade {

// Writes and reads lists of plain records, such as best scores, in the published binary format MS-NRBF. Their fields are whole numbers and texts.
// Reading only creates tables, whatever classes a file names.
std::string WriteRecords(std::string_view p_className, const std::vector<Table>& p_records);
std::vector<Table> ReadRecords(std::string_view p_bytes);  // throws a DataError for anything else

// These store the records in a file of the data folder, which is replaced as a whole. The file name cannot lead out of that folder.
std::string PathOfRecords(const std::string& p_file);
bool SaveRecords(const std::string& p_file, std::string_view p_className, const std::vector<Table>& p_records);  // errors are logged
std::optional<std::vector<Table>> LoadRecords(const std::string& p_file);  // empty if there is no file, or if it cannot be read, which is logged

}  // namespace game::arcade
