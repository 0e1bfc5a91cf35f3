#include "screens/home/UIFeed.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"
#include "player/inbox/InboxMessage.h"

void UIFeed::Describe(Fields& f)
{
    MEMBERS(f, tag, text, subtext, banner, navigate, rivals, packname, leagueID, position, startTime, endTime,
            showtimer, xp_min, xp_max);
}
void HomeFeed::Describe(Fields& f) { MEMBERS(f, feeds); }
