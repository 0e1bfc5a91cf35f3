// Functions that raise events with the values that most callers need.
#include "engine/data/Texts.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/HealthEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/kinds/eCardTier.h"
#include "items/kinds/eRarity.h"

void NoticeEvents::Show(int player, const char* text, float seconds)
{
    // Listeners get the text in the player's language and also its key, by which they can tell
    // notices apart.
    OnUpdateActionEvent(player, Texts::Get(text), seconds, text);
}

void SpecialEvents::RaiseFailed(int player, Failure failure)
{
    // The failure's number is the index, so the order here must match the enumerators.
    constexpr const char* texts[] = {"k_GAMEPLAY_NOTIFICATION_SP_MISSED", "k_GAMEPLAY_NOTIFICATION_SP_BLOCKED",
                                     "k_REVERSAL", "k_GAMEPLAY_NOTIFICATION_SP_INTERRUPT"};
    const bool isOthersFeat = failure == Failure::Reversed;
    // A reversal is credited to the opponent: 3 - player turns 1 into 2 and 2 into 1. The event
    // below still names the player whose special failed.
    NoticeEvents::Show(isOthersFeat ? 3 - player : player, texts[static_cast<size_t>(failure)]);
    OnSpecialFailedEvent(player, failure);
}

void ArenaEvents::EndSpecialMoment()
{
    OnSetSPMomentEvent(false, eRarity::NONE, eCardTier::NONE);
    // With false, a default picture that is already shown doesn't begin again.
    OnSetBigScreenEvent(BigScreenState::DEFAULT, false);
    OnAnimateModifierEvent("BriefcaseIdle");
}
