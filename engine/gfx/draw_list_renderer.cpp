#include "engine/gfx/draw_list_renderer.h"

#include <epoxy/gl.h>

#include <glm/vec4.hpp>

#include "engine/gfx/flat/painter.h"
#include "engine/gfx/flat/programs.h"

namespace engine {
namespace {

void Attribute(unsigned index, int count, size_t stride, size_t offset, bool isColour = false) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, isColour ? GL_UNSIGNED_BYTE : GL_FLOAT, isColour, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(offset));
}

}  // namespace

struct DrawListRenderer::Resources {
    Batches batches;
    GlyphAtlas atlas;
    FlatPrograms programs;
    unsigned arrays[2] = {};
    unsigned buffers[2] = {};
    unsigned indices = 0;
    size_t indexedQuads = 0;

    Resources() {
        glGenVertexArrays(2, arrays);
        glGenBuffers(2, buffers);
        glGenBuffers(1, &indices);
        glBindVertexArray(arrays[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        Attribute(0, 2, sizeof(PlainVertex), offsetof(PlainVertex, position));
        Attribute(1, 2, sizeof(PlainVertex), offsetof(PlainVertex, texture));
        Attribute(2, 4, sizeof(PlainVertex), offsetof(PlainVertex, colour), true);
        glBindVertexArray(arrays[1]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
        Attribute(0, 2, sizeof(ShapeVertex), offsetof(ShapeVertex, position));
        Attribute(1, 2, sizeof(ShapeVertex), offsetof(ShapeVertex, texture));
        Attribute(2, 2, sizeof(ShapeVertex), offsetof(ShapeVertex, local));
        Attribute(3, 2, sizeof(ShapeVertex), offsetof(ShapeVertex, half));
        Attribute(4, 3, sizeof(ShapeVertex), offsetof(ShapeVertex, form));
        Attribute(5, 4, sizeof(ShapeVertex), offsetof(ShapeVertex, colour), true);
        Attribute(6, 4, sizeof(ShapeVertex), offsetof(ShapeVertex, second), true);
        glBindVertexArray(0);
    }
    ~Resources() {
        glDeleteVertexArrays(2, arrays);
        glDeleteBuffers(2, buffers);
        glDeleteBuffers(1, &indices);
    }

    // Every quad is drawn as two triangles with the same pattern of corners.
    void PrepareIndices(size_t quads) {
        if (quads <= indexedQuads) return;
        indexedQuads = std::max<size_t>(4096, quads * 2);
        std::vector<uint32_t> numbers;
        numbers.reserve(indexedQuads * 6);
        for (uint32_t i = 0; i < indexedQuads; ++i)
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) numbers.push_back(i * 4 + corner);
        glBindVertexArray(arrays[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(numbers.size() * 4), numbers.data(),
                     GL_STATIC_DRAW);
    }

    // All batches of a kind lie one after another in its buffer.
    template <class T>
    size_t Upload(int kind, std::vector<T> Batches::Batch::* member) {
        size_t count = 0;
        for (size_t i = 0; i < batches.Count(); ++i) count += (batches[i].*member).size();
        if (count == 0) return 0;
        glBindBuffer(GL_ARRAY_BUFFER, buffers[kind]);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(T)), nullptr, GL_STREAM_DRAW);
        size_t at = 0;
        for (size_t i = 0; i < batches.Count(); ++i) {
            const std::vector<T>& vertices = batches[i].*member;
            if (!vertices.empty())
                glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(at * sizeof(T)),
                                static_cast<GLsizeiptr>(vertices.size() * sizeof(T)), vertices.data());
            at += vertices.size();
        }
        return count / 4;
    }
};

DrawListRenderer::DrawListRenderer() : m_resources(std::make_unique<Resources>()) {}
DrawListRenderer::~DrawListRenderer() = default;

void DrawListRenderer::Draw(const DrawList& list, int width, int height, const DrawArea& area) {
    Resources& resources = *m_resources;
    FlatPainter painter(list, resources.batches, resources.atlas, width, height, area);
    unsigned generation = resources.atlas.Generation();
    painter.Paint();
    // The atlas ran full on the way and started anew: what was placed before that is gone.
    if (generation != resources.atlas.Generation()) {
        resources.batches.Start(width, height);
        painter.Paint();
    }
    const Batches& batches = resources.batches;
    const size_t plain = resources.Upload(0, &Batches::Batch::plain);
    const size_t shapes = resources.Upload(1, &Batches::Batch::shapes);
    m_quads = static_cast<int>(plain + shapes);
    m_drawCalls = static_cast<int>(batches.Count());
    resources.PrepareIndices(std::max(plain, shapes));

    glActiveTexture(GL_TEXTURE0);
    resources.atlas.Bind();
    const unsigned atlasTexture = resources.atlas.Texture();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_FALSE);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glBlendEquation(GL_FUNC_ADD);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    size_t first[2] = {};
    bool isClipped = false;
    for (size_t i = 0; i < batches.Count(); ++i) {
        const Batches::Batch& batch = batches[i];
        const BatchKey& key = batch.key;
        ShaderProgram& program = resources.programs.Get(key.program, key.roundClip >= 0);
        program.Use();
        program.Set("toClip", glm::vec2(2.0f / static_cast<float>(width), 2.0f / static_cast<float>(height)));
        if (key.roundClip >= 0) {
            const FlatPainter::RoundClip clip = painter.RoundClipInPixels(key.roundClip);
            program.Set("clipBox", glm::vec4(clip.middle.x, clip.middle.y, clip.half.x, clip.half.y));
            program.Set("clipCorners", glm::vec4(clip.corners.lowerLeft, clip.corners.lowerRight,
                                                 clip.corners.upperRight, clip.corners.upperLeft));
        }
        key.isBlended ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
        const bool needsClip = !key.scissor.IsEmpty();
        if (needsClip != isClipped) needsClip ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
        isClipped = needsClip;
        if (needsClip)
            glScissor(static_cast<int>(key.scissor.x), static_cast<int>(key.scissor.y),
                      static_cast<int>(key.scissor.width), static_cast<int>(key.scissor.height));
        const bool isText = key.program == FlatProgram::Glyph || key.program == FlatProgram::SoftGlyph;
        if (isText || key.texture) glBindTexture(GL_TEXTURE_2D, isText ? atlasTexture : key.texture);
        const int kind = UsesShapeVertices(key.program) ? 1 : 0;
        const size_t count = kind ? batch.shapes.size() : batch.plain.size();
        glBindVertexArray(resources.arrays[kind]);
        glDrawRangeElements(GL_TRIANGLES, static_cast<GLuint>(first[kind]),
                            static_cast<GLuint>(first[kind] + count - 1), static_cast<GLsizei>(count / 4 * 6),
                            GL_UNSIGNED_INT, reinterpret_cast<const void*>(first[kind] / 4 * 6 * sizeof(uint32_t)));
        first[kind] += count;
    }
    glBindVertexArray(0);
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
}

}  // namespace engine
