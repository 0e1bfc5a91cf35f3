#include "screens/events/EventBanner.h"

#include "engine/data/Resources.h"
#include "engine/net/WebAddress.h"
#include "engine/render/Texture.h"
#include "engine/ui/widgets/Picture.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/EventData.h"
#include "modes/events/PvEProgressionData.h"
#include "ui/shared/RemotePicture.h"

std::shared_ptr<Texture> EventBanner::Of(const EventData& event)
{
    const std::string folder = "03_UI_Assets/Textures/Events/", own = event.modeData.bgName;
    const char* common = event.mode == eGameMode::CAMPAIGN_EVENT ? "CampaignBannerCommonBg"
                         : event.mode == eGameMode::ALLIANCE_WAR ? "WarBannerCommonBg"
                                                                 : "PveBannerCommonBg";
    const bool isPackaged = !own.empty() && WebAddress::OnlySafe(own).empty();
    std::shared_ptr<Texture> banner = isPackaged ? Resources::Load<Texture>(folder + own) : nullptr;
    return banner ? banner : Resources::Load<Texture>(folder + common);
}

/// Shows the event's icon, if it has one. At rest: events of the kind `ePvEEventMode::SUPERSTAR`, whose cards would
/// show a wrestler with stars in place of the icon.
void EventBanner::ShowIcon(Picture& where, const EventData& event)
{
    const std::string& icon = event.modeData.iconName;
    where.SetTexture(icon.empty() ? nullptr : Resources::Load<Texture>("03_UI_Assets/Textures/Events/" + icon));
    where.Object().SetActive(!icon.empty());
}

void EventBanner::Show(Picture& where, const EventData& event)
{
    where.SetTexture(Of(event));
    RemotePicture::Show(where, event.modeData.bgName);
}

void EventBanner::ShowOnCard(Picture& where, const std::shared_ptr<EventData>& event)
{
    Show(where, *event);
    if (event->mode != eGameMode::ROAD_TO_GLORY) return;
    const std::string card = PvEProgressionData::Of(event)->Episode()->m_cardImageUrl;
    if (!card.empty()) RemotePicture::Show(where, card);
}
