// All input devices, read together once a frame, before anything else of it.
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
    char32_t typed = 0; // a keyboard's character; then there is no control
};

namespace Input {

/// Connects to the loop. The system's own devices appear with the first frame of a program that has a window.
void Start();
void End();

template <class T, class... Args> T& Add(Args&&... args);
InputDevice& Add(std::unique_ptr<InputDevice> device);
/// The device lives on until the next update.
void Remove(InputDevice& device);
void RemoveAll();
const std::vector<std::unique_ptr<InputDevice>>& Devices();
template <class T> std::vector<T*> All();
/// The one used last; null when there is none.
template <class T> T* Current();
Event<InputDevice&, DeviceChange>& DeviceChanged();

void Queue(const InputEvent& event);
/// Reads what was reported since the last time. The loop calls it.
void Update();
int UpdateCount();
/// Each event, once its device shows it.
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
