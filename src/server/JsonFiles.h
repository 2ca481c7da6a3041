#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/data/Table.h"

namespace server {

using namespace engine;

// Calls a function for each asset record in a file of the game, with the record's id and its fields by class: { "QuestVO": { ... } }.
using RecordFunction = std::function<void(const std::string& p_id, const Table& p_record)>;
void ForEachRecord(const std::string& p_file, const RecordFunction& p_function);
void ForEachRecordBelow(const std::string& p_folder, const RecordFunction& p_function);  // in all files below a folder

// Returns what a type in a record stands for. One that the server does not know is an error.
template <class T> const T& FindType(const std::map<std::string, T>& p_types, const std::string& p_name) {
    const auto found = p_types.find(p_name);
    return found == p_types.end() ? throw DataError(Text("the server knows no ", p_name)) : found->second;
}

// Reads a settings file that hosts may write. It is empty if there is none.
Table ReadOptionalFile(const std::string& p_file);

}  // namespace server
