#include "server/items/Wallets.h"

#include "engine/data/Text.h"
#include "server/Rooms.h"

#include <cmath>

namespace Servers {

void ChangeNumber(Json& numbers, const std::string& name, const std::string& change)
{
    const bool isRelative = change.starts_with('+') || change.starts_with('-');
    const double before = isRelative ? numbers[name].Double() : 0.0;
    const double after = before + Text::ToDouble(change).value_or(0.0);
    numbers.Set(name, std::isfinite(after) ? after : before);
}

Json ChangeMoney(const Call& call, Json& owner, char sign)
{
    Json after = owner["currencies"];
    for (const auto& [name, amount] : call.fields) {
        if (name == "secret_key") continue;
        if (Text::ToDouble(amount).value_or(-1.0) < 0.0) return Refuse(-20003, "E_WALLET_AMOUNT", "That is no amount.");
        ChangeNumber(after, name, sign + amount);
    }
    if (after.Count() > mostNumbers) return Refuse(-20002, "E_WALLET_FULL", "It has too many currencies.");
    for (const auto& [name, amount] : after.AllMembers())
        if (amount.Double() < 0.0) return Refuse(-20001, "E_WALLET_LOW_BALANCE", "There is too little " + name);
    owner.Set("currencies", std::move(after));
    return {};
}

void ServeScores(Operations& on)
{
    on.AboutPlayer("GET scores/profile/*/*", [](Call& call) { return Pick(call.player, {"profile_scores"}); });
    on.ForPlayer("POST scores/profile/*/*/set", [](Call& call) {
        const std::string& league = call["league_id"];
        Json& scores = league.empty() ? Member(call.player, "profile_scores")
                                      : Member(Member(call.player, "league_scores"), league);
        for (const auto& [name, change] : call.fields)
            if (name != "secret_key" && name != "league_id") ChangeNumber(scores, name, change);
        return Pick(call.player, {"profile_scores"});
    });
    on.ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}}); });
    for (const auto& [name, sign] : {std::pair("credit", '+'), {"debit", '-'}})
        on.ForPlayer(std::string("POST wallet/*/*/") + name, [sign](Call& call) {
            Json refused = ChangeMoney(call, call.player, sign);
            return refused.IsNull() ? Reply({{"wallet", Pick(call.player, {"currencies"})}}) : refused;
        });
}

}
