// What kind of match between two devices runs, and how it stands. Without such a match, every question is answered with
// no.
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
    /// The lobby's screen that leads the player to the match, while it is open.
    static inline Ref<Component> lobby;

    static bool IsLocalMpMatch();
    /// True also while the link is lost and the match waits for it.
    static bool IsMatchLiveOrStalled();
    static LocalMpRole Role();
    // Whether this device only shows what the host computes. In lockstep, both devices compute the fight from both
    // players' inputs.
    static bool IsPresenter();
    static bool IsLockstepMatch();
    static bool IsPresenterOrStalled();
    static bool IsLockstepLiveOrStalled();
    /// Whether the match has ended with a winner.
    static bool MatchCompleted();
    /// In fixed steps.
    static int LockstepInputDelay();

    static inline bool EndingLocalMpFight = false; // while the player is being taken out of the fight
    /// The fight stands still, since nothing arrives from the other device.
    static inline bool LinkFrozen = false;
    static inline bool FightIsLive = false;             // from the beginning of the first round to the end of the match
    static inline bool RematchReturnInProgress = false; // the screen stays covered until the next fight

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
    /// Returns the outcome once, and then forgets it.
    static FightOutcome TakeFightOutcome();
    static FightOutcome OutcomeAfterPauseMenuQuit(FightOutcome current, bool hasLocalPlayerLeft, bool isOnLostLink);
    static bool AllowsUpgradeOffer(FightOutcome outcome);
};
