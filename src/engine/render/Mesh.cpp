#include "engine/render/Mesh.h"

#include <bit>
#include <cstddef>
#include <span>
#include <string_view>

#include "engine/object/Background.h"
#include "engine/object/Register.h"
#include "engine/render/Graphics.h"
#include "engine/render/MeshSimplification.h"
#include "engine/render/Screen.h"

namespace engine {

REGISTER(Mesh)

const Bounds& Mesh::bounds() const {
    if (std::exchange(boxVersion, version) == version) return box;
    box = vertices.empty() ? Bounds() : Bounds{vertices[0], vertices[0]};
    for (const Vector3& vertex : vertices) box.Include(vertex);
    return box;
}

const std::vector<Bounds>& Mesh::boneBounds() const {
    if (std::exchange(boneBoxVersion, version) == version) return boneBoxes;
    boneBoxes.clear();
    for (std::size_t bone = 0; bone < bindPoses.size(); ++bone) {
        std::optional<Bounds> moved;
        for (std::size_t i = 0; i < vertices.size() && i < skins.size(); ++i)
            for (std::size_t part = 0; part < 4; ++part) {
                if (skins[i].bones[part] != bone || skins[i].parts[part] < 0.2f) continue;
                const Vector3 place = bindPoses[bone] * vertices[i];
                if (!moved) moved = Bounds{place, place};
                moved->Include(place);
            }
        boneBoxes.push_back(moved.value_or(Bounds()));
    }
    return boneBoxes;
}

// A level of detail. Until it is ready, its mesh is the one to be simplified, and belongs to another thread.
struct Mesh::Level {
    Mesh mesh;  // empty if the level is not worth drawing
    float distance;
    bool isReady = false;
};

using Batch = std::vector<std::shared_ptr<Mesh::Level>>;
static Batch waiting;
static std::weak_ptr<Batch> running;  // expires with its job

// Whether a level of detail is worth a draw call of its own: it saves a fifth of the triangles, but not all.
static bool IsWorthwhile(const Mesh& p_level, const Mesh& p_finer) {
    return !p_level.triangles.empty() && p_level.triangles.size() * 5 <= p_finer.triangles.size() * 4;
}

// Simplifies on another thread all meshes that wait for it, since that can take longer than a frame. The next ones wait until they are done.
static void SimplifyWaiting() {
    if (waiting.empty() || !running.expired()) return;
    const auto batch = std::make_shared<Batch>(std::exchange(waiting, {}));
    running = batch;
    Background::Run([batch](const std::stop_token& p_stop) -> Background::Result {
        for (const auto& level : *batch) {
            if (p_stop.stop_requested()) break;
            Mesh simplified = Coarsen(level->mesh, level->distance);
            level->mesh = IsWorthwhile(simplified, level->mesh) ? std::move(simplified) : Mesh();
        }
        return [batch] {
            for (const auto& level : *batch) level->isReady = true;
        };
    });
}

std::shared_ptr<const Mesh::Level> Mesh::CoarsenInBackground(float p_distance) const {
    const auto& level = waiting.emplace_back(std::make_shared<Level>(*this, p_distance));
    level->mesh.state = nullptr;  // OpenGL objects may only be released on this thread
    level->mesh.coarser = {};
    return level;
}

const Mesh& Mesh::Within(float p_distance) const {
    constexpr std::size_t LEAST = 80, LARGE = 5000;  // triangles: smaller meshes are not simplified, and larger ones more finely
    // Relative to the mesh's size; FINE for large meshes.
    constexpr std::array<float, 5> PARTS{0.004f, 0.007f, 0.012f, 0.022f, 0.04f}, FINE{0.0015f, 0.003f, 0.006f, 0.013f, 0.03f};
    constexpr float AT_WORST = 2.5f;  // the ratio of the greatest error to the mean one
    const std::size_t count = triangles.size() / 3;
    if (count < LEAST || keepsDetail) return *this;
    const float size = bounds().size().length();
    if (std::exchange(coarserVersion, version) != version) coarser = {};
    for (std::size_t i = PARTS.size(); i-- > 0;) {
        const float distance = size * (count > LARGE ? FINE : PARTS)[i];
        if (distance * AT_WORST > p_distance) continue;
        if (!coarser[i]) coarser[i] = CoarsenInBackground(distance);
        if (!coarser[i]->isReady) {
            SimplifyWaiting();
            return *this;
        }
        const Mesh* found = this;  // the last level up to that one that is worth its draw calls
        for (const auto& level : std::span(coarser).first(i + 1))
            if (level && level->isReady && IsWorthwhile(level->mesh, *found)) found = &level->mesh;
        return *found;
    }
    return *this;
}

static std::vector<Vector3> SmoothNormals(const std::vector<Vector3>& p_vertices, const std::vector<int>& p_triangles) {
    std::vector<Vector3> normals(p_vertices.size());
    for (std::size_t i = 0; i + 2 < p_triangles.size(); i += 3) {
        const auto a = static_cast<std::size_t>(p_triangles[i]), b = static_cast<std::size_t>(p_triangles[i + 1]),
                   c = static_cast<std::size_t>(p_triangles[i + 2]);
        const Vector3 normal = Cross(p_vertices[b] - p_vertices[a], p_vertices[c] - p_vertices[a]);  // large triangles count for more
        for (const std::size_t corner : {a, b, c}) normals[corner] += normal;
    }
    for (Vector3& normal : normals) normal = normal * (1 / std::max(normal.length(), 1e-20f));
    return normals;
}

void Mesh::RecalculateNormals() {
    normals = SmoothNormals(vertices, triangles);
    Changed();
}

// ---- Vertex buffers

namespace {

struct Vertex {
    Vector3 place;
    std::uint32_t normal;  // ten bits for each axis
    std::array<std::uint8_t, 4> color;
    Vector2 part;
    std::array<std::uint8_t, 4> bones, parts;
};

std::uint32_t Pack(const Vector3& p_normal) {
    const auto bits = [](float p_part) { return static_cast<std::uint32_t>(static_cast<int>(Round(std::clamp(p_part, -1.f, 1.f) * 511))) & 1023; };
    return bits(p_normal.x) | bits(p_normal.y) << 10 | bits(p_normal.z) << 20;
}

std::uint8_t ToByte(float p_part) { return static_cast<std::uint8_t>(Round(std::clamp(p_part, 0.f, 1.f) * 255)); }

template <class T> T At(const std::vector<T>& p_list, std::size_t p_index, const T& p_default = {}) {
    return p_index < p_list.size() ? p_list[p_index] : p_default;
}

// Texture coordinates for a mesh that has none: the picture covers the front from the top down, and is as wide as the mesh.
Vector2 PartOfFront(const Bounds& p_box, const Vector3& p_vertex) {
    const float width = std::max(p_box.size().x, 1e-5f);
    return {(p_box.max.x - p_vertex.x) / width, 1 - (p_box.max.y - p_vertex.y) / width};
}

std::vector<Vertex> VerticesOf(const Mesh& p_mesh) {
    const std::vector<Vector3> normals = p_mesh.normals.empty() ? SmoothNormals(p_mesh.vertices, p_mesh.triangles) : p_mesh.normals;
    std::vector<Vertex> vertices;
    for (std::size_t i = 0; i < p_mesh.vertices.size(); ++i) {
        const Color color = At(p_mesh.colors, i);
        const Mesh::Skin skin = At(p_mesh.skins, i);
        vertices.push_back({p_mesh.vertices[i],
                            Pack(At(normals, i)),
                            {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)},
                            p_mesh.uvs.empty() ? PartOfFront(p_mesh.bounds(), p_mesh.vertices[i]) : At(p_mesh.uvs, i),
                            skin.bones,
                            {ToByte(skin.parts[0]), ToByte(skin.parts[1]), ToByte(skin.parts[2]), ToByte(skin.parts[3])}});
    }
    return vertices;
}

// Merges duplicate vertices, which coplanar triangles often have, so that each is shaded once.
void MergeDuplicates(std::vector<Vertex>& p_vertices, std::vector<int>& p_triangles) {
    const auto bytesOf = [](const Vertex& p_vertex) { return std::string_view(reinterpret_cast<const char*>(&p_vertex), sizeof p_vertex); };
    std::vector<int> found(std::bit_ceil(p_vertices.size() * 2 + 1), -1);  // a hash table with open addressing, of indices
    std::vector<int> newIndices;
    newIndices.reserve(p_vertices.size());
    std::size_t count = 0;
    for (const Vertex& vertex : p_vertices) {
        std::size_t place = std::hash<std::string_view>()(bytesOf(vertex)) & (found.size() - 1);
        const auto isOther = [&](int p_index) { return p_index >= 0 && bytesOf(p_vertices[static_cast<std::size_t>(p_index)]) != bytesOf(vertex); };
        while (isOther(found[place])) place = (place + 1) & (found.size() - 1);
        if (found[place] < 0) {
            found[place] = static_cast<int>(count);
            p_vertices[count++] = vertex;
        }
        newIndices.push_back(found[place]);
    }
    p_vertices.resize(count);
    for (int& corner : p_triangles) corner = newIndices[static_cast<std::size_t>(corner)];
}

// The displacements of each vertex and its normal, for one blend shape after the other.
std::vector<Texel> ShapesOf(const Mesh& p_mesh) {
    std::vector<Texel> texels;
    if (p_mesh.blendShapes.empty()) return texels;
    const std::vector<Vector3> normals = SmoothNormals(p_mesh.vertices, p_mesh.triangles);
    for (const Mesh::BlendShape& shape : p_mesh.blendShapes) {
        std::vector<Vector3> vertices = p_mesh.vertices;
        for (std::size_t i = 0; i < vertices.size(); ++i) vertices[i] += At(shape.moves, i);
        const std::vector<Vector3> turned = SmoothNormals(vertices, p_mesh.triangles);
        for (std::size_t i = 0; i < vertices.size(); ++i) {
            const Vector3 move = At(shape.moves, i), turn = turned[i] - normals[i];
            texels.push_back({move.x, move.y, move.z});
            texels.push_back({turn.x, turn.y, turn.z});
        }
    }
    return texels;
}

}  // namespace

Mesh::State& Mesh::State::Of(const Mesh& p_mesh) {
    std::shared_ptr<State>& state = p_mesh.state;
    if (!state || state->owner != &p_mesh || state->version != p_mesh.version) state = std::make_shared<State>(p_mesh);
    return *state;
}

Mesh::State::State(const Mesh& p_mesh) : owner(&p_mesh), version(p_mesh.version) {
    std::vector<Vertex> vertices = VerticesOf(p_mesh);
    std::vector<int> triangles = p_mesh.triangles;
    if (p_mesh.blendShapes.empty()) MergeDuplicates(vertices, triangles);
    vertexCount = static_cast<int>(vertices.size());
    indexCount = static_cast<int>(triangles.size());
    if (!p_mesh.blendShapes.empty()) {
        std::vector<Texel> texels = ShapesOf(p_mesh);
        shapes.Fill(texels, SHAPES_UNIT);
    }

    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    glGenBuffers(1, &vertexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size() * sizeof(int)), triangles.data(), GL_STATIC_DRAW);
    const auto add = [](GLuint p_place, int p_count, GLenum p_type, GLboolean p_isPart, std::size_t p_offset) {
        glEnableVertexAttribArray(p_place);
        glVertexAttribPointer(p_place, p_count, p_type, p_isPart, sizeof(Vertex), reinterpret_cast<const void*>(p_offset));
    };
    add(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, place));
    add(1, 4, GL_INT_2_10_10_10_REV, GL_TRUE, offsetof(Vertex, normal));
    add(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
    add(3, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, part));
    add(4, 4, GL_UNSIGNED_BYTE, GL_FALSE, offsetof(Vertex, bones));
    add(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, parts));
}

Mesh::State::~State() {
    if (!Screen::isOpen()) return;
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void Mesh::State::Draw(int p_count) const {
    glBindVertexArray(array);
    glDrawElementsInstanced(GL_TRIANGLES, indexCount, GL_UNSIGNED_INT, nullptr, p_count);
}

}  // namespace engine
