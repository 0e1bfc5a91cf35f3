// The kind and the state of the running match between two devices. Without such a match, all functions whose name is a
// question return false.
#pragma once

#include "engine/base/Ref.h"

class Component;
class LocalMpSessionService;
enum class LocalMpRole : int;

class LocalMpMatchContext
{
public:
    /// The current session between devices; null without one.
    static inline LocalMpSessionService* Session = nullptr;
    /// The lobby's screen from which the player goes to the match, while that screen is open.
    static inline Ref<Component> lobby;

    static bool IsLocalMpMatch();
    /// Whether a match runs, including one that waits because the link is lost.
    static bool IsMatchLiveOrStalled();
    static LocalMpRole Role();
    // Whether this device only shows the fight that the host computes. In lockstep that is never so: both devices
    // compute it.
    static bool IsPresenter();
    static bool IsLockstepMatch();
    static bool IsPresenterOrStalled();
    static bool IsLockstepLiveOrStalled();
    /// Whether the match has ended with a winner.
    static bool MatchCompleted();
    /// The number of fixed steps between a press and its effect.
    static int LockstepInputDelay();

    static inline bool EndingLocalMpFight = false; // true while the player is being taken out of the fight
    /// Whether the fight stands still because nothing arrives from the other device.
    static inline bool LinkFrozen = false;
    static inline bool FightIsLive = false; // true from the beginning of the first round to the end of the match
    // true between a match and its rematch, while the screen stays covered
    static inline bool RematchReturnInProgress = false;

    enum class FightOutcome : int
    {
        None,
        NoWinner,
        Won,
        Lost,
        Quit
    };
    /// How the last match ended, for the menus.
    static inline FightOutcome LastFightOutcome = FightOutcome::None;
    /// Returns how the last match ended, and forgets it.
    static FightOutcome TakeFightOutcome();
    static FightOutcome OutcomeAfterPauseMenuQuit(FightOutcome current, bool hasLocalPlayerLeft, bool isOnLostLink);
    static bool AllowsUpgradeOffer(FightOutcome outcome);
};
