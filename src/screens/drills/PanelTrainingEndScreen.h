// How a drill has ended and why, and what comes next: the same once more, another one, or the menu.
#pragma once

#include "ui/framework/PanelBase.h"

class Label;
class Picture;
enum class FailReason : int;
struct ScenarioDef;

class PanelTrainingEndScreen : public PanelBase
{
public:
    static constexpr float InputGraceSeconds = 0.5f; // in which keys and buttons still strike

    Ref<TweenPosition> objTween;
    Ref<Picture> textureNPC; // the player's wrestler
    Ref<SceneObject> objVictory;
    Ref<SceneObject> objDefeat;
    Ref<Label> labelVictoryTitle;
    Ref<Label> labelDefeatTitle;
    Ref<Label> labelReason;
    Ref<Label> labelNext;

    /// The first on the way of recommendations that is open to him; null where there is none.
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
    double _inputReadyTime = 0.0; // of unscaled time
    bool _hasChosen = false;
};
