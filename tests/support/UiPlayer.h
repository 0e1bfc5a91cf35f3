// A player in front of the screen, for tests: presses, drags and reads widgets by the names of the class's members. The
// mouse is a real device, so a widget that is covered or clipped can't be pressed here either.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

namespace UiPlayer {

void RunFrames(int count = 1);
void RunSeconds(float seconds);
/// Runs frames until the condition holds. Returns false if this much game time has passed before.
template <class Holds> bool RunUntil(Holds holds, float seconds)
{
    for (int left = static_cast<int>(seconds * 60.0f); left > 0 && !holds(); --left) RunFrames();
    return holds();
}

/// The object to which the panel's member of this name refers. If there is no such member, the object of this name
/// below the panel. The test fails if there is neither.
SceneObject& Find(const Component& panel, std::string_view name);
bool IsShown(const Component& panel, std::string_view name);
/// The text of the label with this name, or of the first label below an object with this name.
std::string TextOf(const Component& panel, std::string_view name);

void Click(const Component& panel, std::string_view name);
void Click(const SceneObject& object);
/// Presses the object and moves the pointer by this many units, evenly over the frames. The button stays down until
/// Release.
void Drag(const SceneObject& object, Vec2 units, int frames = 10);
void Release();
/// Turns the mouse wheel over the object. `notches`: positive for up.
void TurnWheel(const SceneObject& object, float notches);

/// Saves what the player sees now as NAME.png in the folder that PICTURES names. Without PICTURES, tests draw nothing:
///     PICTURES=/tmp SIZE=960x720 build/ui_tests --gtest_filter=PanelPopupItemInfo.*
void Picture(const std::string& name);
std::string PictureFolder();

void Type(std::string_view text);
void PressEnter();

}
