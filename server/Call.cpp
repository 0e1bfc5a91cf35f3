/*
 * Lets an operation read the fields of its request, and has the helpers with which operations
 * build answers and keep lists short. Reads of single fields first check that the route declares
 * the name; numbers that were sent are then clamped to `mostNumber`. The list helpers put new
 * items first and drop what exceeds a limit, where `FirstOfMost` can choose by the room that
 * addresses and owners take up.
 */
#include "server/Call.h"

#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <stdexcept>

namespace Servers {

/// Ends the request if the operation reads a field that it doesn't declare, so that no declaration lacks anything.
static void NeedDeclared(const Route& route, std::string_view field)
{
    // `Read` in Field.cpp refuses names that aren't declared. Without this check, an operation
    // that lacks a declaration would just find the field missing.
    if (!Declared(route.fields, field))
        throw std::logic_error(Text::Format("{0} doesn't declare {1}", route.path, field));
}

bool Call::Has(std::string_view field) const
{
    NeedDeclared(route, field);
    return std::ranges::count(fields, field, &HttpRequest::Field::first) > 0;
}

const std::string& Call::operator[](std::string_view field) const
{
    NeedDeclared(route, field);
    static const std::string none;
    const auto found = std::ranges::find(fields, field, &HttpRequest::Field::first);
    return found == fields.end() ? none : found->second;
}

Json Call::Named(const std::string& prefix) const
{
    Json found = Json::Object();
    for (const auto& [name, value] : fields)
        if (name.starts_with(prefix)) found.Set(name.substr(prefix.size()), value);
    return found;
}

int64_t Call::Number(std::string_view field, int64_t otherwise) const
{
    return std::clamp(Text::ToInt64((*this)[field]).value_or(otherwise), -mostNumber, mostNumber);
}

double Call::AmountIn(const std::string& text, double otherwise)
{
    constexpr auto most = static_cast<double>(mostNumber);
    const double amount = Text::ToDouble(text).value_or(otherwise);
    // `std::clamp` would let NaN through, as comparisons with it are false, and would turn
    // infinity into `most`. Both count as no number instead.
    return std::isfinite(amount) ? std::clamp(amount, -most, most) : otherwise;
}
double Call::Amount(std::string_view field, double otherwise) const { return AmountIn((*this)[field], otherwise); }

Json Call::Parsed(std::string_view field) const
{
    NeedDeclared(route, field);
    const auto found = values.find(field);
    return found == values.end() ? Json() : found->second;
}

Json Refuse(int code, const char* name, const std::string& message, Json extra)
{
    Json error = Json::Members{{"code", code}, {"code_str", name}, {"message", message}};
    if (!extra.IsNull()) error.Set("extra_data", std::move(extra));
    return Json::Members{{"status", "error"}, {"error", std::move(error)}};
}

Json Pick(const Json& from, const std::vector<std::string>& members)
{
    Json picked = Json::Object();
    for (const std::string& name : members) picked.Set(name, from[name]);
    return picked;
}

Json KeysOf(const Json& object)
{
    Json keys = Json::List();
    for (const auto& [key, value] : object.AllMembers()) keys.Add(key);
    return keys;
}

Json Shortened(const Json& object, size_t longest)
{
    Json shortened = Json::Object();
    size_t size = 0;
    for (const auto& [name, value] : object.AllMembers()) {
        const size_t longer = size + name.size() + value.Text().size();
        // Goes on after a member that is too long, as later ones may still fit: with a limit of 10
        // and members of 6, 7 and 4 bytes, the first and the third are kept.
        if (longer > longest) continue;
        shortened.Set(name, value);
        size = longer;
    }
    return shortened;
}

Json::Items Page(const Json::Items& all, const Call& call)
{
    constexpr int most = 20;
    const auto part = [&](size_t from, int64_t count) {
        // Keeps both ends within the list, and the end never before the start: of 50 items, start
        // 45 and limit 20 give the last five, and start 60 gives none.
        return std::min(all.size(), from + static_cast<size_t>(std::max<int64_t>(0, count)));
    };
    const size_t start = part(0, call.Number("start")), end = part(start, call.Number("limit", most));
    return {all.begin() + static_cast<ptrdiff_t>(start), all.begin() + static_cast<ptrdiff_t>(end)};
}

void PutFirst(Json& list, Json item, size_t most)
{
    Json::Items items{std::move(item)};
    for (const Json& older : list.AllItems())
        if (items.size() < most) items.push_back(older);
    list = std::move(items);
}

std::optional<size_t> FirstOfMost(const std::vector<Share>& list)
{
    std::map<double, size_t> ofHomes; // total size of the items in a full list, by address
    std::map<std::string_view, size_t> ofOwners;
    for (const Share& each : list) ofHomes[each.home] += each.size, ofOwners[each.owner] += each.size;
    const auto sumsOf = [&](const Share& each) {
        // Pairs compare the address's sum first, then the owner's. If A and B have 30 bytes each
        // at one address and C has 50 at another, A and B tie at (60, 30), and the earlier item
        // goes. Items that must stay rank lowest, so one of them is found only if there are no
        // others.
        return each.size > 0 ? std::pair(ofHomes[each.home], ofOwners[each.owner]) : std::pair<size_t, size_t>();
    };
    const auto first = std::ranges::max_element(list, {}, sumsOf);
    return first != list.end() && first->size > 0 ? std::optional(first - list.begin()) : std::nullopt;
}

void PutFirst(Json& list, Json item, size_t most, const std::function<Share(const Json&)>& shareOf)
{
    Json::Items items = list.AllItems();
    items.insert(items.begin(), std::move(item));
    if (items.size() > most) {
        std::vector<Share> shares; // the oldest item comes first
        for (const Json& each : std::views::reverse(items)) shares.push_back(shareOf(each));
        // `shares` runs backwards: of four items, index 0 removes the last one here, and 3 the new
        // item itself. If all must stay, the list grows beyond the limit.
        if (const auto gone = FirstOfMost(shares)) items.erase(items.end() - 1 - static_cast<ptrdiff_t>(*gone));
    }
    list = std::move(items);
}

Json& Member(Json& object, std::string_view name)
{
    const Json* found = object.Find(name);
    return found ? const_cast<Json&>(*found) : object.Set(name, Json::Object());
}

void RemoveIf(Json& object, const std::function<bool(const std::string& name, const Json& value)>& isOut)
{
    Json::Members kept = object.AllMembers();
    // Works on a copy, so the object isn't written at all if nothing is removed.
    if (std::erase_if(kept, [&](const Json::Member& each) { return isOut(each.first, each.second); }) > 0)
        object = std::move(kept);
}

void DropOver(Documents& documents, const std::string& kind)
{
    // Up to two go before one is added, so a backlog of expired documents shrinks.
    for (const std::string& over : documents.IdsWhere(kind, {{"ends", "<", static_cast<double>(Now())}}, 2))
        documents.Remove(kind, over);
}

std::string TimeText(int64_t seconds)
{
    return DateTime::FromUnixSeconds(static_cast<double>(seconds)).ToText("yyyy-MM-dd HH:mm:ss zzz");
}

std::string Hidden(const std::string& secret) { return Encoding::ToHex(Digest::Sha256(secret)); }

std::string NewId() { return Encoding::ToHex(Random::Secret(16)); }

}
