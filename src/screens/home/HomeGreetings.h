// What greets the player whenever he comes home: what he has earned and reached, today's gifts, or else one thing that
// waits for him.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// At rest: the notice that others see him by his user name again, since they never see that of a social network.
class HomeGreetings : public Component
{
public:
    static inline bool greets = true;                              // false for those who want the home screen by itself
    [[clang::no_destroy]] static inline constinit Event<> OnQuiet; // all was said, and no offer came

    /// Whoever comes home beaten is offered nothing until he has won again.
    static inline bool hasJustLost = false;
    /// What can wait comes once between two matches, however often he comes home.
    static inline bool mayInterrupt = true;
    /// What he has done on the way is told when nothing else greets him any more.
    static bool IsGreeting() { return _isGreeting; }
    /// The player has arrived at home.
    void Begin();
    /// What his new level has brought and opened, one after another; there or wherever he is. Notes whether there was
    /// anything, for whoever asks.
    static Routine TellOfLevel(bool* hasNews = nullptr);

private:
    Routine Greet();
    Routine TellWhatThereIs();
    static bool GiveVipReward();
    static bool ShowPromotion();
    static bool ChooseShow();
    static bool AskForInbox();
    static bool ShowNews();
    static bool InviteToWeb();

    static inline bool _isGreeting = false;
    static inline bool sessionInbox = false; // he was asked since the game has started
    static inline int sessionPromotions = 0, sessionGames = 0;
    static inline bool sessionInvitation = false;
};
