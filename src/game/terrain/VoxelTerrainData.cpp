#include "game/terrain/VoxelTerrainData.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"

namespace game {

REGISTER(VoxelTerrainData)

// ---- Chunks

Ref<VoxelTerrainDataChunk> VoxelTerrainData::GetChunkData(ChunkPosition p_chunk) const {
    const auto found = chunks.find(p_chunk);
    return found == chunks.end() ? nullptr : found->second.get();
}

VoxelTerrainDataChunk& VoxelTerrainData::CreateNewChunkData(ChunkPosition p_chunk, float p_height, int p_material) {
    auto& chunk = chunks[p_chunk];
    chunk = std::make_unique<VoxelTerrainDataChunk>(*this, p_chunk, chunkSize, p_height, p_material);
    return *chunk;
}

// ---- The ground

const VoxelTerrainDataColumn* VoxelTerrainData::GetColumn(int p_x, int p_z) const {
    if (chunkSize <= 0) return nullptr;
    const ChunkPosition place{p_x / chunkSize, p_z / chunkSize};
    const auto found = chunks.find(place);
    return found == chunks.end() ? nullptr : found->second->GetColumn(p_x - place.x * chunkSize, p_z - place.z * chunkSize);
}

float VoxelTerrainData::GetTerrainHeight(int p_x, int p_z) const {
    const VoxelTerrainDataColumn* column = GetColumn(p_x, p_z);
    return column ? column->maxHeight() : baseHeight;
}

int VoxelTerrainData::GetTerrainTopMaterial(int p_x, int p_z) const {
    const VoxelTerrainDataColumn* column = GetColumn(p_x, p_z);
    return column ? column->GetTopMaterial() : 0;
}

// A square of four columns is drawn as two triangles.
float VoxelTerrainData::GetTerrainExactHeight(float p_x, float p_z) const {
    const int x = Truncate(p_x), z = Truncate(p_z);
    const float alongX = p_x - static_cast<float>(x), alongZ = p_z - static_cast<float>(z);
    const float near = GetTerrainHeight(x, z), far = GetTerrainHeight(x + 1, z + 1);
    if (alongX < alongZ) {
        const float side = GetTerrainHeight(x, z + 1);
        return near + alongZ * (side - near) + alongX * (far - side);
    }
    const float side = GetTerrainHeight(x + 1, z);
    return near + alongX * (side - near) + alongZ * (far - side);
}

float VoxelTerrainData::GetTerrainLowestHeight(float p_x, float p_z) const {
    const int x = Truncate(p_x), z = Truncate(p_z);
    return std::min({GetTerrainHeight(x, z), GetTerrainHeight(x, z + 1), GetTerrainHeight(x + 1, z), GetTerrainHeight(x + 1, z + 1)});
}

bool VoxelTerrainData::IsGroundSolid(const Vector3& p_position) const {
    const VoxelTerrainDataColumn* column = GetColumn(Truncate(p_position.x), Truncate(p_position.z));
    return column ? column->IsGroundSolid(p_position.y) : p_position.y <= baseHeight;
}

// At the edge there is a neighbour on one side only, whose distance is half of that between two.
Vector3 VoxelTerrainData::GetTerrainNormalV3(int p_x, int p_z, int p_radius) const {
    const int last = terrainSize - 1;
    const auto before = [&](int p_place) { return std::max(p_place - p_radius, 0); };
    const auto after = [&](int p_place) { return std::min(p_place + p_radius, last); };
    const auto atEdge = [&](int p_place) { return p_place < 1 || p_place >= last ? 2.f : 1.f; };
    const float alongX = GetTerrainHeight(after(p_x), p_z) - GetTerrainHeight(before(p_x), p_z);
    const float alongZ = GetTerrainHeight(p_x, after(p_z)) - GetTerrainHeight(p_x, before(p_z));
    return Vector3{alongX * atEdge(p_x), 1, alongZ * atEdge(p_z)}.normalized();
}

float VoxelTerrainData::GetTerrainSlope(int p_x, int p_z, int p_radius) const { return std::acos(GetTerrainNormalV3(p_x, p_z, p_radius).y); }

float VoxelTerrainData::GetTerrainMaxHeight() const {
    float highest = 0;
    for (const auto& [place, chunk] : chunks) highest = std::max(highest, chunk->maxHeight());
    return highest;
}

}  // namespace game
