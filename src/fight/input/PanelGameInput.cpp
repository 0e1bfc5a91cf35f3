#include "fight/input/PanelGameInput.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TrainingFightSetup.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Presses.h"
#include "fight/input/GamepadFightInputSource.h"
#include "fight/input/KeyboardFightInputSource.h"
#include "ui/framework/UIManager.h"

namespace {

void SoundSpecial() { AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Button_Special"); }

}

void PanelGameInput::Describe(Fields& f)
{
    PanelBase::Describe(f);
    // The player's real inputs don't change when the fight is rewound.
    SKIPPED(f, OnTapAttackEvent, OnSwipeAttackEvent, OnChargeAttackEvent, m_blockFinger, m_chargeFinger,
            m_tapBlockSeconds, m_isDeviceBlocking, m_deviceWalk, m_combatPriorityTimer, m_reversals, m_reversalSeconds,
            m_isReversalLit, m_fightEvents, m_heardSide, m_inputSources, m_gamepadSource, m_keyboardSource);
    MEMBERS(f, &PanelGameInput::OnBackOutsideFight);
}

// --- Its life

void PanelGameInput::InitializePanel()
{
    ListenToTouches();
    // shows the keys of the device that the player fights with, since the match may have been chosen with another one
    if (s_fightsWith) DeviceInUse::SwitchToIfConnected(*s_fightsWith);
    untilDestroyed.Add(Input::DeviceChanged(), this, &PanelGameInput::OnInputDeviceChange);
    EnsureGamepadSource();
    m_keyboardSource = Object().Add<KeyboardFightInputSource>();
    AddInputSource(*m_keyboardSource);
    untilDestroyed.Add(Loop::ReadInput(), this, &PanelGameInput::ReadDevices);
    untilDestroyed.Add(OnAttemptSpecialEvent, this, &PanelGameInput::OnAttemptSpecial);
    untilDestroyed.Add(OnAttemptReversalEvent, this, &PanelGameInput::OnAttemptReversal);
    untilDestroyed.Add(OnAttemptTagEvent3v3, this, &PanelGameInput::OnAttemptTag3v3);
    untilDestroyed.Add(OnAttemptAssistEvent, this, [this](int member) {
        if (IsHeard() && !TutorialStepRestrictsInput()) SendWish(Wish::Assist, member);
    });
}

void PanelGameInput::DestroyPanel()
{
    while (!m_inputSources.empty()) RemoveInputSource(*m_inputSources.back().source);
    Gestures::SetBlocker(nullptr);
}

void PanelGameInput::InitControlCallbacks()
{
    const ControlsScript* opponent = KRN::GetControlsScript(3 - KRN::localPlayer);
    if (!opponent || !opponent->m_callBackMgr) return;
    if (m_heardSide && m_heardSide.Get() == opponent->m_callBackMgr.Get()) return;
    m_heardSide = opponent->m_callBackMgr;
    m_fightEvents.Clear();
    m_fightEvents.Add(opponent->m_callBackMgr->Del_OnReversalWindowOpen, this,
                      [this](float seconds) { m_reversalSeconds = seconds; });
}

void PanelGameInput::OnFrame()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    InitControlCallbacks();
    ShowReversals();
}

// --- Between the steps

void PanelGameInput::ReadDevices()
{
    for (const Source& each : m_inputSources) each.source->Read();
    if (const Keyboard* keyboard = Input::Current<Keyboard>(); keyboard && keyboard->Get(Key::Enter).WasPressed())
        SkipIntro(); // Enter continues everywhere else, so it also skips the intro
    if (KRN::p1ControlsScript && !KRN::isPaused()) RepeatHeldWishes();
}

void PanelGameInput::SendWish(Wish wish, int what)
{
    if (KRN::GetCPU(KRN::localPlayer)) return;
    const LevelManager* level = LevelManager::_instance.Get();
    if (level && level->m_fightStarted && !level->m_fightEnded) s_fightsWith = DeviceInUse::Current();
    Decisions::Make(KRN::localPlayer, Decisions::Kind::Wish, static_cast<int>(wish), what);
}

void PanelGameInput::ExpectPlayersDevice()
{
    if (s_fightsWith && !DeviceInUse::HasButtons()) DeviceInUse::SwitchToIfConnected(*s_fightsWith);
}

bool PanelGameInput::IsHeard() const
{
    return OwnHands().m_tagStage != Hands::TagStage::InputGiven && KRN::p1ControlsScript && !KRN::isPaused();
}

bool PanelGameInput::WantsBlock() const
{
    const bool isHeld = m_blockFinger != noFinger || m_tapBlockSeconds > 0.0f || m_isDeviceBlocking;
    return isHeld && OwnHands().May(Deed::Block);
}

/// Repeats the player's wish to block or to walk until the fight follows it, since the fight may have ended a block by
/// itself.
void PanelGameInput::RepeatHeldWishes()
{
    if (WantsBlock() != OwnHands().m_blockTap) SendWish(Wish::Block, WantsBlock());
    if (m_deviceWalk != OwnHands().m_walk) SendWish(Wish::Walk, m_deviceWalk);
    m_tapBlockSeconds -= std::min(m_tapBlockSeconds, Time::Delta());
    m_combatPriorityTimer -= std::min(m_combatPriorityTimer, Time::Delta());
}

void PanelGameInput::SwipeRight(bool isGamepad)
{
    if (OwnHands().ButtonForSwipe(isGamepad) == eButton::RIGHT_SWIPE) OnSwipeAttackEvent();
    SendWish(Wish::SwipeRight, isGamepad);
}

/// Skips the intro, except in a deterministic run, which must be repeatable.
void PanelGameInput::SkipIntro()
{
    if (DeterminismMode::IsActive || !KRN::gameRunning) return;
    if (KRN::newRoundCasted) {
        if (LevelManager* level = LevelManager::_instance.Get()) level->m_isInHurry = true;
        return;
    }
    for (ControlsScript* fighter : {KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()}) {
        if (!fighter || fighter->introPlayed) continue;
        KRN::StopSounds();
        fighter->introPlayed = true;
        fighter->KillCurrentMove(false);
        break;
    }
    KRN::CastNewRound();
}

/// Before the bell the back button skips the intro, as any other key does.
void PanelGameInput::OnBackOutsideFight()
{
    const LevelManager* level = LevelManager::_instance.Get();
    const bool isBeforeBell = KRN::gameRunning && level && !level->m_fightStarted && !level->m_fightEnded;
    isBeforeBell && !DeterminismMode::IsActive ? SkipIntro() : UIManager::OnMenuShowToastEvent();
}

// --- Specials

/// Lights the buttons that reverse the opponent's special. Their light goes out a moment before it is too late, so that
/// a press always counts if the player has seen the light when deciding to press.
void PanelGameInput::ShowReversals()
{
    constexpr float untilPressed = 0.12f;
    std::vector<eButton> offered =
        KRN::GetCPU(KRN::localPlayer) ? std::vector<eButton>() : Reversals::Offered(*KRN::GetLocalFighter());
    m_reversalSeconds -= std::min(m_reversalSeconds, Time::Delta());
    const bool isNew = offered != m_reversals;
    m_reversals = std::move(offered);
    const float lit = m_reversals.empty() ? 0.0f : m_reversalSeconds - untilPressed;
    if (!isNew && (lit > 0.0f) == m_isReversalLit) return;
    m_isReversalLit = lit > 0.0f;
    SpecialEvents::OnSpecialReversalEvent(eButton::MAX, 0.0f);
    if (!m_isReversalLit) return;
    for (const eButton button : m_reversals) SpecialEvents::OnSpecialReversalEvent(button, lit);
}

void PanelGameInput::OnAttemptSpecial(eButton button)
{
    const bool isForNobody = KRN::p1ControlsScript && !KRN::isPaused() && OwnHands().IsChangingPlaces();
    if (isForNobody) return SpecialEvents::OnPressLostEvent(button, OwnHands().RefusalOf(button));
    if (!IsHeard()) return;
    if (TaughtFight::Forbids(button) && !TaughtFight::HidesSpecials(KRN::localPlayer)) {
        SpecialEvents::OnPressLostEvent(button, OwnHands().RefusalOf(button));
        return NoticeEvents::Show(KRN::localPlayer, "k_KEEP_ENERGY");
    }
    if (!OwnHands().May(Deed::Special) || TaughtFight::Forbids(button)) return;
    if (AbilityBase* forbidding = Presses::ForbiddenBy(*KRN::GetLocalFighter(), button)) return forbidding->LightUp();
    SoundSpecial();
    SendWish(button);
}

void PanelGameInput::OnAttemptReversal(eButton button)
{
    if (!OwnHands().May(Deed::Special)) return;
    SoundSpecial();
    SendWish(button);
}

// --- Partners

bool PanelGameInput::TutorialStepRestrictsInput()
{
    return (TutorialManager::TutorialActive() || TrainingFightSetup::ActiveScenario()) && !OwnHands().May(Deed::Tap);
}

void PanelGameInput::OnAttemptTag3v3(bool isPlayer, int partner)
{
    const bool isHeldBack = TutorialStepRestrictsInput() && !TutorialManager::AsksForPartner;
    if (isPlayer && IsHeard() && !isHeldBack) SendWish(Wish::Tag, partner);
}
