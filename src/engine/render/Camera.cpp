/*
 * Keeps the list of active cameras and converts between world positions and pixels. View turns
 * world space into the camera's space, Projection turns that into the range from -1 to 1, and
 * PixelRect says which pixels this range covers. The matrices are built at each call from the
 * current fields and the object's place, so changes to them need no further call.
 */
#include "engine/render/Camera.h"

#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>

static std::vector<Camera*>& Cameras()
{
    static auto* cameras = new std::vector<Camera*>;
    return *cameras;
}

void Rect::Describe(Fields& f) { MEMBERS(f, x, y, width, height); }

void Camera::Describe(Fields& f)
{
    MEMBERS(f, isOrthographic, fieldOfView, orthographicSize, nearPlane, farPlane, layers, order, shift, zoom, viewport,
            seenLeft, seenRight, clearsColor, clearsDepth, background, target, isMirrored);
    SKIPPED(f, look, sun, outline, beforeDraw, afterDraw);
}

void Camera::OnActivated() { Cameras().push_back(this); }
void Camera::OnDeactivated() { std::erase(Cameras(), this); }

const std::vector<Camera*>& Camera::All()
{
    // Sorts the cameras at each call, since their order may change at any time. This is quick: the list is short and
    // nearly always sorted.
    auto drawsBefore = [](const Camera* a, const Camera* b) { return a->order < b->order; };
    // Sorts the shared list itself. The sort is stable, so cameras of equal order keep their
    // places and don't swap from one call to the next.
    if (!std::is_sorted(Cameras().begin(), Cameras().end(), drawsBefore))
        std::stable_sort(Cameras().begin(), Cameras().end(), drawsBefore);
    return Cameras();
}

Camera* Camera::Main()
{
    for (Camera* camera : Cameras())
        if (camera->Object().Tag() == "MainCamera") return camera;
    return nullptr;
}

Camera* Camera::ForLayer(int layer)
{
    const std::vector<Camera*>& all = All();
    // Searches from the back, since the camera that draws last lies over the others.
    auto found = std::find_if(all.rbegin(), all.rend(), [&](Camera* camera) { return camera->layers >> layer & 1u; });
    return found == all.rend() ? nullptr : *found;
}

bool Camera::Draws(const SceneObject& object) const { return layers >> object.Layer() & 1u; }

Rect Camera::PixelRect() const
{
    // A viewport with x 0.5 and width 0.5 on a screen 1920 pixels wide gives x 960 and width 960.
    auto width = static_cast<float>(target ? target->Width() : Screen::Width());
    auto height = static_cast<float>(target ? target->Height() : Screen::Height());
    return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

/// Below a mirrored ancestor, the camera faces the mirrored way, but its picture isn't mirrored.
static Quat Facing(const SceneObject& object)
{
    const Vec3 scale = object.WorldScale();
    // The product is negative if one or three axes are mirrored. Two mirrored axes amount to a
    // half turn, which needs no special care.
    if (scale.x * scale.y * scale.z >= 0.0f) return object.Rotation();
    const Mat4& world = object.LocalToWorld();
    return TurnTowards(Vec3(world[2]), Vec3(world[1]));
}

// The factors work from right to left: the place moves to the origin, the rotation is undone, then
// z is flipped. A point 5 units straight ahead ends up at z = -5.
Mat4 SeenFrom(Vec3 place, Quat facing)
{
    // Reverses z, which in OpenGL comes towards the viewer, and leaves out scales, which would stretch the picture.
    return glm::scale(Mat4(1.0f), Vec3(1.0f, 1.0f, -1.0f)) * glm::mat4_cast(glm::inverse(facing)) *
           glm::translate(Mat4(1.0f), -place);
}

Mat4 SeenFrom(const SceneObject& object) { return SeenFrom(object.Position(), Facing(object)); }

Mat4 Camera::View() const { return SeenFrom(Object()); }

Mat4 Camera::Projection() const
{
    Rect pixels = PixelRect();
    float aspect = pixels.height > 0.0f && pixels.width > 0.0f ? pixels.width / pixels.height : 1.0f;
    // Zooms first and shifts afterwards, so the zoom doesn't enlarge the shift. A shift of 0.5
    // moves a picture 1920 pixels wide by 480 pixels, at any distance.
    Mat4 shifted = glm::translate(Mat4(1.0f), {shift, 0.0f, 0.0f}) * glm::scale(Mat4(1.0f), {zoom, zoom, 1.0f});
    if (!isOrthographic) return shifted * glm::perspective(Radians(fieldOfView), aspect, nearPlane, farPlane);
    float right = orthographicSize * aspect;
    return shifted * glm::ortho(-right, right, -orthographicSize, orthographicSize, nearPlane, farPlane);
}

Vec3 Camera::WorldToScreen(Vec3 point) const
{
    Vec4 seen = View() * Vec4(point, 1.0f), drawn = Projection() * seen;
    Rect pixels = PixelRect();
    // Points in the plane of a perspective camera have w = 0; the tiny value avoids a division by
    // zero.
    float w = drawn.w != 0.0f ? drawn.w : 1e-6f;
    return {pixels.x + (drawn.x / w * 0.5f + 0.5f) * pixels.width,
            pixels.y + (drawn.y / w * 0.5f + 0.5f) * pixels.height, -seen.z};
}

Vec3 Camera::ScreenToWorld(Vec3 point) const
{
    Rect pixels = PixelRect();
    Mat4 projection = Projection();
    Vec2 drawn((point.x - pixels.x) / pixels.width * 2.0f - 1.0f, (point.y - pixels.y) / pixels.height * 2.0f - 1.0f);
    // A perspective camera sees a wider area the farther away it is, so the offset from the middle
    // grows with the distance. An orthographic one sees the same width everywhere.
    float spread = isOrthographic ? 1.0f : point.z;
    Vec4 seen(drawn.x * spread / projection[0][0], drawn.y * spread / projection[1][1], -point.z, 1.0f);
    return Vec3(glm::inverse(View()) * seen);
}

Ray Camera::ScreenToRay(Vec2 point) const
{
    // The ray runs through two points under the same pixel, one unit apart in depth, which works
    // for both kinds of projection. It starts on the near plane, so distances along it count from
    // there, not from the camera.
    Vec3 origin = ScreenToWorld(Vec3(point, nearPlane));
    return {origin, glm::normalize(ScreenToWorld(Vec3(point, nearPlane + 1.0f)) - origin)};
}
