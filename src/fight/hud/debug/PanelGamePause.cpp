/*
 * Gives developers dials, switches and steppers for the running fight. InitializePanel builds the
 * rows and connects their controls, and PrepareEnablePanel brings the displayed values up to date
 * whenever the panel opens. Rows hold functions instead of values, so they read and write the live
 * objects at the moment of use. DestroyPanel resets the game speed and the invulnerability, and
 * the buttons that end a round first resume the game.
 */
#include "fight/hud/debug/PanelGamePause.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/input/Gestures.h"
#include "engine/ui/Widgets.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Invulnerable.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/hud/manager/ePowerStatsAction.h"
#include "fight/teams/ManagerPower.h"
#include "roster/managers/TeamManager.h"
#include "ui/framework/UIManager.h"

namespace {

// Wraps a fixed limit as a function, because the upper end of a dial may also be a live value such
// as a fighter's full health.
std::function<float()> Always(float value)
{
    return [value] { return value; };
}

// Looks the fighter up at each call, so a dial follows a fighter that is replaced. There is no
// check for null: both fighters must exist before a dial is read or set.
HealthManager& HealthOf(int player) { return *KRN::GetControlsScript(player)->m_healthManager; }
EnergySystem& EnergyOf(int player) { return *KRN::GetControlsScript(player)->MyEnergySystem(); }

}

void PanelGamePause::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, gridDials, gridSwitches, gridSteppers);
    MEMBERS(f, &PanelGamePause::OnButton_Resume, &PanelGamePause::OnButton_Skip, &PanelGamePause::OnButton_Lose);
    SKIPPED(f, m_rows, m_steppers, powerIndex);
}

std::vector<PanelGamePause::Dial> PanelGamePause::Dials()
{
    GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const auto of = [](const char* name, float min, float max, float& value) {
        // Both functions refer to the variable itself, not to a copy, so it must outlive the
        // panel.
        return Dial{name, min, Always(max), [&value] { return value; }, [&value](float now) { value = now; }};
    };
    std::vector<Dial> dials;
    for (const int player : {1, 2}) {
        // Players are numbered from 1 here, and the number is captured by value because the loop
        // variable ends before the functions run.
        dials.push_back({player == 1 ? "Health, player" : "Health, opponent", 0.0f,
                         [player] { return HealthOf(player).m_FullHealth; },
                         [player] { return HealthOf(player).m_CurrentHealth; },
                         [player](float now) { HealthOf(player).m_CurrentHealth = now; }});
        dials.push_back({player == 1 ? "Energy, player" : "Energy, opponent", 0.0f,
                         [player] { return EnergyOf(player).m_maxEnergy; },
                         [player] { return EnergyOf(player).m_energy; },
                         [player](float now) { EnergyOf(player).m_energy = now; }});
    }
    dials.push_back({"Game speed", 0.0f, Always(3.0f), [] { return KRN::config->gameSpeed; },
                     [](float now) { KRN::config->gameSpeed = now; }});
    dials.push_back(of("Swipe tolerance", 1.0f, 50.0f, Gestures::Settings().swipeTolerance));
    dials.push_back(of("Stationary tolerance", 0.0f, 500.0f, Gestures::Settings().stationaryTolerance));
    dials.push_back(of("Reversal cost, special", 0.0f, 3.0f, variables.SP1ReversalEnergyCostMultiplier));
    dials.push_back(of("Reversal cost, signature", 0.0f, 3.0f, variables.SP2ReversalEnergyCostMultiplier));
    dials.push_back(of("Reversal cost, super", 0.0f, 3.0f, variables.SP3ReversalEnergyCostMultiplier));
    return dials;
}

void PanelGamePause::InitializePanel()
{
    for (Dial& dial : Dials()) {
        const Ref<SceneObject> made = Templates::Make("Component/DebugDial", gridDials->Object());
        const std::vector<Label*> labels = made->GetAllInChildren<Label>(true);
        // The template's first label is the name and its second the value, so their order in the
        // layout matters.
        labels.at(0)->SetText(dial.name);
        m_rows.push_back({std::move(dial), made->GetInChildren<Slider>(true), labels.at(1)});
    }
    for (const Row& row : m_rows)
        untilDestroyed.Add(row.slider->changed, this, [row](float part) {
            // The label is then read back through the dial's getter, so it shows what was really
            // stored. The handler owns a copy of the row and doesn't depend on the storage of
            // m_rows.
            row.dial.set(row.dial.At(part));
            Show(row);
        });
    // The AI of player 2 is looked up when the switch changes, not when the panel is built.
    AddSwitch("The computer rests", [](bool isOn) { TindraRandomAI::Of(2)->DisableAIDecisions(isOn); });
    AddSwitch("It plays no specials", [](bool isOn) { TindraRandomAI::Of(2)->m_DEBUG_disableSpecialMoves = isOn; });
    AddSwitch("It only blocks", [](bool isOn) { TindraRandomAI::Of(2)->EnableContinuousBlock(isOn); });
    // This array counts from 0, unlike the player numbers elsewhere: 0 is the player and 1 the
    // opponent.
    AddSwitch("Nothing hurts the player", [](bool isOn) { isInvulnerable[0] = isOn; });
    AddSwitch("Nothing hurts the opponent", [](bool isOn) { isInvulnerable[1] = isOn; });
    if (TeamManager* manager = ManagerInFight()) AddManagersSteppers(*manager);
}

void PanelGamePause::AddSwitch(const char* name, std::function<void(bool)> set)
{
    const Ref<SceneObject> made = Templates::Make("Component/DebugSwitch", gridSwitches->Object());
    made->GetInChildren<Label>(true)->SetText(name);
    untilDestroyed.Add(made->GetInChildren<Toggle>(true)->changed, this, std::move(set));
}

void PanelGamePause::AddStepper(std::function<std::string()> text, std::function<void(int)> step)
{
    const Ref<SceneObject> made = Templates::Make("Component/DebugStepper", gridSteppers->Object());
    const std::vector<Button*> buttons = made->GetAllInChildren<Button>(true);
    // The first button of the template steps down and the second up.
    for (const int way : {-1, 1})
        untilDestroyed.Add(buttons.at(way < 0 ? 0 : 1)->clicked, this, [this, step, way] {
            step(way);
            // Refreshes all rows, because a step in one can change another: choosing another
            // action also changes the points shown below it.
            ShowSteppers();
        });
    // `step` may be moved only now, after both handlers have taken their copies.
    m_steppers.push_back({std::move(text), std::move(step), made->GetInChildren<Label>(true)});
}

/// Adds rows in which a developer changes how strong the ability of the team's manager is, and how many points each
/// action of the fighters adds to the meter that must be full before the ability can be used.
void PanelGamePause::AddManagersSteppers(TeamManager& manager)
{
    std::vector<int>& points = manager.m_PowerStatsActionList;
    const int actions = static_cast<int>(points.size());
    // Without actions there is nothing to choose, and the remainder below would divide by zero.
    if (actions == 0) return;
    // Returns a reference to the entry that is chosen at the time of the call, so the text and the
    // step of the points row work on the same action.
    const auto shown = [this, &points]() -> int& { return points[static_cast<size_t>(powerIndex)]; };
    AddStepper([this] { return EnumText(ePowerStatsAction{powerIndex}); },
               [this, actions](int way) { powerIndex = (powerIndex + way + actions) % actions; });
    // The row above wraps around at both ends, because it adds the count before taking the
    // remainder: with 5 actions, a step down from 0 gives (0 - 1 + 5) % 5 = 4.
    AddStepper([shown] { return Text::Format("{0} points", shown()); }, [shown](int way) { shown() += way; });
    AddStepper(
        [&manager] {
            // The strength is a fraction, so 0.125 appears as 12.50%. It is calculated anew for
            // each refresh and thus follows the multiplier.
            return Text::Format("Manager's power x {0:0.0}: {1:0.00}%", ManagerPower::powerStatsCheatValue,
                                ManagerPower::PowerOf(manager).strength * 100.0f);
        },
        [](int way) { ManagerPower::powerStatsCheatValue += 0.1f * static_cast<float>(way); });
}

void PanelGamePause::ShowSteppers() const
{
    for (const Stepper& stepper : m_steppers) stepper.label->SetText(stepper.text());
}

void PanelGamePause::Show(const Row& row) { row.value->SetText(Text::Format("{0:0.00}", row.dial.get())); }

void PanelGamePause::PrepareEnablePanel(bool)
{
    // Comes before the check for fighters because the steppers need only the manager.
    ShowSteppers();
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return; // nothing to change if there is no fight
    for (const Row& row : m_rows) {
        // Values change while the panel is closed, so the sliders are set again at each opening.
        row.slider->SetValue(row.dial.Part(), false);
        Show(row);
    }
}

void PanelGamePause::DestroyPanel()
{
    // Both settings live outside the panel and would otherwise carry over into later fights. The
    // configuration may already be gone at this point.
    isInvulnerable = {};
    if (KRN::config) KRN::config->gameSpeed = 1.0f;
}

// --- Closing the panel

void PanelGamePause::OnButton_Resume()
{
    UIManager::OnGameUITransitionEvent(UIManager::GameState::FIGHT);
    KRN::PauseGame(false);
}

// The argument is the loser, so skipping ends the round in the player's favour.
void PanelGamePause::OnButton_Skip() { EndRound(2); }
void PanelGamePause::OnButton_Lose() { EndRound(1); }

void PanelGamePause::EndRound(int loser)
{
    // Resumes first, so that the end of the round doesn't begin in a paused game.
    OnButton_Resume();
    KRN::GetControlsScript(loser)->EndRound();
}
