#include "game/arena/Exhibition.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/InputControl.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/input/InputController.h"
#include "fight/input/KRNController.h"
#include "fight/input/eButton.h"

#include <map>

namespace {

constexpr std::string_view showScene = "Fight";
constexpr float cheersSeconds = 7.0f;

struct Binding
{
    Key key;
    eButton button;
};
constexpr Binding bindings[] = {
    {Key::W, eButton::DASH_FORWARD}, {Key::S, eButton::DASH_BACK}, {Key::J, eButton::TAP},
    {Key::K, eButton::RIGHT_SWIPE},  {Key::U, eButton::MOVE_3},    {Key::I, eButton::MOVE_2},
    {Key::O, eButton::MOVE_1},       {Key::T, eButton::TAUNT},
};

bool IsHeld(const std::string& input)
{
    static const std::map<std::string, Key> keys{
        {"P1Button1", Key::A}, {"P1Button2", Key::D}, {"P1Button5", Key::Space}};
    const Keyboard* keyboard = Input::Current<Keyboard>();
    auto key = keys.find(input);
    return keyboard && key != keys.end() && keyboard->Get(key->second).IsPressed();
}

}

void Exhibition::OnStarted()
{
    m_audience = KRN::OnGameBegin.Connect([](auto&&...) {});
    m_end = KRN::OnRoundEnds.Connect([this](auto&&...) { CallLater("BeginAgain", cheersSeconds); });
    CallLater("BeginFight", 0.0f); // the hub starts in this frame, too
}

void Exhibition::BeginFight()
{
    auto* person = dynamic_cast<InputController*>(KRN::p1Controller->GetHumanController());
    person->getButton = IsHeld;
    // By its values the computer's side tires sooner, but here both are the computer's.
    if (LevelManager* level = LevelManager::_instance.Get())
        level->m_opponentEnergySystem->m_isEven = Object().InScene().Name() == showScene;
    if (!KRN::_StartGame(false)) return;
    for (int player : {1, 2}) KRN::SetCPU(player, true);
    KRN::FireGameBegins();
}

void Exhibition::BeginAgain() { Scenes::Load(Object().InScene().Name()); }

void Exhibition::OnFrame()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (!keyboard || !KRN::p1ControlsScript) return;
    if (keyboard->AnyKey().IsPressed() && KRN::GetCPU(1)) TakeOver();
    for (const Binding& binding : bindings)
        if (keyboard->Get(binding.key).WasPressed()) Decisions::Press(1, binding.button);
}

void Exhibition::TakeOver()
{
    TindraRandomAI::Of(1)->ResetAll();
    KRN::SetCPU(1, false);
}

void Exhibition::Describe(Fields& f)
{
    MEMBERS(f, &Exhibition::BeginFight, &Exhibition::BeginAgain);
    SKIPPED(f, m_audience, m_end);
}
