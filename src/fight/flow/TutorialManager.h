// Which lesson runs, for code that treats beginners differently. TutorialChain leads the player from one lesson to the
// next, and sets the current one here.
#pragma once

#include "engine/base/Event.h"
#include "player/save/eTutorial.h"

#include <string>

class TutorialManager
{
public:
    /// Whether new players are led through their first matches. Tests and tools that start with an empty folder and
    /// need the home screen leave it false.
    static inline bool teaches = false;

    /// The current lesson; NONE during a fight between two devices.
    static eTutorial Tutorial();
    /// Whether a lesson runs, in which the player can only do what it asks for.
    static bool TutorialActive();
    /// Whether the fight is one of the three in which the player learns to fight.
    static bool IsFirstFight();
    /// Whether the player is below that level, and fights the computer.
    static bool IsBeginner(int untilLevel);
    /// The key of the deck, which is smaller for the player in the very first fight.
    static std::string GetDeckKey(const std::string& own, bool isPlayer);
    /// The last fight of a lesson has shown all its messages, and may end now.
    static inline bool TutorialEnd = false;
    /// The player wants to skip the lessons, and has confirmed it.
    [[clang::no_destroy]] static inline constinit Event<> OnSkipEvent;
    /// A lesson shows an instruction now, so other hints must wait.
    static inline bool IsAsking = false;
    /// Calling a partner is allowed, though the lesson forbids everything else.
    static inline bool AsksForPartner = false;

    /// Sets the current lesson. Only for the code that leads the lessons.
    static void Set(eTutorial step, bool isActive);

private:
    static inline eTutorial _tutorial = eTutorial::NONE;
    static inline bool _tutorialActive = false;
};
