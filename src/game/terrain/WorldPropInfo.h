#pragma once

#include <optional>
#include <string>

#include "engine/data/Table.h"
#include "engine/maths/Vector.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"
#include "game/terrain/VoxelTerrainConfig.h"

namespace game {

// The numbers stand in stored files.
enum class WorldPropType {
    ALL = -1,  // only ever asked for
    NONE = 0,
    TREE = 1,
    FOLIAGE = 2,
    DIRT = 3,
    ROCK = 4,
    TERRAIN_OBJECT = 5,
    MARKER = 6,
    ANIMAL_SPAWNER = 7,
    ANIMAL_TARGET = 8,
    TEMP_OBJECT = 9,
    CRAFTING_MACHINE = 101,
    BUILDER_OBJECT = 200,
    WORLD_OBJECT = 201,
    ANIMAL = 300,
    AUTOBOT = 400,
    MONSTER = 500,
    FARM_ANIMAL = 601,
    FARM_PLANT = 602,
};
constexpr int LastValueOf(WorldPropType) { return 602; }

// What a terrain remembers of a thing that stands on it: a tree, a machine, an animal. The thing itself is only there while a player
// is near; it writes its own state into the data.
class WorldPropInfo : public Record {
public:
    WorldPropType type = WorldPropType::NONE;
    Vector3 position;  // from the corner of its chunk, at its height in the world; of a global prop: in the world
    Vector3 rotation;  // in degrees
    Vector3 scale = Vector3::ONE;
    std::string data;

    bool isGlobalProp = false;  // belongs to the whole terrain, not to a chunk
    bool isNotSaving = false;   // the file of global props leaves it out
    ChunkPosition chunkPos;     // the chunk that has last placed the thing

    // While the terrain keeps the thing itself, switched off (VoxelTerrainControl::StoreObject).
    bool isTerrainStored = false;
    Ref<SceneObject> propObject;

    WorldPropInfo() = default;
    WorldPropInfo(const Vector3& p_position, WorldPropType p_type, std::string p_data = "")
        : type(p_type), position(p_position), data(std::move(p_data)) {}
    WorldPropInfo(const Vector3& p_position, const Vector3& p_scale, const Vector3& p_rotation, WorldPropType p_type, std::string p_data = "")
        : type(p_type), position(p_position), rotation(p_rotation), scale(p_scale), data(std::move(p_data)) {}
    static Shared<WorldPropInfo> Create(const std::string& p_line);

    // One line of a props file.
    Table SaveAsObject() const;
    std::string Save() const;
    bool Load(const std::string& p_line);  // false, and nothing has changed, when it is faulty

    bool isHasData() const { return !data.empty(); }
    bool isHastableData() const { return data.starts_with('{') || data.starts_with('['); }
    std::optional<Table> dataHashtable() const;                                                                  // none when the data is no table
    bool isAllowToPool() const { return type >= WorldPropType::TREE && type <= WorldPropType::TERRAIN_OBJECT; }  // one is like the other
};

}  // namespace game
