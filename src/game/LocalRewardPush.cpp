#include "game/LocalRewardPush.h"

#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/inbox/InboxMessage.h"
#include "player/rewards/RewardLedger.h"
#include "services/remotedata/PluginsManager.h"
#include "shop/PriceTables.h"
#include "shop/StoreKinds.h"

#include <algorithm>

/// Positions of the fields in a gift's text. Each upper bound follows its lower bound.
namespace GiftField {
enum : size_t
{
    number,
    start,
    end,
    installDays,
    level = 5,
    spenderType = 7,
    spent,
    tiers = 10,
    goods,
    title,
    description,
    count
};
}

using GiftFields = std::vector<std::string>;

static int64_t Whole(const std::string& text) { return Text::ToInt64(text).value_or(0); }

/// Whether the value lies between two bounds: those in the field `lowest` and in the field after it.
static bool IsWithin(const GiftFields& gift, size_t lowest, double value)
{
    const int64_t low = Whole(gift[lowest]), high = Whole(gift[lowest + 1]);
    return (low == -1 || value >= static_cast<double>(low)) && (high == -1 || value <= static_cast<double>(high));
}

static bool IsSpenderFor(const GiftFields& gift)
{
    const double spent = PlayerData::Current().m_totalAmountSpent;
    switch (Utility::ParseEnum(ePlayerSpendingType::ALL, Text::Trim(gift[GiftField::spenderType]))) {
    case ePlayerSpendingType::ALL:
        return true;
    case ePlayerSpendingType::NPU:
        return spent <= 0.0;
    case ePlayerSpendingType::PU:
        return IsWithin(gift, GiftField::spent, spent);
    }
    return false;
}

static bool IsInTier(const std::string& tiers)
{
    const eTierOfCountry own = PriceTables::Current().GetContryTier(GameManager::m_instance->m_countryCode);
    const std::vector<std::string> named = Text::SplitWithoutEmpty(tiers, ";");
    return named.empty() || std::ranges::any_of(named, [own](const std::string& tier) {
               return Utility::ParseEnum(eTierOfCountry::DEFAULT, Text::Trim(tier)) == own;
           });
}

static bool IsForPlayer(const GiftFields& gift)
{
    const int64_t now = GameManager::TimeInSeconds();
    return Whole(gift[GiftField::start]) <= now && now <= Whole(gift[GiftField::end]) &&
           IsWithin(gift, GiftField::installDays, GameManager::GetInstallDays()) &&
           IsWithin(gift, GiftField::level, PlayerData::Level()) && IsSpenderFor(gift) &&
           IsInTier(gift[GiftField::tiers]);
}

void LocalRewardPush::CheckForRewardAvailability()
{
    if (!PlayerData::Exists() || std::exchange(isCheckedInThisLaunch, true)) return;
    const GiftFields gift = Text::Split(PluginsManager::GetVariableValue("LOCAL_REWARD_PUSH"), ",");
    if (gift.size() != GiftField::count || Whole(gift[GiftField::number]) < 1 || gift[GiftField::goods].empty()) return;
    const std::string key = "LPR_" + std::to_string(Whole(gift[GiftField::number]));
    if (!IsForPlayer(gift)) return;
    RewardLedger::Rewards goods;
    for (const std::string& entry : Text::SplitWithoutEmpty(gift[GiftField::goods], "~")) {
        const std::optional<RewardItem> item = InboxMessage::ReadItem(entry);
        if (!item) return;
        goods.push_back(*item);
    }
    const auto write = [&gift] {
        return Inbox::Words{Texts::Get(gift[GiftField::title]), Texts::Get(gift[GiftField::description])};
    };
    RewardLedger::Current().PayOnce(PlayerData::gifts + key, goods, {key, write});
}
