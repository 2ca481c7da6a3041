/*
 * Passes asset paths on to Assets, and throws a DataError when a record names an object.
 */
#include "engine/resources/Described.h"

#include "engine/resources/Assets.h"

namespace engine {

SceneObject& OwnFileScope::FindObject(std::string_view p_path) const { throw DataError(Text("no object can be named here, such as ", p_path)); }
Shared<Asset> OwnFileScope::FindAsset(const std::string& p_path) const { return Assets::FindAny(p_path); }

}  // namespace engine
