#pragma once

#include <map>

#include "engine/data/JsonFile.h"
#include "engine/object/Register.h"

// Included by the source files of classes whose objects are each described by a file of their own.

namespace engine {

// The scope of such a file, in which names resolve only to asset records.
struct OwnFileScope final : Scope {
    SceneObject& FindObject(std::string_view p_path) const override;
    Shared<Asset> FindAsset(const std::string& p_path) const override;
};

// Reads an exposed record from a table.
template <class T> void ReadDescribed(const Table& p_fields, T& p_record) {
    T::Class().Read(p_fields, OwnFileScope(), static_cast<typename decltype(RootOf<T>())::type*>(&p_record));
}

// Returns the shared object that assets/<FOLDER of its class>/<name>.json describes. Its method Read reads the content. A missing or faulty file
// throws a DataError with the place.
template <class T> Shared<T> FindDescribed(const std::string& p_name) {
    static auto& all = *new std::map<std::string, Shared<T>>;
    if (const auto found = all.find(p_name); found != all.end()) return found->second;
    const std::string file = Text("assets/", T::FOLDER, "/", p_name, ".json");
    const auto content = ReadJson<Table>(file);
    const Shared<T> made = std::make_shared<T>();
    made->id = p_name;
    InFile(file, [&] { made->Read(content); });
    return all[p_name] = made;
}

}  // namespace engine
