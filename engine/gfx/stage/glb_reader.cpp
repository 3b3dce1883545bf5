#include <stdexcept>

#include "engine/core/records/json.h"
#include "engine/gfx/stage/model.h"

namespace engine {
namespace {

struct GlbAttributes {
    int POSITION = -1, NORMAL = -1, TEXCOORD_0 = -1, COLOR_0 = -1;
    JSON_FIELDS(POSITION, NORMAL, TEXCOORD_0, COLOR_0)
};
struct GlbPrimitive {
    GlbAttributes attributes;
    int indices = -1, mode = 4;
    JSON_FIELDS(attributes, indices, mode)
};
struct GlbMesh {
    std::vector<GlbPrimitive> primitives;
    JSON_FIELDS(primitives)
};
struct GlbNode {
    std::string name;
    std::vector<int> children;
    std::vector<float> translation, rotation, scale, matrix;
    int mesh = -1;
    JSON_FIELDS(name, children, translation, rotation, scale, mesh, matrix)
};
struct GlbScene {
    std::vector<int> nodes;
    JSON_FIELDS(nodes)
};
struct GlbAccessor {
    int bufferView = -1;
    int64_t byteOffset = 0;
    int componentType = 0;
    int64_t count = 0;
    std::string type;
    bool normalized = false;
    JSON_FIELDS(bufferView, byteOffset, componentType, count, type, normalized)
};
struct GlbView {
    int buffer = 0;
    int64_t byteOffset = 0, byteLength = 0, byteStride = 0;
    JSON_FIELDS(buffer, byteOffset, byteLength, byteStride)
};
struct GlbDocument {
    int scene = 0;
    std::vector<GlbScene> scenes;
    std::vector<GlbNode> nodes;
    std::vector<GlbMesh> meshes;
    std::vector<GlbAccessor> accessors;
    std::vector<GlbView> bufferViews;
    JSON_FIELDS(scene, scenes, nodes, meshes, accessors, bufferViews)
};

void Require(bool fine, const char* otherwise) {
    if (!fine) throw std::runtime_error(otherwise);
}

template <class T>
const T& At(const std::vector<T>& list, int index) {
    Require(index >= 0 && static_cast<size_t>(index) < list.size(), "a reference leads nowhere");
    return list[static_cast<size_t>(index)];
}

// A small file may name the same bytes again and again: what it may unfold to is limited.
constexpr int64_t kMostVertices = 4'000'000;
constexpr int64_t kMostIndices = 24'000'000;

class GlbReader {
public:
    explicit GlbReader(std::string_view file) {
        Require(file.size() >= 20 && file.starts_with("glTF") && Word(file, 4) == 2, "not a binary glTF 2 file");
        for (size_t at = 12; at + 8 <= file.size();) {
            const size_t size = Word(file, at);
            Require(size <= file.size() - at - 8, "the file ends early");
            const std::string_view kind = file.substr(at + 4, 4), chunk = file.substr(at + 8, size);
            if (at == 12) {
                Require(kind == "JSON", "the file does not begin with its description");
                std::string reason;
                std::optional<GlbDocument> document = json::Read<GlbDocument>(chunk, &reason);
                if (!document) throw std::runtime_error("the description cannot be read: " + reason);
                m_document = std::move(*document);
            } else if (kind == std::string_view("BIN\0", 4) && m_binary.empty()) {
                m_binary = chunk;
            }
            at += 8 + size;
        }
    }

    void Read(Model& model) {
        if (m_document.scenes.empty()) return;
        m_meshes.resize(m_document.meshes.size());
        m_used.resize(m_document.nodes.size());
        // Parents first, children in their order, without recursion: the depth is the file's choice.
        std::vector<std::pair<int, int>> open;
        auto push = [&](const std::vector<int>& nodes, int parent) {
            for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) open.emplace_back(*node, parent);
        };
        push(At(m_document.scenes, m_document.scene).nodes, -1);
        while (!open.empty()) {
            const auto [index, parent] = open.back();
            open.pop_back();
            const GlbNode& node = At(m_document.nodes, index);
            Require(!m_used[static_cast<size_t>(index)], "a node has two parents");
            m_used[static_cast<size_t>(index)] = true;
            push(node.children, static_cast<int>(model.nodes.size()));
            model.nodes.push_back(ReadNode(node, parent));
        }
    }

private:
    static uint32_t Word(std::string_view file, size_t at) {
        uint32_t word;
        std::memcpy(&word, file.data() + at, 4);
        return word;
    }

    ModelNode ReadNode(const GlbNode& node, int parent) {
        Require(node.matrix.empty(), "a node is placed by a matrix, which is not supported");
        ModelNode read{node.name, parent};
        auto finite = [](const std::vector<float>& list) {
            return std::ranges::all_of(list, [](float value) { return std::isfinite(value); });
        };
        Require(finite(node.translation) && finite(node.rotation) && finite(node.scale), "a node lies nowhere");
        if (const auto& t = node.translation; t.size() == 3) read.position = {t[0], t[1], t[2]};
        if (const auto& s = node.scale; s.size() == 3) read.scale = {s[0], s[1], s[2]};
        if (const auto& r = node.rotation; r.size() == 4) read.rotation = glm::quat(r[3], r[0], r[1], r[2]);
        if (node.mesh >= 0) {
            const GlbMesh& mesh = At(m_document.meshes, node.mesh);
            Shared<Mesh>& known = m_meshes[static_cast<size_t>(node.mesh)];
            if (!known) known = ReadMesh(mesh);
            read.mesh = known;
        }
        return read;
    }

    // Calls `use(index, component values)` for every element.
    template <class Use>
    void ForEach(int accessorIndex, std::string_view type, int components, Use use) {
        const GlbAccessor& accessor = At(m_document.accessors, accessorIndex);
        const GlbView& view = At(m_document.bufferViews, accessor.bufferView);
        Require(accessor.type.starts_with(type), "an attribute has an unusual form");
        const int kind = accessor.componentType;
        const int64_t size = kind == 5126 || kind == 5125 ? 4 : kind == 5123 ? 2 : kind == 5121 ? 1 : 0;
        Require(size != 0, "an attribute has an unusual kind of number");
        const int64_t element = size * components, stride = view.byteStride ? view.byteStride : element;
        const int64_t binary = static_cast<int64_t>(m_binary.size());
        Require(view.byteOffset >= 0 && view.byteOffset <= binary && view.byteLength >= 0 &&
                    view.byteLength <= binary - view.byteOffset && view.buffer == 0 && stride >= element &&
                    stride <= 252 && accessor.byteOffset >= 0 && accessor.byteOffset <= view.byteLength &&
                    accessor.count >= 0 && accessor.count <= kMostIndices &&
                    (accessor.count == 0 ||
                     (accessor.count - 1) * stride + element <= view.byteLength - accessor.byteOffset),
                "an attribute lies outside the file");
        const char* from = m_binary.data() + view.byteOffset + accessor.byteOffset;
        for (int64_t i = 0; i < accessor.count; ++i, from += stride) {
            std::array<double, 4> values{};
            for (int c = 0; c < components; ++c) {
                const char* at = from + c * size;
                double& value = values[static_cast<size_t>(c)];
                if (kind == 5126) value = Value<float>(at);
                if (kind == 5125) value = Value<uint32_t>(at);
                if (kind == 5123) value = Value<uint16_t>(at) / (accessor.normalized ? 65535.0 : 1.0);
                if (kind == 5121) value = Value<uint8_t>(at) / (accessor.normalized ? 255.0 : 1.0);
                Require(std::isfinite(value), "a point lies nowhere");
            }
            use(static_cast<size_t>(i), values);
        }
    }
    template <class T>
    static T Value(const char* at) {
        T value;
        std::memcpy(&value, at, sizeof value);
        return value;
    }

    Shared<Mesh> ReadMesh(const GlbMesh& mesh) {
        std::vector<MeshVertex> vertices;
        MeshTriangles triangles;
        GlbAttributes last;
        size_t base = 0;
        for (const GlbPrimitive& part : mesh.primitives) {
            Require(part.mode == 4, "a mesh is not made of triangles");
            const GlbAttributes& attributes = part.attributes;
            // Parts of one mesh usually share their vertices.
            if (attributes.POSITION != last.POSITION || attributes.NORMAL != last.NORMAL ||
                attributes.TEXCOORD_0 != last.TEXCOORD_0 || attributes.COLOR_0 != last.COLOR_0) {
                base = vertices.size();
                AddVertices(vertices, attributes);
                last = attributes;
            }
            const size_t first = triangles.indices.size(), count = vertices.size() - base;
            auto add = [&](size_t, const std::array<double, 4>& value) {
                Require(value[0] < static_cast<double>(count), "a triangle has a corner that does not exist");
                triangles.indices.push_back(static_cast<uint32_t>(base + static_cast<size_t>(value[0])));
            };
            if (part.indices >= 0) {
                m_indices += At(m_document.accessors, part.indices).count;
                Require(m_indices <= kMostIndices, "too many triangles");
                ForEach(part.indices, "SCALAR", 1, add);
            } else {
                for (size_t i = 0; i < count; ++i) triangles.indices.push_back(static_cast<uint32_t>(base + i));
            }
            const size_t added = triangles.indices.size() - first;
            Require(added % 3 == 0, "a triangle lacks a corner");
            triangles.parts.push_back({static_cast<uint32_t>(first), static_cast<uint32_t>(added)});
        }
        Require(!vertices.empty(), "a mesh is empty");
        return MakeShared<Mesh>(std::move(vertices), std::move(triangles));
    }

    void AddVertices(std::vector<MeshVertex>& vertices, const GlbAttributes& attributes) {
        const int64_t count = At(m_document.accessors, attributes.POSITION).count;
        m_vertices += std::max<int64_t>(count, 0);
        Require(count >= 0 && m_vertices <= kMostVertices, "too many points");
        for (int other : {attributes.NORMAL, attributes.TEXCOORD_0, attributes.COLOR_0})
            Require(other < 0 || At(m_document.accessors, other).count == count, "attributes differ in length");
        const size_t base = vertices.size();
        // The file's own bytes decide how much memory is taken, not the number that it names.
        ForEach(attributes.POSITION, "VEC3", 3,
                [&](size_t, const auto& v) { vertices.emplace_back().position = glm::vec3(v[0], v[1], v[2]); });
        if (attributes.NORMAL >= 0)
            ForEach(attributes.NORMAL, "VEC3", 3,
                    [&](size_t i, const auto& v) { vertices[base + i].normal = glm::vec3(v[0], v[1], v[2]); });
        if (attributes.TEXCOORD_0 >= 0)
            ForEach(attributes.TEXCOORD_0, "VEC2", 2,
                    [&](size_t i, const auto& v) { vertices[base + i].uv = glm::vec2(v[0], 1 - v[1]); });
        if (attributes.COLOR_0 < 0) return;
        const bool opaque = At(m_document.accessors, attributes.COLOR_0).type == "VEC3";
        ForEach(attributes.COLOR_0, "VEC", opaque ? 3 : 4, [&](size_t i, const auto& v) {
            for (int c = 0; c < (opaque ? 3 : 4); ++c)
                vertices[base + i].colour[c] =
                    static_cast<uint8_t>(std::clamp(v[static_cast<size_t>(c)], 0.0, 1.0) * 255 + 0.5);
        });
    }

    GlbDocument m_document;
    std::string_view m_binary;
    std::vector<Shared<Mesh>> m_meshes;
    std::vector<bool> m_used;
    int64_t m_vertices = 0, m_indices = 0;
};

}  // namespace

Shared<Model> ReadGlb(std::string_view bytes, std::string* error) {
    try {
        Shared<Model> model = MakeShared<Model>();
        GlbReader(bytes).Read(*model);
        return model;
    } catch (const std::exception& failure) {
        if (error) *error = failure.what();
        return {};
    }
}

}  // namespace engine
