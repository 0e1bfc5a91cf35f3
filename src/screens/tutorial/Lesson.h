// A running step of the tutorial. Its destructor undoes all that it has changed in menus and fights, since a step may
// end in many ways: won, lost, skipped, or because its screen or scene is closed.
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

    /// Explains something during a fight, which is paused until the player has read it. `about` stays visible.
    Routine Explain(std::string line, const SceneObject* about = nullptr);
    /// Leaves only this widget usable, and points the hand at it. The line is shown meanwhile; nobody has to wait for
    /// its end.
    static void Point(SceneObject& widget, const std::string& line = {});
    static void Point(const Component& widget, const std::string& line = {}) { Point(widget.Object(), line); }
    /// Returns a screen of the menu that can be used. Null if it isn't open, or is still moving.
    template <class T> static T* Screen()
    {
        T* screen = MenuScreens::Get<T>();
        return screen && screen->GetActive() && !screen->GetInTransition() ? screen : nullptr;
    }
    /// Blocks nothing and shows nothing, while the screen does something by itself.
    static void LetHimLook();
    /// Lets the player see everything, but use nothing.
    static void LetHimOnlyLook();

    TaughtFight fight;
};
