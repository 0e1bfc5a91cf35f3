// The screen after a match: whether the player has won, the rewards one after the other, the progress to the next
// level, and what to do next. Both screens after a match derive from it.
#pragma once

#include "engine/base/Color.h"
#include "fight/engine/KRN.h"
#include "ui/framework/PanelBase.h"

#include <optional>
#include <vector>

class CountdownLabel;
class ExperienceBar;
class Grid;
class Label;
class LiveFigure;
class PanelMenuHomeCharacterObject;
class PanelMenuItemObject;
class Sprite;
class VideoButton;
class Widget;
class WinnerBar;
struct NodeFight;

class ResultsScreen : public PanelBase
{
public:
    static constexpr int INIT_REWARDS = 8;
    /// Whether this device's player has won the match between two devices, by the result that both devices share;
    /// absent after other matches. The results screen clears it, so that it doesn't count for the next match.
    static inline std::optional<bool>& LocalMpForceLocalPlayerWon = KRN::fight.LocalMpForceLocalPlayerWon;
    static std::optional<bool> ConsumeLocalMpForcedResult() { return std::exchange(LocalMpForceLocalPlayerWon, {}); }

    /// Shows what a new level brings, after the experience has climbed to it. The page for it installs itself here.
    static inline void (*ShowNewLevel)() = [] {};

    Ref<TweenPosition> objTween; // the panel with all texts
    Ref<TweenPosition> objNPC;   // the figure beside the panel
    Ref<SceneObject> objShine;   // the light behind a winner
    Ref<Sprite> spriteNPC;
    Ref<LiveFigure> figure;                            // the player's wrestler, if no sprite is set
    Ref<PanelMenuHomeCharacterObject> widgetCharacter; // the wrestler's name, in front of the figure
    Ref<Widget> textureBackground;
    Ref<SceneObject> objVictory;
    Ref<Label> labelWay;     // how and when the match was won
    Ref<Label> labelVictory; // text for a win without a reward, such as the reason why there is none
    Ref<SceneObject> objDefeat;
    Ref<Label> labelDefeat;
    Ref<WinnerBar> objWinner; // the opponent's remaining health, shown after a defeat
    Ref<SceneObject> objBelt; // the belt that the player holds in this mode, and how long it gives rewards
    Ref<Sprite> spriteBelt;
    Ref<CountdownLabel> labelBelt;
    Ref<SceneObject> objBeltProgress; // shown for a newly won belt
    Ref<Sprite> spriteBeltProgress;
    Ref<Grid> gridRewards;
    Ref<Widget> flare; // lights up behind each reward as it lands
    Ref<ExperienceBar> objExperience;
    Ref<Grid> gridNotes;
    Ref<Label> labelNote; // for a winner, below the rewards
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonContinue;         // goes back to the previous screen
    Ref<SceneObject> buttonMenu, buttonNext; // replace buttonContinue if the mode has another match
    Ref<Label> labelNext;
    // gives the match's whole reward once more if the player watches a video
    Ref<VideoButton> buttonAd;
    // colours of the background, one for each show in whose arena the match was
    Color colorShowA, colorShowB, colorKravix, colorZPL, colorShowC, colorDefault;

    // At rest: code outside the tests that asks the screen who has won
    bool StateVictory() const { return stateVictory; }
    /// Sets the text of the button for another match, by its key, and whether it can be pressed.
    void ShowNext(const char* text, bool isOpen);
    void OnButton_Continue();
    void OnButton_Next();
    /// Shows at once what would still have come.
    void OnButton_Skip();
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    void ShowFigure();
    void LoadVictory();
    void LoadDefeat();
    void ShowVictory(const std::string& ofVictory);
    void LoadBelt(const NodeFight* fight);
    void LoadRewards();
    bool HasNotes() const; // whether there are notes below the experience
    Color BackgroundColor() const;

    Routine DelayedDisplayRewards();
    Routine DelayedDisplayButtons();
    Routine RevealBelt();
    static void PopIn(PanelMenuItemObject& reward);
    void FinishRewards();
    void OfferVideo();
    void ShowButtons();

    bool stateVictory = false;
    bool beltProgress = false; // whether the fight was for a title
    bool hasBelt = false;
    std::vector<Ref<PanelMenuItemObject>> rewardObjects;
    size_t rewardCount = 0;
    bool m_isRewarding = false; // whether the rewards and the experience are still coming
    double shownSince = 0.0;
    float m_usualPlace = 0.0f; // the panel's x in windows that aren't narrow
};
