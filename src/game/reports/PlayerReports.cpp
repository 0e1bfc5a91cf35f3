// Values about the player that the rows of all reports may use: "@level" is the player's level, and "coin:balance" the
// player's balance of the reported currency `coin`.
#include "game/reports/fields/PlayerFields.h"

#include "items/kinds/eCurrency.h"
#include "items/kinds/eEnergyMode.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "services/analytics/ReportCatalogue.h"

#include <fmt/format.h>

using namespace Reports;

// Turns the player's level, experience, energy and currency figures into text that report rows can
// ask for by name. The QVA helpers build the strings, and PlayerReports() registers them: plain
// values with AddValue, and texts that depend on a reported number, such as a currency or an
// amount of experience, with AddWriterOf. The lambdas read PlayerData when they run, so a report
// shows the figures of that moment and not those at registration.
static eCurrency CurrencyIn(const Value& told) { return static_cast<eCurrency>(told.Number()); }

std::string QVA::GetXPStatus(int xpEarn)
{
    // The order is level, gain, current experience: level 12 with 50 gained and 300 held gives
    // "12|50|300".
    return fmt::format("{}|{}|{}", PlayerData::Level(), xpEarn, PlayerData::Current().m_XpLevels.m_CurrentXp);
}

std::string QVA::GetCurrencyName(int currency)
{
    const auto known = static_cast<eCurrency>(currency);
    const bool isHeld =
        known > eCurrency::None && known < eCurrency::Max && known != eCurrency::InApp && known != eCurrency::Reward;
    // The two bounds and the two excluded kinds give an empty text instead of a name.
    return isHeld ? EnumText(known) : "";
}

std::string QVA::GetEneryLevel(eEnergyMode mode)
{
    return std::to_string(PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(mode).m_EnergyLevel);
}

std::string QVA::GetBarSeperatorParam(const std::string& first, const std::string& second)
{
    // One empty part keeps its bar, so "" and "b" give "|b"; only two empty parts give no bar.
    return first.empty() && second.empty() ? "" : first + "|" + second;
}

std::string QVA::FormattedTime(int64_t seconds)
{
    constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    if (seconds < 1) return "00m 00s";
    // From a day upwards the seconds are dropped: 90061 becomes "1d 1h 1m", while 3661 becomes "1h
    // 1m 1s".
    if (seconds >= day) return fmt::format("{}d {}h {}m", seconds / day, seconds % day / hour, seconds % hour / minute);
    if (seconds >= hour) return fmt::format("{}h {}m {}s", seconds / hour, seconds % hour / minute, seconds % minute);
    if (seconds >= minute) return fmt::format("{}m {}s", seconds / minute, seconds % minute);
    return fmt::format("00m {}s", seconds);
}

void PlayerReports()
{
    AddValue("level", [] { return std::to_string(PlayerData::Level()); });
    AddValue("xp", [] { return std::to_string(PlayerData::Current().m_XpLevels.m_CurrentXp); });
    AddValue("xpStatus", [] { return QVA::GetXPStatus(0); });
    AddValue("energy", [] { return QVA::GetEneryLevel(eEnergyMode::DEFAULT); });
    AddWriterOf("earned", [](const Value& xp) { return QVA::GetXPStatus(static_cast<int>(xp.Number())); });
    AddWriterOf("balance", [](const Value& currency) {
        return std::to_string(PlayerData::Current().m_wallet.Balance(CurrencyIn(currency)));
    });
    AddWriterOf("limit", [](const Value& currency) {
        return std::to_string(PlayerWallet::GetCurrencyLimit(CurrencyIn(currency)));
    });
}
