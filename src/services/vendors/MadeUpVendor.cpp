#include "services/vendors/MadeUpVendor.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"

void MadeUpVendor::UseEverywhere(const std::string& folder)
{
    for (eVendor vendor : {eVendor::ATTRIBUTION, eVendor::SECOND_ATTRIBUTION, eVendor::ANALYTICS})
        Use(vendor, std::make_unique<MadeUpVendor>(vendor, folder));
}

void MadeUpVendor::Call(eVendorCall call, const std::string& name, const Json::Members& values)
{
    (void)Files::Append(m_folder + "/told.txt", Text::Format("{0} {1} {2} {3}\n", EnumText(m_vendor), EnumText(call),
                                                             name, Json(values).Write()));
}

std::string MadeUpVendor::Value(std::string_view key) const
{
    return Text::Trim(Files::Read(m_folder + "/" + std::string(key) + ".txt").ValueOr(""));
}
