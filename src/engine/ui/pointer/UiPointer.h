// What mouse and fingers do to widgets. The topmost touch area under a pointer takes it, and the components of its
// object hear of it (OnHover, OnPress, OnClick, OnDrag ...). Drags and the wheel also move the scroll views around that
// object.
#pragma once

#include "engine/input/Pointers.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class ScrollView;

namespace UiPointer {

/// Connects to the loop.
void Start();
void End();

/// The object under the mouse or the finger; null when there is none.
SceneObject* Hovered();
/// The object whose components are hearing of the pointer just now; null at any other time.
SceneObject* Handling();
/// Goes on with what began at that object, which counts as handling it: after an answer, or from a menu beside it.
void HandleFor(const Ref<SceneObject>& object, const std::function<void()>& act);
/// The object that would take a touch at that point of the screen; or what lies there once passing things are gone.
SceneObject* ObjectAt(Vec2 screenPoint, bool isPointed = true);
/// Whether a pointer is being handled now, not somebody who taps without one.
bool IsPointing();
/// Whether somebody presses, or has a moment ago: he may press on, whatever comes.
bool IsBusy();
/// Where the pointer is that is being handled, else the one used last.
Vec2 Position();
/// The same place among the widgets: where a link was hit, where a tooltip belongs.
Vec3 WorldPosition();

/// The object that was pressed last: text goes to it.
SceneObject* Selected();
void Select(SceneObject* object);

/// What lies on and below that object takes no touches any more, until it may again.
void SetDeaf(SceneObject& object, bool isDeaf);

/// As if it had been tapped in its middle, for whoever points with something else.
void Tap(SceneObject& object);

/// What a finger's tap was meant for that has hit nothing, by whoever knows; null for nothing.
void HelpFingers(std::function<SceneObject*(Vec2 screenPoint)> meant);

/// Called while a press or the start of a drag is handled: the object wants the drag for itself, and no scroll view
/// around it moves.
void KeepDrag();
/// The scroll views that a drag or the wheel may move from there, from the inside out.
std::vector<Ref<ScrollView>> ScrollViewsAround(SceneObject* object);

/// One frame's worth. The loop calls it; tests may.
void Update(const std::vector<Pointer>& pointers, Vec2 wheel, float seconds);

}
