// A request to the backend. It is sent by Execute() and repeated if that does no harm. The reply raises one of its
// operation's two events; without a reply, only VXManager's OnServerError is raised. ReplyTag::Either covers all three
// cases. The function passed to Execute() reads the reply and returns the event's values, several of them as a tuple:
//
//     Request(Events::Social::updateToken, {mode, id}, tag).Add("token", token).Execute();
//     Request(Events::Wallet::debit, {mode, id}, tag).Add(currencies).Execute([&wallet, user](const Json& reply) {
//         wallet.update(Reply::Need(reply, "wallet"));
//         return std::tie(wallet);
//     });
//
// What the function captures lives until the event has been raised.
#pragma once

#include "backend/client/BusyCount.h"
#include "backend/client/Operations.h"
#include "backend/client/ScoreValues.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/net/WebRequest.h"
#include "services/platform/Device.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <tuple>

class Routine;

class BaseRequest
{
public:
    int retry_count = 0;     // how often the request is sent at most; 0: as often as VXManager says
    int connect_timeout = 0; // seconds after which an attempt to connect fails; 0: as many as VXManager says

protected:
    BaseRequest(const Vantorix::OperationInfo& operation, const std::vector<std::string>& path, ReplyTag tag);
    void AddField(std::string_view name, std::string value);
    static std::string TextOf(double value);
    static bool IsCompared(std::string_view value);
    static std::string Written(const Json& value);
    void AddUser(const VXUser& user, const std::string& prefix);

    /// A function that reads the reply, ends the game's waiting for the request, and raises the event.
    using Answer = std::function<void(const Json& reply, BusyCount::Entry& busy)>;
    void Send(Answer answer);

    const ReplyTag& Tag() const { return TAG; }

private:
    struct Journey;
    /// Whether it would do harm to send the request twice, as with a payment.
    bool MayBookTwice() const { return m_operation->effect == Vantorix::Books && !m_isOnce; }
    /// Whether the request sends total scores, and the game has sent newer ones since.
    bool IsOutdated() const { return m_tellings && *m_tellings > m_telling; }
    bool MayTryAgain(const WebResponse& response) const;
    void NumberUpdate(const OrderedMap<std::string, std::string>& scores, const std::string& league_id);
    static Routine PerformRequest(std::shared_ptr<Journey> journey);

    const Vantorix::OperationInfo* m_operation;
    std::string m_path;
    std::vector<WebField> m_fields;
    ReplyTag TAG;
    std::function<void()> m_findOut, m_findInstead;
    bool m_isOnce = false;
    // points to the count of all requests that have sent the same scores of the same player or group as this one; null
    // if this request sends no scores
    const int* m_tellings = nullptr;
    int m_telling = 0; // this request's number among those that send the same scores

    friend struct Journey;
    template <class...> friend class Request;
};

template <class... Results> class Request : public BaseRequest
{
public:
    Request(const Vantorix::Operation<Results...>& operation, const std::vector<std::string>& path, ReplyTag tag)
        : BaseRequest(operation, path, std::move(tag)), m_succeeded(operation.succeeded)
    {}

    /// Adds a field to what the request sends, even if it has one with the same name.
    Request& Add(std::string_view name, std::string value) { return AddField(name, std::move(value)), *this; }
    Request& Add(std::string_view name, const char* value) { return AddField(name, value), *this; }
    Request& Add(std::string_view name, std::integral auto value)
    {
        return AddField(name, std::to_string(value)), *this;
    }
    Request& Add(std::string_view name, bool value) { return AddField(name, value ? "1" : "0"), *this; }
    Request& Add(std::string_view name, std::floating_point auto value) { return AddField(name, TextOf(value)), *this; }
    Request& Add(std::string_view name, const Json& value) { return AddField(name, Written(value)), *this; }
    /// Adds a field for each entry of a map. The prefix is put before names that don't have it yet.
    template <class Map>
        requires requires { typename Map::mapped_type; }
    Request& Add(const Map& map, std::string_view prefix = {})
    {
        for (const auto& [name, value] : map)
            Add(name.starts_with(prefix) ? std::string(name) : std::string(prefix) + name, value);
        return *this;
    }
    /// Adds new values of scores, or changes to them, such as "+5". A request with new values may be sent twice, but
    /// not if newer values were sent in the meantime.
    Request& AddScores(const OrderedMap<std::string, std::string>& updates, const std::string& league_id)
    {
        m_isOnce = std::ranges::none_of(updates, ScoreValues::IsChange, &std::pair<std::string, std::string>::second);
        if (m_isOnce) NumberUpdate(updates, league_id);
        return AddIfAny("league_id", league_id).Add(updates);
    }
    /// Adds the fields that name a user at the backend.
    Request& Add(const VXUser& user, const std::string& prefix = {}) { return AddUser(user, prefix), *this; }
    /// Adds search conditions. Values may begin with a comparison, such as ">=".
    Request& AddQueries(const OrderedMap<std::string, std::string>& queries)
    {
        for (const auto& [name, value] : queries) Add("query", name + (IsCompared(value) ? "" : "=") + value);
        return *this;
    }
    Request& AddIfAny(std::string_view name, const std::string& value)
    {
        return value.empty() ? *this : Add(name, value);
    }
    /// Adds "1" if the value is true; otherwise the field is left out.
    Request& AddIfSet(std::string_view name, bool value) { return value ? Add(name, true) : *this; }

    /// Sets a function that finds out whether the request was carried out, for example by a refresh. It is called if no
    /// answer came, as soon as the servers answer anything again.
    Request& WhenUnclear(std::function<void()> findOut) { return m_findOut = std::move(findOut), *this; }
    /// Sets a function that is called at once if no answer came. It finds out whether the request was carried out, and
    /// raises one of this request's events.
    Request& WhenUnclearFind(std::function<void()> find) { return m_findInstead = std::move(find), *this; }

    /// Lets the server carry out requests with this key only once, so that they can be repeated like any other.
    Request& Once(const std::string& key)
    {
        m_isOnce = !key.empty();
        return AddIfAny("once", key);
    }
    /// Lets the server carry out this request only once, even if the game sends it again. The game does so only within
    /// minutes; the server recognises the request for a day.
    Request& Once() { return Once("soon:" + Device::NewId()); }

    template <class Read> void Execute(Read read)
    {
        Send([read = std::move(read), tag = Tag(), &succeeded = m_succeeded](const Json& reply,
                                                                             BusyCount::Entry& busy) mutable {
            if constexpr (sizeof...(Results) == 0) {
                read(reply);
                busy.Leave();
                succeeded(tag);
            } else {
                decltype(auto) told = read(reply);
                busy.Leave();
                if constexpr (requires { std::tuple_size<std::decay_t<decltype(told)>>::value; })
                    std::apply([&](auto&&... results) { succeeded(results..., tag); }, told);
                else
                    succeeded(told, tag);
            }
        });
    }
    /// Sends this request, and calls `next` after its success. `next` sends another request, which raises the event for
    /// both.
    template <class Next> void SendThen(Next next)
    {
        Send([next = std::move(next)](const Json& reply, BusyCount::Entry& busy) mutable {
            using Kind = BusyCount::Gate::Kind;
            const BusyCount::Gate gate(busy.Counts() ? Kind::Counted : Kind::Uncounted);
            next(reply);
        });
    }
    void Execute()
        requires(sizeof...(Results) == 0)
    {
        Execute([](const Json&) {});
    }

private:
    AnswerEvent<Results...>& m_succeeded;
};
