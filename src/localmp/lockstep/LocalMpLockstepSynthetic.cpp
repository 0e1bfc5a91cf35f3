/*
 * Plays this device's side of a lockstep match without a person. Prepare builds a Driver if the
 * arm file can be read or IsWanted is set, and BeforeSample then uses it for a step: specials,
 * reversals, charges and the generated script become presses in the LocalMpLockstepLocalInput,
 * while quick-time events get their result through QuickTimeEvents. The Driver holds all state
 * between steps and lasts until the next Prepare; without one, BeforeSample does nothing. Timing
 * is counted in steps, not in seconds.
 */
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"

#include "core/balancing/GameVariables.h"
#include "determinism/proof/SyntheticInputGenerator.h"
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/Reversals.h"
#include "localmp/lockstep/LocalMpLockstepInputController.h"
#include "localmp/lockstep/LocalMpLockstepLocalInput.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"

#include <map>

namespace {

constexpr int scriptFrames = 3200; // number of steps after which the automatic player repeats its script
constexpr int specialsFrom = 400, specialsEvery = 120;
constexpr int chargesFrom = 300, chargesEvery = 200, chargeFrames = 45;
constexpr int holdFrames = 180;
constexpr int heldPinFrames = 30; // number of steps from the last count of a successful pin to its result

using Type = QuickTimeEvents::EventType;
using Verdict = QuickTimeEvents::EventResult;

struct Driver
{
    LocalMpLockstepSynthetic::Options options;
    std::multimap<int, InputEdge> script; // what the automatic player presses and releases in each step
    std::vector<InputRef> refs;
    int player = 1;
    bool hasTriedReversal = false;
    int answeredFrame = -1; // the step in which the last answered quick-time event began
    int heldFrame = -1;     // the step in which the latest successful pin began
    // Counts the script's edges in PlayScript; specials, reversals and charges don't add to it.
    int edges = 0;
};
std::unique_ptr<Driver>& CurrentDriver()
{
    // The pointer is created on the heap and never deleted, so no destructor runs for it when the
    // program exits.
    static auto& driver = *new std::unique_ptr<Driver>;
    return driver;
}

int ActionOf(eButton button) { return LocalMpLockstepInputController::ActionIndexOf(button); }

LocalMpLockstepSynthetic::Options ReadOptions(const std::string& text)
{
    const std::string lower = Text::ToLower(text);
    // Searches the whole text, so the order of the options and what separates them don't matter.
    const auto has = [&](const char* option) { return lower.find(option) != lower.npos; };
    LocalMpLockstepSynthetic::Options options{.breaksPins = has("pin=break"), .isFair = has("pin=fair")};
    // If several slots are named, the highest one wins, since later matches overwrite earlier
    // ones.
    for (int slot : {1, 2, 3})
        if (has(("special=" + std::to_string(slot)).c_str())) options.fixedSpecial = slot;
    return options;
}

// --- What he does

void PressSpecial(const Driver& driver, int frame, LocalMpLockstepLocalInput& local)
{
    // Half a period keeps the players' specials apart: player 1 presses in steps 480, 600 and 720,
    // player 2 in steps 420, 540 and 660.
    const int offset = driver.player == 1 ? 0 : specialsEvery / 2;
    if (frame < specialsFrom || frame % specialsEvery != offset) return;
    // A fixed special of 1 to 3 becomes slot 0 to 2. Otherwise the slots take turns: step 480
    // gives 480 / 120 % 3 = 1, step 600 gives 2, step 720 gives 0. The cast needs the buttons of
    // the three specials to follow each other in eButton.
    const int slot = driver.options.fixedSpecial ? driver.options.fixedSpecial - 1 : frame / specialsEvery % 3;
    local.Tap(ActionOf(static_cast<eButton>(static_cast<int>(eButton::MOVE_1) + slot)));
}

/// Answers each chance to reverse a special once.
void Reverse(Driver& driver, LocalMpLockstepLocalInput& local)
{
    const ControlsScript* fighter = KRN::GetControlsScript(driver.player);
    const std::vector<eButton> offered = fighter ? Reversals::Offered(*fighter) : std::vector<eButton>();
    // The exchange stores whether there is an offer now and returns whether there was one before,
    // so only the first step of an offer taps. A step without an offer makes the driver ready for
    // the next one.
    if (!std::exchange(driver.hasTriedReversal, !offered.empty()) && !offered.empty())
        local.Tap(ActionOf(offered.front()));
}

void Charge(const Driver& driver, int frame, LocalMpLockstepLocalInput& local)
{
    if (frame < chargesFrom) return;
    // Position within the 200 steps of a charge cycle. Player 1 presses in step 300 and releases
    // in step 345; player 2 starts at position 100, so presses in step 400 and releases in step
    // 445.
    const int part = (frame - chargesFrom + (driver.player == 1 ? 0 : chargesEvery / 2)) % chargesEvery;
    if (part == 0) local.Press(ActionOf(eButton::CHARGE));
    if (part == chargeFrames) local.Release(ActionOf(eButton::CHARGE));
}

void PlayScript(Driver& driver, int frame, LocalMpLockstepLocalInput& local)
{
    // Step 3205 plays the edges of step 5 again. A multimap keeps edges with the same key in the
    // order of insertion, so a press and a release in one step aren't swapped.
    const auto [first, last] = driver.script.equal_range(frame % scriptFrames);
    for (auto each = first; each != last; ++each) {
        const InputEdge& edge = each->second;
        const std::string& name = driver.refs[static_cast<size_t>(edge.RefIndex)].Name;
        const int action = ActionOf(name == "@TAP" ? eButton::TAP : eButton::BLOCK);
        edge.Button ? local.Press(action) : local.Release(action);
        ++driver.edges;
    }
}

/// Whether the driver lets the pin succeed. With the option isFair, it does so if the opponent has little health;
/// otherwise, it depends on the option breaksPins.
bool HoldsPin(const Driver& driver, const RunningQuickTimeEvent& running)
{
    if (running.type != Type::PIN && running.type != Type::PIN_FORCE_END) return false;
    // The fair option is checked first, so breaksPins has no effect together with it.
    if (!driver.options.isFair) return !driver.options.breaksPins;
    return running.value < GameVariables::Instance().GameplayVariables.PIN_HEALTH_PERCENT_MIN;
}

void AnswerQuickTimeEvent(Driver& driver)
{
    const RunningQuickTimeEvent& running = QuickTimeEvents::_running;
    // An event is identified by the step in which it began. Without this check, one that is still
    // running after its answer would be answered again in the next step.
    if (running.type == Type::NULL_ || running.sinceFrame == driver.answeredFrame || !LocalMpLockstepQte::IsOwn())
        return;
    const bool holdsPin = HoldsPin(driver, running);
    // This function runs again while the pin waits for its result; the exchange makes sure that
    // the hold is reported once per pin.
    if (holdsPin && std::exchange(driver.heldFrame, running.sinceFrame) != running.sinceFrame)
        QuickTimeEvents::OnPinHeld(running.type, Verdict::CRITICAL, QuickTimeEvents::fullCount);
    // The wait counts from the event's beginning: if it began at fixed frame 1000, a held pin gets
    // its result at 1030, a submission at 1180, and the others as soon as they are seen.
    const int wait = holdsPin ? heldPinFrames : running.type == Type::SUBMISSION ? holdFrames : 0;
    if (DeterminismMode::FixedFrame - running.sinceFrame < wait) return;
    driver.answeredFrame = running.sinceFrame;
    constexpr int betterBlow = 115; // damage of a well-timed blow, in percent
    switch (running.type) {
    case Type::PIN:
    case Type::PIN_FORCE_END:
        return holdsPin ? QuickTimeEvents::OnQTEResult(running.type, Verdict::CRITICAL, QuickTimeEvents::fullCount)
                        : QuickTimeEvents::OnQTEResult(running.type, Verdict::FAIL, 1);
    case Type::DAMAGE_BAR:
        return QuickTimeEvents::OnQTEResult(running.type, Verdict::SUCCESS, betterBlow);
    default:
        return QuickTimeEvents::OnQTEResult(running.type, Verdict::NULL_, 0);
    }
}

}

void LocalMpLockstepSynthetic::Prepare(int seed, int localPlayer)
{
    // Drops the driver of the previous match first, so that the early return below leaves the
    // automatic player off.
    CurrentDriver().reset();
    const Result<std::string> text = Files::Read(DeterminismArming::PathFor(ArmFileName));
    if (!text && !IsWanted) return;
    const InputRecording script = SyntheticInputGenerator::Generate(
        {}, {}, SyntheticInputOptions::Contact(static_cast<uint64_t>(seed), scriptFrames));
    CurrentDriver() = std::make_unique<Driver>();
    Driver& driver = *CurrentDriver();
    // The file's options replace the fair default completely: a file without a pin option lets
    // each pin succeed.
    driver.options = ReadOptions(text ? *text : "pin=fair");
    driver.player = localPlayer;
    driver.refs = script.RefsFor(localPlayer);
    // The generated script has edges for both players; the other player's are left out here.
    for (const InputEdge& edge : script.Edges())
        if (edge.Player == localPlayer) driver.script.emplace(edge.Frame, edge);
}

bool LocalMpLockstepSynthetic::IsArmed() { return CurrentDriver() != nullptr; }

void LocalMpLockstepSynthetic::BeforeSample(int frame, LocalMpLockstepLocalInput& local)
{
    if (!IsArmed()) return;
    Driver& driver = *CurrentDriver();
    PressSpecial(driver, frame, local);
    Reverse(driver, local);
    Charge(driver, frame, local);
    PlayScript(driver, frame, local);
    AnswerQuickTimeEvent(driver);
}

int LocalMpLockstepSynthetic::EdgesApplied() { return IsArmed() ? CurrentDriver()->edges : 0; }
