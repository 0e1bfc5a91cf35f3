// A player in front of the screen, for tests: presses, drags and reads widgets by the names of the class's members. The
// mouse is a real device, so a widget that is covered or clipped can't be pressed here either.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

namespace UiPlayer {

void RunFrames(int count = 1);
void RunSeconds(float seconds);
/// Whether the condition became true within that much game time.
template <class Holds> bool RunUntil(Holds holds, float seconds)
{
    for (int left = static_cast<int>(seconds * 60.0f); left > 0 && !holds(); --left) RunFrames();
    return holds();
}

/// The object to which the panel's member of that name refers, else the object of that name below the panel. The test
/// fails if there is neither.
SceneObject& Find(const Component& panel, std::string_view name);
bool IsShown(const Component& panel, std::string_view name);
/// The text of the label of that name, or of the first label below it.
std::string TextOf(const Component& panel, std::string_view name);

void Click(const Component& panel, std::string_view name);
void Click(const SceneObject& object);
/// Presses the object and moves by that many units, evenly over the frames. The button stays down until Release.
void Drag(const SceneObject& object, Vec2 units, int frames = 10);
void Release();
/// Over the object, in notches; up is positive.
void TurnWheel(const SceneObject& object, float notches);

/// Saves what the player sees now as NAME.png in the folder that PICTURES names. Without PICTURES, tests draw nothing:
///     PICTURES=/tmp SIZE=960x720 build/ui_tests --gtest_filter=PanelPopupItemInfo.*
void Picture(const std::string& name);
std::string PictureFolder();

void Type(std::string_view text);
void PressEnter();

}
