/*
 * Keeps a square depth texture with a framebuffer, made on the first Begin, so a map that is never
 * begun needs no GL objects. Begin aims it at a light's view, and drawing then goes into the map.
 */
#include "engine/render/lights/ShadowMap.h"

#include <epoxy/gl.h>
#include <glm/gtc/matrix_transform.hpp>

void ShadowMap::Make()
{
    glGenTextures(1, &m_map);
    glBindTexture(GL_TEXTURE_2D, m_map);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, m_side, m_side, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // A lookup yields the result of a comparison with the stored depth, not the depth itself, and
    // linear filtering blends neighbouring results.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    // What lies outside the map is lit.
    const float farAway[] = {1.0f, 1.0f, 1.0f, 1.0f};
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_BORDER);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_BORDER);
    glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, farAway);
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_map, 0);
    // There is no colour attachment to draw into or read from.
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
}

ShadowMap::~ShadowMap()
{
    glDeleteTextures(1, &m_map);
    glDeleteFramebuffers(1, &m_framebuffer);
}

void ShadowMap::Begin(const Mat4& viewProjection)
{
    if (!m_map) Make();
    m_isOn = true;
    // Clip space runs from -1 to 1, a texture from 0 to 1: -1 * 0.5 + 0.5 = 0, and 1 becomes 1.
    m_fromWorld = glm::translate(Mat4(1.0f), Vec3(0.5f)) * glm::scale(Mat4(1.0f), Vec3(0.5f)) * viewProjection;
    m_frustum = Frustum(viewProjection);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    // A scissor left on would limit the clear below to its rectangle.
    glDisable(GL_SCISSOR_TEST);
    glViewport(0, 0, m_side, m_side);
    glClear(GL_DEPTH_BUFFER_BIT);
}
