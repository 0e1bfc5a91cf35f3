// All of the game's tables: most are read on the way home, the others by whoever needs them first.
#include "engine/base/program/Log.h"
#include "fight/abilities/assist/AssistAbilityCard.h"
#include "game/StartedGame.h"
#include "player/Donations.h"
#include "shop/offers/GoldOffers.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "social/events/EventSetItemsUsage.h"
#include "social/events/MapCosting.h"
#include "social/war/AllianceWarRewards.h"
#include "social/war/AllianceWarScoreInfo.h"

using Tables = GameTest;

TEST_F(Tables, AreReadWithoutARemark)
{
    std::string said;
    const int listener = Log::AddListener([&](LogKind kind, std::string_view message, std::string_view) {
        if (kind != LogKind::Log) said += std::string(message) + "\n";
    });
    StartGame();
    AssistAbilityCardCollection::Current();
    AssistAbilityBarFillData::Current();
    Donations::Load();
    GoldOffers::OfTitleMatches();
    GoldOffers::OfUpgrades();
    UnownedCharacterOffers::Current();
    EventSetItemsUsage::Load();
    BattleGroupsCosting::Load();
    AllianceWarRewards::Load();
    AllianceWarScoreInfo::Load();
    Log::RemoveListener(listener);
    EXPECT_EQ(said, "");
}
