#include "server/items/Wallets.h"

#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "social/alliance/AllianceWallet.h"

#include <algorithm>
#include <cctype>

namespace Servers {

void ChangeNumber(Json& numbers, const std::string& name, const std::string& change)
{
    const bool isRelative = change.starts_with('+') || change.starts_with('-');
    constexpr auto most = static_cast<double>(Call::mostNumber);
    const double before = isRelative ? numbers[name].Double() : 0.0;
    numbers.Set(name, std::clamp(before + Call::AmountIn(change), -most, most));
}

bool AreTooMany(const Json& numbers)
{
    return numbers.Count() > Limits::numbers || std::ranges::any_of(numbers.AllMembers(), [](const auto& number) {
               return number.first.size() > Limits::numberName;
           });
}

static constexpr const char* ofMoney = "currency_"; // the names of all currencies begin so

Field Money()
{
    constexpr size_t most = 10;
    return Amount(std::string(ofMoney) + "*", 0, Call::mostNumber).Times(most);
}

bool IsMoney(std::string_view field) { return field.starts_with(ofMoney); }

/// Returns how much of a currency an alliance's treasury can have. Games don't give more than their own limits allow.
static double MostInTreasury(const std::string& currency)
{
    constexpr int64_t ofUnknown = 1'000'000'000; // about as much as of cash
    constexpr double generous = 4.0;             // games may have newer tables with higher limits
    return generous * static_cast<double>(AllianceWallet::LimitOf(currency).value_or(ofUnknown));
}

Json ChangeMoney(const Call& call, Json& owner, char sign)
{
    Json after = owner["currencies"];
    for (const auto& [name, amount] : call.fields) {
        if (!IsMoney(name)) continue;
        const bool isAmount =
            !amount.empty() && (std::isdigit(static_cast<unsigned char>(amount[0])) || amount[0] == '.');
        if (!isAmount || Call::AmountIn(amount, -1.0) < 0.0)
            return Refuse(-20003, "E_WALLET_AMOUNT", "That is no amount.");
        const double before = after[name].Double();
        ChangeNumber(after, name, sign + amount);
        const bool isOfClan = owner.Has("kind");
        if (isOfClan && after[name].Double() > std::max(before, MostInTreasury(name)))
            return Refuse(-20007, "E_TREASURY_FULL", "It has no room for that.");
    }
    if (AreTooMany(after)) return Refuse(-20002, "E_WALLET_FULL", "It has too many currencies.");
    for (const auto& [name, amount] : after.AllMembers())
        if (amount.Double() < 0.0) return Refuse(-20001, "E_WALLET_LOW_BALANCE", "There is too little " + name);
    owner.Set("currencies", std::move(after));
    return {};
}

void ServeWallets(Operations& on)
{
    on.ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}}); });
    for (const auto& [name, sign] : {std::pair("credit", '+'), {"debit", '-'}})
        on.ForPlayer({std::string("POST wallet/*/*/") + name, Money()}, [sign](Call& call) {
            Json refused = ChangeMoney(call, ToChange(call.documents, call.player), sign);
            return refused.IsNull() ? Reply({{"wallet", Pick(call.player, {"currencies"})}}) : refused;
        });
}

}
