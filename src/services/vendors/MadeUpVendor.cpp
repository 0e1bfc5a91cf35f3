#include "services/vendors/MadeUpVendor.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "services/platform/Device.h"

void MadeUpVendor::UseEverywhere(const std::string& folder)
{
    for (eVendor vendor : {eVendor::ATTRIBUTION, eVendor::SECOND_ATTRIBUTION, eVendor::ANALYTICS})
        SetSdk(vendor, std::make_unique<MadeUpVendor>(vendor, folder));
}

/// Writes the call to the file of calls, without keys and ids.
void MadeUpVendor::Call(eVendorCall call, const std::string& name, const Json::Members& values)
{
    const Json told = call == eVendorCall::START ? Json::Object() : Json(values);
    std::string line = Text::Format("{0} {1} {2} {3}\n", EnumText(m_vendor), EnumText(call), name, told.Write());
    Device::HideId(line);
    (void)Files::Append(m_folder + "/told.txt", line);
}

std::string MadeUpVendor::Value(std::string_view key) const
{
    return Text::Trim(Files::Read(m_folder + "/" + std::string(key) + ".txt").ValueOr(""));
}
