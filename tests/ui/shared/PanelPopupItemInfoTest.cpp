#include "ui/shared/PanelPopupItemInfo.h"

#include "engine/ui/Widgets.h"
#include "fight/FightTypes.h"
#include "fight/texts/GameNames.h"
#include "game/RemoteSwitches.h"
#include "items/kinds/GachaType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "screens/UiFramework.h"
#include "screens/loot/PanelPopupItemGachaInfo.h"
#include "screens/loot/PanelPopupItemGachaInfoObject.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <gmock/gmock.h>

/// The popup shows everything that is in a loot case: six items at a time, and the first ones again after the last.
TEST(PanelPopupItemInfo, ShowsEverythingThatIsInALootCase)
{
    UiFramework::Start();
    RegisterFightTypes();
    RemoteSwitches::Get().LootDropRatesEnabled = 1;
    const Gacha* gacha = ItemTables::Current().GetGacha(GachaType::MAIN_EVENT);
    ASSERT_TRUE(gacha);
    const size_t count = gacha->GetGachaInfo(PlayerData::Level()).size();
    ASSERT_GT(count, 6u);
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemInfo>("PanelPopupItemInfo");
    popup->ShowPopup({eItemCategory::GACHA, static_cast<int>(GachaType::MAIN_EVENT), 0, 0, 0});
    UiPlayer::RunSeconds(0.4f);
    UiPlayer::Picture("ItemInfo");
    const std::string first = popup->labelPageNo->Text();
    size_t seen = 0;
    float chances = 0.0f;
    do {
        for (const auto* item : popup->gridContents->Object().GetAllInChildren<PanelMenuItemObject>()) {
            seen += item->Info() != nullptr;
            chances += std::stof(item->labelInfo->Text());
        }
        UiPlayer::Click(*popup, "widgetContentNext");
        UiPlayer::RunFrames();
    } while (popup->labelPageNo->Text() != first);
    EXPECT_EQ(seen, count);
    EXPECT_NEAR(chances, 100.0f, 1.0f) << "rounded";
    popup->ClosePopup(true);
}

TEST(PanelPopupItemInfo, LeadsToTheOddsOfEachKindOfThing)
{
    UiFramework::Start();
    RegisterFightTypes();
    RemoteSwitches::Get().LootDropRatesEnabled = 1;
    for (const GachaType type : {GachaType::MAIN_EVENT, GachaType::HOURLY}) {
        auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemInfo>("PanelPopupItemInfo");
        popup->ShowPopup({eItemCategory::GACHA, static_cast<int>(type), 0, 0, 0});
        UiPlayer::RunSeconds(0.4f);
        UiPlayer::Click(*popup, "buttonOdds");
        UiPlayer::RunSeconds(0.4f);
        auto odds = PopupManager::GetInstance()->GetPopup<PanelPopupItemGachaInfo>();
        ASSERT_TRUE(odds);
        EXPECT_TRUE(odds->GetActive());
        float sum = 0.0f;
        for (const auto* row : odds->gridContents->Object().GetAllInChildren<PanelPopupItemGachaInfoObject>()) {
            EXPECT_FALSE(row->labelTitle->Text().empty());
            const std::string chance = row->labelProbability->Text();
            if (chance.empty()) continue;
            sum += std::stof(chance);
            float parts = 0.0f;
            for (const auto* tile : row->Object().GetAllInChildren<PanelMenuItemObject>())
                parts += std::stof(tile->labelInfo->Text());
            if (row->labelPageNo->Text().empty()) EXPECT_NEAR(parts, std::stof(chance), 0.001f);
        }
        EXPECT_NEAR(sum, 100.0f, 0.001f);
        while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
    }
}

TEST(PanelPopupItemInfo, TellsNoOddsOfACaseFromWhichThePlayerChooses)
{
    UiFramework::Start();
    RemoteSwitches::Get().LootDropRatesEnabled = 1;
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemInfo>("PanelPopupItemInfo");
    for (const GachaType type : {GachaType::HOURLY, GachaType::PICKER_STYLE}) {
        popup->ShowPopup({eItemCategory::GACHA, static_cast<int>(type), 0, 0, 0});
        const bool isDrawn = type == GachaType::HOURLY;
        EXPECT_EQ(popup->buttonOdds->IsSetActive(), isDrawn);
        const auto tiles = popup->gridContents->Object().GetAllInChildren<PanelMenuItemObject>();
        EXPECT_EQ(std::ranges::any_of(tiles, [](auto* tile) { return tile->labelInfo->Text().ends_with('%'); }),
                  isDrawn);
    }
    popup->ClosePopup(true);
}

TEST(PanelPopupItemGachaInfo, HasANameForEachCaseAndWhateverItMayHold)
{
    constexpr int experienced = 50;
    std::set<std::string> nameless;
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection) {
        if (PanelMenuItemObject::GetTitle(eItemCategory::GACHA, static_cast<int>(gacha.m_eGachaCollectionType), 0)
                .empty())
            nameless.insert(EnumText(gacha.m_eGachaCollectionType));
        for (const GachaItemInfoGroup& group : gacha.GetGachaProbabilityInfo(experienced))
            for (const GachaItemInfo& item : group.Info)
                if (GameTexts::GetItemCatName(item.Info) == EnumText(item.Info.Item))
                    nameless.insert(EnumText(item.Info.Item));
    }
    EXPECT_THAT(nameless, testing::IsEmpty());
}
