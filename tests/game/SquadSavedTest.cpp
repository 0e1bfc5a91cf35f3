// Wrestlers who become better, on the disk.
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "game/RemoteSwitches.h"
#include "game/Shopper.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eTierType.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/Training.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eTalentType.h"
#include "roster/managers/TeamManager.h"
#include "support/GameProcess.h"

#include <fstream>

namespace {

CharacterDetails& Titan()
{
    return *PlayerData::Current().GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1);
}
/// What he paid with and what he got.
std::string Books(Shopper& player)
{
    int things = 0;
    const std::vector<ItemInfo> materials = Training::MaterialsOf(Titan());
    for (const ItemInfo& item : materials)
        things += player.Data().m_inventory->m_ItemsInventory.Count({item.Item, item.Subtype1, item.Subtype2});
    return Text::Format("{0} cash, {1} weights, {2} materials, rank {3}, level {4}, experience {5}",
                        player.Data().m_wallet.Cash(), Training(Titan()).All().size(), things, Titan().m_currentRank,
                        Titan().m_currentLevel, Titan().m_currentXp);
}
int Sum(const std::string& books) { return static_cast<int>(std::hash<std::string>()(books) % 1'000'000'007u); }

/// One frame's worth of a player's life: he wins what his wrestler needs next, or uses it.
void LiveOn(PlayerData& player)
{
    const Training training(Titan());
    if (training.IsMaxedOut()) {
        player.m_ownedCharacters.erase(PlayerData::KeyOf(eCharacterNames::Titan, eRarity::STAR_1));
        player.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    } else if (const std::optional<ItemInfo> missing = training.Missing()) {
        player.m_inventory->m_ItemsInventory.Add({missing->Item, missing->Subtype1, missing->Subtype2},
                                                 std::max(missing->Quantity, 2));
    } else if (!training.IsPossible()) {
        player.m_wallet.AttemptCredit(eCurrency::Cash, 300, "");
    } else if (training.CanPromote()) {
        training.Promote([](bool isPaid) { EXPECT_TRUE(isPaid); });
    } else {
        training.Train(training.Suggested(), [](bool isPaid) { EXPECT_TRUE(isPaid); });
    }
}

}

TEST(SavedSquad, IsAsStrongTheNextTime)
{
    const auto give = [](eItemCategory item, int type, int subType, int count) {
        PlayerData::Current().m_inventory->m_ItemsInventory.Add({item, type, subType}, count);
    };
    const auto train = [](auto& who) {
        Training(who).Train(Training(who).Suggested(), [](bool isPaid) { EXPECT_TRUE(isPaid); });
    };
    const auto describe = [](PlayerData& data) {
        std::string all;
        for (const auto& [key, owned] : data.m_ownedCharacters) {
            CharacterDetails& he = *owned->m_character;
            he.InitCharacterDetails(true); // as the game does once the player is loaded
            owned->UpdateFreeAgentTime();
            all += Text::Format("{0}: {1} health, {2} power, overdrive {3}, skills {4} {5}, free agent {6}, {7}\n", key,
                                he.m_Health, he.m_Damage, he.m_OverDriveLevel, he.m_iCountAppliedSmashSkill,
                                he.m_iCountAppliedStealSkill, he.m_IsFreeAgentTypeActive, he.GetCharacterPrefab(true));
        }
        const TeamManager& baron =
            *data.m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron)->m_TeamManager;
        return all + Text::Format("Baron: {0} rating\n", baron.m_ManagerRating);
    };
    DateTime::SetClock([] { return DateTime::FromUnixSeconds(1'798'800'000.0); });
    Shopper().Packed(); // the first run of a version is noted
    std::string before, described;
    {
        Shopper player;
        PlayerData& data = player.Data();
        data.m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
        data.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
        data.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_3, 1, "");
        data.m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
        give(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1), 0, 9);
        give(eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L), -1, 9);
        train(Titan());
        train(*data.m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron)->m_TeamManager);
        Titan().SetOutfit(
            ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, eCharOutFitIDs::TitanCrimson));
        COwnedCharacter& baker = *data.GetOwnedCharacter(eCharacterNames::Baker, eRarity::STAR_3);
        const eCharacterColors color = baker.m_character->m_characterColors;
        EXPECT_TRUE(baker.ApplyOverDriveMat(eRarity::STAR_3, color));
        EXPECT_TRUE(baker.ApplySmashingSkill(eRarity::STAR_3, color));
        EXPECT_TRUE(baker.ApplyStealSkill(eRarity::STAR_3, color));
        EXPECT_TRUE(baker.ApplyFreeAgent());
        TalentTreeManager::Current().AddTalentPoints(2);
        EXPECT_TRUE(TalentTreeManager::Current().UpgradeTalent(eTalentType::INCREASE_BASE_HEALTH, 0, 2));
        described = describe(data);
        before = player.Packed();
    }
    Shopper player;
    EXPECT_EQ(describe(player.Data()), described);
    EXPECT_EQ(player.Packed(), before);
    std::printf("%s", described.c_str());
    DateTime::SetClock({});
}

// --- Killed at any moment

/// Says of each start whether what he has fits together: a sum of it lies in a number that nothing else uses.
TEST(SavedSquad, DISABLED_TrainsForEver)
{
    Shopper player;
    PlayerData& data = player.Data();
    if (data.m_ownedCharacters.empty()) data.AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    const int season = GameProcess::Argument() == "late" ? 2 : 0; // then several changes share a write
    RemoteSwitches::Get().LocalSaveCounter = 5;
    int& noted = data.m_reservedStatus;
    const std::string books = Books(player);
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    said << (noted == 0 || noted == Sum(books) ? "whole " : "BROKEN ") << books << std::endl;
    for (;;) {
        LiveOn(data);
        noted = Sum(Books(player));
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        Loop::Frame(0.02f);
        GameManager::Manager<PlayerSaveData>()->LateSaveStep(season);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

/// tools/squad_proof asks for more rounds.
TEST(SavedSquad, IsNeverHalfTrainedWhenTheGameIsKilled)
{
    Shopper::KillAgainAndAgain("SavedSquad.DISABLED_TrainsForEver");
}
