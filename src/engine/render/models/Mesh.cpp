/*
 * Holds a mesh's triangles in memory and hands them to OpenGL when they are first drawn. Create
 * checks and takes over the data; Changed, also called after each Rewrite, renews the bounds and
 * marks the vertices as stale. Bind makes the buffers if needed, uploads stale vertices and points
 * to the instances; Draw then relies on the vertex array that Bind selected. Indices and flexes
 * are uploaded just once, since they don't change after Create.
 */
#include "engine/render/models/Mesh.h"

#include "engine/base/program/Log.h"
#include "engine/render/MeshInstance.h"
#include "engine/render/Window.h"

#include <epoxy/gl.h>

#include <algorithm>

std::shared_ptr<Mesh> Mesh::Create(std::vector<MeshVertex> vertices, std::vector<uint32_t> indices,
                                   std::vector<MeshPart> parts, std::vector<Flex> flexes)
{
    size_t vertexCount = vertices.size(), indexCount = indices.size();
    ASSERT(std::all_of(indices.begin(), indices.end(), [&](uint32_t index) { return index < vertexCount; }),
           "an index of a mesh must mean one of its vertices");
    if (parts.empty()) parts.push_back({0, static_cast<uint32_t>(indexCount)});
    for (const MeshPart& part : parts)
        ASSERT(size_t{part.firstIndex} + part.indexCount <= indexCount, "a part of a mesh must lie in its indices");
    ASSERT(flexes.empty() || flexes.size() == vertexCount, "each vertex must have a flex, or none");

    // The constructor is private, so std::make_shared could not call it.
    std::shared_ptr<Mesh> mesh(new Mesh);
    mesh->m_vertices = std::move(vertices);
    mesh->m_indices = std::move(indices);
    mesh->m_parts = std::move(parts);
    mesh->m_flexes = std::move(flexes);
    mesh->Changed();
    return mesh;
}

Mesh::~Mesh()
{
    // Without an array the mesh was never bound and has no buffers; without a usable window there
    // must be no GL calls.
    if (!m_array || !Window::CanDraw()) return;
    glDeleteBuffers(1, &m_vertexBuffer);
    glDeleteBuffers(1, &m_indexBuffer);
    glDeleteBuffers(1, &m_flexBuffer); // 0, that of other meshes, is ignored
    glDeleteVertexArrays(1, &m_array);
}

void Mesh::Changed()
{
    m_isStale = true;
    // Without vertices there is no first one to start from, and the bounds stay as they were.
    if (m_vertices.empty()) return;
    Vec3 lowest = m_vertices[0].position, highest = lowest;
    for (const MeshVertex& vertex : m_vertices) {
        lowest = glm::min(lowest, vertex.position);
        highest = glm::max(highest, vertex.position);
    }
    // From 1 to 5 along an axis, the centre is 3 and the extent 2.
    m_bounds = {(lowest + highest) * 0.5f, (highest - lowest) * 0.5f};
}

static const void* At(size_t offset) { return reinterpret_cast<const void*>(offset); }

void Mesh::MakeBuffers() const
{
    glGenVertexArrays(1, &m_array);
    glGenBuffers(1, &m_vertexBuffer);
    glGenBuffers(1, &m_indexBuffer);
    glBindVertexArray(m_array);
    // The vertex array remembers this binding, so it must be bound before the index buffer.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_indices.size() * sizeof(uint32_t)),
                 m_indices.data(), GL_STATIC_DRAW);
    // Each attribute pointer below takes the buffer bound at that moment. Its contents follow in
    // Bind, as m_isStale is still true.
    glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
    constexpr GLsizei size = sizeof(MeshVertex);
    for (GLuint attribute = 0; attribute <= 9; ++attribute) glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, size, At(offsetof(MeshVertex, position)));
    glVertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, size, At(offsetof(MeshVertex, normal)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, size, At(offsetof(MeshVertex, uv)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, size, At(offsetof(MeshVertex, rgba)));
    // Joints stay whole numbers for the shader, while colours and weights are scaled so that 255
    // becomes 1.
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, size, At(offsetof(MeshVertex, joints)));
    glVertexAttribPointer(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, size, At(offsetof(MeshVertex, weights)));
    // Attributes 6 to 9 advance once per instance instead of once per vertex; Bind sets their
    // pointers.
    for (GLuint attribute = 6; attribute <= 9; ++attribute) glVertexAttribDivisor(attribute, 1);
    if (m_flexes.empty()) return;
    glGenBuffers(1, &m_flexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, m_flexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_flexes.size() * sizeof(Flex)), m_flexes.data(),
                 GL_STATIC_DRAW);
    // Four attributes of four numbers cover the 16 numbers of a Flex.
    for (GLuint i = 0; i < 4; ++i) {
        glEnableVertexAttribArray(10 + i);
        glVertexAttribIPointer(10 + i, 4, GL_UNSIGNED_INT, sizeof(Flex), At(i * 4 * sizeof(uint32_t)));
    }
}

void Mesh::Bind(unsigned instanceBuffer, size_t instanceOffset) const
{
    if (!m_array) MakeBuffers();
    glBindVertexArray(m_array);
    if (m_isStale) {
        glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vertices.size() * sizeof(MeshVertex)),
                     m_vertices.data(), GL_DYNAMIC_DRAW);
        m_isStale = false;
    }
    // The buffer and offset may differ from call to call, so these pointers are set anew each
    // time.
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
    for (GLuint row = 0; row < 4; ++row)
        glVertexAttribPointer(6 + row, 4, GL_FLOAT, GL_FALSE, sizeof(MeshInstance),
                              At(instanceOffset + row * sizeof(Vec4)));
}

void Mesh::Draw(const MeshPart& part, int instances) const
{
    // OpenGL wants the start in bytes: a part from index 6 begins at byte 24.
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(part.indexCount), GL_UNSIGNED_INT,
                            At(part.firstIndex * sizeof(uint32_t)), instances);
}
