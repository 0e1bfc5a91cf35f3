#include "screens/home/UIFeed.h"

#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/OneLine.h"
#include "engine/net/WebAddress.h"
#include "engine/ui/text/Markup.h"
#include "player/inbox/InboxMessage.h"
#include "services/liveops/NewsFeedManager.h"

void UIFeed::Describe(Fields& f)
{
    MEMBERS(f, tag, text, subtext, banner, navigate, rivals, packname, leagueID, position, alwayspresents, startTime,
            endTime, showtimer, xp_min, xp_max);
    MEMBERS(f, category, newFeed, isConditional, url, onetime, eventname, stayDuration, showUpcoming, changeState,
            csText, csSubText);
}
void HomeFeed::Describe(Fields& f) { MEMBERS(f, feeds); }

std::optional<UIFeed> UIFeed::Read(const NewsFeedManager::NewsFeed& news)
{
    constexpr size_t longest = 80;
    constexpr float usualStay = 8.0f;
    Json action = Json::Parse(news.callOfAction).ValueOr(Json());
    for (const char* packaged : {"tag", "banner", "rivals"}) action.Remove(packaged);
    UIFeed feed;
    if (!action.IsObject() || !FromJson(action, feed) || feed.category == UIFeedCategory::NONE) return std::nullopt;
    for (std::string* words : {&feed.text, &feed.subtext, &feed.csText, &feed.csSubText})
        *words = OneLine(Markup::Strip(*words), longest);
    feed.url = WebAddress::OnlySafe(feed.url);
    if (feed.stayDuration <= 0.0f) feed.stayDuration = usualStay;
    feed.newFeed = news.feedId;
    feed.isConditional = news.isConditional;
    return feed;
}
