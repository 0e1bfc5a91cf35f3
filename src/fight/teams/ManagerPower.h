// What the manager beside the player's team can do for it when he is called.
#pragma once

#include "engine/base/Event.h"

class TeamManager;
enum class eMgrStatsType : int;

struct ManagerPower
{
    eMgrStatsType kind{};
    float strength = 0.0f;                           // as a part of what it changes
    static inline float powerStatsCheatValue = 1.0f; // developers make all of them stronger or weaker

    static ManagerPower Of(const TeamManager& manager);
    // As a decision carries it into the fight.
    static ManagerPower From(int code);
    int Code() const;
    /// In the fight's step.
    void Apply() const;
    [[clang::no_destroy]] static inline constinit Event<> OnApplied;
};

/// Of the team that the player has for this mode; where it has none of its own, the best of his managers. Null without
/// one, in surprise fights, and between two devices.
TeamManager* ManagerInFight();
