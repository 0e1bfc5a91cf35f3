// A scene for looking at what the renderer can do: `play --scene Gallery`.
#include "engine/render/Camera.h"
#include "engine/render/Canvas.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"

namespace {

/// A few quads, until there are widgets.
struct Sign : Component
{
    void OnLateFrame() override
    {
        Canvas::Clear();
        CanvasBatch batch;
        batch.layer = Object().Layer();
        auto box = [&](float x, float y, float width, float height, uint32_t rgba) {
            for (Vec2 corner : {Vec2(0.0f, 0.0f), Vec2(1.0f, 0.0f), Vec2(1.0f, 1.0f), Vec2(0.0f, 1.0f)})
                batch.vertices.push_back({Vec3(x + corner.x * width, y + corner.y * height, 0.0f), corner, rgba});
        };
        box(-960.0f, 440.0f, 700.0f, 60.0f, 0xC0281008);
        box(-960.0f, 436.0f, 700.0f, 4.0f, 0xFF2C20C4);
        Canvas::Submit(batch);
    }
};

Routine BuildGallery(Scene&)
{
    constexpr int interfaceLayer = 5;
    SceneObject& eye = SceneObject::Create("Camera for the signs");
    eye.SetLocalPosition(Vec3(0.0f, 0.0f, 10.0f));
    Camera& camera = eye.Add<Camera>();
    camera.isOrthographic = true;
    camera.layers = 1u << interfaceLayer;
    SceneObject& sign = SceneObject::Create("Sign");
    sign.SetLayer(interfaceLayer);
    sign.Add<Sign>();
    co_return;
}

}

void RegisterGallery() { Scenes::Register("Gallery", BuildGallery); }
