// The short notices of a fight: what is being played, what has worked, hits in a row, and what each of them took.
// Whoever fights raises them; steps that run again show nothing twice.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/base/Math.h"

#include <string>
#include <string_view>

class AbilityBase;
enum class eAbilityCategoryType : int;
enum class eCharacterNames : int;

struct NoticeEvents
{
    static constexpr float usualSeconds = 2.0f;

    /// The text of this key, on the side of player 1 or 2.
    static void Tell(int player, const char* text, float seconds = usualSeconds);

    // On the side of player 1 or 2, for so many seconds.
    /// What has happened comes last, by its text's key; empty for words that are made for one moment.
    [[clang::no_destroy]] static inline constinit Event<int, const std::string&, float, std::string_view>
        OnUpdateActionEvent;
    [[clang::no_destroy]] static inline constinit Event<int, const std::string&, float> OnUpdateMoveEvent;
    [[clang::no_destroy]] static inline constinit Event<const std::string&, float> OnUpdateTalentActionEvent;
    enum class HitMark : int
    {
        None,
        Critical,
        Blocked
    };
    /// What a hit took from player 1 or 2, below 0, or what he got back; what it was marked by; and whether it is a sum
    /// that goes on: the next number takes its place.
    [[clang::no_destroy]] static inline constinit Event<int, int, HitMark, bool> OnUpdateDamageEvent;
    /// The hits in a row of both players.
    [[clang::no_destroy]] static inline constinit Event<int, int> OnUpdateComboEvent;
    /// An ability that works on player 1 or 2, whose it is, and for how many seconds it is shown.
    [[clang::no_destroy]] static inline constinit Event<int, eCharacterNames, Ptr<AbilityBase>, float>
        OnUpdateAbilityEvent;
    /// Player 1 or 2 has lost his abilities of a category. NONE: all debuffs; MAX: all buffs.
    [[clang::no_destroy]] static inline constinit Event<int, eAbilityCategoryType> OnRemoveAbilityEvent;
    /// Flies in from a place on the screen, stays for so many seconds, and flies out on the other side.
    [[clang::no_destroy]] static inline constinit Event<Vec3, const std::string&, float> OnUpdateAnimatedTextEvent;
    /// All notices go.
    [[clang::no_destroy]] static inline constinit Event<> OnUpdateResetEvent;
    /// The picture frame around a great move, with its name; true: at once.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, bool> OnShowCinematicEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnHideCinematicEvent;
};
