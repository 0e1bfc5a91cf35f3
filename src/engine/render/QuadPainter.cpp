#include "engine/render/QuadPainter.h"

#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/scene/Time.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <string>

static constexpr size_t quadsPerDraw = 16384; // as many as 16-bit indices reach

static constexpr std::string_view vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform mat4 viewProjection;
uniform mat4 worldToClip;
out vec2 pictureAt;
out vec4 tint;
out vec2 clipAt;
out float across;
void main()
{
    across = position.x + position.y * 0.4;
    pictureAt = uv;
    tint = color;
    clipAt = (worldToClip * vec4(position, 1.0)).xy;
    gl_Position = viewProjection * vec4(position, 1.0);
})";

static constexpr std::string_view fragmentSource = R"(
in vec2 pictureAt;
in vec4 tint;
in vec2 clipAt;
in float across;
uniform sampler2D picture;
uniform float sheen; // how far the light has come on its way over the screen
uniform vec4 clip;
uniform vec2 softness;
out vec4 result;
void main()
{
    result = tint;
#ifdef TEXTURED
    result *= texture(picture, pictureAt);
#endif
#ifdef DRAWN
    result.rgb *= tint.a;
#endif
#ifdef GREY
    result.rgb = vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114)));
#endif
#ifdef SHEEN
    float light = max(1.0 - abs(fract(across / 2200.0 - sheen) - 0.5) * 24.0, 0.0);
    result.rgb += 0.75 * light * light;
#endif
#ifdef CLIPPED
    vec2 inside = clamp((clip.zw - abs(clipAt - clip.xy)) / softness, 0.0, 1.0);
    result.a *= inside.x * inside.y;
#ifdef DRAWN
    result.rgb *= inside.x * inside.y;
#endif
#endif
})";

/// What a batch asks for. Each combination has a shader of its own: where the processor draws, a plain colour takes an
/// eighth of the time of a picture.
enum QuadLook : unsigned
{
    Textured = 1,
    Drawn = 2, // by a camera: its colours are times its alpha already
    Grey = 4,
    Shining = 8,
    Clipped = 16
};

static unsigned LookOf(const CanvasBatch& batch)
{
    return (batch.texture ? Textured : 0u) | (batch.texture && batch.texture->Framebuffer() ? Drawn : 0u) |
           (batch.effect == CanvasEffect::Grey ? Grey : 0u) | (batch.effect == CanvasEffect::Sheen ? Shining : 0u) |
           (batch.isClipped ? Clipped : 0u);
}

Shader& QuadPainter::ShaderFor(unsigned look)
{
    std::unique_ptr<Shader>& shader = m_shaders[look];
    if (!shader) {
        std::string defines;
        if (look & Textured) defines += "#define TEXTURED\n";
        if (look & Drawn) defines += "#define DRAWN\n";
        if (look & Grey) defines += "#define GREY\n";
        if (look & Shining) defines += "#define SHEEN\n";
        if (look & Clipped) defines += "#define CLIPPED\n";
        shader = std::make_unique<Shader>("quads", defines, vertexSource, fragmentSource);
    }
    return *shader;
}

QuadPainter::QuadPainter()
{
    std::vector<uint16_t> indices;
    for (size_t quad = 0; quad < quadsPerDraw; ++quad)
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(quad * 4 + corner));

    glGenVertexArrays(1, &m_array);
    glBindVertexArray(m_array);
    glGenBuffers(1, &m_vertexBuffer);
    glGenBuffers(1, &m_indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint16_t)), indices.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
    auto attribute = [](GLuint index, GLint count, GLenum type, GLboolean isNormalized, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, isNormalized, sizeof(CanvasVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, GL_FALSE, offsetof(CanvasVertex, position));
    attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(CanvasVertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(CanvasVertex, rgba));
}

QuadPainter::~QuadPainter()
{
    glDeleteBuffers(1, &m_vertexBuffer);
    glDeleteBuffers(1, &m_indexBuffer);
    glDeleteVertexArrays(1, &m_array);
}

void QuadPainter::Upload(std::span<const CanvasBatch* const> batches)
{
    m_vertices.clear();
    for (const CanvasBatch* batch : batches)
        m_vertices.insert(m_vertices.end(), batch->vertices.begin(), batch->vertices.end());
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vertices.size() * sizeof(CanvasVertex)), m_vertices.data(),
                 GL_STREAM_DRAW);
}

void QuadPainter::Prepare(const CanvasBatch& batch, const Mat4& viewProjection)
{
    const unsigned look = LookOf(batch);
    Shader& shader = ShaderFor(look);
    shader.Use();
    shader.Set("viewProjection", viewProjection);
    if (look & Shining) {
        constexpr double secondsOnItsWay = 3.5;
        shader.Set("sheen", static_cast<float>(std::fmod(Time::UnscaledNow() / secondsOnItsWay, 1.0)));
    }
    if (look & Clipped) {
        shader.Set("worldToClip", batch.worldToClip);
        shader.Set("clip", batch.clip);
        shader.Set("softness", glm::max(batch.clipSoftness, Vec2(1e-4f)));
    }
    if (batch.texture) glBindTexture(GL_TEXTURE_2D, batch.texture->Handle());
    // A target keeps an alpha of its own, so that it can be laid over other things later.
    glBlendFuncSeparate(look & Drawn ? GL_ONE : GL_SRC_ALPHA,
                        batch.blend == CanvasBlend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}

void QuadPainter::Draw(std::span<const CanvasBatch* const> batches, const Mat4& viewProjection)
{
    if (batches.empty()) return;
    Upload(batches);
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
    size_t first = 0;
    for (const CanvasBatch* batch : batches) {
        Prepare(*batch, viewProjection);
        size_t quads = batch->vertices.size() / 4;
        for (size_t done = 0; done < quads; done += quadsPerDraw) {
            auto count = static_cast<GLsizei>(std::min(quads - done, quadsPerDraw) * 6);
            glDrawElementsBaseVertex(GL_TRIANGLES, count, GL_UNSIGNED_SHORT, nullptr,
                                     static_cast<GLint>(first + done * 4));
        }
        first += batch->vertices.size();
    }
    glDisable(GL_BLEND);
}
