// What a player sees when his match is over: whether he has won, what it brought him, one thing after the other, how
// far he is on his way to the next level, and what he can do now. Both screens after a match derive from it.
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
class PanelMenuItemObject;
class Picture;
class Sprite;
class VideoButton;
class Widget;
struct NodeFight;

class ResultsScreen : public PanelBase
{
public:
    static constexpr int INIT_REWARDS = 8;
    /// What both devices of a match between two know of its winner; taken by the first screen that asks.
    static inline std::optional<bool>& LocalMpForceLocalPlayerWon = KRN::fight.LocalMpForceLocalPlayerWon;
    static std::optional<bool> ConsumeLocalMpForcedResult() { return std::exchange(LocalMpForceLocalPlayerWon, {}); }

    Ref<TweenPosition> objTween; // all that is told
    Ref<TweenPosition> objNPC;   // the figure beside it
    Ref<Sprite> spriteNPC;
    Ref<Picture> textureNPC; // the player's wrestler, where no sprite is chosen
    Ref<Widget> textureBackground;
    Ref<SceneObject> objVictory;
    Ref<Label> labelVictory; // where nothing but the match was won: why
    Ref<SceneObject> objDefeat;
    Ref<Label> labelDefeat;
    Ref<SceneObject> objBelt; // one that he has won in this mode, and how long it pays
    Ref<Sprite> spriteBelt;
    Ref<CountdownLabel> labelBelt;
    Ref<SceneObject> objBeltProgress; // a new one is shown around
    Ref<Sprite> spriteBeltProgress;
    Ref<Grid> gridRewards;
    Ref<ExperienceBar> objExperience;
    Ref<Grid> gridNotes;
    Ref<SceneObject> labelNoExperience; // where else there is some
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonContinue;         // back to where he came from
    Ref<SceneObject> buttonMenu, buttonNext; // in its place, where the mode has another match
    Ref<Label> labelNext;
    Ref<VideoButton> buttonAd;                                                     // for all of it once more
    Color colorShowA, colorShowB, colorKravix, colorZPL, colorShowC, colorDefault; // by the arena

    bool StateVictory() const { return stateVictory; }
    /// What the way to another match is called, by its key, and whether he can take it now.
    void ShowNext(const char* text, bool isOpen);
    void OnButton_Continue();
    void OnButton_Next();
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
    static void Tell(Label& label, const std::string& text);
    void LoadBelt(const NodeFight* fight);
    void LoadRewards();
    Color BackgroundColor() const;

    Routine DelayedDisplayRewards();
    Routine RevealBelt();
    static void PopIn(PanelMenuItemObject& reward);
    void OfferVideo();
    void ShowButtons();

    bool stateVictory = false;
    bool beltProgress = false; // it was a fight for a title
    bool hasBelt = false;
    std::vector<Ref<PanelMenuItemObject>> rewardObjects;
    size_t rewardCount = 0;
    double shownSince = 0.0;
    float m_usualPlace = 0.0f; // in all but narrow windows
};
