#include "engine/gfx/stage/mesh_buffers.h"

#include <epoxy/gl.h>

#include "engine/gfx/device.h"

namespace engine {

Mesh::Buffers::Buffers() : generation(Device::Current()->Generation()) {
    glGenVertexArrays(1, &layout);
    glGenBuffers(1, &vertices);
    glGenBuffers(2, indices);
}

Mesh::Buffers::~Buffers() {
    const Device* device = Device::Current();
    if (!device || device->Generation() != generation) return;
    glDeleteVertexArrays(1, &layout);
    glDeleteBuffers(1, &vertices);
    glDeleteBuffers(2, indices);
}

void Mesh::OnRelease() {
    m_buffers.reset();
}

void Mesh::DrawPart(size_t part, bool light) const {
    if (!m_buffers || m_buffers->generation != Device::Current()->Generation()) {
        m_buffers = std::make_unique<Buffers>();
        glBindVertexArray(m_buffers->layout);
        glBindBuffer(GL_ARRAY_BUFFER, m_buffers->vertices);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vertices.size() * sizeof(MeshVertex)),
                     m_vertices.data(), GL_STATIC_DRAW);
        auto attribute = [](GLuint place, GLint size, GLenum kind, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, size, kind, kind != GL_FLOAT, sizeof(MeshVertex),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 3, GL_FLOAT, offsetof(MeshVertex, position));
        attribute(1, 3, GL_FLOAT, offsetof(MeshVertex, normal));
        attribute(2, 2, GL_FLOAT, offsetof(MeshVertex, uv));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, colour));
        for (int shape : {0, 1}) {
            const std::vector<uint32_t>& indices = (shape ? LightTriangles() : m_triangles).indices;
            glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers->indices[shape]);
            glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(),
                         GL_STATIC_DRAW);
        }
    }
    glBindVertexArray(m_buffers->layout);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers->indices[light]);
    const SubMesh& drawn = (light ? LightTriangles() : m_triangles).parts[part];
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(drawn.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t{drawn.first} * 4));
}

}  // namespace engine
