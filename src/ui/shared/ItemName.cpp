#include "ui/shared/ItemName.h"

#include "engine/data/Text.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/shared/PanelMenuItemObject.h"

/// Counts that the player reads the item's explanation. Returns false if that has happened often enough.
static bool CountExplaining(const ItemInfo& item)
{
    constexpr int enough = 3;
    const std::string key = Text::Format("ItemTold_{0}_{1}", EnumText(item.Item), item.Subtype1);
    const int told = PlayerPrefsManager::GetInt(key);
    if (told < enough) PlayerPrefsManager::SetInt(key, told + 1);
    return told < enough;
}

/// Tells how much the player has of the money that has just come. Empty for other items. Money that a later page will
/// show, such as that of a new level, isn't counted yet.
static std::string NowInAll(const ItemInfo& item)
{
    if (item.Item != eItemCategory::CURRENCY || !PlayerData::Exists()) return {};
    const auto currency = static_cast<eCurrency>(item.Subtype1);
    const int64_t balance = PlayerData::Current().m_wallet.Balance(currency);
    return Texts::Format("k_MONEY_NOW", balance - RewardAnalyser::NotYetShown(currency));
}

void ItemName::Show(PanelMenuItemObject& tile, const ItemInfo& item, Use use)
{
    constexpr int gap = 10, line = 33, linesOfName = 2, linesOfAll = 4;
    const SceneObject* own = tile.Object().Find("ItemName");
    const Ref<Label> label = own ? Ref<Label>(own->Get<Label>())
                                 : Templates::Make<Label>("Component/ItemName", tile.Object(), CopyName::Kept);
    const std::string title = PanelMenuItemObject::GetTitle(item);
    if (!title.empty() && tile.labelInfo->Text() == PanelMenuItemObject::GetShortTitle(item))
        tile.ShowAmount(); // the tile already contains the name, so it shows the number there instead
    const bool isExplained = use == Use::Shown || (use == Use::WhileNew && CountExplaining(item));
    // for a wrestler, the text tells whether the player already has this wrestler
    const bool isOffered = use == Use::Shown && item.Item == eItemCategory::CHARACTERS;
    const std::string purpose = isOffered     ? PanelMenuItemObject::GetOwned(item, 0)
                                : isExplained ? PanelMenuItemObject::GetUse(item)
                                              : "";
    const std::string now = use == Use::WhileNew ? NowInAll(item) : "";
    const int lines = purpose.empty() && now.empty() ? linesOfName : linesOfAll;
    const auto* grid = tile.Object().GetInParents<Grid>();
    label->SetSize(grid ? ToInt(grid->cellWidth) - gap : label->Width(), lines * line);
    std::string text = title;
    if (!now.empty()) text += "\n[F5D67A]" + now + "[-]";
    if (!purpose.empty()) text += "\n[A8BCEC]" + purpose;
    label->SetText(text);
}
