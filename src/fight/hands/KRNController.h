// Chooses the source of a fighter's inputs. The fight's hub has a KRNController for each side, with one controller for
// a person and one for the computer. For each step and input, it decides which of the two counts.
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
    void MarkPressed(Ptr<InputReferences> reference) override;
    void Describe(Fields& f) override;

protected:
    InputEvents ReadInput(Ptr<InputReferences>) override { return {}; }

private:
    void InitializeWithInputs(AbstractInputController* controller);
    bool CpuPlays() const;
    bool UseHumanController(Ptr<InputReferences> reference) const;
    /// The controller whose value counts for this input; null if neither the person's nor the computer's controller has
    /// a value.
    AbstractInputController* SourceOf(Ptr<InputReferences> reference) const
    {
        return UseHumanController(reference) ? _humanController.Get() : _cpuController.Get();
    }

    Ref<AbstractInputController> _humanController;
    Ref<AbstractInputController> _cpuController;
};
