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

// These store the records in a file of the data folder, which is replaced as a whole. The file name cannot lead out of that folder. A file that
// cannot be written or read throws a DataError.
std::string PathOfRecords(const std::string& p_file);
void SaveRecords(const std::string& p_file, std::string_view p_className, const std::vector<Table>& p_records);
std::optional<std::vector<Table>> LoadRecords(const std::string& p_file);  // empty if there is no file

}  // namespace game::arcade
