#include "engine/render/post/EdgeSmoother.h"

#include "engine/render/Texture.h"

// A slanted edge is drawn as a flight of steps. For each pixel beside the edge, this shader searches both ends of the
// pixel's step. They tell how much of the pixel a straight line through the middles of all steps would cover; that much
// of the colour on the other side of the edge is blended in.
//
// The shader is written for drivers that draw with the processor. Reading blended texels takes them most time, so
// ColorAt reads single ones. They also run both sides of every condition, but end a loop once no pixel needs it any
// more. So the search is a loop, and its first round only compares the pixel with its four neighbours: after that, most
// pixels are done.
static constexpr std::string_view fragmentSource = R"(
uniform sampler2D picture;
out vec4 result;

vec4 ColorAt(ivec2 at) { return texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0); }
float Brightness(vec4 color) { return color.r + color.g; }
float At(ivec2 at) { return Brightness(ColorAt(at)); }

void main()
{
    ivec2 here = ivec2(gl_FragCoord.xy), along = ivec2(1, 0), across = ivec2(0, 1);
    result = ColorAt(here);
    // border: the brightness of both sides of the edge, added together
    float own = Brightness(result), border = 0.0, change = 0.0;
    // for both directions along the edge: how far the search has come, and its next step
    ivec2 reach = ivec2(0), stride = ivec2(0);
    vec2 ends = vec2(0.0);
    ivec2 a = here - along, b = here - across, c = here + along, d = here + across;
    bool isSearching = false;
    do {
        vec4 found = vec4(At(a), At(b), At(c), At(d));
        if (isSearching) {
            ends = found.xz + found.yw - border;
            int most = max(reach.x, reach.y);
            bvec2 goOn = lessThan(abs(ends), vec2(change));
            stride = most < 16 ? ivec2(goOn) * (most < 4 ? 1 : most < 8 ? 2 : 4) : ivec2(0);
        } else {
            vec4 steep = abs(found - own);
            vec2 most = max(steep.xy, steep.zw);
            ivec2 side = ivec2(steep.x > steep.z ? -1 : 1, steep.y > steep.w ? -1 : 1);
            // At a corner of the steps both sides differ; the pixel past it tells which way they lead.
            bool isLevel = 2.0 * abs(At(here + ivec2(-side.x, side.y)) - own) > max(most.x, most.y);
            along = isLevel ? ivec2(1, 0) : ivec2(0, 1);
            across = side * along.yx;
            change = 0.5 * (isLevel ? most.y : most.x);
            border = own + (isLevel ? (side.y < 0 ? found.y : found.w) : (side.x < 0 ? found.x : found.z));
            stride = ivec2(max(most.x, most.y) > max(0.08, own * 0.12) ? 1 : 0);
            isSearching = true;
        }
        reach += stride;
        a = here - along * reach.x;
        b = a + across;
        c = here + along * reach.y;
        d = c + across;
    } while (stride.x + stride.y > 0);

    float end = reach.x < reach.y ? ends.x : ends.y;
    bool isCovered = reach.x > 0 && (2.0 * own < border) != (end < 0.0);
    float share = 0.5 - float(min(reach.x, reach.y)) / float(max(reach.x + reach.y, 1));
    result = mix(result, ColorAt(here + across), isCovered ? share : 0.0);
})";

EdgeSmoother::EdgeSmoother() : m_pass("edges", fragmentSource) {}

void EdgeSmoother::Copy(const Texture& picture, unsigned framebuffer, int left, int right)
{
    m_pass.Draw(picture, framebuffer, right - left, picture.Height(), left);
}
