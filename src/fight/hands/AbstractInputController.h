// Reads the inputs of one side of a fight once a frame, and passes them to the fighter with the fixed steps.
#pragma once

#include "engine/scene/Component.h"
#include "fight/hands/InputEventsBuffer.h"

#include <vector>

class AbstractInputController : public Component
{
public:
    int GetPlayer() const { return m_player; }
    virtual void SetPlayer(int player) { m_player = player; } // the side that the controller plays: 1 or 2
    virtual bool IsReady() const { return true; }

    /// Sets the inputs that the controller reads. A KRNController shares them with its two controllers.
    virtual void Initialize(const std::vector<Ptr<InputReferences>>& references);
    bool IsInitialized() const { return !inputReferences.empty(); }
    const std::vector<Ptr<InputReferences>>& GetInputReferences() const { return inputReferences; }

    /// Called once a frame: reads the devices, or their substitutes.
    virtual void DoUpdate();
    /// Called in each fixed step: what the last frame has read becomes the step's input.
    virtual void DoFixedUpdate();

    InputEvents GetCurrentInput(Ptr<InputReferences> reference) const { return inputs.Get(reference); }
    InputEvents GetPreviousInput(Ptr<InputReferences> reference) const { return previousInputs.Get(reference); }
    float GetAxis(Ptr<InputReferences> reference) const { return inputs.Get(reference).axis; }
    float GetAxisRaw(Ptr<InputReferences> reference) const { return inputs.Get(reference).axisRaw; }
    bool GetButton(Ptr<InputReferences> reference) const { return inputs.Get(reference).button; }
    bool GetButtonDown(Ptr<InputReferences> reference) const;
    bool GetButtonUp(Ptr<InputReferences> reference) const;
    // Whether one of the inputs for this button is pressed.
    bool GetButton(ButtonPress button) const;
    bool GetButtonDown(ButtonPress button) const;
    /// Returns the input with that button; null if there is none.
    Ptr<InputReferences> GetInputReference(ButtonPress button) const;
    /// Presses the input for one step.
    virtual void MarkPressed(Ptr<InputReferences> reference);
    /// Forgets the inputs that were read in this frame.
    void ClearAllInputs() { currentFrameInputs.Clear(); }

    void Describe(Fields& f) override;

protected:
    virtual InputEvents ReadInput(Ptr<InputReferences> reference) = 0;

    std::vector<Ptr<InputReferences>> inputReferences;
    Ptr<InputReferences> horizontalAxis;
    Ptr<InputReferences> verticalAxis;
    std::vector<Ptr<InputReferences>> buttons;
    InputEventsBuffer inputs;         // the inputs of this step
    InputEventsBuffer previousInputs; // the inputs of the last step
    InputEventsBuffer currentFrameInputs;

private:
    int m_player = 0;
};
