// For developers: changes the values of a running fight while it is paused. F3 opens it. Its texts are English only.
#pragma once

#include "ui/framework/PanelBase.h"

#include <algorithm>
#include <functional>
#include <vector>

class Grid;
class Label;
class Slider;
class TeamManager;

class PanelGamePause : public PanelBase
{
public:
    Ref<Grid> gridDials;
    Ref<Grid> gridSwitches;
    Ref<Grid> gridSteppers;

    void OnButton_Resume();
    // The button Skip ends the round with a win of player 1, the button Lose with a win of the opponent.
    void OnButton_Skip();
    void OnButton_Lose();
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void DestroyPanel() override;

private:
    /// A value with its lower and upper bound.
    struct Dial
    {
        const char* name;
        float min;
        std::function<float()> max;
        std::function<float()> get;
        std::function<void(float)> set;

        float Part() const { return (get() - min) / std::max(max() - min, 1.0f); }
        float At(float part) const { return min + (max() - min) * part; }
    };
    struct Row
    {
        Dial dial;
        Ref<Slider> slider;
        Ref<Label> value;
    };
    static std::vector<Dial> Dials();
    static void Show(const Row& row);
    void AddSwitch(const char* name, std::function<void(bool)> set);

    /// A value that changes in steps, and its text.
    struct Stepper
    {
        std::function<std::string()> text;
        std::function<void(int way)> step; // raises (1) or lowers (-1) the value
        Ref<Label> label;
    };
    void AddStepper(std::function<std::string()> text, std::function<void(int)> step);
    void AddManagersSteppers(TeamManager& manager);
    void ShowSteppers() const;
    void EndRound(int loser);

    std::vector<Row> m_rows;
    std::vector<Stepper> m_steppers;
    int powerIndex = 0; // the action whose points are displayed
};
