// Takes the reports that passed the filters to where somebody reads them.
#pragma once

#include <string>

class Component;
struct CrashReport;

class ICrashlyticsHandler
{
public:
    virtual ~ICrashlyticsHandler() = default;
    virtual std::string Name() const = 0;
    /// Before the first report, on the main thread. The host lives as long as the game.
    virtual void Initialize(Component& host) {}
    /// While it is off, nothing may leave the device, old reports included. Also before Initialize; from any thread.
    virtual void SetCollectionEnabled(bool isEnabled) {}
    /// On any thread, several at once. A report that it took is safe from then on.
    virtual void OnReport(const CrashReport& report) = 0;
};
