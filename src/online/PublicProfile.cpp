// Sends the player's public profile to the server after the save, if it has changed.
#include "online/PublicProfile.h"

#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXUser.h"
#include "engine/data/JsonRecords.h"
#include "game/GameManager.h"
#include "online/AsyncAlliance.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/profile/PlayerProfileData.h"
#include "player/profile/ProfileScores.h"

#include <cmath>

using Backend = QV_AsyncMultiplayer;

// Copies the alliance's data into the profile. A player without an alliance gets the values of a
// default QV_Clan, so that nothing of a former alliance remains.
static void FillAlliance(PlayerProfileData& profile)
{
    const QV_Player& player = *Backend::Instance()->player;
    const QV_Clan none, &clan = player.HasJoinedClan() ? *player.clan : none;
    // Has to run before the new name is stored, since the old name is what shows the change.
    // Moving from "Wolves" to "Bears" sets the loyalty for the alliance to 0 once; on the next
    // call the names match, and it is kept.
    if (profile.AllianceName != clan.name) profile.AllianceLoyaltyEarnedForAlliance = 0;
    profile.AllianceName = clan.name;
    profile.AllianceTag = clan.isOfStrangers ? "" : clan.tag;
    profile.AllianceIcon = AsyncAlliance::ClanIcon(clan);
    profile.PlayerRoleInAlliance = player.HasJoinedClan() ? AsyncAlliance::RoleText(player.clanRole) : "";
    // The rating is rounded up, so 1200.2 gives 1201, while the loyalty below goes to the nearest
    // whole number, by default with halves to the even one: 2.5 gives 2.
    profile.AllianceRating = static_cast<int64_t>(std::ceil(clan.profileScores.hp));
    profile.AllianceLoyaltyEarned = static_cast<int64_t>(std::nearbyint(player.profileScores->Loyalty()));
}

/// Returns the player's current public profile as text.
static std::string Extras()
{
    PlayerProfileData& profile = *GameManager::Manager<PlayerProfileData>();
    profile.UpdateMyProfileData();
    FillAlliance(profile);
    return profile.Pack();
}

// Refreshes the summary inside the player's data and returns a reference to it, so the next call
// changes what an earlier caller still holds.
const ProfileSelectData& PublicProfile::Summary()
{
    PlayerData& player = PlayerData::Current();
    ProfileSelectData& summary = player.m_profileSelectData;
    summary.m_playerLevel = player.m_XpLevels.m_CurrentXpLevel;
    summary.m_goldCurrency = player.m_wallet.Gold();
    summary.m_superstarCount = static_cast<int>(player.m_ownedCharacters.size());
    summary.CalculatePlayerPrestige();
    return summary;
}

// Compares the profile and the scores with the server's record in currentPlayerUser and sends only
// the differences; without any, no request is made.
void AsyncGameManager::PublishProfile()
{
    if (!Backend::IsInitialized() || !GameManager::IsInitializationComplete()) return;
    Backend& backend = *Backend::Instance();
    VXUser& known = *backend.currentPlayerUser;
    Backend::TextMap profile, scores;
    const std::pair<const char*, std::string> texts[] = {{"extras", Extras()},
                                                         {"customData", PublicProfile::Summary().Pack()}};
    for (const auto& [name, text] : texts)
        if (known.Attribute(name) != text) profile[name] = text;
    if (!profile.empty()) backend.UpdateProfile(profile, {});

    const Json now = ToJson(ProfileScores::Of(PlayerData::Current()));
    for (const auto& [name, score] : now.AllMembers()) {
        const auto before = known.profile_scores.scores.find(name);
        // A score that the record lacks counts as changed even if it is 0, so it is sent as well.
        const bool isKnown = before != known.profile_scores.scores.end() && before->second == score.Double();
        if (!isKnown) scores[name] = score.Write();
    }
    if (!scores.empty()) backend.UpdateProfileScores(Backend::userName, scores, {}, {});
}

/// Changes the server's record of the player's wallet to match the wallet on this device.
void AsyncGameManager::BalanceWallet()
{
    using enum eCurrency;
    // the currencies that the servers keep, in the order of their names "currency_1" and so on
    constexpr eCurrency kept[] = {Gold,     Cash,     Hustle,   MatchChips, Respect, Special,
                                  Special2, Special3, Special4, Special5,   Special6};
    const VXWallet::Currencies& known = Backend::Instance()->currentPlayerUser->wallet.currencies;
    std::map<std::string, float> more, less;
    for (size_t i = 0; i < std::size(kept); ++i) {
        // The name comes from the position: Gold at index 0 is "currency_1", and Special6 at index
        // 10 is "currency_11". Another order in the list would book amounts to the wrong currency.
        const std::string name = "currency_" + std::to_string(i + 1);
        const auto there = known.find(name);
        // A currency that the record lacks counts as 0, and fractions are cut off, so 120.9
        // becomes 120.
        const int64_t before = there == known.end() ? 0 : static_cast<int64_t>(there->second);
        const int64_t change = PlayerData::Current().m_wallet.Balance(kept[i]) - before;
        // Both maps hold positive amounts: 150 here against 200 there puts 50 into less, and 200
        // here against 150 puts 50 into more. Equal balances are left out.
        if (change != 0) (change > 0 ? more : less)[name] = static_cast<float>(std::abs(change));
    }
    if (!less.empty()) Backend::Instance()->DebitWallet(less, {});
    if (!more.empty()) Backend::Instance()->CreditWallet(more, {});
}
