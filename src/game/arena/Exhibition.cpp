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
#include "fight/hud/PanelGameQTE.h"
#include "fight/input/InputController.h"
#include "fight/input/KRNController.h"
#include "fight/input/eButton.h"

#include <map>

namespace {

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

constexpr std::pair<Key, SwipeDirection> arrows[] = {{Key::LeftArrow, SwipeDirection::Left},
                                                     {Key::RightArrow, SwipeDirection::Right},
                                                     {Key::UpArrow, SwipeDirection::Up},
                                                     {Key::DownArrow, SwipeDirection::Down}};

bool IsHeld(const std::string& input)
{
    static const std::map<std::string, Key> keys{
        {"P1Button1", Key::A}, {"P1Button2", Key::D}, {"P1Button5", Key::Space}};
    const Keyboard* keyboard = Input::Current<Keyboard>();
    auto key = keys.find(input);
    return keyboard && key != keys.end() && keyboard->Get(key->second).IsPressed();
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
    auto* person = dynamic_cast<InputController*>(KRN::p1Controller->GetHumanController());
    person->getButton = IsHeld;
    // By its values the computer's side tires sooner, but here both are the computer's.
    if (LevelManager* level = LevelManager::_instance.Get())
        level->m_opponentEnergySystem->m_isEven = isForShow;
    if (!KRN::_StartGame(false)) return;
    KRN::SetCPU(1, isForShow);
    KRN::SetCPU(2, true);
    KRN::FireGameBegins();
}

void Exhibition::BeginAgain() { UIManager::GetInstance()->LoadLevel(Object().InScene().Name()); }

void Exhibition::OnFrame()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (!keyboard || !KRN::p1ControlsScript) return;
    if (keyboard->AnyKey().IsPressed() && KRN::GetCPU(1)) TakeOver();
    for (const Binding& binding : bindings)
        if (keyboard->Get(binding.key).WasPressed()) Decisions::Press(1, binding.button);
    if (keyboard->Get(Key::Space).WasPressed()) PanelGameQTE::OnControllerPinPress(1);
    for (const auto& [key, direction] : arrows)
        if (keyboard->Get(key).WasPressed()) PanelGameQTE::OnControllerQTESwipe(1, direction);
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
