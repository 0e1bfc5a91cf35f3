// A player at the screen, for tests: presses, drags and reads widgets, which are named as their class names them. The
// mouse is a real device, so what lies over a widget or clips it away is in the way here too.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

namespace UiPlayer {

void RunFrames(int count = 1);
void RunSeconds(float seconds);
/// Whether it came to hold in that time of the game's.
template <class Holds> bool RunUntil(Holds holds, float seconds)
{
    for (int left = static_cast<int>(seconds * 60.0f); left > 0 && !holds(); --left) RunFrames();
    return holds();
}

/// What the panel's member refers to, else the object of that name below it. The test fails when there is neither.
SceneObject& Find(const Component& panel, std::string_view name);
bool IsShown(const Component& panel, std::string_view name);
/// Of the label, or of the first one below.
std::string TextOf(const Component& panel, std::string_view name);

void Click(const Component& panel, std::string_view name);
void Click(const SceneObject& object);
/// Presses it and moves by so many units, evenly over the frames; the button stays down.
void Drag(const SceneObject& object, Vec2 units, int frames = 10);
void Release();
/// Over the object, in notches; up is positive.
void TurnWheel(const SceneObject& object, float notches);

/// What the player sees now, as NAME.png in the folder that PICTURES names; without one, tests draw nothing:
///     PICTURES=/tmp SIZE=960x720 build/ui_tests --gtest_filter=PanelPopupItemInfo.*
void Picture(const std::string& name);
std::string PictureFolder();

void Type(std::string_view text);
void PressEnter();

}
