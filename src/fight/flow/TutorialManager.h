// Which lesson runs, for all who let a beginner do more or less than others. TutorialChain leads him from one to the
// next, and says so here.
#pragma once

#include "engine/base/Event.h"
#include "player/save/eTutorial.h"

#include <string>

class TutorialManager
{
public:
    /// New players are led through their first matches. Tests and tools that begin with an empty folder and expect the
    /// home screen say no, before the game starts.
    static inline bool teaches = false;

    /// NONE between two devices, as long as they fight.
    static eTutorial Tutorial();
    /// A lesson has begun: the player can only do what it asks for.
    static bool TutorialActive();
    /// The fight is one of the three in which the player learns to fight.
    static bool IsFirstFight();
    /// The player hasn't reached that level yet, and fights the computer.
    static bool IsBeginner(int untilLevel);
    /// In his very first fight, the player has fewer cards.
    static std::string GetDeckKey(const std::string& own, bool isPlayer);
    /// The last fight of a lesson has said all that it had to say: from now on it may end.
    static inline bool TutorialEnd = false;
    /// The player wants to fight his own way. He has been asked.
    [[clang::no_destroy]] static inline constinit Event<> OnSkipEvent;
    /// A lesson says what to do just now: nobody else does.
    static inline bool IsAsking = false;
    /// A partner may be called, though the lesson holds back whatever else there is.
    static inline bool AsksForPartner = false;

    /// For whoever teaches.
    static void Set(eTutorial step, bool isActive);

private:
    static inline eTutorial _tutorial = eTutorial::NONE;
    static inline bool _tutorialActive = false;
};
