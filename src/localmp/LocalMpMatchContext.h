// The match between two devices, for whoever only has to know what kind it is and how it stands. Without one, every
// question is answered with no.
#pragma once

#include "engine/base/Ref.h"

class Component;
class LocalMpSessionService;
enum class LocalMpRole : int;

class LocalMpMatchContext
{
public:
    /// Set by whoever plays a fight in it.
    static inline LocalMpSessionService* Session = nullptr;
    /// The screens that lead him to the match, while they are there.
    static inline Ref<Component> lobby;

    static bool IsLocalMpMatch();
    /// Also while the link is lost and a match waits for it.
    static bool IsMatchLiveOrStalled();
    static LocalMpRole Role();
    // This device only shows what the other one computes; in lockstep both compute it, each from the inputs of both.
    static bool IsPresenter();
    static bool IsLockstepMatch();
    static bool IsPresenterOrStalled();
    static bool IsLockstepLiveOrStalled();
    /// With a winner.
    static bool MatchCompleted();
    /// In fixed steps.
    static int LockstepInputDelay();

    static inline bool EndingLocalMpFight = false;      // while the player is taken out of it
    static inline bool LinkFrozen = false;              // it stands still, since nothing comes from the other one
    static inline bool FightIsLive = false;             // from the first round to the end, whoever brings it
    static inline bool RematchReturnInProgress = false; // the screen stays covered until the next fight

    enum class FightOutcome : int
    {
        None,
        NoWinner,
        Won,
        Lost,
        Quit
    };
    /// For the menus, of the last match.
    static inline FightOutcome LastFightOutcome = FightOutcome::None;
    /// Once.
    static FightOutcome TakeFightOutcome();
    static FightOutcome OutcomeAfterPauseMenuQuit(FightOutcome current, bool hasLocalPlayerLeft, bool isOnLostLink);
    static bool AllowsUpgradeOffer(FightOutcome outcome);
};
