// The ability of the manager beside the player's team.
#pragma once

#include "engine/base/Event.h"

class TeamManager;
enum class eMgrStatsType : int;

struct ManagerPower
{
    eMgrStatsType kind{};
    float strength = 0.0f;                           // how much the ability changes a value, as a part of that value
    static inline float powerStatsCheatValue = 1.0f; // factor on the strength of all abilities, for developers

    static ManagerPower PowerOf(const TeamManager& manager);
    // `FromCode` makes an ability from its number, and `ToCode` returns this number: a run stores the players'
    // decisions as numbers.
    static ManagerPower FromCode(int code);
    int ToCode() const;
    /// Whether the ability would change anything now: a full bar can't be filled, nor an empty one emptied.
    bool IsOfUse() const;
    /// Uses the ability: changes the fighters' values. Called in the fight's step.
    void Apply() const;
    [[clang::no_destroy]] static inline constinit Event<> OnApplied;
};

/// Returns the manager of the player's team for this mode, or the player's best manager if the mode has no team of its
/// own. Null if there is none, in fights of the kind FIGHT_SURPRISE, and in matches between two devices.
TeamManager* ManagerInFight();
