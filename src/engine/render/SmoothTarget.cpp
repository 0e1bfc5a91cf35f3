/*
 * Draws a scene into an off-screen framebuffer with depth, whose colour goes into a multisampled
 * renderbuffer or a plain texture. Begin builds or reuses it and leaves it bound; CopyTo then
 * hands the result on, through a blit that blends the samples or through the EdgeSmoother. Scaled
 * copies take a detour through m_finished.
 */
#include "engine/render/SmoothTarget.h"

#include "engine/render/EdgeSmoother.h"
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>

SmoothTarget::~SmoothTarget() { Free(); }

void SmoothTarget::Free()
{
    if (!m_framebuffer) return;
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteRenderbuffers(1, &m_samples);
    glDeleteRenderbuffers(1, &m_depth);
    // Begin fills this only with samples; otherwise the old name would be deleted again later,
    // while OpenGL ignores 0.
    m_samples = 0;
    m_picture.reset();
    m_finished.reset();
}

void SmoothTarget::Begin(int width, int height, bool hasSamples)
{
    // m_picture exists only without samples, so it also tells which mode the buffers were built
    // for.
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
    // Attachments must agree in their sample count: a limit of 8 gives 4, a limit of 2 gives 2,
    // and 0 lets the depth buffer match the plain texture.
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

void SmoothTarget::CopyTo(unsigned framebuffer, const EdgeSmoother& edges) const
{
    if (m_picture) return edges.Copy(*m_picture, framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void SmoothTarget::CopyTo(unsigned framebuffer, int width, int height, const EdgeSmoother& edges)
{
    if (width == m_width && height == m_height) return CopyTo(framebuffer, edges);
    // A blit can't scale while it blends samples, so Picture does the blending at full size first.
    // It binds framebuffers itself and must run before the destination is bound.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Picture(edges).Framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

const Texture& SmoothTarget::Picture(const EdgeSmoother& edges)
{
    // Kept until Free, but its content is replaced by each call.
    if (!m_finished) m_finished = Texture::CreateTarget(m_width, m_height);
    CopyTo(m_finished->Framebuffer(), edges);
    return *m_finished;
}
