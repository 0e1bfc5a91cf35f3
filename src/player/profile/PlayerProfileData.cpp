#include "player/profile/PlayerProfileData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

static constexpr const char* separator = "`";

PlayerProfileData PlayerProfileData::Mine()
{
    const auto* known = GameManager::Manager<PlayerProfileData>();
    PlayerProfileData profile = known ? *known : PlayerProfileData();
    profile.UpdateMyProfileData();
    return profile;
}

void PlayerProfileData::UpdateMyProfileData()
{
    const PlayerData& player = PlayerData::Current();
    const PvPStatsData& versus = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData;
    TotalVersusFightsWon = versus.Tag.WinCount;
    TotalVersus1V1FightsWon = versus.Single.WinCount;
    HighestVersusWinStreak = std::max<int64_t>(HighestVersusWinStreak,
                                               std::max(versus.Single.HighestWinstreak, versus.Tag.HighestWinstreak));
    if (GetExtendedStoryFightsWon) TotalExtendedStoryFightsCompleted = GetExtendedStoryFightsWon();
    PlayerLevel = player.m_XpLevels.m_CurrentXpLevel;
    TotalNumberOfHeroes = static_cast<int>(player.m_ownedCharacters.size());
    TotalBaseHeroRating = static_cast<int64_t>(std::nearbyint(player.GetTotalRating()));
    TopCharacters = player.GetTopCharacters(NUM_TOP_CHARACTERS);
    ActiveSelectedTitle = player.GetActiveTitle();
    TotalNoOfTitlesOwned = player.m_inventory->m_ItemsInventory.GetAllTitleStr();
    CustomProfileIcon = player.m_customProfileIcon;
    SeasonPassEndTime = player.m_inventory->m_OwnedSeasonPass.LastsUntil();
    VipPassType = static_cast<int>(player.m_vipPassManager->GetActiveSubscriptionPass());
    VipPassExpireTime = player.m_vipPassManager->GetSubscriptionEndTime();
}

static const Title* Find(eTitle title) { return ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, title); }

const Title* PlayerProfileData::GetActiveTitle() const { return Find(ActiveSelectedTitle); }

std::vector<const Title*> PlayerProfileData::GetAllTitles() const
{
    std::vector<const Title*> titles;
    for (const std::string& number : Text::SplitWithoutEmpty(TotalNoOfTitlesOwned, "~"))
        if (const Title* title = Find(static_cast<eTitle>(Text::ToInt(number).value_or(-1)))) titles.push_back(title);
    return titles;
}

void PlayerProfileData::Pack(PackedText& f)
{
    f(TotalVersusFightsWon, 0);
    f(TotalVersus1V1FightsWon, 0);
    f(HighestVersusWinStreak, 0);
    f(TotalExtendedStoryFightsCompleted, 0);
    f(PlayerLevel, 0);
    f(PlayerRoleInAlliance);
    f.Part([this] { return PackTopCharacters(); }, [this](const std::string& text) { return LoadTopCharacters(text); });
    f(TotalNumberOfHeroes, 0);
    f(TotalBaseHeroRating, 0);
    f(AllianceName);
    f(AllianceTag);
    f(AllianceIcon);
    f(AllianceRating, 0);
    f(AllianceGiftsGiven, 0);
    f(AllianceNormalEventsComplete, 0);
    f(AllianceBGEventsComplete, 0);
    f(AllianceLoyaltyEarned, 0);
    f(AllianceLoyaltyEarnedForAlliance, 0);
    f(SeasonPassEndTime, 0);
    f(ActiveSelectedTitle, eTitle::NONE);
    f(TotalNoOfTitlesOwned);
    f(VipPassType, 0);
    f(VipPassExpireTime, 0);
    f(CustomProfileIcon);
    f.SkipField(); // the text ends with a separator, so an empty field follows
}

std::string PlayerProfileData::Pack() const { return PackedText::Write(separator, *this); }

void PlayerProfileData::Load(const std::string& text)
{
    constexpr size_t fewest = 19; // number of fields that the oldest versions wrote; shorter texts are invalid
    if (Text::Split(text, separator).size() >= fewest) PackedText::Read(text, separator, *this);
}

/// Writes the best characters. Each consists of the name's number, the number of its stars, and the packed character,
/// as in "2!0!RECORD~11!0!RECORD~", where RECORD stands for the packed text.
std::string PlayerProfileData::PackTopCharacters() const
{
    std::string packed;
    for (const auto& character : TopCharacters)
        packed += Text::Format("{0}!{1}!{2}~", static_cast<int>(character->m_CharacterName),
                               static_cast<int>(character->m_RarityType), character->Pack());
    return packed;
}

/// Reads the best characters. Those that this version doesn't know are left out.
bool PlayerProfileData::LoadTopCharacters(const std::string& text)
{
    bool isSound = true;
    TopCharacters.clear();
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "~")) {
        std::vector<std::string> parts = Text::Split(entry, "!");
        std::optional<int> name = Text::ToInt(parts[0]),
                           rarity = parts.size() > 2 ? Text::ToInt(parts[1]) : std::nullopt;
        isSound &= name && rarity;
        if (!name || !rarity) continue;
        auto character = COwnedCharacter::Make(static_cast<eCharacterNames>(*name), static_cast<eRarity>(*rarity));
        if (!character) continue;
        isSound &= character->LoadData(parts[2]);
        character->m_character->InitCharacterDetails(true, character.get());
        TopCharacters.push_back(std::move(character));
    }
    return isSound;
}

PlayerProfileData::OwnedCharacters PlayerProfileData::GetTopCharacters(int count) const
{
    OwnedCharacters best = TopCharacters;
    best.resize(static_cast<size_t>(std::max(count, 0)));
    return best;
}
