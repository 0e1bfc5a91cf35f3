/*
 * Turns names of widgets into places on the screen and feeds a mouse and a keyboard of its own,
 * running frames after each change so that the UI can react. Find looks a name up, MiddleOf
 * computes the pixel to aim at, and the pointer methods move the mouse there. Click also checks
 * that the place is on the screen and that nothing else covers it. Pictures are drawn only on
 * demand.
 */
#include "support/UiPlayer.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Label.h"

#include <cstdlib>
#include <gtest/gtest.h>

static constexpr float frameSeconds = 1.0f / 60.0f;

template <class Device> static Device& Own()
{
    // There is one such pointer for each device type. The device is added to Input at its first
    // use and shared by all later calls.
    static Device* device = nullptr;
    if (!device) device = &Input::Add<Device>();
    return *device;
}

void UiPlayer::RunFrames(int count)
{
    for (int i = 0; i < count; ++i) Loop::Frame(frameSeconds);
}
// The cast cuts a part of a frame off, and the extra frame makes up for it. Even 0 seconds run one
// frame.
void UiPlayer::RunSeconds(float seconds) { RunFrames(static_cast<int>(seconds / frameSeconds) + 1); }

SceneObject& UiPlayer::Find(const Component& panel, std::string_view name)
{
    auto& component = const_cast<Component&>(panel);
    const Field* field = FieldsOf(component).Find(name);
    // A member wins over an object of the same name. If it isn't a Ref, or refers to neither an
    // object nor a component, the search goes on below the panel.
    if (field && field->type->kind == FieldKind::Ref) {
        Tracked* target = static_cast<AnyRef*>(field->In(static_cast<Described*>(&component)))->Target();
        if (auto* object = dynamic_cast<SceneObject*>(target)) return *object;
        if (auto* part = dynamic_cast<Component*>(target)) return part->Object();
    }
    SceneObject* found = panel.Object().FindDeep(name);
    if (!found) throw std::runtime_error(panel.Name() + " has no " + std::string(name));
    return *found;
}

bool UiPlayer::IsShown(const Component& panel, std::string_view name) { return Find(panel, name).IsActive(); }

std::string UiPlayer::TextOf(const Component& panel, std::string_view name)
{
    auto* label = Find(panel, name).GetInChildren<Label>(true);
    return label ? label->Text() : "(no label)";
}

/// The middle of the visible part of the object's touch area or widget, in pixels.
static Vec2 MiddleOf(const SceneObject& object)
{
    // An object with neither a touch area nor a widget is aimed at by its own origin.
    Vec4 bounds(0.0f);
    if (auto* area = object.Get<TouchArea>())
        bounds = Vec4(area->center - area->size * 0.5f, area->center + area->size * 0.5f);
    else if (auto* widget = object.Get<Widget>())
        bounds = widget->LocalBounds();
    const Vec2 first(object.ToWorld({bounds.x, bounds.y, 0.0f})), last(object.ToWorld({bounds.z, bounds.w, 0.0f}));
    // on a mirrored screen, the first corner is on the right
    Vec2 low = glm::min(first, last), high = glm::max(first, last);
    // Each clipping group from the object up to the root narrows the rectangle. A widget from 0 to
    // 100 in a group that shows 60 to 200 leaves 60 to 100, so the aim is 80. If nothing is left,
    // low exceeds high and the middle lies outside the widget, which Click then reports.
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        auto* group = at->Get<DrawGroup>();
        if (!group || !group->IsClipping()) continue;
        auto corners = group->WorldCorners();
        low = glm::max(low, glm::min(Vec2(corners[0]), Vec2(corners[2])));
        high = glm::min(high, glm::max(Vec2(corners[0]), Vec2(corners[2])));
    }
    return UiRoot::WorldToScreen(Vec3((low + high) * 0.5f, 0.0f));
}

void UiPlayer::Click(const Component& panel, std::string_view name) { Click(Find(panel, name)); }

void UiPlayer::Click(const SceneObject& object)
{
    Vec2 place = MiddleOf(object);
    EXPECT_TRUE(place.x >= 0.0f && place.y >= 0.0f && place.x < static_cast<float>(Screen::Width()) &&
                place.y < static_cast<float>(Screen::Height()))
        << object.Path() << " is off the screen";
    SceneObject* top = UiPointer::ObjectAt(place);
    // The topmost object may be a part of the wanted one, such as its label.
    EXPECT_TRUE(top && top->IsBelow(object)) << object.Path() << " is behind " << (top ? top->Path() : "nothing");
    Own<Mouse>().MoveTo(place);
    // The pointer rests here for a frame before the press, so the UI sees the move and the press
    // separately.
    RunFrames();
    Own<Mouse>().Press();
    RunFrames();
    Release();
}

void UiPlayer::Drag(const SceneObject& object, Vec2 units, int frames)
{
    Vec2 start = MiddleOf(object), way = units * UiRoot::PixelsPerUnit();
    Own<Mouse>().MoveTo(start);
    RunFrames();
    Own<Mouse>().Press();
    RunFrames();
    for (int i = 1; i <= frames; ++i) {
        // Measured from the start each time, so rounding errors don't add up. With 10 frames, the
        // first move covers a tenth of the way and the last ends exactly at the target.
        Own<Mouse>().MoveTo(start + way * (static_cast<float>(i) / static_cast<float>(frames)));
        RunFrames();
    }
}

void UiPlayer::Release()
{
    Own<Mouse>().Release();
    RunFrames();
}

void UiPlayer::TurnWheel(const SceneObject& object, float notches)
{
    Own<Mouse>().MoveTo(MiddleOf(object));
    RunFrames();
    Own<Mouse>().Turn({0.0f, notches});
    // Gives the scrolling half a second to play out.
    RunSeconds(0.5f);
}

std::string UiPlayer::PictureFolder()
{
    const char* folder = std::getenv("PICTURES");
    return folder ? folder : "";
}

void UiPlayer::Picture(const std::string& name)
{
    if (PictureFolder().empty()) return;
    // without a main camera, the UI's camera has to clear the picture
    UiRoot::Get().GetCamera().clearsColor = !Camera::Main();
    Renderer::SetSeen(true);
    // The window needs a frame drawn after SetSeen, or the picture would show an older state.
    RunFrames();
    EXPECT_TRUE(Window::SavePicture(PictureFolder() + "/" + name + ".png"));
    Renderer::SetSeen(false); // draws no frames until the next picture is wanted
}

void UiPlayer::Type(std::string_view text)
{
    Own<Keyboard>().Type(text);
    RunFrames();
}

void UiPlayer::PressEnter()
{
    Own<Keyboard>().Press(Key::Enter);
    // Press and release fall into different frames, so that neither is missed.
    RunFrames();
    Own<Keyboard>().Release(Key::Enter);
    RunFrames();
}
