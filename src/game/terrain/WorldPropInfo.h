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

struct VoxelTerrainGrowthVO;

// The types of props. The numbers are part of stored files.
enum class WorldPropType {
    ALL = -1,  // only for queries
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

// The record of an object on the terrain, such as a tree, a machine or an animal. The object itself exists only while a player is near, and saves its
// state in data.
class WorldPropInfo : public Record {
public:
    WorldPropType type = WorldPropType::NONE;
    Vector3 position;  // relative to the corner of the chunk, with an absolute height; in world space for global props
    Vector3 rotation;  // in degrees
    Vector3 scale = Vector3::ONE;
    std::string data;

    bool isGlobalProp = false;  // belongs to the whole terrain, not to a chunk
    bool isNotSaving = false;   // not written to the file of global props
    ChunkPosition chunkPos;     // the chunk that has placed the object last

    // For generated plants, which are not saved: the rule by which this one grew.
    const VoxelTerrainGrowthVO* growth = nullptr;
    int material = 0;  // of the surface on which it grew

    // Set while the terrain keeps the inactive object (VoxelTerrainControl::StoreObject).
    bool isTerrainStored = false;
    Ref<SceneObject> propObject;

    WorldPropInfo() = default;
    WorldPropInfo(const Vector3& p_position, WorldPropType p_type, std::string p_data = "")
        : type(p_type), position(p_position), data(std::move(p_data)) {}
    WorldPropInfo(const Vector3& p_position, const Vector3& p_scale, const Vector3& p_rotation, WorldPropType p_type, std::string p_data = "")
        : type(p_type), position(p_position), rotation(p_rotation), scale(p_scale), data(std::move(p_data)) {}
    static Shared<WorldPropInfo> Create(const std::string& p_line);

    // The format of a line in a props file.
    Table SaveAsObject() const;
    std::string Save() const;
    bool Load(const std::string& p_line);  // returns false and changes nothing if the line is invalid

    bool isHasData() const { return !data.empty(); }
    bool isHastableData() const { return data.starts_with('{') || data.starts_with('['); }
    std::optional<Table> dataHashtable() const;                                                                  // none if the data are not a table
    bool isAllowToPool() const { return type >= WorldPropType::TREE && type <= WorldPropType::TERRAIN_OBJECT; }  // interchangeable objects
};

}  // namespace game
