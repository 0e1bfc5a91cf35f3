// A keyboard, mouse, touchscreen or gamepad. SystemDevices adds the real ones, and tests add their own.
#pragma once

#include "engine/base/Ref.h"
#include "engine/input/InputControl.h"

#include <deque>
#include <string>
#include <string_view>
#include <vector>

struct InputEvent;

/// What a device reports about itself.
struct DeviceDescription
{
    std::string interfaceName; // how the device is connected; empty for made-up devices
    std::string manufacturer;
    std::string product;
    std::string serial;
    std::string capabilities; // a JSON object, with "vendorId" and "productId" if they are known
};

class InputDevice : public Tracked
{
public:
    const DeviceDescription& Description() const { return m_description; }
    std::string DisplayName() const;
    /// The kind of device that bindings name: "Gamepad", or a more specific layout that derives from it.
    const std::string& Layout() const { return m_layout; }
    /// Whether the device has that layout, or one that derives from it.
    bool HasLayout(std::string_view layout) const;

    const std::deque<InputControl>& Controls() const { return m_controls; }
    /// Returns the control with this name; null if there is none.
    InputControl* Find(std::string_view name);

    // Reports a new value, from the system or a test. It takes effect at the next input update.
    void Report(std::string_view control, float value) { Report(control, Vec2(value, 0.0f)); }
    void Report(std::string_view control, Vec2 value);
    void Report(InputControl& control, Vec2 value);

    /// A disabled device releases all its controls and ignores events.
    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool enabled);
    /// When the device was last used, on the clock of Time::UnscaledNow.
    double LastUsedSeconds() const { return m_lastUsedSeconds; }

protected:
    InputDevice(std::string rootLayout, std::string layout, DeviceDescription description);

    /// Begins a group of controls. Once a control was pressed or released, all further events of its group wait for the
    /// next update. Unless told otherwise, each control has a group of its own.
    int NewGroup();
    InputControl& AddControl(std::string name, ControlKind kind, int group = -1);
    /// Adds a stick, with further controls for its four directions and its axes "x" and "y".
    InputControl& AddStick(std::string name);
    void SetNow(InputControl& control, Vec2 value) { control.Set(value); }

    virtual void OnUpdateBegins() {}
    virtual void OnEvent(const InputEvent& event) {}
    virtual void OnUpdateEnds() {}

private:
    friend struct InputUpdate;
    bool Accepts(const InputEvent& event) const;
    void Apply(const InputEvent& event);
    void ApplyToStick(InputControl& control);
    void BeginUpdate();
    void ReleaseAll();

    std::string m_rootLayout;
    std::string m_layout;
    DeviceDescription m_description;
    std::deque<InputControl> m_controls; // a deque, so that the controls keep their addresses
    std::vector<int> m_groupUpdates;     // for each group, the update in which one of its buttons last changed
    bool m_isEnabled = true;
    double m_lastUsedSeconds = 0.0;
};
