// What greets the player at each return to the home screen: earnings, new levels, today's gifts, or else one thing that
// is waiting.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// At rest: a notice for players who stop using the social network, which tells them that others see their user name
// again.
class HomeGreetings : public Component
{
public:
    // whether greetings are shown; false for tests that need the home screen without them
    static inline bool greets = true;
    [[clang::no_destroy]] static inline constinit Event<> OnQuiet; // raised when no greeting and no offer was due

    /// Whether the player has just lost, and therefore gets no offers until the next win.
    static inline bool hasJustLost = false;
    /// Whether greetings that can wait may be shown: once between two matches, however often the player comes home, and
    /// not after a match that the player has given up. After one of them, the next waits as long as offers do
    /// (`OfferManager::MayInterrupt`), so that a sitting has one of them at most.
    static inline bool mayInterrupt = true;
    /// Whether a greeting is being shown. Notices of the player's progress wait until the last greeting has closed.
    static bool IsGreeting() { return _isGreeting; }
    /// Begins the greetings; called when the player arrives at the home screen.
    void Begin();
    /// Shows what the player's new level has brought, on any screen; if there is none, one page about what the last
    /// levels have opened, if it isn't too soon for it. The rest waits, since the player wants to go on. Sets `hasNews`
    /// to whether there was anything.
    static Routine ShowNewLevel(bool* hasNews = nullptr);

private:
    Routine Greet();
    Routine ShowEarnedThings();
    static bool GiveVipReward();
    static bool ShowPromotion();
    static bool ChooseShow();
    static bool AskForInbox();
    static bool ShowNews();
    static bool InviteToWeb();

    static inline bool _isGreeting = false;
    static inline int sessionPromotions = 0, sessionGames = 0;
    static inline bool sessionInvitation = false;
};
