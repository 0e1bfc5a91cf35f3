#include "engine/render/SceneShaders.h"

#include <string>

// Colours arrive as seen and are squared to become light, which is near enough to linear and costs next to nothing.
static constexpr std::string_view lighting = R"(
#define MOST_LIGHTS 8
uniform int lightCount;
uniform vec4 lightPlace[MOST_LIGHTS]; // w: 1 / range squared; 0 for a direction
uniform vec4 lightAim[MOST_LIGHTS];   // w: cosine at the cone's edge
uniform vec4 lightColor[MOST_LIGHTS]; // w: how fast the cone's edge rises
uniform vec3 above;
uniform vec3 below;
uniform vec3 emissive;
uniform vec3 hazeColor;
uniform float exposure;

vec3 Everywhere(vec3 normal) { return mix(below, above, normal.y * 0.5 + 0.5); }

// What arrives at a point from one light, before the surface turns away from it.
vec3 Arriving(int light, vec3 at, out vec3 towards)
{
    vec4 place = lightPlace[light];
    towards = place.w > 0.0 ? place.xyz - at : place.xyz;
    float far = dot(towards, towards);
    towards *= inversesqrt(far);
    float left = max(1.0 - far * place.w, 0.0);
    vec4 aim = lightAim[light];
    float cone = clamp((-dot(towards, aim.xyz) - aim.w) * lightColor[light].w, 0.0, 1.0);
    return lightColor[light].rgb * (left * left * cone);
}

// A film's curve: rich darks, and highlights that don't burn out. It gives colours as seen.
vec3 Shown(vec3 light, float haze)
{
    light *= exposure;
    return mix((light * (6.2 * light + 0.5)) / (light * (6.2 * light + 1.7) + 0.06), hazeColor, haze);
}
)";

// What needs neither picture nor shadow is finished at its corners (PLAIN); its pixels cost next to nothing.
static constexpr std::string_view vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in uvec4 joints;
layout(location = 5) in vec4 weights;
layout(location = 6) in vec4 row0;
layout(location = 7) in vec4 row1;
layout(location = 8) in vec4 row2;
layout(location = 9) in vec4 tint;
uniform mat4 viewProjection;
uniform vec4 bones[192];
uniform vec4 baseColor;
uniform vec3 eye;
uniform vec3 haze; // start, 1 / length, most
uniform mat4 worldToShadow;
uniform vec2 movement; // time, excitement

out vec2 pictureAt;
out vec4 surface; // as lit by all but the key light; a figure's is not lit yet
out vec4 keyed;   // what the key light adds; w: haze
out vec3 worldAt;
out vec3 worldNormal;
out vec3 shadowAt;

void Place(out vec3 at, out vec3 facing)
{
    vec4 a = row0, b = row1, c = row2;
    vec4 start = vec4(position, 1.0);
#ifdef SKINNED
    uvec4 j = joints * 3u;
    a = bones[j.x] * weights.x + bones[j.y] * weights.y + bones[j.z] * weights.z + bones[j.w] * weights.w;
    j += 1u;
    b = bones[j.x] * weights.x + bones[j.y] * weights.y + bones[j.z] * weights.z + bones[j.w] * weights.w;
    j += 1u;
    c = bones[j.x] * weights.x + bones[j.y] * weights.y + bones[j.z] * weights.z + bones[j.w] * weights.w;
#endif
#ifdef CROWD
    float beat = movement.x * (5.0 + 3.0 * fract(tint.w * 7.31)) + tint.w * 6.283;
    start.y += max(sin(beat), 0.0) * 0.12 * movement.y * position.y;
    start.x += sin(beat * 0.5) * (0.02 + 0.05 * movement.y) * position.y;
#endif
    at = vec3(dot(a, start), dot(b, start), dot(c, start));
    facing = vec3(dot(a.xyz, normal), dot(b.xyz, normal), dot(c.xyz, normal));
}

#ifndef DEPTH_ONLY
void LightUp(vec3 at, vec3 facing)
{
    vec3 towards;
    vec3 light = Everywhere(facing);
    for (int i = 1; i < lightCount; ++i) {
        vec3 arriving = Arriving(i, at, towards);
        light += arriving * max(dot(facing, towards), 0.0);
    }
    vec3 key = Arriving(0, at, towards);
    keyed.rgb = surface.rgb * key * max(dot(facing, towards), 0.0);
    surface.rgb *= light;
}
#endif

void main()
{
    vec3 at, facing;
    Place(at, facing);
    gl_Position = viewProjection * vec4(at, 1.0);
#ifndef DEPTH_ONLY
    pictureAt = uv;
    surface = vec4(color.rgb * tint.rgb * baseColor.rgb, baseColor.a);
    surface.rgb *= surface.rgb;
    keyed = vec4(0.0, 0.0, 0.0, clamp((distance(at, eye) - haze.x) * haze.y, 0.0, 1.0) * haze.z);
#ifdef CROWD
    // Lit as a whole from the ring, which they face.
    surface.rgb *= Everywhere(normal) + lightColor[0].rgb * (0.03 + 0.12 * max(normal.z, 0.0));
#else
    surface.a *= tint.w;
    facing = normalize(facing);
#ifdef SKINNED
    worldAt = at;
    worldNormal = facing;
#else
    LightUp(at, facing);
#endif
#ifdef SHADOWED
    vec4 seen = worldToShadow * vec4(at + facing * 0.02, 1.0);
    shadowAt = seen.xyz / seen.w;
#endif
#endif
#ifdef PLAIN
    surface.rgb = Shown(surface.rgb + keyed.rgb + emissive, keyed.w);
#endif
#endif
})";

static constexpr std::string_view fragmentSource = R"(
in vec2 pictureAt;
in vec4 surface;
in vec4 keyed;
in vec3 worldAt;
in vec3 worldNormal;
in vec3 shadowAt;
uniform sampler2D picture;
uniform sampler2DShadow shadows;
uniform float shadowStep;
uniform vec3 eye;
uniform vec3 rim;
uniform vec2 shine; // exponent, strength
out vec4 result;

// Four samples, each already a blend of four, make an edge some centimetres wide.
float KeyReaches()
{
#ifdef SHADOWED
    vec2 a = vec2(shadowStep, shadowStep * 0.4);
    vec2 b = vec2(-a.y, a.x);
    return 0.25 * (texture(shadows, shadowAt + vec3(a, 0.0)) + texture(shadows, shadowAt - vec3(a, 0.0)) +
                   texture(shadows, shadowAt + vec3(b, 0.0)) + texture(shadows, shadowAt - vec3(b, 0.0)));
#else
    return 1.0;
#endif
}

vec3 LitFigure(vec3 base)
{
    vec3 normal = normalize(worldNormal), outwards = normalize(eye - worldAt), towards;
    vec3 light = Everywhere(normal), shining = vec3(0.0);
    for (int i = 0; i < lightCount; ++i) {
        vec3 arriving = Arriving(i, worldAt, towards);
        if (i == 0) arriving *= KeyReaches();
        float facing = dot(normal, towards);
        light += arriving * max(facing, 0.0);
        float mirrored = max(dot(normal, normalize(towards + outwards)), 0.0);
        shining += arriving * (pow(mirrored, shine.x) * step(0.0, facing));
    }
    float edge = 1.0 - max(dot(normal, outwards), 0.0);
    edge *= edge * edge;
    return base * light + shining * shine.y + rim * (edge * (0.55 + 0.45 * normal.y)) * (0.25 + base);
}

void main()
{
#ifdef DEPTH_ONLY
    result = vec4(1.0);
#elif defined(PLAIN)
    result = surface;
#else
    vec4 texel = vec4(1.0);
#ifdef TEXTURED
    texel = texture(picture, pictureAt);
    texel.rgb *= texel.rgb;
#endif
#ifdef SKINNED
    vec3 seen = LitFigure(surface.rgb * texel.rgb) + emissive * texel.rgb;
#else
    vec3 seen = (surface.rgb + keyed.rgb * KeyReaches() + emissive) * texel.rgb;
#endif
    result = vec4(Shown(seen, keyed.w), surface.a * texel.a);
#endif
})";

Shader& SceneShaders::Get(unsigned look)
{
    std::unique_ptr<Shader>& shader = m_shaders[look];
    if (!shader) {
        std::string defines;
        if (look & Skinned) defines += "#define SKINNED\n";
        if (look & Textured) defines += "#define TEXTURED\n";
        if (look & Shadowed) defines += "#define SHADOWED\n";
        if (look & Crowd) defines += "#define CROWD\n";
        if (look & DepthOnly) defines += "#define DEPTH_ONLY\n";
        if (!(look & (Skinned | Textured | Shadowed | DepthOnly))) defines += "#define PLAIN\n";
        defines += lighting;
        shader = std::make_unique<Shader>("scene", defines, vertexSource, fragmentSource);
    }
    return *shader;
}
