// Replaces external services for developers and tests: it records the calls, and answers with the files in a folder.
#pragma once

#include "services/vendors/VendorSdk.h"

class MadeUpVendor : public VendorSdk
{
public:
    /// Uses an object of this class in place of every external service.
    static void UseEverywhere(const std::string& folder);

    MadeUpVendor(eVendor vendor, std::string folder) : m_vendor(vendor), m_folder(std::move(folder)) {}
    bool IsAvailable() const override { return true; }
    /// Adds a line about the call to "told.txt".
    void Call(eVendorCall call, const std::string& name, const Json::Members& values) override;
    /// Returns the content of a file such as "Payload.txt".
    std::string Value(std::string_view key) const override;

private:
    const eVendor m_vendor;
    const std::string m_folder;
};
