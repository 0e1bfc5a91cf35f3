// One step of a tutorial while it runs. Whatever it has changed of menus and fights is as before when this goes: a step
// may be won, lost, skipped or left, and its screen or the whole scene may close.
#pragma once

#include "engine/scene/SceneObject.h"
#include "fight/flow/TaughtFight.h"
#include "player/save/eTutorial.h"
#include "ui/framework/MenuScreens.h"

#include <string>
#include <vector>

class Lesson
{
public:
    explicit Lesson(eTutorial step);
    Lesson(const Lesson&) = delete;
    ~Lesson();

    /// Until he has read all of it, line by line. The screen stays shaded: something else is shown next.
    static Routine Say(std::vector<std::string> lines, const SceneObject* about = nullptr);
    /// In a fight, which stands still meanwhile. What it is about can be seen below.
    Routine Explain(std::string line, const SceneObject* about = nullptr);
    /// Only that is left to the player, and the hand shows it to him.
    static void Point(SceneObject& widget);
    static void Point(const Component& widget) { Point(widget.Object()); }
    /// A screen of the menu that he can use: null where it isn't open, or still on its way.
    template <class T> static T* Screen()
    {
        T* screen = MenuScreens::Get<T>();
        return screen && screen->GetActive() && !screen->GetInTransition() ? screen : nullptr;
    }
    /// While the screen does something by itself.
    static void LetHimLook();
    /// The player is shown the place, but can do nothing there.
    static void LetHimOnlyLook();

    TaughtFight fight;
};
