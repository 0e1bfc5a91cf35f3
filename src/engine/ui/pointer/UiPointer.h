// Passes mouse and fingers on to widgets. The topmost touch area under a pointer takes it, and the handlers of its
// object's components are called (OnHover, OnPress, OnClick, OnDrag ...). Drags and the wheel also move the scroll
// views around that object.
#pragma once

#include "engine/input/Pointers.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class ScrollView;

namespace UiPointer {

/// Called by the engine when it starts. From then on, the mouse and the fingers are handled in each frame.
void Start();
void End();

/// The object under the mouse or the finger; null if there is none.
SceneObject* Hovered();
/// The object whose handlers are running; null at any other time.
SceneObject* Handling();
/// Calls `act` as if a handler of that object did so. Used to continue what a press on the object has begun: after the
/// player has answered a question, or from a menu beside the object.
void HandleFor(const Ref<SceneObject>& object, const std::function<void()>& act);
/// Returns the object that would take a touch at that point of the screen. `isPointed` says whether a finger or a mouse
/// is there. If not, objects that disappear by themselves, such as short messages, are left out.
SceneObject* ObjectAt(Vec2 screenPoint, bool isPointed = true);
/// Whether a handler is running because of a real pointer, not because of Tap.
bool IsPointing();
/// Whether the player is pressing, or did a moment ago and may press again without looking.
bool IsBusy();
/// Whether the player has had time to see something that appeared or changed at `changedAt`, in unscaled seconds. An
/// earlier press was meant for what was there before.
bool HasBeenSeen(double changedAt, double secondsToSee = 0.7);
/// The screen position of the mouse or finger whose press or movement is being handled; at other times, of the one that
/// was used last.
Vec2 Position();
/// The pointer's position among the widgets, for links and tooltips.
Vec3 WorldPosition();

/// The object that was pressed last, which receives typed text.
SceneObject* Selected();
void Select(SceneObject* object);

/// Makes an object and everything below it ignore touches, or react again.
void SetDeaf(SceneObject& object, bool isDeaf);

/// Acts as if the object was tapped in its middle, for keyboards and gamepads.
void Tap(SceneObject& object);

/// Sets the function that finds the object for which a finger's tap was meant when it hit nothing; null for none.
void SetFingerHelp(std::function<SceneObject*(Vec2 screenPoint)> meant);

/// For handlers of a press or of a drag's start: the object keeps the drag for itself, and no scroll view around it
/// moves.
void KeepDrag();
/// The scroll views that a drag or the wheel on that object may move, from the inside out.
std::vector<Ref<ScrollView>> ScrollViewsAround(SceneObject* object);

/// Handles one frame. Called by the loop, and by tests.
void Update(const std::vector<Pointer>& pointers, Vec2 wheel, float seconds);

}
