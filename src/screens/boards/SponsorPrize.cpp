/*
 * Looks up a sponsor's prize in the item tables and shows its picture, from the game's resources
 * or from the web.
 */
#include "screens/boards/SponsorPrize.h"

#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "items/Reward.h"
#include "items/tables/ItemTables.h"
#include "ui/shared/RemotePicture.h"

static const SponsorRwdItem* Find(const RewardItem* prize)
{
    // Only sponsored items of subtype 1 are described in the table; their second subtype is the id
    // there.
    if (!prize || prize->m_ItemCategory != eItemCategory::SPONSORED_EV_ITEM || prize->m_subType1 != 1) return nullptr;
    return ItemTables::Current().m_SponsorRwds.Find(&SponsorRwdItem::m_eItemID, prize->m_subType2);
}

std::string SponsorPrize::Show(Picture& picture, const RewardItem* prize)
{
    const SponsorRwdItem* item = Find(prize);
    // An icon containing "http" is a web address; any other is a texture's name.
    const bool isOnWeb = item && Text::Contains(item->m_Icon, "http");
    picture.SetTexture(
        item && !isOnWeb ? Resources::Load<Texture>("03_UI_Assets/Textures/SponsoredEvents/" + item->m_Icon) : nullptr);
    RemotePicture::Show(picture, isOnWeb ? item->m_Icon : "");
    return item ? Texts::Get(item->m_RwdText) : "";
}
