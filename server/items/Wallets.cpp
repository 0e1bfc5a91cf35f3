#include "server/items/Wallets.h"

#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"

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

Json ChangeMoney(const Call& call, Json& owner, char sign)
{
    Json after = owner["currencies"];
    for (const auto& [name, amount] : call.fields) {
        if (!IsMoney(name)) continue;
        const bool isAmount =
            !amount.empty() && (std::isdigit(static_cast<unsigned char>(amount[0])) || amount[0] == '.');
        if (!isAmount || Call::AmountIn(amount, -1.0) < 0.0)
            return Refuse(-20003, "E_WALLET_AMOUNT", "That is no amount.");
        ChangeNumber(after, name, sign + amount);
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
