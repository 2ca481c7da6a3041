#pragma once

#include <string>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace engine {

// Reads a JSON file whose content is a table, for example. Errors name the file; what reads the content further does so within InFile.
template <class T> T ReadJson(const std::string& p_file) {
    return InFile(p_file, [&]() -> T { return ParseJson(Files::Read(p_file)).As<T>(); });
}

}  // namespace engine
