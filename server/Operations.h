// The servers' operations: a path and a short function for each. A function can read all stored data. Its changes are
// stored together, or dropped if it refuses the request.
//
//     on.ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}});
//     });
//
// Most paths begin with the player, by mode and id, or with the id of a group. Each operation tells who may use it to
// change something. By default it is a query that anybody may send, and whose changes are dropped.
#pragma once

#include "server/Budgets.h"
#include "server/Call.h"
#include "server/Field.h"
#include "server/Limits.h"
#include "server/Routes.h"

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <set>

namespace Servers {

enum class Who
{
    Asks,     // anybody may send the request, and its changes are dropped
    IsChecked // the operation itself checks who asks, and refuses others
};

class Operations
{
public:
    Operations(Documents& documents, bool isForDevelopment)
        : m_documents(documents), m_isForDevelopment(isForDevelopment)
    {}

    /// An operation that may answer with any kind of content. Its changes are stored whatever the answer's status is,
    /// unless `isRefused` is set. With `isPutOff`, they are dropped, and the operation is called again some
    /// milliseconds later, for example because another thread still works for it.
    using Page = std::function<HttpReply(Call&)>;
    void On(Route route, Who who, Page page);
    void On(Route route, Page page) { On(route, Who::Asks, std::move(page)); }

    /// An operation that answers with JSON. Its path begins with "/v1/app/" and the game's name, which the route leaves
    /// out.
    using Operation = std::function<Json(Call&)>;
    void For(Route route, Who who, Operation operation);
    void For(const Route& route, Operation operation) { For(route, Who::Asks, std::move(operation)); }
    /// Adds an operation for developers, which only development servers allow. Elsewhere, the game's keys wouldn't
    /// protect it, since every player has them.
    void ForDevelopers(const Route& route, Operation operation);
    bool IsForDevelopment() const { return m_isForDevelopment; }
    /// Returns the declarations of all operations.
    const std::vector<std::shared_ptr<const Route>>& All() const { return m_all; }
    /// Adds an operation about the player whom its path names. It is refused if there is no such player.
    void AboutPlayer(const Route& route, Who who, Operation operation);
    void AboutPlayer(const Route& route, Operation operation) { AboutPlayer(route, Who::Asks, std::move(operation)); }
    /// Adds an operation about a player that only the player's own devices may use.
    void ForPlayer(const Route& route, Operation operation);

    /// Adds an operation about a clan. If there is no such clan, `whereGone` is carried out instead; without it, the
    /// request is refused. The acting player is named in the path or in the form; otherwise it is the member who plays
    /// on the asking device.
    void AboutGroup(Route route, Who who, Operation operation, Operation whereGone = {});
    void AboutGroup(const Route& route, Operation operation, Operation whereGone = {})
    {
        AboutGroup(route, Who::Asks, std::move(operation), std::move(whereGone));
    }
    /// Adds an operation about a clan that only the acting player's own devices may use.
    void ForActor(const Route& route, Operation operation);
    /// Adds an operation for members of a clan: the acting player's role must have this right; null: any role.
    void ForMember(const Route& route, const char* right, Operation operation);

    /// A duty is work that is due at certain times. It is done before the next request is handled, so that it finds
    /// everything as it was at that time. The function returns when the duty is due again. If there is much to do, it
    /// does a part and returns 0: the rest is done before the following requests, and later duties wait until then.
    using Duty = std::function<int64_t(Documents&)>;
    void OnTime(Duty duty)
    {
        m_duties.push_back(std::move(duty));
        LookAgain();
    }
    /// From now on, while less than this many bytes are free on the folder's disk, nobody can create an account, and
    /// each request can store only a little.
    void LeaveRoom(std::string folder, uintmax_t bytes) { m_folder = std::move(folder), m_spareRoom = bytes; }
    /// Makes the next request check which duties are due. Called when the times of duties have changed.
    void LookAgain() { m_nextDuty = 0; }

    /// Answers a request. May be called on any thread; requests are handled one after another. Askers that have cost
    /// too much are told when to try again.
    HttpReply Answer(const HttpRequest& request);
    /// Returns what the asker's requests have cost lately. The asker is a player's device, or all other devices at the
    /// address together.
    Budgets::Recent RecentOf(const HttpRequest& request);
    /// Runs a function on the stored data between two requests, and returns its result.
    template <class Function> auto Do(Function function)
    {
        std::lock_guard guard(m_lock);
        CatchUp();
        const Documents::Whole whole(m_documents);
        auto done = function(m_documents);
        (void)m_documents.Keep();
        return done;
    }

private:
    struct Entry
    {
        Who who;
        std::shared_ptr<const Route> route;
        size_t longest; // longest body in bytes; a request with a longer one is refused
        Page page;
    };

    void CatchUp();
    /// Whether the device belongs to a player. `m_lock` must be held.
    bool IsOfPlayer(const std::string& device);
    /// Like IsOfPlayer, but only knows devices that have sent a request since the start. Needs no lock.
    bool IsKnown(const std::string& device);
    HttpReply AnswerInTime(const HttpRequest& request, const Budgets::Asker& asker, Cost& cost);
    /// Answers the request, and adds to `cost` what that has cost. Throws TooMuchWork if it takes too long.
    HttpReply AnswerNow(const HttpRequest& request, const Budgets::Asker& asker, Cost& cost);
    /// Returns the seconds that the asker must wait; 0 if there is no need to.
    int WaitFor(const Budgets::Asker& asker, const Cost& next, const std::function<bool()>& isOfPlayer);
    bool HasRoomFor(const Cost& next) const;

    Documents& m_documents;
    bool m_isForDevelopment;
    std::string m_folder; // folder whose disk must not become full; empty: none
    uintmax_t m_spareRoom = 0;
    std::vector<Duty> m_duties;
    std::atomic<int64_t> m_nextDuty = 0; // when the next duty (work at a certain time) is due
    int64_t m_lookedAt = 0;
    std::mutex m_lock;
    std::mutex m_playersLock; // for `m_players`; may be locked while `m_lock` is held, but not the other way round
    std::set<std::string> m_players; // devices that are known to belong to players
    Routes<Entry> m_pages;
    std::vector<std::shared_ptr<const Route>> m_all;
    Budgets m_budgets{Limits::device, Limits::address, Limits::reserve};
};

}
