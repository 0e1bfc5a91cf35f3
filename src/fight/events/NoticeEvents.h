// The short notices of a fight: the current move, successes, hits in a row, and damage. The fight raises them; steps
// that run again after a rewind show nothing twice.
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

    /// Shows the text of this key on the side of player 1 or 2.
    static void Show(int player, const char* text, float seconds = usualSeconds);

    // In the next two events, the first value is the player on whose side the text appears (1 or 2), the second the
    // text, and the third the number of seconds for which it is shown.
    /// Shows an action of a fighter. The fourth value is the key of the text; empty for texts that are composed for one
    /// moment.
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
    /// Raised with the player (1 or 2), the health lost (below 0) or gained, the kind of hit, and whether the number is
    /// a running sum, which the next one replaces.
    [[clang::no_destroy]] static inline constinit Event<int, int, HitMark, bool> OnUpdateDamageEvent;
    /// Raised with the number of hits in a row of player 1 and of player 2.
    [[clang::no_destroy]] static inline constinit Event<int, int> OnUpdateComboEvent;
    /// Raised with the player (1 or 2) whom an ability affects, the character that has it, the ability, and for how
    /// many seconds it is shown.
    [[clang::no_destroy]] static inline constinit Event<int, eCharacterNames, Ptr<AbilityBase>, float>
        OnUpdateAbilityEvent;
    /// Raised when player 1 or 2 has lost the abilities of a category. NONE: all debuffs; MAX: all buffs.
    [[clang::no_destroy]] static inline constinit Event<int, eAbilityCategoryType> OnRemoveAbilityEvent;
    /// A text that flies in from a place on the screen, stays for some seconds, and flies out on the other side.
    [[clang::no_destroy]] static inline constinit Event<Vec3, const std::string&, float> OnUpdateAnimatedTextEvent;
    /// Removes all notices.
    [[clang::no_destroy]] static inline constinit Event<> OnUpdateResetEvent;
    /// Shows the frame around a special, with the special's name; with true it appears at once.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, bool> OnShowCinematicEvent;
    [[clang::no_destroy]] static inline constinit Event<bool> OnHideCinematicEvent;
};
