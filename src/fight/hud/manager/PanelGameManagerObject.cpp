#include "fight/hud/manager/PanelGameManagerObject.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Camera.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/effects/AssistAbilityElectricVfx.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/Decisions.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialEnergyObject.h"
#include "fight/hud/manager/ePowerStatsAction.h"
#include "fight/hud/notices/PanelGameNotification.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/ManagerPower.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/managers/TeamManager.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"

#include <algorithm>

namespace {

constexpr float noticeSeconds = 2.0f;

/// Returns the action for which a manager gives points when this event has happened. The table `places` has the order
/// of ePowerStatsAction.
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

/// Returns the bar on the screen, such as the health bar, that this kind of manager's help changes.
const SceneObject& BarOf(eMgrStatsType kind)
{
    const UIManager& ui = *UIManager::GetInstance();
    const auto& top = *ui._pnlGamePlayer->Get<PanelGamePlayer>();
    const auto& specials = *ui._pnlGameSpecial->Get<PanelGameSpecial>();
    switch (kind) {
    case eMgrStatsType::INSTANT_HEAL:
        return top.playerObj->barHealth->Object();
    case eMgrStatsType::SNEAK_ATTACK:
        return top.opponentObj->barHealth->Object();
    case eMgrStatsType::SPECIAL_DRAIN:
        return specials.energyOpponent->Object();
    default:
        return specials.energyPlayer->Object();
    }
}

}

void PanelGameManagerObject::Describe(Fields& f)
{
    MEMBERS(f, button, texManager, progressFill, objGlow, tweenReady, &PanelGameManagerObject::OnButton_Manager);
    SKIPPED(f, m_manager, m_points, m_lightning, m_listening);
}

void PanelGameManagerObject::Init()
{
    m_manager = ManagerInFight();
    Show(true);
    if (!m_manager) return;
    texManager->SetTexture(PanelMenuMgrObject::GetManagerTexture(m_manager));
    m_listening.Add(PanelGamePlayer::OnPowerStatsActionAbilityTrigger, this,
                    [this](eAbilityTriggerType trigger) { OnAction(ActionOf(trigger)); });
    m_listening.Add(PanelGamePlayer::OnPowerStatsActionTrigger, this,
                    [this] { OnAction(ePowerStatsAction::X_NO_COMBO_SUCCESS); });
    m_listening.Add(PanelGameInput::OnManagerGamepadEvent, this, &PanelGameManagerObject::OnButton_Manager);
    ShowMeter();
}

void PanelGameManagerObject::Show(bool isShown) { button->SetActive(isShown && m_manager); }

// --- The manager's meter

/// Adds the points that the manager gives for an action. If a step runs again after a rewind, its actions aren't
/// counted again.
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
    if (!IsReady()) button->SetLocalScale(Vec3(0.8f));
}

// --- The manager's help

void PanelGameManagerObject::OnButton_Manager()
{
    if (!m_manager || !button->IsActive() || PanelGameInput::TutorialStepRestrictsInput()) return;
    if (!IsReady()) return NoticeEvents::Show(KRN::localPlayer, "k_MANAGER_WAITS");
    if (!ManagerPower::PowerOf(*m_manager).IsOfUse()) return NoticeEvents::Show(KRN::localPlayer, "k_MANAGER_USELESS");
    m_points = 0;
    ShowMeter();
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "FireBang");
    StartRoutine(HelpOut());
}

/// Lets the manager help: the manager's button moves to the middle of the screen, lightning strikes the bar that the
/// help will change, and then the help takes effect.
Routine PanelGameManagerObject::HelpOut()
{
    constexpr float flies = 0.1f, strikes = 0.3f, isRead = 0.15f;
    const ManagerPower power = ManagerPower::PowerOf(*m_manager);
    const SceneObject& bar = BarOf(power.kind);
    TweenPosition::Begin(*button, flies, Object().ToLocal(UiRoot::Get().Object().Position()));
    co_await Seconds(flies);
    ShowLightning(bar, strikes + isRead);
    co_await Seconds(strikes);
    Announce(power, bar);
    co_await Seconds(isRead);
    TweenPosition::Begin(*button, flies, Vec3(0.0f));
    co_await Seconds(flies);
    Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(PanelGameInput::Wish::Manager), power.ToCode());
}

void PanelGameManagerObject::ShowLightning(const SceneObject& bar, float seconds)
{
    constexpr Vec3 amongFighters(0.0f, 1.0f, 0.0f);
    constexpr size_t bolts = 4;
    if (!m_lightning) m_lightning = AssistAbilityElectricVfx::Make();
    const Camera* camera = Camera::Main();
    if (!m_lightning || !camera) return;
    const float distance = camera->WorldToScreen(amongFighters).z;
    m_lightning->Object().SetPosition(AssistAbilityElectricVfx::Behind(*button, distance));
    m_lightning->PlayLightingVfx(std::vector(bolts, AssistAbilityElectricVfx::Behind(bar, distance)), seconds);
}

/// Shows a text such as "Instant heal +15%": green, or red if it harms the opponent.
void PanelGameManagerObject::Announce(const ManagerPower& power, const SceneObject& bar) const
{
    const bool isForPlayer = power.kind == eMgrStatsType::SPECIAL_BOOST || power.kind == eMgrStatsType::INSTANT_HEAL;
    const std::string amount =
        Texts::Fill(isForPlayer ? "[6BE38A]+{0:0.#}%[-]" : "[FF6A6A]-{0:0.#}%[-]", power.strength * 100.0f);
    PanelGameNotification::OnUpdateAnimatedTextEvent(bar.Position(), m_manager->GetManagerStatsName() + "\n" + amount,
                                                     noticeSeconds);
}
