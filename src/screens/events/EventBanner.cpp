#include "screens/events/EventBanner.h"

#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "modes/events/EventData.h"

std::shared_ptr<Texture> EventBanner::Of(const EventData& event)
{
    const std::string folder = "03_UI_Assets/Textures/Events/", own = event.modeData.bgName;
    const bool isCampaign = event.mode == eGameMode::CAMPAIGN_EVENT;
    std::shared_ptr<Texture> banner = own.empty() ? nullptr : Resources::Load<Texture>(folder + own);
    return banner ? banner
                  : Resources::Load<Texture>(folder + (isCampaign ? "CampaignBannerCommonBg" : "PveBannerCommonBg"));
}
