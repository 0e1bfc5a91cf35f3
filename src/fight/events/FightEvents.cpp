// What a fight tells whoever shows it. These events last as long as the program.
#include "engine/data/Texts.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/HealthEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/kinds/eCardTier.h"
#include "items/kinds/eRarity.h"

Event<int, const std::string&, float>& NoticeEvents::OnUpdateActionEvent = *new Event<int, const std::string&, float>;
Event<int, const std::string&, float>& NoticeEvents::OnUpdateMoveEvent = *new Event<int, const std::string&, float>;
Event<const std::string&, float>& NoticeEvents::OnUpdateTalentActionEvent = *new Event<const std::string&, float>;
Event<int, int, bool, bool>& NoticeEvents::OnUpdateDamageEvent = *new Event<int, int, bool, bool>;
Event<int, int>& NoticeEvents::OnUpdateComboEvent = *new Event<int, int>;
Event<int, eCharacterNames, Ptr<AbilityBase>, float>& NoticeEvents::OnUpdateAbilityEvent =
    *new Event<int, eCharacterNames, Ptr<AbilityBase>, float>;
Event<int, eAbilityCategoryType>& NoticeEvents::OnRemoveAbilityEvent = *new Event<int, eAbilityCategoryType>;
Event<Vec3, const std::string&, float>& NoticeEvents::OnUpdateAnimatedTextEvent =
    *new Event<Vec3, const std::string&, float>;
Event<>& NoticeEvents::OnUpdateResetEvent = *new Event<>;
Event<const std::string&, bool>& NoticeEvents::OnShowCinematicEvent = *new Event<const std::string&, bool>;
Event<bool>& NoticeEvents::OnHideCinematicEvent = *new Event<bool>;

void NoticeEvents::Tell(int player, const char* text, float seconds)
{
    OnUpdateActionEvent(player, Texts::Get(text), seconds);
}

Event<bool, const std::string&, float>& HealthEvents::OnHealthInitEvent = *new Event<bool, const std::string&, float>;
Event<bool, int, int, float, float>& HealthEvents::OnHealthDamageEvent = *new Event<bool, int, int, float, float>;
Event<bool, float>& HealthEvents::OnPinAdjustMultiplier = *new Event<bool, float>;
Event<bool, int, int>& HealthEvents::OnTagCharacterEvent3v3 = *new Event<bool, int, int>;

Event<int, Ptr<AbilityBase>>& AbilityEvents::OnAbilityInitEvent = *new Event<int, Ptr<AbilityBase>>;
Event<int, Ptr<AbilityBase>>& AbilityEvents::OnActiveAbilityUpdateEvent = *new Event<int, Ptr<AbilityBase>>;
Event<int, Ptr<AbilityBase>>& AbilityEvents::OnAbilityEndEvent = *new Event<int, Ptr<AbilityBase>>;
Event<int, Ptr<AbilityBase>, int>& AbilityEvents::OnAbilityPowerEvent = *new Event<int, Ptr<AbilityBase>, int>;
Event<int>& AbilityEvents::OnAbilityRefreshEvent = *new Event<int>;
Event<bool, Ptr<AbilityBase>, bool, bool, float>& AbilityEvents::OnPassiveGlowConditionsMet =
    *new Event<bool, Ptr<AbilityBase>, bool, bool, float>;
Event<bool, float, float>& AbilityEvents::OnAbilityHealthInitEvent = *new Event<bool, float, float>;
Event<int>& AbilityEvents::OnAbilityHealthDisableEvent = *new Event<int>;
Event<eAbilityTriggerType>& AbilityEvents::OnPowerStatsActionAbilityTrigger = *new Event<eAbilityTriggerType>;
Event<>& AbilityEvents::OnPowerStatsActionTrigger = *new Event<>;

Event<bool, bool>& SpecialEvents::OnSpecialResetEvent = *new Event<bool, bool>;
Event<eButton, float>& SpecialEvents::OnSpecialReversalEvent = *new Event<eButton, float>;
Event<Ptr<Card>, float>& SpecialEvents::OnDisplayReversalEvent = *new Event<Ptr<Card>, float>;
Event<eButton>& SpecialEvents::OnSpecialIgnoredEvent = *new Event<eButton>;
Event<int, SpecialEvents::Failure>& SpecialEvents::OnSpecialFailedEvent = *new Event<int, Failure>;
Event<eButton>& SpecialEvents::OnPressLostEvent = *new Event<eButton>;
Event<bool, int>& SpecialEvents::OnSpecialShowEvent = *new Event<bool, int>;
Event<eMoveType, bool>& SpecialEvents::OnDeactivateSPMove = *new Event<eMoveType, bool>;
Event<eMoveType, bool>& SpecialEvents::OnActivateSPMove = *new Event<eMoveType, bool>;

void SpecialEvents::TellFailed(int player, Failure failure)
{
    constexpr const char* texts[] = {"k_GAMEPLAY_NOTIFICATION_SP_MISSED", "k_GAMEPLAY_NOTIFICATION_SP_BLOCKED",
                                     "k_REVERSAL"};
    const bool isOthersFeat = failure == Failure::Reversed;
    NoticeEvents::Tell(isOthersFeat ? 3 - player : player, texts[static_cast<size_t>(failure)]);
    OnSpecialFailedEvent(player, failure);
}

Event<const std::string&, Color, float, float>& ArenaEvents::OnSetBigScreenTextEvent =
    *new Event<const std::string&, Color, float, float>;
Event<ArenaEvents::BigScreenState, bool>& ArenaEvents::OnSetBigScreenEvent = *new Event<BigScreenState, bool>;
Event<int>& ArenaEvents::OnSetBigScreenCountEvent = *new Event<int>;
Event<bool, eRarity, eCardTier>& ArenaEvents::OnSetSPMomentEvent = *new Event<bool, eRarity, eCardTier>;
Event<>& ArenaEvents::OnBigScreenShatterEvent = *new Event<>;
Event<const std::string&>& ArenaEvents::OnAnimateModifierEvent = *new Event<const std::string&>;
Event<>& ArenaEvents::OnReplayMoveEvent = *new Event<>;

void ArenaEvents::EndSpecialMoment()
{
    OnSetSPMomentEvent(false, eRarity::NONE, eCardTier::NONE);
    OnSetBigScreenEvent(BigScreenState::DEFAULT, false);
    OnAnimateModifierEvent("BriefcaseIdle");
}
