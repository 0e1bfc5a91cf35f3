// Passes on reports that have passed the filters, for example to a server.
#pragma once

#include <string>

class Component;
struct CrashReport;

class ICrashlyticsHandler
{
public:
    virtual ~ICrashlyticsHandler() = default;
    virtual std::string Name() const = 0;
    /// Called on the main thread, before the first report. `host` is a component that lives as long as the game.
    virtual void Initialize(Component& host) {}
    /// Sets whether reports may leave the device, old ones included. May be called before Initialize, and from any
    /// thread.
    virtual void SetCollectionEnabled(bool isEnabled) {}
    /// Receives a report, for which the handler is responsible from then on. May be called from several threads at
    /// once.
    virtual void OnReport(const CrashReport& report) = 0;
};
