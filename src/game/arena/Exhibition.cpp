#include "game/arena/Exhibition.h"

#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/Fields.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"

namespace {

constexpr float cheersSeconds = 7.0f;

/// Whoever wants to play only has to touch something.
bool IsAnythingPressed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const Gamepad* gamepad = GamepadFamilyTracker::CurrentDevice();
    return (keyboard && keyboard->AnyKey().IsPressed()) || (gamepad && GamepadFamilyTracker::IsInUse(*gamepad));
}

}

void Exhibition::OnCreated() { UIManager::fight = this; }
void Exhibition::OnDestroyed()
{
    if (UIManager::fight == this) UIManager::fight = nullptr;
}

void Exhibition::OnStarted()
{
    m_audience = KRN::OnGameBegin.Connect([](auto&&...) {});
    m_begin = KRN::OnRoundBegins.Connect([](int) { UIManager::OnGameUITransitionEvent(UIManager::GameState::FIGHT); });
    m_end = KRN::OnRoundEnds.Connect([this](auto&&...) {
        UIManager::OnGameUITransitionEvent(UIManager::GameState::ENDGAME);
        if (isForShow) CallLater("BeginAgain", cheersSeconds);
    });
}

Routine Exhibition::AttemptStartGame()
{
    BeginFight();
    co_return;
}

bool Exhibition::IsInitialized() const { return KRN::p1ControlsScript && KRN::p2ControlsScript; }
bool Exhibition::IsRunning() const { return KRN::gameRunning; }

void Exhibition::BeginFight()
{
    // By its values the computer's side tires sooner, but here both are the computer's.
    if (LevelManager* level = LevelManager::_instance.Get()) level->m_opponentEnergySystem->m_isEven = isForShow;
    if (!KRN::_StartGame(false)) return;
    KRN::SetCPU(1, isForShow);
    KRN::SetCPU(2, true);
    KRN::FireGameBegins();
}

void Exhibition::BeginAgain() { UIManager::GetInstance()->LoadLevel(Object().InScene().Name()); }

void Exhibition::OnFrame()
{
    if (KRN::p1ControlsScript && KRN::GetCPU(1) && IsAnythingPressed()) TakeOver();
}

void Exhibition::TakeOver()
{
    TindraRandomAI::Of(1)->ResetAll();
    KRN::SetCPU(1, false);
}

void Exhibition::Describe(Fields& f)
{
    MEMBERS(f, isForShow, &Exhibition::BeginFight, &Exhibition::BeginAgain);
    SKIPPED(f, m_audience, m_begin, m_end);
}
