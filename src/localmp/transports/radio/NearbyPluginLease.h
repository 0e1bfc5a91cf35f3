// A phone's Nearby radio can only serve one user at a time. A match takes it away from a test.
#pragma once

#include <functional>
#include <string>

class NearbyPluginLease
{
public:
    /// A lease for the radio of `phone`, which only one lease can hold. `name` is shown to others who want the radio
    /// meanwhile. The callback is called when the radio is taken away.
    NearbyPluginLease(const void* phone, std::string name, std::function<void()> onPreempted = {});
    ~NearbyPluginLease() { Release(); }
    NearbyPluginLease(const NearbyPluginLease&) = delete;
    NearbyPluginLease& operator=(const NearbyPluginLease&) = delete;

    /// Takes the radio, if it is free. False while another lease holds it.
    bool TryAcquire();
    void Preempt();
    void Release();
    bool IsHeld() const;
    /// The name of the current holder; empty if the radio is free.
    std::string HolderName() const;

private:
    const void* m_phone;
    std::string m_name;
    std::function<void()> m_onPreempted;
};
