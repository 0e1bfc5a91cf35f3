#include "fight/hud/manager/PanelGameManagerObject.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/flow/Decisions.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/manager/ePowerStatsAction.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/ManagerPower.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/managers/TeamManager.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

#include <algorithm>

namespace {

constexpr float untilHeHelps = 0.65f; // seconds
constexpr float noticeSeconds = 2.0f;

/// In the order of their points.
ePowerStatsAction ActionOf(eAbilityTriggerType trigger)
{
    using enum eAbilityTriggerType;
    constexpr eAbilityTriggerType places[] = {CHARGE_SUCESS,     BLOCK_SUCCESS,     REVERSE_SUCCESS,
                                              PARRY_SUCCESS,     DODGE_SUCCESS,     TAUNT_SUCCESS,
                                              SHARED_SP_SUCCESS, SIGNATURE_SUCCESS, SUPER_SUCCESS};
    const auto found = std::ranges::find(places, trigger);
    return found == std::end(places) ? ePowerStatsAction::NONE
                                     : static_cast<ePowerStatsAction>(found - std::begin(places));
}

}

void PanelGameManagerObject::Describe(Fields& f)
{
    MEMBERS(f, texManager, progressFill, objGlow, tweenReady, &PanelGameManagerObject::OnButton_Manager);
    SKIPPED(f, m_manager, m_points, m_listening);
}

void PanelGameManagerObject::Init()
{
    m_manager = ManagerInFight();
    Object().SetActive(m_manager != nullptr);
    if (!m_manager) return;
    texManager->SetTexture(PanelMenuMgrObject::GetManagerTexture(m_manager));
    m_listening.Add(PanelGamePlayer::OnPowerStatsActionAbilityTrigger, this,
                    [this](eAbilityTriggerType trigger) { OnAction(ActionOf(trigger)); });
    m_listening.Add(PanelGamePlayer::OnPowerStatsActionTrigger, this,
                    [this] { OnAction(ePowerStatsAction::X_NO_COMBO_SUCCESS); });
    m_listening.Add(PanelGameInput::OnManagerGamepadEvent, this, &PanelGameManagerObject::OnButton_Manager);
    ShowMeter();
}

// --- His meter

/// Steps that run again count nothing twice.
void PanelGameManagerObject::OnAction(ePowerStatsAction action)
{
    const int place = static_cast<int>(action);
    const std::vector<int>& points = m_manager->m_PowerStatsActionList;
    const bool isKnown = place >= 0 && static_cast<size_t>(place) < points.size();
    if (isKnown && !DeterminismMode::IsResimulating()) AddPoints(points[static_cast<size_t>(place)]);
}

void PanelGameManagerObject::AddPoints(int points)
{
    m_points = std::min(m_points + points, full);
    ShowMeter();
}

void PanelGameManagerObject::ShowMeter()
{
    progressFill->SetFillAmount(static_cast<float>(m_points) / static_cast<float>(full));
    objGlow->SetActive(IsReady());
    tweenReady->SetEnabled(IsReady());
    if (!IsReady()) Object().SetLocalScale(Vec3(0.8f));
}

// --- His help

void PanelGameManagerObject::OnButton_Manager()
{
    if (!m_manager || !IsReady() || !IsActive() || PanelGameInput::TutorialStepRestrictsInput()) return;
    m_points = 0;
    ShowMeter();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "FireBang");
    StartRoutine(HelpOut());
}

Routine PanelGameManagerObject::HelpOut()
{
    Announce();
    co_await Seconds(untilHeHelps);
    Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Manager),
                    ManagerPower::Of(*m_manager).Code());
}

/// "Instant heal +15.00%", in green; what harms the opponent in red.
void PanelGameManagerObject::Announce() const
{
    const ManagerPower power = ManagerPower::Of(*m_manager);
    const bool isForPlayer = power.kind == eMgrStatsType::SPECIAL_BOOST || power.kind == eMgrStatsType::INSTANT_HEAL;
    const std::string amount =
        Texts::Fill(isForPlayer ? "[17C700]+{0:0.00}%[-]" : "[DA0000]-{0:0.00}%[-]", power.strength * 100.0f);
    PanelGameNotification::OnUpdateAnimatedTextEvent(Object().Position(),
                                                     m_manager->GetManagerStatsName() + "\n" + amount, noticeSeconds);
}
