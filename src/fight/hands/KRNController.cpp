/*
 * Passes calls on to the controllers of the person and the computer, then copies the value of
 * whichever counts for an input into its own buffers. The choice is made anew for every input in
 * each fixed step, so control can change sides in the middle of a fight.
 */
#include "fight/hands/KRNController.h"

#include "engine/base/Fields.h"
#include "fight/engine/KRN.h"

void KRNController::SetHumanController(AbstractInputController* controller)
{
    _humanController = controller;
    InitializeWithInputs(controller);
}

void KRNController::SetCpuController(AbstractInputController* controller)
{
    _cpuController = controller;
    InitializeWithInputs(controller);
}

void KRNController::InitializeWithInputs(AbstractInputController* controller)
{
    // A controller set before Initialize gets its inputs there; one set later gets them here.
    if (controller && IsInitialized()) controller->Initialize(inputReferences);
}

void KRNController::SetPlayer(int player)
{
    AbstractInputController::SetPlayer(player);
    if (_humanController) _humanController->SetPlayer(player);
    if (_cpuController) _cpuController->SetPlayer(player);
}

void KRNController::Initialize(const std::vector<Ptr<InputReferences>>& references)
{
    AbstractInputController::Initialize(references);
    if (_cpuController) _cpuController->Initialize(references);
    if (_humanController) _humanController->Initialize(references);
}

bool KRNController::CpuPlays() const { return isCPU && KRN::gameRunning && !KRN::isPaused(); }

bool KRNController::UseHumanController(Ptr<InputReferences> reference) const
{
    if (!_humanController) return false;
    // While the computer plays, Start still comes from the person.
    return !CpuPlays() ||
           (reference->inputType == InputType::Button && reference->engineRelatedButton == ButtonPress::Start);
}

void KRNController::DoUpdate()
{
    if (_cpuController && CpuPlays()) _cpuController->DoUpdate();
    if (_humanController) _humanController->DoUpdate();
}

void KRNController::DoFixedUpdate()
{
    if (!IsInitialized()) return;
    if (_cpuController && CpuPlays()) _cpuController->DoFixedUpdate();
    if (_humanController) _humanController->DoFixedUpdate();

    for (const Ptr<InputReferences>& reference : inputReferences) {
        const AbstractInputController* source = SourceOf(reference);
        // Reads the old current value before the next line overwrites it; without a source, the
        // input then becomes empty.
        previousInputs.Set(reference, source ? source->GetPreviousInput(reference) : inputs.Get(reference));
        inputs.Set(reference, source ? source->GetCurrentInput(reference) : InputEvents());
    }
}

void KRNController::MarkPressed(Ptr<InputReferences> reference)
{
    AbstractInputController::MarkPressed(reference);
    // The source needs the mark too, because DoFixedUpdate copies the source's values over those
    // kept here.
    if (AbstractInputController* source = SourceOf(reference)) source->MarkPressed(reference);
}

void KRNController::Describe(Fields& f)
{
    AbstractInputController::Describe(f);
    MEMBERS(f, isCPU, IsControlScriptReady, _humanController, _cpuController);
}
