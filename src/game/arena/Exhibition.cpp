#include "game/arena/Exhibition.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/InputControl.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/input/InputController.h"
#include "fight/input/KRNController.h"
#include "fight/input/PanelGameInput.h"
#include "fight/input/eButton.h"

#include <map>

namespace {

constexpr float strikingDistance = 1.4f;
constexpr int fullCount = 3;
constexpr float cheersSeconds = 7.0f;
constexpr float readiness = 0.3f; // to turn a special round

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

/// What somebody at that distance would do next.
eButton IdeaAt(float distance)
{
    if (distance > strikingDistance) return eButton::DASH_FORWARD;
    constexpr eButton ideas[] = {eButton::TAP,         eButton::TAP,        eButton::TAP,    eButton::RIGHT_SWIPE,
                                 eButton::RIGHT_SWIPE, eButton::MOVE_3,     eButton::MOVE_2, eButton::MOVE_1,
                                 eButton::DASH_BACK,   eButton::RIGHT_SWIPE};
    return ideas[static_cast<size_t>(Random::Range(0, static_cast<int>(std::size(ideas))))];
}

}

void Exhibition::OnStarted()
{
    m_audience = KRN::OnGameBegin.Connect([](auto&&...) {});
    m_pin = PanelGameQTE::OnQTEDisplayEvent.Connect([this](QTEInfo::EventType type, float health) {
        m_counted = type;
        m_countedHealth = health;
        m_countSeconds = 0.0f;
        m_count = 0;
    });
    m_end = KRN::OnRoundEnds.Connect([this](auto&&...) { CallLater("BeginAgain", cheersSeconds); });
    CallLater("BeginFight", 0.0f); // the hub starts in this frame, too
}

void Exhibition::BeginFight()
{
    auto* person = dynamic_cast<InputController*>(KRN::p1Controller->GetHumanController());
    person->getButton = IsHeld;
    if (KRN::_StartGame(false)) KRN::FireGameBegins();
}

void Exhibition::BeginAgain() { Scenes::Load(Object().InScene().Name()); }

void Exhibition::OnFrame()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    ReadKeys();
    if (!m_isPlayed) LetPlay(1);
    LetPlay(2);
    Count();
}

void Exhibition::ReadKeys()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (!keyboard) return;
    m_isPlayed |= keyboard->AnyKey().IsPressed();
    for (const Binding& binding : bindings)
        if (keyboard->Get(binding.key).WasPressed()) Decisions::Press(1, binding.button);
}

void Exhibition::LetPlay(int player)
{
    float& seconds = m_secondsToNext[static_cast<size_t>(player - 1)];
    seconds -= Time::Delta();
    const ControlsScript& fighter = *KRN::GetControlsScript(player);
    if (seconds > 0.0f || KRN::config->lockInputs) return;
    seconds = Random::Range(0.2f, 0.9f);
    const std::vector<eButton> answers = Reversals::Offered(fighter);
    if (!answers.empty() && Random::Value() < readiness) return Decisions::Press(player, answers.back());
    if (fighter.currentMove) return;
    const float distance = glm::distance(fighter.Object().Position(), fighter.opponent->Position());
    Decisions::Press(player, IdeaAt(distance));
}

/// One a second. Whoever is fresh gets his shoulder up.
void Exhibition::Count()
{
    if (m_counted == QTEInfo::EventType::NULL_) return;
    m_countSeconds += Time::Delta();
    if (m_countSeconds < 1.0f) return;
    m_countSeconds = 0.0f;
    ++m_count;
    const bool getsFree = Random::Range(0.0f, 0.6f) < m_countedHealth;
    const bool isByMeter = m_counted == QTEInfo::EventType::PIN;
    const bool isHit = getsFree == PanelGameQTE::_info.IsPlayerPin; // of the player's meter
    PanelGameInput::OnQTEResult(m_counted,
                                isHit ? PanelGameQTE::EventResult::CRITICAL : PanelGameQTE::EventResult::FAIL, m_count);
    if (m_count == fullCount || (isByMeter && getsFree)) m_counted = QTEInfo::EventType::NULL_;
}

void Exhibition::Describe(Fields& f)
{
    MEMBERS(f, &Exhibition::BeginFight, &Exhibition::BeginAgain);
    SKIPPED(f, m_secondsToNext, m_isPlayed, m_audience, m_pin, m_end, m_counted, m_countedHealth, m_countSeconds,
            m_count);
}
