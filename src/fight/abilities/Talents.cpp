#include "fight/abilities/Talents.h"

#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/texts/GameNames.h"
#include "roster/talents/TalentTreeManager.h"

static const TalentTreeManager& Tree() { return TalentTreeManager::Current(); }

bool Talents::IsSeated(int player) { return TalentTreeManager::SeatActive(player); }
bool Talents::Owns(int player, eTalentType type) { return Tree().isTalentOwned(type, player); }

float Talents::RaisedBy(int player, eTalentType type, float value)
{
    return Tree().GetTalentStatBoosts(value, type, false, 0, player);
}
float Talents::LoweredBy(int player, eTalentType type, float value)
{
    return Tree().GetTalentStatBoosts(value, type, true, 0, player);
}
float Talents::Chance(int player, eTalentType type) { return Tree().GetTalentParamValue(type, 0, player) * 100.0f; }
float Talents::Seconds(int player, eTalentType type) { return Tree().GetTalentDuration(type, player); }

void Talents::ShowNotice(int player, eTalentType type, eTalentNotification notice)
{
    constexpr float seconds = 3.0f;
    if (!Owns(player, type)) return;
    if (KRN::IsLocal(player))
        NoticeEvents::OnUpdateTalentActionEvent(GameTexts::GetTalentNotificationName(notice), seconds);
    else
        OnNoticeOfOther(player, notice);
}

void Talents::GainEnergy(ControlsScript& fighter, eTalentType type, float seconds, eTalentNotification notice)
{
    EnergySystem* energy = fighter.MyEnergySystem();
    if (!energy || !Owns(fighter.playerNum, type)) return;
    energy->AddEnergyOnTalentCondition(type, seconds);
    ShowNotice(fighter.playerNum, type, notice);
}
