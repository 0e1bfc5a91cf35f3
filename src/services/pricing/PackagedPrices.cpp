#include "services/pricing/PackagedPrices.h"

#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/Util.h"

static std::string PlatformName()
{
    Plateform platform = DeviceInfoManager::GetPlatform();
    if (platform == Plateform::WebGL) return "android";
    return platform == Plateform::TVOS_IOS ? "tvos" : Text::ToLower(EnumText(platform));
}

std::string PackagedPrices::Read(std::string_view form)
{
    std::string path = "QuovaneGamesData/pricing_tool_data/pricing_data_" + PlatformName() + std::string(form);
    std::optional<std::string> text = Util::ReadFileFromResourceFolder(path + ".txt");
    if (!text) Debug::LogFormat("no default data found for pricing at path: {0}", path);
    return std::move(text).value_or("");
}
