#include "screens/frame/PanelPopupEnergyInfo.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "ui/framework/PanelTooltip.h"

LISTED_COMPONENT(PanelPopupEnergyInfo);

void PanelPopupEnergyInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, barDefaultEnergy, LabelDefaultEnergyCount, labelDefaultTimer, labelDefaultTimerSeasonPass,
            &PanelPopupEnergyInfo::OnButton_DefaultEnergy);
}

std::string PanelPopupEnergyInfo::TimerOf(const ModeSpecificEnergy& energy)
{
    constexpr int inMinute = 60;
    if (energy.EnergyFactor() >= 1.0f) return "";
    const int left = energy.m_waitSec > 0 ? energy.m_waitSec : energy.EnergyFillingSecs();
    return Text::Format("{0:D2}:{1:D2}", left / inMinute, left % inMinute);
}

void PanelPopupEnergyInfo::ShowPopup()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    const float shorter = 1.0f - GameVariables::Instance().m_SeasonPassVariable.m_DefaultEnergyFastRecharge;
    const bool isFaster = PlayerData::HasSeasonPass() && shorter > 0.0f;
    labelDefaultTimerSeasonPass->SetText(isFaster ? Texts::Format("k_ENERGY_SEASON_PASS", shorter * 100.0f) : "");
    ShowEnergy();
}

void PanelPopupEnergyInfo::ShowEnergy()
{
    const ModeSpecificEnergy& energy =
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    LabelDefaultEnergyCount->SetText(Text::Format("{0}/{1}", energy.m_EnergyLevel, energy.m_MaxEnergyLevel));
    barDefaultEnergy->SetValue(std::min(energy.EnergyFactor(), 1.0f), false);
    const std::string timer = TimerOf(energy);
    labelDefaultTimer->SetText(timer.empty() ? Texts::Get("k_ENERGY_FULL") : Texts::Format("k_ENERGY_NEXT", timer));
}

void PanelPopupEnergyInfo::OnShown() { StartRoutine(DelayedUpdateEnergy()); }

Routine PanelPopupEnergyInfo::DelayedUpdateEnergy()
{
    constexpr float pause = 0.25f;
    for (; PlayerData::Exists(); co_await Seconds(pause)) ShowEnergy();
}

void PanelPopupEnergyInfo::OnButton_DefaultEnergy()
{
    PanelTooltip::AttemptShowTooltip(barDefaultEnergy->Object(), Texts::Get("k_ENERGY_POPUP_TOOLTIP"), {});
}
