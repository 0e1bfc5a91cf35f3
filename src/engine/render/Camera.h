// Draws the scene as seen from its object, in the direction in which the object faces. Draws only its layers.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

class PostProcessSettings;
class Texture;

struct Ray
{
    Vec3 origin;
    Vec3 direction; // of length 1
};

struct Rect
{
    float x = 0.0f, y = 0.0f, width = 1.0f, height = 1.0f;
    void Describe(Fields& f);
    bool Contains(Vec2 point) const
    {
        return point.x >= x && point.y >= y && point.x <= x + width && point.y <= y + height;
    }
};

/// The view matrix of an object for OpenGL, used for cameras and shadows.
Mat4 SeenFrom(const SceneObject& object);
Mat4 SeenFrom(Vec3 place, Quat facing);

class Camera : public Component
{
public:
    bool isOrthographic = false;
    float fieldOfView = 50.0f;       // degrees, vertical
    float orthographicSize = 540.0f; // half the picture's height in world units, if the camera is orthographic
    float nearPlane = 0.1f;
    float farPlane = 200.0f;
    uint32_t layers = 0xFFFFFFFF; // one bit for each layer that the camera draws
    int order = 0;                // cameras with a higher order draw later, over the others
    float shift = 0.0f;           // how far the picture is moved to the right, in halves of its width
    float zoom = 1.0f;            // enlarges the picture without changing the field of view
    Rect viewport;                // the part of the screen or target that the picture takes, as fractions
    // left end of the part of the viewport that is visible, from 0 to 1; the rest is behind something else and isn't
    // drawn
    float seenLeft = 0.0f;
    float seenRight = 1.0f;
    bool clearsColor = true;
    bool clearsDepth = true;
    Color background{0.02f, 0.02f, 0.04f, 1.0f};
    // texture into which the camera draws; null: it draws on the screen
    std::shared_ptr<Texture> target;
    std::shared_ptr<const PostProcessSettings> look; // effects on the finished picture; null: none
    Ref<SceneObject> sun;                            // origin of light shafts, if `look` has them
    // colour of a line along the edges of all objects in the picture; if its alpha is 0, there is no line
    Color outline{0.0f, 0.0f, 0.0f, 0.0f};
    bool isMirrored = false; // mirrors the picture between left and right, but not positions on the screen

    // Raised before and after this camera draws its picture, for objects that must look different in it.
    Event<> beforeDraw, afterDraw;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    Mat4 View() const;
    Mat4 Projection() const;
    /// The point's position on the screen in pixels, with its distance from the camera as z.
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ScreenToWorld(Vec3 point) const;
    Ray ScreenToRay(Vec2 point) const; // At rest: scenes in which the player can touch things
    bool Draws(const SceneObject& object) const;
    /// Returns the camera's part of the screen or target, in pixels.
    Rect PixelRect() const;

    /// The active cameras in the order in which they draw.
    static const std::vector<Camera*>& All();

    /// The first active camera tagged "MainCamera".
    static Camera* Main();
    /// The camera that draws a layer; if there are several, the one that draws last.
    static Camera* ForLayer(int layer);
};
