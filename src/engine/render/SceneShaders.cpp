#include "engine/render/SceneShaders.h"

#include "engine/render/Window.h"
#include "engine/render/models/SkinnedMesh.h"

#include <string>

// Light is computed at the vertices, not at each pixel. Figures have so many vertices that the difference isn't
// visible. It also saves time, since graphics chips compute whole blocks of pixels, of which a small triangle covers
// only a few. The light is also converted to screen colours there, so that a pixel only multiplies it with the picture;
// objects with neither picture nor shadow (PLAIN) are finished at their vertices.
static constexpr std::string_view sceneVertexSource = R"(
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
uniform vec4 bones[BONE_ROWS];
uniform vec2 movement; // x: time in seconds; y: the crowd's excitement
uniform float ground;  // height of the floor on which a figure lies

#ifdef SKINNED
// How limbs change the skin's shape (see Flex.h): two changes in each of these.
layout(location = 10) in uvec4 flex[4];
uniform vec4 flexed[FLEX_ROWS]; // for each limb, how far it brings out its changes

vec3 Unpacked(uint number) { return vec3(ivec3(uvec3(number) << uvec3(22u, 12u, 2u)) >> 22); }

void Change(inout vec3 place, inout vec3 way)
{
    int limb = int(flex[0].x >> 30u) * 2;
    for (int i = 0; i < 4; ++i) {
        vec4 four = flexed[limb + i / 2];
        vec2 amounts = i % 2 == 0 ? four.xy : four.zw;
        place += FLEX_REACH * (Unpacked(flex[i].x) * amounts.x + Unpacked(flex[i].z) * amounts.y);
        way += FLEX_TURN * (Unpacked(flex[i].y) * amounts.x + Unpacked(flex[i].w) * amounts.y);
    }
}
#endif

void Place(out vec3 at, out vec3 facing)
{
    vec4 a = row0, b = row1, c = row2;
    vec4 start = vec4(position, 1.0);
    vec3 way = normal;
#ifdef SKINNED
    Change(start.xyz, way);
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
    start.x += sin(beat * 0.8) * (0.15 + 0.35 * movement.y) * max(position.y - 1.6, 0.0); // raised arms wave
#endif
    at = vec3(dot(a, start), dot(b, start), dot(c, start));
#ifdef SKINNED
    // What would be in the floor, such as hair, is pressed flat on it.
    const float thinnest = 0.008, soft = 0.02;
    float high = at.y - ground - thinnest;
    if (high < soft) at.y = ground + thinnest + soft * soft / (2.0 * soft - high);
#endif
    facing = normalize(vec3(dot(a.xyz, way), dot(b.xyz, way), dot(c.xyz, way)));
}

#ifdef DEPTH_ONLY
void main()
{
    vec3 at, facing;
    Place(at, facing);
    gl_Position = viewProjection * vec4(at, 1.0);
}
#else
uniform int lightCount;
// xyz: the lamp's position, w: 1 / range squared. If w is 0, xyz is the direction to the light
uniform vec4 lightPlace[MOST_LIGHTS];
uniform vec4 lightAim[MOST_LIGHTS]; // xyz: direction of the lamp; w: cosine of the angle at the edge of its cone
// rgb: colour of the lamp; w: how fast its light rises from the cone's edge inwards
uniform vec4 lightColor[MOST_LIGHTS];
uniform vec3 above;
uniform vec3 below;
uniform vec3 rim;
uniform vec3 front; // light on figures from above the camera
uniform vec3 hallLeft; // light beyond the ring, on its left and right side
uniform vec3 hallRight;
uniform vec3 hazeColor;
// x: distance at which the haze begins; y: 1 / distance until it is full; z: its largest share of a colour
uniform vec3 haze;
uniform float exposure;
uniform vec3 eye;
uniform mat4 worldToShadow;
uniform vec4 baseColor;
uniform vec3 emissive;
uniform float shine;
uniform float hazeShare; // factor on the haze; smaller for glowing surfaces, which shine through it
uniform vec4 pictureArea; // size and corner of the picture's visible part

#ifdef FADING
uniform vec4 nextArea;
out vec2 nextAt;
#endif
out vec2 pictureAt;
out vec4 surface; // the lit colour, by which the picture is multiplied
out vec3 added;   // light that is added to the result, independent of the picture
out vec3 shaded;  // the surface's colour in the shadow of the key light
out vec3 shadowAt;

// Returns the light that reaches a point from one lamp, for a surface that faces the lamp.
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

// Darkens bright light, so that colours remain visible in it.
vec3 Seen(vec3 light)
{
    light *= exposure;
    vec3 seen = sqrt(light) * inversesqrt(0.75 + 0.25 * light);
#ifdef SKINNED
    seen *= 0.66 + 0.38 * seen; // bodies have more contrast than the hall
#endif
    return seen;
}

void main()
{
    vec3 at, facing, towards, shining = vec3(0.0);
    Place(at, facing);
    gl_Position = viewProjection * vec4(at, 1.0);
    pictureAt = uv * pictureArea.xy + pictureArea.zw;
#ifdef FADING
    nextAt = uv * nextArea.xy + nextArea.zw;
#endif
#ifdef SHADOWED
    vec4 inLight = worldToShadow * vec4(at + facing * 0.02, 1.0);
    shadowAt = inLight.xyz / inLight.w;
#endif

    vec3 light = mix(below, above, facing.y * 0.5 + 0.5);
    vec3 key = vec3(0.0);
#ifdef SKINNED
    vec3 outwards = normalize(eye - at);
#endif
#ifdef CROWD
    light += lightColor[0].rgb * (0.016 + 0.1 * max(normal.z, 0.0)); // light from the ring, which the spectators face
#else
    for (int i = 0; i < lightCount; ++i) {
        vec3 arriving = Arriving(i, at, towards);
        float turned = max(dot(facing, towards), 0.0);
#ifdef SKINNED
        float mirrored = max(dot(facing, normalize(towards + outwards)), 0.0) * step(0.0001, turned);
        mirrored *= mirrored;
        mirrored *= mirrored;
        mirrored *= mirrored;
        mirrored *= mirrored;
        shining += arriving * (1.8 * mirrored * mirrored);
#endif
#ifdef SKINNED
        // Skin lets some light through: it reaches a little into the shade, and is red there.
        const vec3 through = vec3(0.24, 0.09, 0.06);
        if (i == 0) key = arriving * max((dot(facing, towards) + through) / (1.0 + through), 0.0);
#else
        if (i == 0) key = arriving * turned;
#endif
        else light += arriving * turned;
    }
#endif
#ifndef SKINNED
    float beyondRing = clamp(0.4 * length(at.xz) - 1.9, 0.0, 1.0);
    light += mix(hallLeft, hallRight, smoothstep(-5.0, 5.0, at.x)) * beyondRing;
#endif
#ifdef SKINNED
    // Visible points that face away lie in folds, such as those of an ear: they are no part of the outline.
    float edge = 1.0 - abs(dot(facing, outwards));
    vec3 outline = rim * (edge * edge * edge * (0.95 + 0.65 * facing.y));
    light += outline + front * max(0.8 * dot(facing, outwards) + 0.25 * facing.y, 0.0);
    shining = (shining * shine + outline * 0.26) * exposure;
    // The lit mat shines back at bodies close above it, so that faces remain visible to a low camera.
    float nearMat = clamp(1.0 - 0.6 * at.y, 0.0, 1.0);
    light += lightColor[0].rgb * (0.2 * nearMat * (0.6 - 0.4 * facing.y));
#endif

    float hidden = clamp((distance(at, eye) - haze.x) * haze.y, 0.0, 1.0) * haze.z * hazeShare;
#ifdef CROWD
    // Alpha marks what differs from one spectator to the next: shirts, what they hold up, and skin.
    vec3 dye = color.a < 0.1 ? tint.rgb : color.a < 0.4 ? tint.gbr : vec3(0.95, 0.74, 0.60) * (0.5 + 0.9 * fract(tint.w * 7.3));
    vec3 base = color.rgb * (color.a < 0.9 ? dye : vec3(1.0));
#else
    vec3 base = color.rgb * tint.rgb * baseColor.rgb;
#endif
    surface.rgb = (base * Seen(light + key) + emissive) * (1.0 - hidden);
    shaded = (base * Seen(light) + emissive) * (1.0 - hidden);
    added = shining * (1.0 - hidden) + hazeColor * hidden;
#ifdef CROWD
    surface.a = 1.0;
#else
    surface.a = baseColor.a * tint.w;
#endif
#ifdef PLAIN
    surface.rgb += added;
#endif
}
#endif
)";

static constexpr std::string_view sceneFragmentSource = R"(
in vec2 pictureAt;
in vec4 surface;
in vec3 added;
in vec3 shaded;
in vec3 shadowAt;
uniform sampler2D picture;
#ifdef FADING
in vec2 nextAt;
uniform float fade;
#endif
out vec4 result;

void main()
{
#ifdef DEPTH_ONLY
    result = vec4(1.0);
#else
    result = surface;
#ifdef SHADOWED
    float reaches = KeyReaches(shadowAt);
#ifdef SKINNED
    reaches = mix(0.5, 1.0, reaches); // skin is never quite dark, since it takes light from its surroundings
#endif
    result.rgb = mix(shaded, result.rgb, reaches);
#endif
#ifdef TEXTURED
#ifdef FADING
    vec4 tone = mix(texture(picture, pictureAt), texture(picture, nextAt), fade);
#else
    vec4 tone = texture(picture, pictureAt, SMALLER);
#endif
#ifdef SKINNED
    // Lifts the dark tones, since dark skin has shapes, too, and a hall is darker than a photographer's studio.
    float dark = 1.0 - max(max(tone.r, tone.g), tone.b);
    tone.rgb *= 1.0 + 0.4 * dark * dark;
    float skin = clamp(4.0 * (tone.r - tone.b), 0.35, 1.0); // skin and leather shine more than cloth
#endif
    result *= tone;
#endif
#if defined(SKINNED) && defined(TEXTURED)
    // What is too bright for the screen takes back the body's own colour and is dimmed as a whole, so that the palest
    // skin keeps its shapes and doesn't turn white. Only what it reflects may.
    const float bright = 0.7;
    float most = max(max(result.r, result.g), result.b), over = max(most - bright, 0.0);
    vec3 own = tone.rgb * (most / max(max(tone.r, tone.g), max(tone.b, 0.05)));
    float dimmed = 1.0 - over * over / ((1.0 - bright + over) * max(most, bright));
    result.rgb = mix(result.rgb, own, min(1.6 * over, 0.75)) * dimmed + added * (0.5 * skin);
#elif !defined(PLAIN)
    result.rgb += added;
#endif
#endif
})";

// Returns the part of the key light that reaches a point past all objects. The graphics card blends four texels for
// each of the samples.
static constexpr std::string_view shadowSource = R"(
uniform sampler2DShadow shadows;
uniform float shadowStep;
float KeyReaches(vec3 at)
{
    vec2 a = vec2(shadowStep, shadowStep * 0.4);
    vec2 b = vec2(-a.y, a.x);
    return 0.25 * (texture(shadows, at + vec3(a, 0.0)) + texture(shadows, at - vec3(a, 0.0)) +
                   texture(shadows, at + vec3(b, 0.0)) + texture(shadows, at - vec3(b, 0.0)));
}
)";

Shader& SceneShaders::Get(unsigned look)
{
    std::unique_ptr<Shader>& shader = m_shaders[look];
    if (!shader) {
        std::string defines = "#define MOST_LIGHTS " + std::to_string(mostLights) + "\n#define BONE_ROWS " +
                              std::to_string(Skin::mostJoints * 3) + "\n#define FLEX_ROWS " +
                              std::to_string(std::tuple_size_v<Flex::Amounts>) + "\n#define FLEX_REACH " +
                              std::to_string(Flex::reach / Flex::largest) + "\n#define FLEX_TURN " +
                              std::to_string(Flex::turn / Flex::largest) + "\n";
        // Cameras look at the ring's mat from low angles, at which its print would smear. Graphics cards prevent that
        // by themselves (see Texture); the processor takes a larger version of the picture instead.
        const bool isInRing = (look & Shadowed) && !(look & Skinned);
        defines += isInRing && Window::IsSoftwareDrawn() ? "#define SMALLER -1.5\n" : "#define SMALLER 0.0\n";
        if (look & Skinned) defines += "#define SKINNED\n";
        if (look & Textured) defines += "#define TEXTURED\n";
        if (look & Shadowed) defines += "#define SHADOWED\n";
        if (look & Fading) defines += "#define FADING\n";
        if (look & Crowd) defines += "#define CROWD\n";
        if (look & DepthOnly) defines += "#define DEPTH_ONLY\n";
        if (!(look & (Skinned | Textured | Shadowed | DepthOnly))) defines += "#define PLAIN\n";
        if (look & Shadowed) defines += shadowSource;
        shader = std::make_unique<Shader>("scene", defines, sceneVertexSource, sceneFragmentSource);
    }
    return *shader;
}
