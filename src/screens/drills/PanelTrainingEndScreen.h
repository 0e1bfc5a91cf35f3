// The end of a drill: its result and the reason, and buttons to repeat it, to begin another one, or to go to the menu.
#pragma once

#include "ui/framework/PanelBase.h"

class Label;
class LiveFigure;
enum class FailReason : int;
struct ScenarioDef;

class PanelTrainingEndScreen : public PanelBase
{
public:
    // for so many seconds after the screen has opened, presses don't count, since they may have been meant as strikes
    static constexpr float InputGraceSeconds = 0.5f;

    Ref<TweenPosition> objTween;
    Ref<LiveFigure> figure;    // the player's wrestler
    Ref<SceneObject> objShine; // the light behind a winner
    Ref<SceneObject> objVictory;
    Ref<SceneObject> objDefeat;
    Ref<Label> labelVictoryTitle;
    Ref<Label> labelDefeatTitle;
    Ref<Label> labelReason;
    Ref<Label> labelNext;

    /// The next recommended drill that is open to the player; null if there is none.
    static const ScenarioDef* FindNextUnlockedDrill(const ScenarioDef* current);
    void OnButton_Retry();
    void OnButton_Next();
    void OnButton_Exit();
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;

private:
    void FitWindow();
    void Show(bool success, FailReason reason);
    bool MayChoose();

    bool _lastSuccess = false;
    double _inputReadyTime = 0.0; // when presses begin to count, in seconds of real time
    bool _hasChosen = false;
};
