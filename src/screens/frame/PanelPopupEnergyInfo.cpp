#include "screens/frame/PanelPopupEnergyInfo.h"

#include "backend/async/QV_ServerLayer.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/kinds/eEnergyMode.h"
#include "player/AllianceAccess.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/team/PanelMenuEnergy.h"
#include "ui/framework/PanelTooltip.h"

LISTED_COMPONENT(PanelPopupEnergyInfo);

void PanelPopupEnergyInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, barDefaultEnergy, LabelDefaultEnergyCount, labelDefaultTimer, labelDefaultTimerSeasonPass,
            objAllianceEnergy, barAllianceEnergy, LabelAllianceEnergyCount, labelAllianceTimer,
            labelAllianceEnergySeasonPass, gridEnergy, gridButtons, buttonUse,
            &PanelPopupEnergyInfo::OnButton_DefaultEnergy, &PanelPopupEnergyInfo::OnButton_AllianceEnergy,
            &PanelPopupEnergyInfo::OnButton_Use);
}

std::string PanelPopupEnergyInfo::TimerOf(const ModeSpecificEnergy& energy)
{
    constexpr int inMinute = 60;
    if (energy.EnergyFactor() >= 1.0f) return "";
    const int left = energy.m_waitSec > 0 ? energy.m_waitSec : energy.EnergyFillingSecs();
    return Text::Format("{0:D2}:{1:D2}", left / inMinute, left % inMinute);
}

std::string PanelPopupEnergyInfo::WaitOf(const ModeSpecificEnergy& energy)
{
    const std::string left = TimerOf(energy);
    return left.empty() ? Texts::Get("k_ENERGY_FULL") : Texts::Format("k_ENERGY_NEXT", left);
}

void PanelPopupEnergyInfo::ShowPopup()
{
    const SeasonPassVariable& pass = GameVariables::Instance().m_SeasonPassVariable;
    for (const auto& [label, share] : {std::pair(labelDefaultTimerSeasonPass, pass.m_DefaultEnergyFastRecharge),
                                       {labelAllianceEnergySeasonPass, pass.m_AllianceEnergyFastRecharge}}) {
        const bool isFaster = PlayerData::HasSeasonPass() && share < 1.0f;
        label->SetText(isFaster ? Texts::Format("k_ENERGY_SEASON_PASS", (1.0f - share) * 100.0f) : "");
    }
    objAllianceEnergy->SetActive(AllianceAccess::IsAllowed() && QV_ServerLayer::IsEnabled());
    gridEnergy->Reposition();
    ShowEnergy();
}

static void ShowPool(eEnergyMode mode, Label& count, ProgressBar& bar, Label& timer)
{
    const ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(mode);
    count.SetText(Text::Format("{0}/{1}", energy.m_EnergyLevel, energy.m_MaxEnergyLevel));
    bar.SetValue(std::min(energy.EnergyFactor(), 1.0f), false);
    timer.SetText(PanelPopupEnergyInfo::WaitOf(energy));
}

void PanelPopupEnergyInfo::ShowEnergy()
{
    ShowPool(eEnergyMode::DEFAULT, *LabelDefaultEnergyCount, *barDefaultEnergy, *labelDefaultTimer);
    ShowPool(eEnergyMode::ALLIANCE_EVENTS, *LabelAllianceEnergyCount, *barAllianceEnergy, *labelAllianceTimer);
    buttonUse->SetActive(PanelMenuEnergy::HasUse(PanelMenuPlayer::ShownEnergy()));
    gridButtons->Reposition();
}

void PanelPopupEnergyInfo::OnOpened() { StartRoutine(DelayedUpdateEnergy()); }

Routine PanelPopupEnergyInfo::DelayedUpdateEnergy()
{
    constexpr float pause = 0.25f;
    for (; PlayerData::Exists(); co_await Seconds(pause)) ShowEnergy();
}

void PanelPopupEnergyInfo::OnButton_DefaultEnergy()
{
    const int wait =
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT).EnergyFillingSecs();
    PanelTooltip::AttemptShowTooltip(barDefaultEnergy->Object(),
                                     Texts::Format("k_ENERGY_POPUP_TOOLTIP", Utility::GetTimeString(wait)), {});
}

void PanelPopupEnergyInfo::OnButton_AllianceEnergy()
{
    PanelTooltip::AttemptShowTooltip(barAllianceEnergy->Object(), Texts::Get("k_ALLIACNE_ENERGY_POPUP_TOOLTIP"), {});
}

void PanelPopupEnergyInfo::OnButton_Use()
{
    ClosePopup(true);
    PanelMenuEnergy::Show(PanelMenuPlayer::ShownEnergy());
}
