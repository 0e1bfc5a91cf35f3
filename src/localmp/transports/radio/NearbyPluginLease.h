// A phone's Nearby side serves one at a time. A match takes it from whoever only tries it out.
#pragma once

#include <functional>
#include <string>

class NearbyPluginLease
{
public:
    /// The name is what others read who don't get it. The callback comes when it is taken away.
    NearbyPluginLease(const void* phone, std::string name, std::function<void()> onPreempted = {});
    ~NearbyPluginLease() { Release(); }
    NearbyPluginLease(const NearbyPluginLease&) = delete;
    NearbyPluginLease& operator=(const NearbyPluginLease&) = delete;

    /// False while somebody else has it.
    bool TryAcquire();
    void Preempt();
    void Release();
    bool IsHeld() const;
    /// The name of whoever has the plugin; empty when it is free.
    std::string HolderName() const;

private:
    const void* m_phone;
    std::string m_name;
    std::function<void()> m_onPreempted;
};
