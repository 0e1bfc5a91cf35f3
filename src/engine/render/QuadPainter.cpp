#include "engine/render/QuadPainter.h"

#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/scene/Time.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <string>

static constexpr size_t quadsPerDraw = 16384; // most quads in one draw call: 16-bit indices can't name more corners

// Without a graphics card, the driver llvmpipe draws with the processor. It has a fast path for plain shaders, in which
// the first value that comes from the corners must be a colour that multiplies all four channels of the picture. So
// `tint` stands before the other outputs, and is computed at the corners.
static constexpr std::string_view vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform mat4 viewProjection;
uniform mat4 worldToClip;
out vec4 tint;
out vec2 pictureAt;
out vec2 clipAt;
out float across;
void main()
{
    across = position.x + position.y * 0.4;
    pictureAt = uv;
    tint = color;
#ifdef DRAWN
    tint.rgb *= tint.a;
#endif
    clipAt = (worldToClip * vec4(position, 1.0)).xy;
    gl_Position = viewProjection * vec4(position, 1.0);
})";

static constexpr std::string_view fragmentSource = R"(
in vec4 tint;
in vec2 pictureAt;
in vec2 clipAt;
in float across;
uniform sampler2D picture;
uniform float sheen; // how far the light has come on its way over the screen
uniform vec4 clip;
uniform vec2 softness;
out vec4 result;
void main()
{
#ifdef TEXTURED
    result = texture(picture, pictureAt);
#else
    result = vec4(1.0);
#endif
#ifdef TINTED
    result *= tint;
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

/// The features that a quad needs. Each combination has a shader of its own, since the plainest are drawn many times
/// faster by a processor.
enum QuadLook : unsigned
{
    Textured = 1,
    Tinted = 2,
    Drawn = 4, // the texture was drawn by a camera, so its colours are already multiplied with its alpha
    Grey = 8,
    Shining = 16,
    Clipped = 32,
    Shrunk = 64 // the texture has smaller versions for drawing it at a reduced size; not used by the shader
};

static bool HasSmallerVersions(const Texture& picture)
{
    GLint filter = 0;
    glBindTexture(GL_TEXTURE_2D, picture.Handle());
    glGetTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, &filter);
    return filter != GL_LINEAR;
}

/// All features that any quad of the batch needs.
static unsigned LookOf(const CanvasBatch& batch)
{
    return Tinted | (batch.texture ? Textured : 0u) |
           (batch.texture && HasSmallerVersions(*batch.texture) ? Shrunk : 0u) |
           (batch.texture && batch.texture->Framebuffer() ? Drawn : 0u) |
           (batch.effect == CanvasEffect::Grey ? Grey : 0u) | (batch.effect == CanvasEffect::Sheen ? Shining : 0u) |
           (batch.isClipped ? Clipped : 0u);
}

/// Whether no part of the quad is clipped or faded.
static bool IsInsideClip(const CanvasBatch& batch, std::span<const CanvasVertex, 4> corners)
{
    const Vec2 center(batch.clip), reach = Vec2(batch.clip.z, batch.clip.w) - batch.clipSoftness;
    return std::ranges::all_of(corners, [&](const CanvasVertex& corner) {
        const Vec2 away = glm::abs(Vec2(batch.worldToClip * Vec4(corner.position, 1.0f)) - center);
        return away.x <= reach.x && away.y <= reach.y;
    });
}

/// Whether more than two by two pixels of the picture fall on one pixel of the screen, so that a smaller version of the
/// picture must be drawn. Up to that, the full-size picture shows every pixel, and a processor draws it in half the
/// time that it needs to choose among smaller versions.
static bool IsShrunk(const Texture& picture, std::span<const CanvasVertex, 4> corners, const Mat4& toPixels)
{
    // the limit of two pixels of the picture for one of the screen, squared like the lengths below, with room for
    // rounding errors
    constexpr float most = 2.0f * 2.0f + 0.1f;
    const Vec2 size(picture.Width(), picture.Height());
    const auto pixelOf = [&](const CanvasVertex& corner) {
        const Vec4 at = toPixels * Vec4(corner.position, 1.0f);
        return Vec2(at) / at.w;
    };
    const Vec2 start = pixelOf(corners[0]);
    const auto isShrunkAlong = [&](const CanvasVertex& end) {
        const Vec2 texels = (end.uv - corners[0].uv) * size, pixels = pixelOf(end) - start;
        return glm::dot(texels, texels) > most * glm::dot(pixels, pixels);
    };
    return isShrunkAlong(corners[1]) || isShrunkAlong(corners[3]);
}

/// The features that this quad needs, among those of its batch.
static unsigned LookOf(const CanvasBatch& batch, size_t quad, unsigned most, const Mat4& toPixels)
{
    const std::span<const CanvasVertex, 4> corners(&batch.vertices[quad * 4], 4);
    if (most & Clipped && IsInsideClip(batch, corners)) most &= ~Clipped;
    if (most & Shrunk && !IsShrunk(*batch.texture, corners, toPixels)) most &= ~Shrunk;
    const auto isWhite = [](const CanvasVertex& corner) { return corner.rgba == 0xFFFFFFFF; };
    if ((most & ~Shrunk) == (Textured | Tinted) && std::ranges::all_of(corners, isWhite)) most &= ~Tinted;
    return most;
}

Shader& QuadPainter::ShaderFor(unsigned look)
{
    look &= ~Shrunk;
    std::unique_ptr<Shader>& shader = m_shaders[look];
    if (!shader) {
        std::string defines;
        if (look & Textured) defines += "#define TEXTURED\n";
        if (look & Tinted) defines += "#define TINTED\n";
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

    glGenSamplers(1, &m_fullSize);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glSamplerParameteri(m_fullSize, filter, GL_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(m_fullSize, side, GL_CLAMP_TO_EDGE);
}

QuadPainter::~QuadPainter()
{
    glDeleteBuffers(1, &m_vertexBuffer);
    glDeleteBuffers(1, &m_indexBuffer);
    glDeleteSamplers(1, &m_fullSize);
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

void QuadPainter::Prepare(const CanvasBatch& batch, unsigned look, const Mat4& viewProjection)
{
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
    glBindSampler(0, look & Shrunk ? 0 : m_fullSize);
    // Also computes the alpha of the texture into which the quads are drawn, so that the texture can be drawn over
    // other things later.
    glBlendFuncSeparate(look & Drawn ? GL_ONE : GL_SRC_ALPHA,
                        batch.blend == CanvasBlend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}

/// Draws each run of quads that need the same features.
void QuadPainter::Draw(const CanvasBatch& batch, size_t firstVertex, const Mat4& viewProjection, const Mat4& toPixels)
{
    const unsigned most = LookOf(batch);
    const size_t quads = batch.vertices.size() / 4;
    for (size_t quad = 0, end = 0; quad < quads; quad = end) {
        const unsigned look = LookOf(batch, quad, most, toPixels);
        const size_t last = std::min(quad + quadsPerDraw, quads);
        for (end = quad + 1; end < last && LookOf(batch, end, most, toPixels) == look;) ++end;
        Prepare(batch, look, viewProjection);
        glDrawElementsBaseVertex(GL_TRIANGLES, static_cast<GLsizei>((end - quad) * 6), GL_UNSIGNED_SHORT, nullptr,
                                 static_cast<GLint>(firstVertex + quad * 4));
    }
}

void QuadPainter::Draw(std::span<const CanvasBatch* const> batches, const Mat4& viewProjection)
{
    if (batches.empty()) return;
    Upload(batches);
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
    std::array<GLint, 4> view{};
    glGetIntegerv(GL_VIEWPORT, view.data());
    const Mat4 toPixels = glm::scale(Mat4(1.0f), Vec3(view[2], view[3], 0.0f) * 0.5f) * viewProjection;
    size_t first = 0;
    for (const CanvasBatch* batch : batches) {
        Draw(*batch, first, viewProjection, toPixels);
        first += batch->vertices.size();
    }
    glBindSampler(0, 0);
    glDisable(GL_BLEND);
}
