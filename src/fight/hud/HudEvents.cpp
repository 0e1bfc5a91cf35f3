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
Event<int, int, bool>& PanelGameNotification::OnUpdateDamageEvent = *new Event<int, int, bool>;
Event<int, int>& PanelGameNotification::OnUpdateComboEvent = *new Event<int, int>;
Event<>& PanelGameNotification::OnUpdateResetEvent = *new Event<>;

Event<bool, bool>& PanelGameSpecial::OnSpecialResetEvent = *new Event<bool, bool>;
Event<bool, int>& PanelGameSpecial::OnSpecialShowEvent = *new Event<bool, int>;

Event<bool, const std::string&, float>& PanelGamePlayer::OnHealthInitEvent =
    *new Event<bool, const std::string&, float>;
Event<bool, int, float>& PanelGamePlayer::OnHealthDamageEvent = *new Event<bool, int, float>;
Event<bool, float>& PanelGamePlayer::OnPinAdjustMultiplier = *new Event<bool, float>;
Event<bool>& PanelGamePlayer::OnLadderResetEvent = *new Event<bool>;

Event<const std::string&, bool>& PanelGameCinematic::OnShowCinematicEvent = *new Event<const std::string&, bool>;
Event<bool>& PanelGameCinematic::OnHideCinematicEvent = *new Event<bool>;

Event<bool, Ptr<AbilityBase>, bool, bool, float>& PanelGamePlayerAbilityObject::OnPassiveGlowConditionsMet =
    *new Event<bool, Ptr<AbilityBase>, bool, bool, float>;
