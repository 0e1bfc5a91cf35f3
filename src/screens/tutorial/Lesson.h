// A lesson of the tutorial while it is being taught. The destructor undoes everything that the lesson has changed in
// menus and fights, since a lesson may end in many ways: won, lost, skipped, or because its screen or scene is closed.
#pragma once

#include "engine/scene/SceneObject.h"
#include "fight/flow/TaughtFight.h"
#include "player/save/eTutorial.h"
#include "ui/framework/MenuScreens.h"

#include <string>

class Lesson
{
public:
    explicit Lesson(eTutorial step);
    Lesson(const Lesson&) = delete;
    ~Lesson();

    /// Explains something during a fight, which is paused until the player has read it. The text leaves the object
    /// `about` visible.
    Routine Explain(std::string line, const SceneObject* about = nullptr);
    /// Makes this widget the only usable one, and lets the hand point at it. The line is shown at the same time; the
    /// player needn't wait until it is complete.
    static void Point(SceneObject& widget, const std::string& line = {});
    static void Point(const Component& widget, const std::string& line = {}) { Point(widget.Object(), line); }
    /// Returns the menu's screen of this type. Null if it isn't open, or is still moving.
    template <class T> static T* Screen()
    {
        T* screen = MenuScreens::Get<T>();
        return screen && screen->GetActive() && !screen->GetInTransition() ? screen : nullptr;
    }
    /// Hides the hand and the text and blocks nothing, while the player watches what the screen does.
    static void LetPlayerLook();
    /// Lets the player see everything, but use nothing.
    static void LetPlayerOnlyLook();

    TaughtFight fight;
};
