/*
 * Turns the polled state of both players' inputs into a list of changes, so that an input which
 * stays the same adds nothing. Capture compares each input with its last recorded value at the end
 * of a fixed step and also collects that step's decisions. Finish copies what has accumulated into
 * a recording whose frames count from the start of the round; it clears nothing.
 */
#include "fight/replay/InputRecorder.h"

#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/KRNController.h"

namespace {

std::vector<InputRef> RefsOf(const AbstractInputController& controller)
{
    std::vector<InputRef> refs;
    for (const Ptr<InputReferences>& reference : controller.GetInputReferences())
        refs.push_back({reference->inputButtonName, EnumText(reference->inputType)});
    return refs;
}

}

void InputRecorder::Capture(int fixedFrame)
{
    m_lastFrame = fixedFrame;
    for (Decision made : Decisions::OfThisStep()) {
        made.Frame = fixedFrame;
        m_decisions.push_back(made);
    }
    for (int player : {1, 2}) {
        const KRNController* controller = KRN::GetController(player);
        if (!controller || !controller->IsInitialized()) continue;
        std::vector<InputRef>& refs = m_refs[static_cast<size_t>(player - 1)];
        // Taken once per player, since edges name an input only by its position in this list. The
        // controller's references must therefore keep their order while recording goes on.
        if (refs.empty()) refs = RefsOf(*controller);

        for (size_t i = 0; i < controller->GetInputReferences().size(); ++i) {
            const InputEvents now = controller->GetCurrentInput(controller->GetInputReferences()[i]);
            const int index = static_cast<int>(i);
            const InputEdge edge{fixedFrame, player, index, now.button, now.axis, now.axisRaw};
            // the input's last recorded value; at the beginning, the input isn't pressed
            InputEdge& last = m_last[{player, index}];
            if (last.Button == edge.Button && last.Axis == edge.Axis && last.AxisRaw == edge.AxisRaw) continue;
            last = edge;
            m_edges.push_back(edge);
        }
    }
}

InputRecording InputRecorder::Finish(int roundBeganAt, float fixedDeltaTime) const
{
    InputRecording recording;
    recording.RoundBeganAt = roundBeganAt;
    recording.FixedDeltaTime = fixedDeltaTime;
    if (roundBeganAt >= 0) recording.EndedAt = m_lastFrame - roundBeganAt;
    for (int player : {1, 2}) recording.SetRefs(player, m_refs[static_cast<size_t>(player - 1)]);
    for (InputEdge edge : m_edges) {
        // For a round that began at 120, an edge of step 100 gets -20 and one of step 150 gets 30.
        // A negative start counts as 0, so the captured numbers stay.
        edge.Frame -= std::max(roundBeganAt, 0);
        recording.AddEdge(edge);
    }
    for (Decision made : m_decisions) {
        made.Frame -= std::max(roundBeganAt, 0);
        recording.AddDecision(made);
    }
    return recording;
}
