/*
 * Runs a fragment shader over an area of a framebuffer by drawing one triangle, whose corners come
 * from gl_VertexID and reach past the area on two sides. Use has to come before Show and before
 * setting values; Draw then sets the picture and the pixel size itself.
 */
#include "engine/render/post/ScreenPass.h"

#include "engine/render/Texture.h"

#include <epoxy/gl.h>

/// One triangle that covers the whole target.
static constexpr std::string_view vertexSource = R"(
out vec2 place;
void main()
{
    place = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
})";

ScreenPass::ScreenPass(std::string_view name, std::string_view fragment) : m_shader(name, "", vertexSource, fragment)
{
    glGenVertexArrays(1, &m_array); // an empty list of vertices, without which OpenGL draws nothing
}
ScreenPass::~ScreenPass() { glDeleteVertexArrays(1, &m_array); }

Shader& ScreenPass::Use()
{
    m_shader.Use();
    return m_shader;
}

void ScreenPass::Show(std::string_view name, int place, unsigned texture)
{
    m_shader.Set(name, place);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(place));
    glBindTexture(GL_TEXTURE_2D, texture);
}

void ScreenPass::Draw(const Texture& picture, unsigned framebuffer, int width, int height, int left)
{
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glDisable(GL_SCISSOR_TEST);
    // Moving the viewport doesn't move gl_FragCoord, which still counts from the framebuffer's
    // first column. EdgeSmoother needs this to read the column it writes.
    glViewport(left, 0, width, height);
    Use().Set("pixel", Vec2(1.0f / static_cast<float>(width), 1.0f / static_cast<float>(height)));
    Show("picture", 0, picture.Handle());
    glBindVertexArray(m_array);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}
