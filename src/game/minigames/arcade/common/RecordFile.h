#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "game/Engine.h"

namespace game::arcade {

// Lists of plain records, such as best scores, in the published binary format MS-NRBF. Their fields are whole numbers and texts. Reading makes
// nothing but tables, whatever classes a file names.
std::string WriteRecords(std::string_view p_className, const std::vector<Table>& p_records);
std::vector<Table> ReadRecords(std::string_view p_bytes);  // a DataError for anything else

// The same in a file of the data folder, which is replaced as a whole. Its name cannot lead out of there.
std::string PathOfRecords(const std::string& p_file);
bool SaveRecords(const std::string& p_file, std::string_view p_className, const std::vector<Table>& p_records);  // what fails is logged
std::optional<std::vector<Table>> LoadRecords(const std::string& p_file);  // none without a file, and when it cannot be read, which is logged

}  // namespace game::arcade
