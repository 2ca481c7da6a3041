#pragma once

#include <functional>
#include <string>

#include "engine/data/Table.h"

namespace server {

using namespace engine;

// Calls a function for each asset record in a file of the game, with the record's id and its fields by class: { "QuestVO": { ... } }.
using RecordFunction = std::function<void(const std::string& p_id, const Table& p_record)>;
void ForEachRecord(const std::string& p_file, const RecordFunction& p_function);
void ForEachRecordBelow(const std::string& p_folder, const RecordFunction& p_function);  // in all files below a folder

// Reads a settings file that hosts may write. It is empty if there is none.
Table ReadOptionalFile(const std::string& p_file);

}  // namespace server
