// What the fighter of one side hears: a person or the computer. The hub has one for each side; each has its own two
// controllers and decides from step to step, and from input to input, whose values count.
#pragma once

#include "fight/hands/AbstractInputController.h"

class KRNController : public AbstractInputController
{
public:
    bool isCPU = false;                // the computer plays this side
    bool IsControlScriptReady = false; // the fighters are set up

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
    /// The device whose value counts; null when nobody's does.
    AbstractInputController* SourceOf(Ptr<InputReferences> reference) const
    {
        return UseHumanController(reference) ? _humanController.Get() : _cpuController.Get();
    }

    Ref<AbstractInputController> _humanController;
    Ref<AbstractInputController> _cpuController;
};
