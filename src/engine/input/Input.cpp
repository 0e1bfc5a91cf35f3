/*
 * Keeps the devices and the events they report, and plays those events back once per frame. Queue
 * only stores an event; Run, which the loop calls through Update, applies it to its device and
 * raises EventRead. AfterUpdate follows at the end, when gestures and actions can read the
 * finished state. All functions share one InputUpdate, which Start connects to the loop and End
 * disconnects.
 */
#include "engine/input/Input.h"

#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/input/Gestures.h"
#include "engine/input/InputActionSet.h"
#include "engine/input/Pointers.h"
#include "engine/input/SystemDevices.h"
#include "engine/scene/Loop.h"

#include <algorithm>

struct InputUpdate
{
    std::vector<std::unique_ptr<InputDevice>> devices;
    std::vector<std::unique_ptr<InputDevice>> removed; // removed devices, which live until the next update
    std::vector<InputEvent> queue;
    std::vector<InputEvent> waiting; // events that the next update will read
    // Goes up before any event is read, so that a press is stored with the number of the update
    // that read it; InputAction compares the two.
    int count = 0;
    Event<InputDevice&, DeviceChange> deviceChanged;
    Event<> after;
    Event<const InputEvent&> eventRead;
    Connection loop;

    void Run();
    void DropEventsOf(InputDevice& device);
};

static InputUpdate& Get()
{
    static auto* update = new InputUpdate;
    return *update;
}

/// Drops presses that come faster than frames. Otherwise they would go on long after the player has stopped pressing,
/// on screens that the player hasn't seen yet.
static void DropHastyPresses(std::vector<InputEvent>& waiting)
{
    constexpr int most = 2;
    const auto isButton = [](const InputEvent& event) {
        return event.control && event.control->Kind() == ControlKind::Button;
    };
    for (size_t i = 0; i < waiting.size(); ++i) {
        if (!isButton(waiting[i]) || waiting[i].value.x < 1.0f) continue;
        const auto press = waiting.begin() + static_cast<std::ptrdiff_t>(i);
        const auto isSame = [&](const InputEvent& event) { return event.control == press->control; };
        // A held key reports a press again and again, but must be released before it counts anew.
        const auto last = std::find_if(std::make_reverse_iterator(press), waiting.rend(), isSame);
        if (last == waiting.rend() ? press->control->IsPressed() : last->value.x > 0.0f) continue;
        const auto isPress = [&](const InputEvent& event) { return isSame(event) && event.value.x >= 1.0f; };
        const auto next = std::find_if(press + 1, waiting.end(), isSame);
        const bool isOver = next != waiting.end() && next->value.x <= 0.0f;
        // Of five quick presses of one button, the first two stay, and the others go together with
        // their releases, so that no half of a pair is left. A press without a release yet stays,
        // or a held button would be lost.
        if (isOver && std::count_if(waiting.begin(), press, isPress) >= most) *next = *press = {};
    }
    std::erase_if(waiting, [](const InputEvent& event) { return !event.device; });
}

void InputUpdate::Run()
{
    removed.clear();
    ++count;
    for (const auto& device : devices) device->BeginUpdate();

    waiting.clear();
    // by index, since handlers may add events to the queue, which are read in the same update
    for (size_t i = 0; i < queue.size(); ++i) {
        // Copied, since a handler that queues an event may move the queue's memory.
        InputEvent event = queue[i];
        if (!event.device || !event.device->IsEnabled()) continue;
        // A refused event is kept for the next update, while events of disabled devices are gone
        // for good.
        if (!event.device->Accepts(event)) {
            waiting.push_back(event);
            continue;
        }
        event.device->Apply(event);
        eventRead.Raise(event);
    }
    queue.swap(waiting);
    DropHastyPresses(queue);

    for (const auto& device : devices) device->OnUpdateEnds();
    after.Raise();
}

void InputUpdate::DropEventsOf(InputDevice& device)
{
    // Blanked instead of erased, since Run may be walking through the queue by index; it skips
    // events without a device.
    for (auto* events : {&queue, &waiting})
        for (InputEvent& event : *events)
            if (event.device == &device) event = {};
    device.ReleaseAll();
}

static std::shared_ptr<Asset> LoadActionSet(const std::string& path, const std::string& bytes)
{
    auto set = InputActionSet::Parse(bytes);
    if (!set) Log::Error("the input actions " + path + " can't be read: " + set.Error());
    return set ? *set : nullptr;
}

void Input::Start()
{
    Resources::RegisterLoader<InputActionSet>(".json", LoadActionSet);
    Get().loop = Loop::ReadInput().Connect(Update);
    Pointers::Start();
    Gestures::Start();
    SystemDevices::Start();
}

void Input::End()
{
    // Disconnected first, so that the loop reads no devices while they go. The removed ones are
    // then freed at once, as no later update will do it.
    Get().loop.Disconnect();
    RemoveAll();
    Get().removed.clear();
    SystemDevices::End();
}

InputDevice& Input::Add(std::unique_ptr<InputDevice> device)
{
    InputDevice& added = *Get().devices.emplace_back(std::move(device));
    DeviceChanged().Raise(added, DeviceChange::Added);
    return added;
}

void Input::Remove(InputDevice& device)
{
    auto& devices = Get().devices;
    auto found = std::find_if(devices.begin(), devices.end(), [&](auto& known) { return known.get() == &device; });
    if (found == devices.end()) return;
    // Moved before the erase, so that the reference stays valid for the handlers. They are told
    // last: by then the device is out of the list and its controls are released, which is what
    // InputAction relies on.
    Get().removed.push_back(std::move(*found));
    devices.erase(found);
    Get().DropEventsOf(device);
    DeviceChanged().Raise(device, DeviceChange::Removed);
}

void Input::RemoveAll()
{
    while (!Devices().empty()) Remove(*Devices().back());
}

const std::vector<std::unique_ptr<InputDevice>>& Input::Devices() { return Get().devices; }
Event<InputDevice&, DeviceChange>& Input::DeviceChanged() { return Get().deviceChanged; }
void Input::Queue(const InputEvent& event) { Get().queue.push_back(event); }
void Input::Update() { Get().Run(); }
int Input::UpdateCount() { return Get().count; }
Event<const InputEvent&>& Input::EventRead() { return Get().eventRead; }
Event<>& Input::AfterUpdate() { return Get().after; }
