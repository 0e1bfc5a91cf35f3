#include "engine/render/SmoothTarget.h"

#include <epoxy/gl.h>

#include <algorithm>

SmoothTarget::~SmoothTarget() { Free(); }

void SmoothTarget::Free()
{
    if (!m_framebuffer) return;
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteRenderbuffers(1, &m_color);
    glDeleteRenderbuffers(1, &m_depth);
}

void SmoothTarget::Begin(int width, int height, bool isSmooth)
{
    if (width == m_width && height == m_height && isSmooth == m_isSmooth) {
        glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
        return;
    }
    Free();
    m_width = width;
    m_height = height;
    m_isSmooth = isSmooth;
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    GLint samples = isSmooth ? std::min(most, 4) : 0;
    auto attach = [&](unsigned& buffer, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    attach(m_color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(m_depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

void SmoothTarget::CopyTo(unsigned framebuffer) const
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
