// All input devices, read together at the start of each frame.
#pragma once

#include "engine/base/Event.h"
#include "engine/input/InputDevice.h"

#include <memory>
#include <vector>

enum class DeviceChange : int
{
    Added,
    Removed,
    Enabled,
    Disabled
};

struct InputEvent
{
    InputDevice* device = nullptr;
    InputControl* control = nullptr;
    Vec2 value{0.0f};
    char32_t typed = 0; // a character typed on a keyboard; `control` is null then
};

namespace Input {

/// Connects to the loop. The system's own devices appear with the first frame, if the program has a window.
void Start();
void End();

template <class T, class... Args> T& Add(Args&&... args);
InputDevice& Add(std::unique_ptr<InputDevice> device);
/// Removes a device. Its memory is kept until the next update.
void Remove(InputDevice& device);
void RemoveAll();
const std::vector<std::unique_ptr<InputDevice>>& Devices();
template <class T> std::vector<T*> All();
/// The device of that type that was used last; null if there is none.
template <class T> T* Current();
Event<InputDevice&, DeviceChange>& DeviceChanged();

void Queue(const InputEvent& event);
/// Reads everything reported since the last update. Called by the loop.
void Update();
int UpdateCount();
/// Raised for each event, after its device has taken the new value.
Event<const InputEvent&>& EventRead();
Event<>& AfterUpdate();

template <class T, class... Args> T& Add(Args&&... args)
{
    return static_cast<T&>(Add(std::make_unique<T>(std::forward<Args>(args)...)));
}
template <class T> std::vector<T*> All()
{
    std::vector<T*> found;
    for (const auto& device : Devices())
        if (T* match = dynamic_cast<T*>(device.get())) found.push_back(match);
    return found;
}
template <class T> T* Current()
{
    T* latest = nullptr;
    for (const auto& device : Devices()) {
        T* match = dynamic_cast<T*>(device.get());
        if (match && (!latest || match->LastUsedSeconds() > latest->LastUsedSeconds())) latest = match;
    }
    return latest;
}

}
