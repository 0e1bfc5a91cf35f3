/*
 * Copies a picture into a framebuffer, with glow and changed colours. For the glow, Copy draws the
 * bright parts into a small picture, Blur spreads them back and forth between two such pictures,
 * and the last shader adds the result and applies brightness, contrast and saturation. Each step
 * is one triangle over the whole target, drawn by Draw.
 */
#include "engine/render/PostProcessor.h"

#include "engine/base/Fields.h"
#include "engine/render/PostProcessSettings.h"
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>

void PostProcessSettings::Describe(Fields& f)
{
    MEMBERS(f, m_bBloom, m_fBloomThreshold, m_fBloomIntensity, m_iBloomIterations, m_fBrightness, m_fContrast,
            m_fSaturation);
}

/// One triangle that covers everything.
static constexpr std::string_view vertexSource = R"(
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0); })";

// Scales the colour as a whole, so that its hue stays. With a threshold of 0.7, a brightness of
// 0.7 gives nothing, 0.85 gives 0.15 / 0.255, about 0.59 of the colour, and 1 gives all of it. The
// 0.001 prevents a division by zero for black or a threshold of 1.
static constexpr std::string_view brightSource = R"(
uniform sampler2D picture;
uniform vec2 pixel; // of what is drawn
uniform float threshold;
out vec4 result;
void main()
{
    vec2 at = gl_FragCoord.xy * pixel, step = pixel * 0.25;
    vec3 color = 0.25 * (texture(picture, at + step).rgb + texture(picture, at - step).rgb +
                         texture(picture, at + vec2(step.x, -step.y)).rgb + texture(picture, at + vec2(-step.x, step.y)).rgb);
    float bright = max(color.r, max(color.g, color.b));
    result = vec4(color * (max(bright - threshold, 0.0) / max(bright * (1.0 - threshold), 0.001)), 1.0);
})";

// Blurs in one direction. The weights add up to 1 (0.227 + 2 * 0.316 + 2 * 0.0705), so repeated
// passes neither brighten nor darken the picture.
static constexpr std::string_view blurSource = R"(
uniform sampler2D picture;
uniform vec2 pixel;
uniform vec2 way; // in pixels
out vec4 result;
void main()
{
    vec2 at = gl_FragCoord.xy * pixel, near = way * pixel * 1.385, far = way * pixel * 3.231;
    result = texture(picture, at) * 0.227 + (texture(picture, at + near) + texture(picture, at - near)) * 0.316 +
             (texture(picture, at + far) + texture(picture, at - far)) * 0.0705;
})";

// The glow is added so that it can't push a colour above 1: 0.5 with a light of 0.5 gives 0.75.
// Contrast spreads values around 0.5, and saturation mixes with the grey of the same brightness.
// Alpha passes through unchanged.
static constexpr std::string_view finishSource = R"(
uniform sampler2D picture;
uniform sampler2D glow;
uniform vec2 pixel;
uniform vec4 look; // how strong the glow is, brightness, contrast, saturation
out vec4 result;
void main()
{
    vec2 at = gl_FragCoord.xy * pixel;
    vec4 color = texture(picture, at);
    vec3 light = texture(glow, at).rgb * look.x;
    color.rgb = 1.0 - (1.0 - color.rgb) * (1.0 - min(light, 1.0));
    color.rgb = (color.rgb * look.y - 0.5) * look.z + 0.5;
    color.rgb = mix(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.rgb, look.w);
    result = color;
})";

PostProcessor::PostProcessor()
    : m_brightParts("bright parts", "", vertexSource, brightSource), m_blur("blur", "", vertexSource, blurSource),
      m_finish("look", "", vertexSource, finishSource)
{
    glGenVertexArrays(1, &m_array); // without attributes; drawing asks for one
}
PostProcessor::~PostProcessor() { glDeleteVertexArrays(1, &m_array); }

// The caller must have called Use on the shader, since the triangle is drawn with the current
// program. Blending and depth test stay as the caller left them.
void PostProcessor::Draw(Shader& shader, const Texture& source, unsigned framebuffer, int width, int height) const
{
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    // A scissor rectangle left over from earlier drawing would cut off part of the result.
    glDisable(GL_SCISSOR_TEST);
    glViewport(0, 0, width, height);
    // Copy has unit 1 active when it gets here for the last step; without this line, the source
    // would replace the glow there.
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, source.Handle());
    shader.Set("picture", 0);
    // Turns gl_FragCoord into 0 to 1 over the target, whatever the size of the source.
    shader.Set("pixel", Vec2(1.0f / static_cast<float>(width), 1.0f / static_cast<float>(height)));
    glBindVertexArray(m_array);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

/// To and fro between the two small pictures, farther each time.
void PostProcessor::Blur(const PostProcessSettings& look)
{
    const int width = m_glow[0]->Width(), height = m_glow[0]->Height();
    m_blur.Use();
    for (int i = 0; i < look.m_iBloomIterations; ++i) {
        // The reach doubles each round and then stays: 1, 2, 4, 8, 8 pixels and so on.
        const float far = static_cast<float>(1 << std::min(i, 3));
        m_blur.Set("way", Vec2(far, 0.0f));
        Draw(m_blur, *m_glow[0], m_glow[1]->Framebuffer(), width, height);
        m_blur.Set("way", Vec2(0.0f, far));
        // Across and then down makes one full blur, and each round ends in m_glow[0], from which
        // Copy takes the glow.
        Draw(m_blur, *m_glow[1], m_glow[0]->Framebuffer(), width, height);
    }
}

void PostProcessor::Copy(const Texture& picture, const PostProcessSettings& look, unsigned framebuffer, int width,
                         int height)
{
    constexpr int smaller = 4;
    // A picture of 1920 by 1080 glows at 480 by 270. The lower limit keeps one under four pixels
    // wide or high from getting a target of size 0.
    const int glowWidth = std::max(width / smaller, 1), glowHeight = std::max(height / smaller, 1);
    // Made anew only when the size changes, but also without bloom, since the last step binds
    // m_glow[0] in any case.
    for (auto& glow : m_glow)
        if (!glow || glow->Width() != glowWidth || glow->Height() != glowHeight)
            glow = Texture::CreateTarget(glowWidth, glowHeight);
    const bool glows = look.m_bBloom && look.m_iBloomIterations > 0;
    if (glows) {
        m_brightParts.Use();
        m_brightParts.Set("threshold", look.m_fBloomThreshold);
        Draw(m_brightParts, picture, m_glow[0]->Framebuffer(), glowWidth, glowHeight);
        Blur(look);
    }
    m_finish.Use();
    m_finish.Set("glow", 1);
    // Without bloom, m_glow[0] may still hold an older glow, which a strength of 0 hides.
    m_finish.Set("look",
                 Vec4(glows ? look.m_fBloomIntensity : 0.0f, look.m_fBrightness, look.m_fContrast, look.m_fSaturation));
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, m_glow[0]->Handle());
    Draw(m_finish, picture, framebuffer, width, height);
}
