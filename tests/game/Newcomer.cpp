/*
 * Turns what is on the screen into input, as a player of a given skill might, one frame per call
 * of Play. Play first lets the hands carry on with what they hold down, then takes one course:
 * answer the teacher, fight, answer a timed event, or press the golden button. In fights and
 * events it asks for a FightDeed, which the chosen Hands translate into keys, a finger, a mouse or
 * a gamepad. These courses share the wait until the next deed, while blocks and reversals have
 * timers of their own.
 */
#include "game/Newcomer.h"

#include "core/balancing/GameVariables.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/SpecialAdvice.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerTagObject.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/quicktime/PanelGameQTECircle.h"
#include "fight/hud/quicktime/PanelGameQTEDamageBar.h"
#include "fight/hud/quicktime/PanelGameQTEMatch.h"
#include "fight/hud/quicktime/PanelGameQTEMatchObject.h"
#include "fight/hud/quicktime/PanelGameQTESwing.h"
#include "fight/hud/quicktime/PanelGameQTETap.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveInfo.h"
#include "screens/drills/PanelTutorialProgress_Practice.h"
#include "screens/tutorial/PanelTutorial.h"
#include "screens/tutorial/PanelTutorialProgress.h"
#include "support/PadPlayer.h"
#include "ui/framework/UIManager.h"

#include <algorithm>
#include <deque>
#include <map>

namespace {

using State = UIManager::GameState;

// Time is counted in calls of Play, not by a clock: a wait of half a second is about 30 calls,
// however long the frames really take.
constexpr float frameSeconds = 1.0f / 60.0f;

// Looks through the whole UI for a panel of this type; null if there is none, which is how the
// code below tells which lesson or game is going on.
template <class T> T* Shown() { return UiRoot::Get().Object().GetInChildren<T>(); }

/// The deed that a lesson or a drill asks for, if there is a key for it.
std::optional<FightDeed> Asked()
{
    const auto* lesson = Shown<PanelTutorialProgress>();
    const auto* drill = Shown<PanelTutorialProgress_Practice>();
    // A drill goes before a lesson if both are there.
    if (!drill) return lesson ? lesson->ActionAskedFor() : std::nullopt;
    const auto asked = drill->ActionAskedFor();
    const bool isSpecial = asked == FightDeed::Special || asked == FightDeed::Signature || asked == FightDeed::Super;
    const auto* specials = Shown<PanelGameSpecial>();
    // If a special is asked for while the player has no energy for one, there is nothing to press yet.
    return isSpecial && specials && specials->GetSpecialCount() == 0 ? std::nullopt : asked;
}

bool IsTalkedTo()
{
    const auto* teacher = Shown<PanelTutorial>();
    return teacher && teacher->HoldsPlayer();
}

/// The middle of what can be pressed, in pixels.
Vec2 OnScreen(const SceneObject& object)
{
    // The touch area may lie off the object's origin, so its centre is used where there is one.
    const auto* area = object.Get<TouchArea>();
    return UiRoot::WorldToScreen(area ? object.ToWorld(Vec3(area->center, 0.0f)) : object.Position());
}

/// The screen's main button, which is golden, or else a button that closes something; null if there is neither.
SceneObject* Golden()
{
    SceneObject* found = nullptr;
    for (const TouchArea* area : TouchArea::All()) {
        SceneObject& object = area->Object();
        const Button* button = object.Get<Button>();
        // A button counts only if a pointer at its middle would hit it, so one that is covered by
        // something else is passed over.
        if (!button || UiPointer::ObjectAt(OnScreen(object)) != &object) continue;
        if (button->isMain) return &object;
        // Only remembered, since a main button may still follow in the list. Of several close
        // buttons, the last one is taken.
        if (object.Name() == "buttonClose") found = &object;
    }
    return found;
}

SceneObject* Partner()
{
    const auto* players = Shown<PanelGamePlayer>();
    const auto* partner = players ? players->GamepadTagTarget(1) : nullptr;
    return partner ? &partner->Object() : nullptr;
}

// Finds the button on the special panel for one of the three kinds. Null if the panel or the
// button is not there, and the caller then presses nothing. DeedOf holds the same pairs the other
// way round, so the two must be changed together.
SceneObject* SpecialButton(FightDeed deed)
{
    const eButton wanted = deed == FightDeed::Super       ? eButton::MOVE_1
                           : deed == FightDeed::Signature ? eButton::MOVE_2
                                                          : eButton::MOVE_3;
    const auto* panel = Shown<PanelGameSpecial>();
    for (int i = 0; panel && i < panel->SpecialObjectCount(); ++i)
        if (panel->GetSpecialObject(i)->Map() == wanted) return &panel->GetSpecialObject(i)->Object();
    return nullptr;
}

// --- Input devices

class Keys : public Newcomer::Hands
{
public:
    void PressGolden() override { Press(Key::Enter, 0.05f); }
    void GoOn() override { PressGolden(); }
    void Do(FightDeed deed, float seconds) override { Press(FightDeeds::KeysFor(deed).front(), seconds); }
    void Frame() override
    {
        // Releases each key whose time is up; the entries are erased afterwards, so that the map
        // does not change during the loop.
        for (auto& [key, seconds] : m_held)
            if ((seconds -= frameSeconds) <= 0.0f) m_keyboard.Release(key);
        std::erase_if(m_held, [](const auto& held) { return held.second <= 0.0f; });
    }

private:
    void Press(Key key, float seconds)
    {
        // A key that is already held is neither pressed again nor held for longer.
        if (m_held.try_emplace(key, seconds).second) m_keyboard.Press(key);
    }

    Keyboard& m_keyboard = Input::Add<Keyboard>();
    std::map<Key, float> m_held;
};

/// Plays with one finger on the screen, or with a mouse.
class OneFinger : public Newcomer::Hands
{
public:
    // Exactly one of the two pointers is set, and the rest of the class tells by it which device
    // is in use.
    explicit OneFinger(bool isOnScreen)
        : m_screen(isOnScreen ? &Input::Add<Touchscreen>() : nullptr),
          m_mouse(isOnScreen ? nullptr : &Input::Add<Mouse>())
    {}
    void PressGolden() override
    {
        const SceneObject* golden = Golden();
        // Without a golden button, the middle of the screen is touched, which may still move on a
        // screen that waits for any touch.
        Touch(golden ? OnScreen(*golden) : Place(0.5f, 0.5f), 0.05f);
    }
    void Do(FightDeed deed, float seconds) override
    {
        using enum FightDeed;
        switch (deed) {
        case Block:
            return Touch(Place(0.12f, 0.5f), seconds);
        case Charge:
            return Touch(Place(0.6f, 0.5f), seconds);
        case Special:
        case Signature:
        case Super:
            if (const SceneObject* button = SpecialButton(deed)) Touch(OnScreen(*button), seconds);
            return;
        case Tag:
            if (const SceneObject* partner = Partner()) Touch(OnScreen(*partner), seconds);
            return;
        case DashForward:
        case Swipe:
        case ArrowRight:
            return Swing({1.0f, 0.0f});
        case DashBackward:
        case ArrowLeft:
            return Swing({-1.0f, 0.0f});
        case Taunt:
        case ArrowUp:
            return Swing({0.0f, 1.0f});
        case ArrowDown:
            return Swing({0.0f, -1.0f});
        default:
            // Deeds without a gesture of their own, such as Tap and Pin, become a short touch,
            // whatever duration was asked for.
            return Touch(Place(0.6f, 0.5f), 0.05f);
        }
    }
    void Frame() override
    {
        if (m_plan.empty()) return;
        // A copy, since the entry is removed from the plan in the next line.
        const auto [place, isDown] = m_plan.front();
        m_plan.pop_front();
        if (m_mouse) m_mouse->MoveTo(place);
        // A finger can move only while it stays down; the first contact is made by TouchAt below.
        if (m_screen && isDown && m_isDown) m_screen->Move(0, place);
        // Press and release are sent only when the state changes, not in each frame of a long
        // touch.
        if (std::exchange(m_isDown, isDown) == isDown) return;
        if (m_mouse) return isDown ? m_mouse->Press() : m_mouse->Release();
        isDown ? m_screen->TouchAt(0, place) : m_screen->Lift(0);
    }

private:
    static Vec2 Place(float x, float y) { return Vec2(x, y) * Vec2(Screen::Width(), Screen::Height()); }
    void Touch(Vec2 place, float seconds)
    {
        // A gesture that has begun is finished first; what is asked for meanwhile is dropped, not
        // queued.
        if (!m_plan.empty()) return;
        // The plan begins with a frame in which nothing is pressed, so that a mouse arrives before
        // its button goes down.
        m_plan.push_back({place, false});
        // The division rounds down, and the added frame makes sure that even a duration of zero
        // gives one frame of contact.
        m_plan.insert(m_plan.end(), static_cast<size_t>(seconds / frameSeconds) + 1, {place, true});
        m_plan.insert(m_plan.end(), 2, {place, false});
    }
    void Swing(Vec2 way)
    {
        if (!m_plan.empty()) return;
        const Vec2 from = Place(0.6f, 0.5f);
        m_plan.push_back({from, false});
        // Four frames, at 0, 8, 16 and 24 percent of the screen's height from the start: 0, 80,
        // 160 and 240 pixels if it is 1000 high. Sideways swipes use the height too, so they are
        // as long as upright ones.
        for (int i = 0; i <= 3; ++i)
            m_plan.push_back({from + way * (0.08f * static_cast<float>(i * Screen::Height())), true});
        // Lifts where the swipe ended; going back to the start would undo the movement of a mouse.
        m_plan.insert(m_plan.end(), 2, {m_plan.back().first, false});
    }

    Touchscreen* m_screen;
    Mouse* m_mouse;
    std::deque<std::pair<Vec2, bool>> m_plan; // pointer's place and whether it is pressed, frame by frame
    bool m_isDown = false;
};

class Pad : public Newcomer::Hands
{
public:
    void PressGolden() override
    {
        const SceneObject* golden = Golden();
        golden ? m_player.Click(*golden) : m_player.Press("buttonSouth");
    }
    void Do(FightDeed deed, float seconds) override
    {
        using enum FightDeed;
        // Some buttons serve twice: buttonEast alone is a charge, but a special while the right
        // shoulder is held.
        static const std::map<FightDeed, const char*> buttons{
            {Tap, "buttonWest"},   {Swipe, "buttonSouth"},  {Charge, "buttonEast"},     {Block, "leftShoulder"},
            {Pin, "buttonSouth"},  {Special, "buttonEast"}, {Signature, "buttonSouth"}, {Super, "buttonWest"},
            {Tag, "rightTrigger"}, {Taunt, "buttonNorth"},
        };
        static const std::map<FightDeed, Vec2> ways{{DashForward, {1.0f, 0.0f}}, {DashBackward, {-1.0f, 0.0f}},
                                                    {ArrowRight, {1.0f, 0.0f}},  {ArrowLeft, {-1.0f, 0.0f}},
                                                    {ArrowUp, {0.0f, 1.0f}},     {ArrowDown, {0.0f, -1.0f}}};
        // Deeds that come while another is still held are dropped, so that m_button always names
        // what Frame has to release.
        if (m_left > 0.0f) return;
        m_left = seconds;
        const bool isSpecial = deed == Special || deed == Signature || deed == Super;
        // The shoulder goes down before the button, so that the button is read as a special.
        if (isSpecial) m_player.Pad().Report("rightShoulder", 1.0f);
        if (const auto way = ways.find(deed); way != ways.end()) m_player.Pad().Report("leftStick", way->second);
        if (const auto button = buttons.find(deed); button != buttons.end())
            m_player.Pad().Report(m_button = button->second, 1.0f);
    }
    void Frame() override
    {
        // Goes on only in the one frame in which the time runs out. The shoulder and the stick are
        // then reset whether or not the deed used them.
        if (m_left <= 0.0f || (m_left -= frameSeconds) > 0.0f) return;
        if (!m_button.empty()) m_player.Pad().Report(m_button, 0.0f);
        m_button.clear();
        m_player.Pad().Report("rightShoulder", 0.0f);
        m_player.Pad().Report("leftStick", Vec2(0.0f));
    }

private:
    PadPlayer m_player;
    std::string m_button;
    float m_left = 0.0f;
};

// Whatever is neither keys nor a gamepad is played with one pointer: a finger for Touch, otherwise
// a mouse.
std::unique_ptr<Newcomer::Hands> Take(Newcomer::Device device)
{
    if (device == Newcomer::Device::Keys) return std::make_unique<Keys>();
    if (device == Newcomer::Device::Gamepad) return std::make_unique<Pad>();
    return std::make_unique<OneFinger>(device == Newcomer::Device::Touch);
}

}

Newcomer::Newcomer(Device device, float skill, unsigned seed, Sense sense)
    : m_hands(Take(device)), m_skill(skill), m_sense(sense), m_random(seed)
{}
Newcomer::~Newcomer() = default;

void Newcomer::Play()
{
    // Must run in each call, before any return below; otherwise keys and fingers would stay down
    // while the player waits.
    m_hands->Frame();
    m_untilNext -= frameSeconds;
    // The script is tested as well as the state, since Fight dereferences it.
    const bool isInMatch = UIManager::GetState() == UIManager::UIState::GAME && KRN::p1ControlsScript;
    const State state = UIManager::GetStateGame();
    if (isInMatch && IsTalkedTo()) {
        if (m_untilNext > 0.0f) return;
        m_untilNext = 0.5f;
        return m_hands->GoOn();
    }
    // Comes before the fight and the event, since both return, and does not wait for m_untilNext:
    // a reversal may interrupt a pause.
    if (isInMatch && m_sense == Sense::Good) Reverse();
    if (isInMatch && state == State::FIGHT) return Fight();
    if (isInMatch && state == State::EVENT) return AnswerEvent();
    // During a match, the golden button is pressed only on the results. Outside of one, it is
    // pressed about once a second.
    if (m_untilNext > 0.0f || (isInMatch && state != State::RESULTS)) return;
    m_hands->PressGolden();
    m_untilNext = 1.0f;
}

static FightDeed DeedOf(eButton special)
{
    return special == eButton::MOVE_1   ? FightDeed::Super
           : special == eButton::MOVE_2 ? FightDeed::Signature
                                        : FightDeed::Special;
}

/// Presses a button that reverses the opponent's special, a moment after it has lit up. Misses some of them.
void Newcomer::Reverse()
{
    const auto* input = Shown<PanelGameInput>();
    const std::vector<eButton> answers = input ? input->ReversalButtons() : std::vector<eButton>();
    // True only in the first frame of an offer, so that the dice decide once for each offer. The
    // exchange stands first because it has to note the state in every call.
    const bool isNew = !std::exchange(m_wasOffered, !answers.empty()) && !answers.empty();
    // The chance grows from 35 percent at skill 0 to 85 percent at skill 1.
    if (isNew && Draw(0.0f, 1.0f) < 0.35f + 0.5f * m_skill) m_reverseIn = Draw(0.3f, 0.6f);
    if (m_reverseIn <= 0.0f || (m_reverseIn -= frameSeconds) > 0.0f) return;
    // The offer may have gone during the delay; then nothing is pressed.
    if (!answers.empty()) m_hands->Do(DeedOf(answers.back()));
}

/// Runs up to the opponent, strikes in bursts, blocks the attacks that can be seen coming, and presses highlighted
/// buttons.
void Newcomer::Fight()
{
    const ControlsScript &self = *KRN::p1ControlsScript, &opponent = *KRN::p2ControlsScript;
    const bool isNear = self.DistancePercent() <= ::Hands::DISTANCE_SWIPE_FAR;
    // Moves without hits, which cannot hurt, do not count as attacks.
    const bool isAttacked = opponent.currentMove && !opponent.currentMove->hits.empty();
    const bool isNew = !std::exchange(m_wasAttacked, isAttacked) && isAttacked;
    // What a lesson or drill asks for replaces the free fight entirely, including the blocks of
    // the player's own accord.
    if (const auto asked = Asked()) {
        const bool isHeld = *asked == FightDeed::Block || *asked == FightDeed::Charge;
        const bool isDodge = *asked == FightDeed::DashBackward;
        if (isDodge && isNew) m_untilNext = Draw(0.2f, 0.45f); // a new player takes time to react
        const bool isTooFar = !isNear && (*asked == FightDeed::Tap || *asked == FightDeed::Swipe);
        // A dodge makes sense only against an attack, so the player stands still until one comes.
        if (isDodge && !isAttacked) return;
        // From too far away, a strike would miss, so the player dashes closer first and strikes in
        // a later turn.
        if (m_untilNext <= 0.0f) m_hands->Do(isTooFar ? FightDeed::DashForward : *asked, isHeld ? 1.2f : 0.05f);
        // The time of holding is added to the pause: after a block of 1.2 seconds, the next deed
        // follows 1.6 to 2.0 seconds after its start.
        if (m_untilNext <= 0.0f) m_untilNext = Draw(0.4f, 0.8f) + (isHeld ? 1.2f : 0.0f);
        return;
    }
    // At skill 1, 70 percent of the attacks are answered, after 0.05 to 0.3 seconds; at skill 0,
    // none are.
    if (isNew && Draw(0.0f, 1.0f) < 0.7f * m_skill) m_blockIn = Draw(0.2f, 0.45f) - 0.15f * m_skill;
    // Counted apart from m_untilNext, so that a block can come in the middle of a pause. It then
    // sets the pause to its own length, and no strike falls into it.
    if (m_blockIn > 0.0f && (m_blockIn -= frameSeconds) <= 0.0f) {
        m_hands->Do(FightDeed::Block, 0.5f);
        m_untilNext = 0.5f;
    }
    if (m_untilNext > 0.0f) return;
    m_untilNext = Draw(0.2f, 0.5f - 0.15f * m_skill);
    // now and then, the player only watches the fight for a moment
    if (Draw(0.0f, 1.0f) < 0.1f) m_untilNext += Draw(0.3f, 1.2f) * (1.0f - m_skill);
    const auto* specials = Shown<PanelGameSpecial>();
    const std::vector<eButton> answers = Shown<PanelGameInput>()->ReversalButtons();
    // Reverses the special, as the drill asks, if the player is skilled enough.
    if (Shown<PanelTutorialProgress_Practice>() && !answers.empty() && Draw(0.0f, 1.0f) < m_skill)
        return m_hands->Do(DeedOf(answers.back()));
    const SpecialAdvice advice = SpecialAdvice::AdviceFor(self);
    // A wary player begins a special only when the advice says so and the opponent is near, and
    // even then not each time. Until that happens, the player goes on with the strikes below.
    if (m_isWary) {
        if (advice.what == SpecialAdvice::What::Begin && isNear && Draw(0.0f, 1.0f) < 0.6f) {
            // After each special, skill decides whether the player stays wary; a less skilled one
            // soon falls back to pressing specials unadvised.
            m_isWary = Draw(0.0f, 1.0f) < m_skill;
            return m_hands->Do(DeedOf(advice.special));
        }
    } else if (specials && specials->GetSpecialCount() > 0 && Draw(0.0f, 1.0f) < 0.15f + 0.25f * m_skill) {
        // The number of specials available picks the strongest kind: 1 gives Special, 2 Signature
        // and 3 Super. The count must not exceed the length of this list.
        constexpr FightDeed kinds[] = {FightDeed::Special, FightDeed::Signature, FightDeed::Super};
        m_isWary = m_sense == Sense::Good && Draw(0.0f, 1.0f) < m_skill;
        return m_hands->Do(kinds[static_cast<size_t>(specials->GetSpecialCount()) - 1]);
    }
    m_hands->Do(!isNear ? FightDeed::DashForward : Draw(0.0f, 1.0f) < 0.3f ? FightDeed::Swipe : FightDeed::Tap);
}

/// Plays the small game of a pin or hold: taps roughly when the mark is in the right place, and waits a moment before
/// pressing an arrow.
void Newcomer::AnswerEvent()
{
    if (m_untilNext > 0.0f) return;
    // At skill 0, 65 percent of the chances are missed, at skill 1 only 15 percent. A miss costs a
    // pause of 0.3 seconds like a tap; if the dice were thrown again in the next frame, hardly any
    // chance would be missed.
    const auto misses = [this] { return Draw(0.0f, 1.0f) > 0.35f + 0.5f * m_skill; };
    const auto tap = [this] {
        m_hands->Do(FightDeed::Pin);
        m_untilNext = 0.3f;
    };
    using Result = PanelGameQTE::EventResult;
    const auto isHit = [](const auto* game) { return game->GetMeterResult() != Result::FAIL; };
    if (const auto* pin = Shown<PanelGameQTESwing>()) {
        // Taps only while the meter runs and has not been stopped yet.
        if (pin->GetMeterActive() && !pin->GetMeterSet() && isHit(pin)) misses() ? void(m_untilNext = 0.3f) : tap();
    } else if (const auto* bar = Shown<PanelGameQTEDamageBar>()) {
        if (isHit(bar)) misses() ? void(m_untilNext = 0.3f) : tap();
    } else if (const auto* circle = Shown<PanelGameQTECircle>()) {
        if (circle->IsOnTarget()) misses() ? void(m_untilNext = 0.3f) : tap();
    } else if (Shown<PanelGameQTETap>()) {
        m_hands->Do(FightDeed::Pin);
        // About six taps a second. The pause is longer than a tap with one finger takes, including
        // its frames before and after, so none is dropped.
        m_untilNext = 0.16f;
    } else if (const auto* arrows = Shown<PanelGameQTEMatch>()) {
        static constexpr std::pair<SwipeDirection, FightDeed> deeds[] = {{SwipeDirection::Left, FightDeed::ArrowLeft},
                                                                         {SwipeDirection::Right, FightDeed::ArrowRight},
                                                                         {SwipeDirection::Up, FightDeed::ArrowUp},
                                                                         {SwipeDirection::Down, FightDeed::ArrowDown}};
        const auto* next = arrows->Next();
        for (const auto& [way, deed] : deeds)
            if (next && next->Direction() == way) m_hands->Do(deed);
        // From 0.75 seconds at skill 0 down to 0.4 at skill 1. The pause also begins if no arrow
        // is waiting.
        m_untilNext = 0.75f - 0.35f * m_skill;
    }
}
