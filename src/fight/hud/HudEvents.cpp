// What a fight tells the screens above it. They last as long as the program.
#include "fight/hud/PanelGameCinematic.h"
#include "fight/hud/PanelGameNotification.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/hud/PanelGameSpecial.h"

Event<int, const std::string&, float>& PanelGameNotification::OnUpdateActionEvent =
    *new Event<int, const std::string&, float>;
Event<int, const std::string&, float>& PanelGameNotification::OnUpdateMoveEvent =
    *new Event<int, const std::string&, float>;
Event<const std::string&, float>& PanelGameNotification::OnUpdateTalentActionEvent =
    *new Event<const std::string&, float>;
Event<int, int, bool, bool>& PanelGameNotification::OnUpdateDamageEvent = *new Event<int, int, bool, bool>;
Event<int, int>& PanelGameNotification::OnUpdateComboEvent = *new Event<int, int>;
Event<int, eCharacterNames, Ptr<AbilityBase>, float>& PanelGameNotification::OnUpdateAbilityEvent =
    *new Event<int, eCharacterNames, Ptr<AbilityBase>, float>;
Event<int, eAbilityCategoryType>& PanelGameNotification::OnRemoveAbilityEvent = *new Event<int, eAbilityCategoryType>;
Event<Vec3, const std::string&, float>& PanelGameNotification::OnUpdateAnimatedTextEvent =
    *new Event<Vec3, const std::string&, float>;
Event<>& PanelGameNotification::OnUpdateResetEvent = *new Event<>;

Event<bool, bool>& PanelGameSpecial::OnSpecialResetEvent = *new Event<bool, bool>;
Event<bool, int>& PanelGameSpecial::OnSpecialShowEvent = *new Event<bool, int>;
Event<eMoveType, bool>& PanelGameSpecial::OnDeactivateSPMove = *new Event<eMoveType, bool>;
Event<eMoveType, bool>& PanelGameSpecial::OnActivateSPMove = *new Event<eMoveType, bool>;

Event<bool, const std::string&, float>& PanelGamePlayer::OnHealthInitEvent =
    *new Event<bool, const std::string&, float>;
Event<bool, int, int, float, float>& PanelGamePlayer::OnHealthDamageEvent = *new Event<bool, int, int, float, float>;
Event<bool, float>& PanelGamePlayer::OnPinAdjustMultiplier = *new Event<bool, float>;
Event<bool>& PanelGamePlayer::OnLadderResetEvent = *new Event<bool>;
Event<float, bool>& PanelGamePlayer::OnLadderDamageEvent = *new Event<float, bool>;
Event<int, Ptr<AbilityBase>>& PanelGamePlayer::OnAbilityInitEvent = *new Event<int, Ptr<AbilityBase>>;
Event<int, Ptr<AbilityBase>>& PanelGamePlayer::OnActiveAbilityUpdateEvent = *new Event<int, Ptr<AbilityBase>>;
Event<int, Ptr<AbilityBase>>& PanelGamePlayer::OnAbilityEndEvent = *new Event<int, Ptr<AbilityBase>>;
Event<int, Ptr<AbilityBase>, int>& PanelGamePlayer::OnAbilityPowerEvent = *new Event<int, Ptr<AbilityBase>, int>;
Event<bool, float, float>& PanelGamePlayer::OnAbilityHealthInitEvent = *new Event<bool, float, float>;
Event<int>& PanelGamePlayer::OnAbilityHealthDisableEvent = *new Event<int>;
Event<eAbilityTriggerType>& PanelGamePlayer::OnPowerStatsActionAbilityTrigger = *new Event<eAbilityTriggerType>;

Event<>& PanelGamePlayer::OnPowerStatsActionTrigger = *new Event<>;

Event<const std::string&, bool>& PanelGameCinematic::OnShowCinematicEvent = *new Event<const std::string&, bool>;
Event<bool>& PanelGameCinematic::OnHideCinematicEvent = *new Event<bool>;

Event<bool, Ptr<AbilityBase>, bool, bool, float>& PanelGamePlayerAbilityObject::OnPassiveGlowConditionsMet =
    *new Event<bool, Ptr<AbilityBase>, bool, bool, float>;
Event<bool, int, int>& PanelGamePlayer::OnTagCharacterEvent3v3 = *new Event<bool, int, int>;
Event<int>& PanelGamePlayer::OnAbilityRefreshEvent = *new Event<int>;
Event<bool, float>& PanelGamePlayer::OnToggleCinematicEvent = *new Event<bool, float>;
Event<eButton, float>& PanelGameSpecial::OnSpecialReversalEvent = *new Event<eButton, float>;
Event<bool, float>& PanelGameSpecial::OnToggleCinematicEvent = *new Event<bool, float>;
