/*
 * Holds the framebuffer that a scene is drawn into, either with several samples per pixel or with
 * a plain texture whose edges are smoothed afterwards. Begin binds it and builds it anew when the
 * size or kind changes. After drawing, CopyTo and Picture deliver the smoothed colours, and Depths
 * the depths as a texture. The textures for those results are made on first use and live until
 * Free.
 */
#include "engine/render/post/SmoothTarget.h"

#include "engine/base/Math.h"
#include "engine/render/Texture.h"
#include "engine/render/post/EdgeSmoother.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

/// On a processor, this plain shader takes a third of the time that glBlitFramebuffer needs for the same.
static constexpr std::string_view stretchSource = R"(
in vec2 place;
uniform sampler2D picture;
out vec4 result;
void main() { result = texture(picture, place); })";

SmoothTarget::SmoothTarget() : m_stretch("stretch", stretchSource) {}
SmoothTarget::~SmoothTarget() { Free(); }

void SmoothTarget::Free()
{
    if (!m_framebuffer) return;
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteRenderbuffers(1, &m_samples);
    glDeleteRenderbuffers(1, &m_depth);
    glDeleteFramebuffers(1, &m_depthsFramebuffer);
    glDeleteTextures(1, &m_depths);
    // These must become 0: Depths only creates its texture if there is none, and without samples
    // Begin doesn't fill m_samples again. Begin replaces the other two numbers right after this
    // call.
    m_samples = m_depthsFramebuffer = m_depths = 0;
    m_picture.reset();
    m_finished.reset();
}

void SmoothTarget::Begin(int width, int height, bool hasSamples)
{
    // m_picture exists only without samples, so its absence tells which kind the target is now.
    if (width == m_width && height == m_height && hasSamples == !m_picture) {
        glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
        return;
    }
    Free();
    m_width = width;
    m_height = height;
    if (!hasSamples) m_picture = Texture::Create(width, height, TextureFormat::Rgba);
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    // The depth buffer gets the same count as the colours, 0 beside a plain texture, because a
    // framebuffer with mixed counts is incomplete.
    GLint samples = hasSamples ? std::min(most, 4) : 0;
    auto attach = [&](unsigned& buffer, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    if (m_picture)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_picture->Handle(), 0);
    else
        attach(m_samples, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(m_depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

void SmoothTarget::CopyTo(unsigned framebuffer, EdgeSmoother& edges, Vec2 seen) const
{
    if (m_picture) {
        // The right end is rounded up so that a partly visible column is copied as well: 500.4
        // becomes 501.
        const Vec2 columns = seen * static_cast<float>(m_width);
        return edges.Copy(*m_picture, framebuffer, ToInt(columns.x), ToInt(std::ceil(columns.y)));
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glDisable(GL_SCISSOR_TEST);
    // This merges the samples of each pixel. OpenGL demands equal sizes for that, so stretching is
    // a step of its own.
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

/// Copies the picture into a framebuffer. If the sizes are equal, copies all of it, since the window needs the whole
/// picture each time. Otherwise, copies only the visible part into m_finished, then stretches that.
void SmoothTarget::CopyTo(unsigned framebuffer, int width, int height, EdgeSmoother& edges, Vec2 seen)
{
    if (width == m_width && height == m_height) return CopyTo(framebuffer, edges, {0.0f, 1.0f});
    m_stretch.Draw(Picture(edges, seen), framebuffer, width, height);
}

const Texture& SmoothTarget::Picture(EdgeSmoother& edges, Vec2 seen)
{
    if (!m_finished) m_finished = Texture::CreateTarget(m_width, m_height);
    // Only the columns in `seen` are sure to be renewed; without samples, the others keep what
    // they held. The returned texture is valid until Free.
    CopyTo(m_finished->Framebuffer(), edges, seen);
    return *m_finished;
}

unsigned SmoothTarget::Depths()
{
    if (!m_depths) {
        glGenTextures(1, &m_depths);
        glBindTexture(GL_TEXTURE_2D, m_depths);
        // Has the same format as the depth buffer, since OpenGL copies depths only between equal
        // formats.
        glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, m_width, m_height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
        for (const GLenum parameter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, parameter, GL_NEAREST);
        for (const GLenum parameter : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, parameter, GL_CLAMP_TO_EDGE);
        glGenFramebuffers(1, &m_depthsFramebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, m_depthsFramebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_depths, 0);
        // There are no colours here, so none may be expected when drawing or reading.
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    }
    // Copied anew at each call, as the scene's depths change. Afterwards other framebuffers are
    // bound than before, so the caller has to bind its own before drawing, as ScreenPass::Draw
    // does.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_depthsFramebuffer);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    return m_depths;
}
