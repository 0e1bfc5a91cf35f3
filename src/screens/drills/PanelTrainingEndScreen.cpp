/*
 * Shows how a drill ended and carries out what the player chooses next. The event for the end of a
 * drill leads to Show(), which fills in the texts, the figure and the sounds, while opening the
 * panel starts the grace period and clears the previous choice. Buttons and gamepad presses end in
 * the same three handlers, and MayChoose() lets only one of them act for each opening.
 */
#include "screens/drills/PanelTrainingEndScreen.h"

#include "core/audio/AudioManager.h"
#include "core/input/DeviceInUse.h"
#include "core/input/GamepadButtonProfile.h"
#include "core/input/RealGamepad.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Gamepad.h"
#include "engine/render/Screen.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/drills/DrillMatch.h"
#include "fight/drills/ScenarioController.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/hud/results/BesideFigure.h"
#include "fight/presentation/LiveFigure.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "player/drills/RecommendationEngine.h"
#include "player/drills/ScenarioDB.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/input/VirtualCursorController.h"

LISTED_COMPONENT(PanelTrainingEndScreen);

void PanelTrainingEndScreen::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objTween, figure, objShine, objVictory, objDefeat, labelVictoryTitle, labelDefeatTitle, labelReason,
            labelNext);
    MEMBERS(f, &PanelTrainingEndScreen::OnButton_Retry, &PanelTrainingEndScreen::OnButton_Next,
            &PanelTrainingEndScreen::OnButton_Exit);
    SKIPPED(f, _lastSuccess, _inputReadyTime, _hasChosen);
}

void PanelTrainingEndScreen::InitializePanel()
{
    untilDestroyed.Add(ScenarioController::OnScenarioEnded, this, &PanelTrainingEndScreen::Show);
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelTrainingEndScreen::FitWindow);
}

void PanelTrainingEndScreen::FitWindow() { SlideBesideFigure(*objTween, 0.0f, 140.0f, 0.84f); }

const ScenarioDef* PanelTrainingEndScreen::FindNextUnlockedDrill(const ScenarioDef* current)
{
    const ScenarioDB& drills = ScenarioDB::Get();
    // Follows the recommendations past locked drills. If A leads to B, B to C, and only B is
    // locked, the first step finds B and goes on, and the second returns C. The number of steps is
    // limited to the number of drills, so locked drills that recommend each other in a circle end
    // in null rather than an endless loop.
    for (size_t step = 0; step < drills.scenarios.size(); ++step) {
        current = RecommendationEngine::GetRecommendedNext(current, drills);
        if (!current || current->IsUnlocked()) return current;
    }
    return nullptr;
}

// --- The result and the advice

static void PlayEnd(bool success)
{
    constexpr float crowdFadeSeconds = 1.0f;
    AudioManager& audio = AudioManager::Instance();
    for (eAudioSource channel : {eAudioSource::AMBIENT, eAudioSource::VOICE_COMM1})
        audio.FadeAudio(channel, crowdFadeSeconds);
    audio.PlayAudio(eAudioSource::UI, "Round_End_Crowd");
    audio.PlayAudio(eAudioSource::MUSIC, success ? "Music_Win" : "Music_Lose", true);
}

/// Returns the advice of the objective that the player has missed, or else of the whole drill.
static std::string Feedback(FailReason reason)
{
    const ScenarioController& drill = ScenarioController::Current();
    const ObjectiveDef* objective = drill.CurrentObjective();
    const std::string own = objective ? objective->GetFeedback(reason) : "";
    // The drill's own advice is used both when there is no present objective and when the
    // objective has no text for this reason.
    return own.empty() ? TrainingFightSetup::ActiveScenario()->GetFeedback(reason) : own;
}

void PanelTrainingEndScreen::Show(bool success, FailReason reason)
{
    // Needs an active drill, since its name and advice are read without a test for null.
    const ScenarioDef& drill = *TrainingFightSetup::ActiveScenario();
    _lastSuccess = success;
    objVictory->SetActive(success);
    objDefeat->SetActive(!success);
    labelVictoryTitle->SetText(Texts::Format("K_PRCT_RESULT_TITLE", drill.GetName()));
    labelDefeatTitle->SetText(Texts::Format("k_TRAINING_LOST_TITLE", drill.GetName()));
    labelReason->SetText(success ? "" : Feedback(reason));
    // The same search as in OnButton_Next(), so that the label names the drill which that button
    // begins.
    const ScenarioDef* next = FindNextUnlockedDrill(&drill);
    labelNext->SetText(next ? Texts::Format("k_TRAINING_RECOMMENDED_NEXT", next->GetName()) : "");
    objShine->SetActive(success);
    const Ptr<TagTeam>& team = TagManager::Current().m_playerTagTeam;
    const Ptr<CharacterDetails> fighter = team ? team->GetPlayerDetails(team->m_currentPlayerIndex) : nullptr;
    if (fighter) figure->Show(*fighter, success ? LiveFigure::Mood::Wins : LiveFigure::Mood::Loses);
    PlayEnd(success);
}

void PanelTrainingEndScreen::PrepareEnablePanel(bool)
{
    // Unscaled time goes on even if the fight's time is slowed or stopped. If the panel opens at
    // 100.0 s, keys and gamepad buttons count from 100.5 s.
    _inputReadyTime = Time::UnscaledNow() + static_cast<double>(InputGraceSeconds);
    _hasChosen = false;
    FitWindow();
    objTween->ResetToBeginning();
    // Lasts until CompleteEnablePanel() takes it back; the two calls must stay paired, or the
    // panel would remain deaf to the pointer.
    UiPointer::SetDeaf(objTween->Object(), true);
}

void PanelTrainingEndScreen::CompleteEnablePanel() { UiPointer::SetDeaf(objTween->Object(), false); }

// --- What the player does next

/// Whether the player has pressed the gamepad's button for confirming, while the cursor isn't on another button.
static bool WantsToGoOn()
{
    const InputControl* confirm =
        GamepadButtonProfile::Button(RealGamepad::Current(), GamepadButtonProfile::Role::Confirm);
    const VirtualCursorController* cursor = VirtualCursorController::GetInstance();
    const SceneObject* pointed = cursor && cursor->IsShown() ? UiPointer::ObjectAt(cursor->Position()) : nullptr;
    // If the cursor is on a button, the press belongs to that button; without this test, one press
    // could mean two different choices.
    return confirm && confirm->WasPressed() && !(pointed && pointed->Get<Button>());
}

void PanelTrainingEndScreen::OnFrame()
{
    if (!GetActive()) return;
    const Gamepad* pad = RealGamepad::Current();
    // At most one action is taken in a frame, and repeating comes first. Confirming leads on only
    // after a win; after a defeat it does nothing here.
    if (pad && pad->buttonWest.WasPressed())
        OnButton_Retry();
    else if (_lastSuccess && WantsToGoOn())
        OnButton_Next();
    else if ((pad && pad->buttonNorth.WasPressed()) || MenuControllerInput::WasBackPressed())
        OnButton_Exit();
}

/// Whether this press counts as the player's choice. Only the first one does. With keys or a gamepad, presses in the
/// first moment don't count, since they may have been meant as strikes.
bool PanelTrainingEndScreen::MayChoose()
{
    const bool isBlow = DeviceInUse::HasButtons() && Time::UnscaledNow() < _inputReadyTime;
    // The exchange returns the old value, so the first valid press gets true and later ones false
    // until the panel opens again. A press that comes too early never reaches it and doesn't use
    // up the choice.
    return !isBlow && !std::exchange(_hasChosen, true);
}

/// Repeats the drill at once, in the same ring.
void PanelTrainingEndScreen::OnButton_Retry()
{
    if (!MayChoose()) return;
    AudioManager::Instance().PlayMusicInit(false);
    ScenarioController::Current().ResetCurrentScenario();
}

/// Leaves this fight, and begins the next drill after it.
void PanelTrainingEndScreen::OnButton_Next()
{
    const ScenarioDef* next = FindNextUnlockedDrill(TrainingFightSetup::ActiveScenario());
    // MayChoose() is asked last because it uses up the choice. The other way round, a press
    // without a next drill would make the other buttons useless.
    if (!next || !MayChoose()) return;
    ScenarioController::Current().LeaveFreeze();
    // The function keeps the drill's address and nothing of this panel, so it doesn't depend on
    // the panel when it runs after the match.
    MatchSetUp::AfterThisMatch([next] { DrillMatch::Launch(*next, next->defaultDifficulty); });
}

void PanelTrainingEndScreen::OnButton_Exit()
{
    if (!MayChoose()) return;
    // As in OnButton_Next(), the freeze ends before the fight is left, but here no further drill
    // is lined up.
    ScenarioController::Current().LeaveFreeze();
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
}
