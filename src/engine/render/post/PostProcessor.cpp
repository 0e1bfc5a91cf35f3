/*
 * Turns a camera's finished picture into its final look in several shader passes. Copy first gets
 * the smoothed picture from the SmoothTarget, then fills small textures with blurred bright parts,
 * shafts of light and blurred far parts, as the settings ask. The last pass mixes them into the
 * full picture and writes to the caller's framebuffer. The order matters: shafts are drawn from
 * the blurred glow, and the last pass reads the results of all others. An effect that is off gets
 * the strength 0, which keeps old content of its texture out of the picture.
 */
#include "engine/render/post/PostProcessor.h"

#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/post/PostProcessSettings.h"
#include "engine/render/post/SmoothTarget.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <string>

void PostProcessSettings::Describe(Fields& f)
{
    MEMBERS(f, m_bBloom, m_fBloomThreshold, m_fBloomIntensity, m_iBloomIterations, m_bLensFlares, m_cLensFlareColor,
            m_fLensFlareSize, m_iLensFlareInterations, m_bLensDirt, m_LensDirtTexture, m_fLensDirtMultiplier);
    MEMBERS(f, m_bGodRays, m_fGodRaysExposure, m_fDensity, m_bDOF, m_fFocusDistance, m_fApature, m_fBrightness,
            m_fContrast, m_fSaturation, m_LUT, m_fColorGradingMult);
}

// The four reads lie a quarter of a target pixel from its middle, which is one pixel of a picture
// four times as large, so they spread over the whole area that the target pixel covers. The
// brightest channel is stretched from threshold..1 to 0..1: with a threshold of 0.7, 0.85 becomes
// 0.5. The lower limit 0.001 prevents a division by zero for black pixels or a threshold of 1.
static constexpr std::string_view brightSource = R"(
uniform sampler2D picture;
uniform vec2 pixel; // size of a pixel of the target, as a fraction of the whole target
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

/// A shader function that returns how far a pixel is out of focus, from 0 to 1. It computes the pixel's distance from
/// the depth map, whose values grow evenly with 1 / distance.
static constexpr std::string_view lensSource = R"(
uniform sampler2D depths;
// x: 1 / near; y: 1 / far - 1 / near; z: metres that are sharp; w: how much softer each metre behind them is
uniform vec4 lens;
float Softness(vec2 at)
{
    float away = 1.0 / (lens.x + lens.y * texture(depths, at).r);
    return clamp((away - lens.z) * lens.w, 0.0, 1.0);
})";

/// Copies only pixels that are out of focus, so that no sharp figure bleeds into the hall behind it.
static constexpr std::string_view farSource = R"(
uniform sampler2D picture;
uniform vec2 pixel;
out vec4 result;
void main()
{
    result = vec4(0.0);
    for (int i = 0; i < 4; ++i) {
        vec2 at = (gl_FragCoord.xy + vec2(i & 1, i >> 1) * 0.5 - 0.25) * pixel;
        result += vec4(texture(picture, at).rgb, 1.0) * (0.25 * Softness(at));
    }
})";

// The weights add up to 1 (0.227 + 2 * 0.316 + 2 * 0.0705), so blurring keeps the overall
// brightness. Alpha is blurred along with the colours, and the last pass needs that for the far
// parts.
static constexpr std::string_view blurSource = R"(
uniform sampler2D picture;
uniform vec2 pixel;
uniform vec2 way; // direction in which the picture is blurred, and how far, in pixels
out vec4 result;
void main()
{
    vec2 at = gl_FragCoord.xy * pixel, near = way * pixel * 1.385, far = way * pixel * 3.231;
    result = texture(picture, at) * 0.227 + (texture(picture, at + near) + texture(picture, at - near)) * 0.316 +
             (texture(picture, at + far) + texture(picture, at - far)) * 0.0705;
})";

// Walks from the pixel towards the sun and adds up the light on the way, with weights that fall
// from 1 to about 0.43. With the sun at a height of 1.5 and the pixel at 0.5, end is 0.5, so the
// walk stays within the picture. Light counts from a height of 0.7 on, and fully from 0.95.
static constexpr std::string_view shaftSource = R"(
uniform sampler2D picture;
uniform vec2 pixel;
uniform vec2 sun;
uniform float density;
out vec4 result;
void main()
{
    const int steps = 24;
    vec2 at = gl_FragCoord.xy * pixel;
    // the search for light ends at the picture's upper edge, since nothing is known beyond it
    float end = sun.y > 1.0 ? (1.0 - at.y) / (sun.y - at.y) : 1.0;
    vec2 stride = (sun - at) * (end * density / float(steps));
    result = vec4(0.0, 0.0, 0.0, 1.0);
    for (int i = 0; i < steps; ++i) {
        at += stride;
        // lamps hang high; bright things below them only reflect their light, and throw no shafts
        float lamps = clamp(at.y * 4.0 - 2.8, 0.0, 1.0);
        result.rgb += texture(picture, at).rgb * (lamps * (1.0 - 0.6 * float(i) / float(steps)) * 6.0 / float(steps));
    }
})";

static constexpr std::string_view finishSource = R"(
uniform sampler2D picture;
uniform sampler2D glow;
uniform sampler2D soft;
uniform sampler2D shafts;
uniform sampler2D dirt;
uniform sampler2D table;
uniform vec2 pixel;
uniform vec4 look; // x: strength of the glow, y: brightness, z: contrast, w: saturation
uniform vec4 flares; // rgb: colour of the lens flares, w: their size
uniform int flareCount;
uniform float shaftStrength;
uniform float dirtiness;
uniform float grading;
uniform vec4 outline;
out vec4 result;

vec3 Flares(vec2 at)
{
    vec3 light = vec3(0.0);
    for (int i = 0; i < flareCount; ++i) {
        vec2 from = 0.5 + (0.5 - at) * flares.w * (0.6 + 0.45 * float(i));
        vec3 seen = texture(glow, from).rgb;
        light += seen * seen * max(1.0 - 2.0 * distance(from, vec2(0.5)), 0.0);
    }
    return light * flares.rgb;
}

vec3 FromTable(vec3 color)
{
    color = clamp(color, 0.0, 1.0) * 15.0;
    float blue = min(floor(color.b), 14.0);
    vec2 at = vec2(color.r + 0.5 + blue * 16.0, color.g + 0.5) / vec2(256.0, 16.0);
    return mix(textureLod(table, at, 0.0).rgb, textureLod(table, at + vec2(1.0 / 16.0, 0.0), 0.0).rgb, color.b - blue);
}

/// How clearly an object ends here. On a flat surface, depths change evenly, whichever way it is turned, so it has no
/// edge.
float Edge(vec2 at)
{
    vec2 x = vec2(pixel.x, 0.0), y = vec2(0.0, pixel.y);
    float here = texture(depths, at).r;
    float bend = texture(depths, at + x).r + texture(depths, at - x).r + texture(depths, at + y).r + texture(depths, at - y).r - 4.0 * here;
    return clamp(abs(bend * lens.y) / (lens.x + lens.y * here) * 12.0 - 0.5, 0.0, 1.0);
}

void main()
{
    vec2 at = gl_FragCoord.xy * pixel;
    vec4 color = texture(picture, at);
    if (lens.w > 0.0) {
        vec4 behind = texture(soft, at);
        // the sharpest neighbour counts, so that the edges of sharp things stay smooth
        vec2 x = vec2(pixel.x, 0.0), y = vec2(0.0, pixel.y);
        float softness = min(min(Softness(at + x), Softness(at - x)), min(Softness(at + y), Softness(at - y)));
        color.rgb = mix(color.rgb, behind.rgb / max(behind.a, 0.004), softness * step(0.004, behind.a));
    }
    if (outline.a > 0.0) color.rgb = mix(color.rgb, outline.rgb, outline.a * Edge(at));
    vec3 light = texture(glow, at).rgb * look.x;
    if (dirtiness > 0.0) light += light * texture(dirt, at).rgb * dirtiness;
    if (flareCount > 0) light += Flares(at);
    if (shaftStrength > 0.0) light += texture(shafts, at).rgb * shaftStrength;
    color.rgb = 1.0 - (1.0 - color.rgb) * (1.0 - min(light, 1.0));
    color.rgb = (color.rgb * look.y - 0.5) * look.z + 0.5;
    color.rgb = mix(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.rgb, look.w);
    if (grading > 0.0) color.rgb = mix(color.rgb, FromTable(color.rgb), grading);
    result = color;
})";

// The lens part has to come first, since GLSL needs depths, lens and Softness declared before
// their use.
static std::string WithLens(std::string_view source) { return std::string(lensSource) + std::string(source); }

PostProcessor::PostProcessor()
    : m_brightParts("bright parts", brightSource), m_farParts("far parts", WithLens(farSource)),
      m_blur("blur", blurSource), m_shafts("shafts of light", shaftSource), m_finish("look", WithLens(finishSource))
{}

static void Fit(std::shared_ptr<Texture>& target, int width, int height)
{
    // Keeps the texture while the size stays the same, so that nothing is allocated in most
    // frames.
    if (!target || target->Width() != width || target->Height() != height)
        target = Texture::CreateTarget(width, height);
}

/// Blurs the picture, each round farther than the last.
void PostProcessor::Blur(Pair& pictures, int rounds)
{
    const int width = pictures[0]->Width(), height = pictures[0]->Height();
    for (int i = 0; i < rounds; ++i) {
        // The reach doubles from 1 to 8 and then stays there: rounds 0 to 4 use 1, 2, 4, 8 and 8.
        const float far = static_cast<float>(1 << std::min(i, 3));
        // Across into the second texture, then upwards back into the first. So each round ends
        // with its result in pictures[0], which is the one that Copy reads.
        m_blur.Use().Set("way", Vec2(far, 0.0f));
        m_blur.Draw(*pictures[0], pictures[1]->Framebuffer(), width, height);
        m_blur.Use().Set("way", Vec2(0.0f, far));
        m_blur.Draw(*pictures[1], pictures[0]->Framebuffer(), width, height);
    }
}

/// The sun's position as a fraction of the picture's size, and how much of its light reaches the picture.
static Vec3 SunOf(const Camera& camera)
{
    if (!camera.sun) return Vec3(0.0f);
    const Vec4 seen = camera.Projection() * camera.View() * Vec4(camera.sun->Position(), 1.0f);
    // Behind the camera w is negative, and dividing by it would mirror the sun into the picture;
    // close to 0 the position would grow without bounds.
    if (seen.w <= 0.1f) return Vec3(0.0f);
    const Vec2 place = Vec2(seen) / seen.w;
    // distance from the picture's middle at which the sun has no effect any more, in halves of the picture's size
    constexpr float farthest = 4.0f;
    // Turns -1..1 into 0..1. The strength is 1 up to a distance of 2 from the middle, 0.5 at 3 and
    // 0 from 4 on.
    return {place * 0.5f + 0.5f, std::clamp((farthest - glm::length(place)) * 0.5f, 0.0f, 1.0f)};
}

void PostProcessor::Copy(SmoothTarget& scene, EdgeSmoother& edges, const Camera& camera, unsigned framebuffer,
                         int width, int height)
{
    // A camera without settings gets the defaults, with which its outline is still drawn.
    static const PostProcessSettings plain;
    const PostProcessSettings& look = camera.look ? *camera.look : plain;
    constexpr int smaller = 4;
    // At least one pixel, since a very small picture would otherwise give textures without any
    // area.
    const int smallWidth = std::max(width / smaller, 1), smallHeight = std::max(height / smaller, 1);
    // All five get their size even if their effect is off, because the last pass asks each first
    // texture for its handle.
    for (std::shared_ptr<Texture>* target : {&m_glow[0], &m_glow[1], &m_soft[0], &m_soft[1], &m_shaftPicture})
        Fit(*target, smallWidth, smallHeight);

    const Texture& picture = scene.Picture(edges);
    // Flares and shafts are made from the glow texture, so they too are off without bloom or with
    // 0 rounds.
    const bool glows = look.m_bBloom && look.m_iBloomIterations > 0;
    if (glows) {
        m_brightParts.Use().Set("threshold", look.m_fBloomThreshold);
        m_brightParts.Draw(picture, m_glow[0]->Framebuffer(), smallWidth, smallHeight);
        Blur(m_glow, look.m_iBloomIterations);
    }
    const Vec3 sun = glows && look.m_bGodRays ? SunOf(camera) : Vec3(0.0f);
    if (sun.z > 0.0f) {
        m_shafts.Use().Set("sun", Vec2(sun));
        m_shafts.Use().Set("density", look.m_fDensity);
        m_shafts.Draw(*m_glow[0], m_shaftPicture->Framebuffer(), smallWidth, smallHeight);
    }
    const bool hasDepth = look.m_bDOF || camera.outline.a > 0.0f;
    // Copying the depths costs time, so it's only done for the two effects that read them.
    const unsigned depths = hasDepth ? scene.Depths() : 0;
    // 1 / distance is x + depth * y. With planes at 0.5 and 100, x is 2 and y is -1.99: depth 0
    // gives 0.5 metres and depth 1 gives 100. The outline needs x and y too, so they are set even
    // if w is 0 and nothing gets soft.
    const Vec4 lens(1.0f / camera.nearPlane, 1.0f / camera.farPlane - 1.0f / camera.nearPlane, look.m_fFocusDistance,
                    look.m_bDOF ? look.m_fApature : 0.0f);
    if (look.m_bDOF) {
        m_farParts.Use().Set("lens", lens);
        m_farParts.Show("depths", 1, depths);
        m_farParts.Draw(picture, m_soft[0]->Framebuffer(), smallWidth, smallHeight);
        Blur(m_soft, 1);
    }
    // Selected only after the other passes have drawn, as each of them selects its own shader. No
    // other pass may draw between here and the last Draw.
    Shader& finish = m_finish.Use();
    finish.Set("look",
               Vec4(glows ? look.m_fBloomIntensity : 0.0f, look.m_fBrightness, look.m_fContrast, look.m_fSaturation));
    finish.Set("lens", lens);
    finish.Set("outline", Vec4(camera.outline.r, camera.outline.g, camera.outline.b, camera.outline.a));
    const Color& flare = look.m_cLensFlareColor;
    finish.Set("flares", Vec4(flare.r * flare.a, flare.g * flare.a, flare.b * flare.a, look.m_fLensFlareSize));
    finish.Set("flareCount", glows && look.m_bLensFlares ? look.m_iLensFlareInterations : 0);
    // sun.z is 0 if no shafts were drawn in this call, so an older shaft picture never shows.
    finish.Set("shaftStrength", sun.z * look.m_fGodRaysExposure);
    finish.Set("dirtiness", look.m_bLensDirt && look.m_LensDirtTexture ? look.m_fLensDirtMultiplier : 0.0f);
    finish.Set("grading", look.m_LUT ? look.m_fColorGradingMult : 0.0f);
    // Place 0 is left to the picture, which Draw binds itself. Where the handle is 0, the matching
    // strength above is 0 too, and the shader skips that read.
    m_finish.Show("glow", 1, m_glow[0]->Handle());
    m_finish.Show("soft", 2, m_soft[0]->Handle());
    m_finish.Show("shafts", 3, m_shaftPicture->Handle());
    m_finish.Show("depths", 4, depths);
    m_finish.Show("dirt", 5, look.m_LensDirtTexture ? look.m_LensDirtTexture->Handle() : 0);
    m_finish.Show("table", 6, look.m_LUT ? look.m_LUT->Handle() : 0);
    m_finish.Draw(picture, framebuffer, width, height);
}
