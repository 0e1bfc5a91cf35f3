/*
 * Finds or creates the widgets' root object, sets up its camera, and converts between pixels and
 * units. The scale comes from the window's height alone, so both directions share one factor.
 */
#include "engine/ui/UiRoot.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiMirror.h"

const char* const UiRoot::ObjectName = "UICamera";

static Ref<UiRoot>& Current()
{
    static Ref<UiRoot> current;
    return current;
}

UiRoot& UiRoot::Get()
{
    // OnCreated writes Current(), so a root that was made elsewhere is found as well.
    if (UiRoot* current = Current().Get()) return *current;
    SceneObject& object = SceneObject::Create(ObjectName);
    Scenes::KeepAcrossLoads(object);
    return object.Add<UiRoot>();
}

float UiRoot::Width() { return Height * Screen::Aspect(); }
float UiRoot::PixelsPerUnit() { return static_cast<float>(Screen::Height()) / Height; }
Camera& UiRoot::GetCamera() const { return *Object().Get<Camera>(); }

Vec3 UiRoot::ScreenToWorld(Vec2 pixels)
{
    Vec2 middle = Vec2(Screen::Width(), Screen::Height()) * 0.5f;
    // In a window of 960 by 540 there is half a pixel per unit, so the top right corner lies 960
    // units right of the root and 540 above it.
    return Get().Object().Position() + Vec3((pixels - middle) / PixelsPerUnit(), 0.0f);
}

Vec2 UiRoot::WorldToScreen(Vec3 point)
{
    Vec2 middle = Vec2(Screen::Width(), Screen::Height()) * 0.5f;
    return Vec2(point - Get().Object().Position()) * PixelsPerUnit() + middle;
}

void UiRoot::Describe(Fields&) {}

void UiRoot::OnCreated()
{
    Current() = this;
    Object().SetLayer(Layers::UI, true);
    Camera& camera = Object().GetOrAdd<Camera>();
    camera.isOrthographic = true;
    camera.orthographicSize = Height * 0.5f;
    // Widgets lie on both sides of the camera's position, and those behind it must be drawn, too.
    camera.nearPlane = -2000.0f;
    camera.farPlane = 2000.0f;
    camera.layers = Layers::Mask(Layers::UI);
    camera.order = 100;
    // What was drawn before stays visible behind the widgets.
    camera.clearsColor = false;
    Object().GetOrAdd<UiMirror>();
}
