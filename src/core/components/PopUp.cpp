/*
 * Queues the requested popups and publishes the name of the front one in currentPopUpName. Add
 * starts the routine ShowQueue, which sets the name whenever it is empty, and CloseLast clears it
 * and passes the stored command to the listener. The static functions forward to the shared
 * instance and do nothing if there is none.
 */
#include "core/components/PopUp.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"

void PopUp::Show(std::string name, Callback callback)
{
    if (PopUp* popUp = sharedInstance()) popUp->Add(std::move(name), std::move(callback));
}

void PopUp::Close()
{
    if (PopUp* popUp = sharedInstance()) popUp->CloseLast();
}

void PopUp::CloseWithCommand(const std::string& command)
{
    if (PopUp* popUp = sharedInstance()) popUp->Answer(command);
}

void PopUp::Describe(Fields& f)
{
    MEMBERS(f, currentPopUpName, delay, &PopUp::CloseLast, &PopUp::SetCommand, &PopUp::Answer);
    f("Show", &PopUp::ShowByName);
    SKIPPED(f, queue, m_showing);
}

/// Shows the next popup: while this object is inactive, popups wait.
void PopUp::OnActivated()
{
    if (!queue.empty()) m_showing = StartRoutine(ShowQueue());
}

void PopUp::OnLateFrame()
{
    auto* keyboard = Input::Current<Keyboard>();
    if (keyboard && keyboard->Get(Key::Escape).WasPressed()) SetCommand("escape");
}

void PopUp::Add(std::string name, Callback callback)
{
    queue.push_back({std::move(name), std::move(callback), {}});
    if (!currentPopUpName.empty()) return;
    // The earlier routine may still be waiting for its next check. Restarting it avoids both that
    // wait and a second routine on the same queue.
    m_showing.Stop();
    m_showing = StartRoutine(ShowQueue());
}

Routine PopUp::ShowQueue()
{
    while (!queue.empty()) {
        // A popup that is open keeps its name. After it closes, the next one waits for the next
        // check, with the default delay up to one second.
        if (currentPopUpName.empty()) currentPopUpName = queue.front().name;
        co_await Seconds(delay);
    }
}

// Stores the choice with the front popup without closing it; a later command replaces an earlier
// one.
void PopUp::SetCommand(std::string command)
{
    if (!queue.empty()) queue.front().command = std::move(command);
}

/// Closes the popup before its listener is called, so that the listener can open the next one.
void PopUp::CloseLast()
{
    currentPopUpName.clear();
    if (queue.empty()) return;
    // The record is taken out of the queue before the call, since the listener may add popups to
    // the queue.
    Record closed = std::move(queue.front());
    queue.pop_front();
    if (closed.callback) closed.callback(closed.command);
}

void PopUp::Answer(std::string command)
{
    SetCommand(std::move(command));
    CloseLast();
}
