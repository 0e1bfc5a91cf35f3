// The source of a fighter's inputs: a person or the computer. The hub has one for each side; each has two controllers
// and decides for each step and input which one counts.
#pragma once

#include "fight/hands/AbstractInputController.h"

class KRNController : public AbstractInputController
{
public:
    bool isCPU = false;                // whether the computer plays this side
    bool IsControlScriptReady = false; // whether the fighters are set up

    AbstractInputController* GetHumanController() const { return _humanController.Get(); }
    void SetHumanController(AbstractInputController* controller);
    AbstractInputController* GetCpuController() const { return _cpuController.Get(); }
    void SetCpuController(AbstractInputController* controller);

    void SetPlayer(int player) override;
    bool IsReady() const override { return IsControlScriptReady; }
    void Initialize(const std::vector<Ptr<InputReferences>>& references) override;
    void DoUpdate() override;
    void DoFixedUpdate() override;
    void Press(Ptr<InputReferences> reference) override;
    void Describe(Fields& f) override;

protected:
    InputEvents ReadInput(Ptr<InputReferences>) override { return {}; }

private:
    void TakeOver(AbstractInputController* controller);
    bool CpuPlays() const;
    bool UseHumanController(Ptr<InputReferences> reference) const;
    /// The controller whose value counts; null if neither has one.
    AbstractInputController* SourceOf(Ptr<InputReferences> reference) const
    {
        return UseHumanController(reference) ? _humanController.Get() : _cpuController.Get();
    }

    Ref<AbstractInputController> _humanController;
    Ref<AbstractInputController> _cpuController;
};
