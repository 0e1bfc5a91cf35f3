#include "game/arena/Exhibition.h"

#include "core/input/GamepadFamilyTracker.h"
#include "engine/base/Fields.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "ui/framework/UIManager.h"

namespace {

/// Whether the player has pressed anything, and so takes control of a wrestler.
bool IsAnythingPressed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const Gamepad* gamepad = GamepadFamilyTracker::CurrentDevice();
    return (keyboard && keyboard->AnyKey().IsPressed()) || (gamepad && GamepadFamilyTracker::IsInUse(*gamepad));
}

}

void Exhibition::OnStarted()
{
    // The opponent's energy usually fills more slowly than the player's. Here the computer plays both sides, so both
    // fill equally fast.
    if (LevelManager* level = LevelManager::_instance.Get()) level->m_opponentEnergySystem->m_isEven = true;
    m_end = KRN::OnGameEnds.Connect([this](auto&&...) { BeginAgain(); });
}

void Exhibition::BeginAgain() const { UIManager::GetInstance()->LoadLevel(Object().InScene().Name()); }

void Exhibition::OnFrame()
{
    if (KRN::p1ControlsScript && KRN::GetCPU(1) && IsAnythingPressed()) TakeOver();
}

void Exhibition::TakeOver()
{
    TindraRandomAI::Of(1)->ResetAll();
    KRN::SetCPU(1, false);
}

void Exhibition::Describe(Fields& f) { SKIPPED(f, m_end); }
