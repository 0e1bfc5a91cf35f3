#include "localmp/transports/radio/NearbyPluginLease.h"

#include <map>
#include <utility>

/// Only one object at a time may use a phone's radio: the one that holds the lease. Returns the lease that is now valid
/// for each phone. Only in tests are there several phones.
static std::map<const void*, NearbyPluginLease*>& Holders()
{
    static auto* holders = new std::map<const void*, NearbyPluginLease*>;
    return *holders;
}

NearbyPluginLease::NearbyPluginLease(const void* phone, std::string name, std::function<void()> onPreempted)
    : m_phone(phone), m_name(std::move(name)), m_onPreempted(std::move(onPreempted))
{}

bool NearbyPluginLease::TryAcquire() { return Holders().emplace(m_phone, this).first->second == this; }

void NearbyPluginLease::Preempt()
{
    if (TryAcquire()) return;
    NearbyPluginLease* other = std::exchange(Holders()[m_phone], this);
    if (other->m_onPreempted) other->m_onPreempted();
}

void NearbyPluginLease::Release()
{
    if (IsHeld()) Holders().erase(m_phone);
}

bool NearbyPluginLease::IsHeld() const
{
    auto holder = Holders().find(m_phone);
    return holder != Holders().end() && holder->second == this;
}

std::string NearbyPluginLease::HolderName() const
{
    auto holder = Holders().find(m_phone);
    return holder == Holders().end() ? "" : holder->second->m_name;
}
