// What the servers answer: a path, and a function of a few lines. It sees all that is kept; what it changes is kept,
// too, or nothing of it where it refuses.
//
//     on.ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}});
//     });
//
// Most paths begin with whom they are about, by mode and id, or by the id of a group. Who may change something stands
// beside each: where nothing is said, it's a question that anybody may ask, and nothing that it changes is kept.
#pragma once

#include "server/Budgets.h"
#include "server/Call.h"
#include "server/Limits.h"
#include "server/Routes.h"

#include <atomic>
#include <functional>
#include <mutex>
#include <set>

namespace Servers {

enum class Who
{
    Asks,     // anybody
    IsChecked // by the operation itself, which finds out who acts, and refuses everybody else
};

class Operations
{
public:
    Operations(Documents& documents, bool isForDevelopment)
        : m_documents(documents), m_isForDevelopment(isForDevelopment)
    {}

    /// Any path. What it has changed is kept, whatever the answer's status is, unless that says `isRefused`.
    using Page = std::function<HttpReply(Call&)>;
    void On(const std::string& route, Who who, Page page);
    void On(const std::string& route, Page page) { On(route, Who::Asks, std::move(page)); }

    /// All others lie below the address of the game's app.
    using Operation = std::function<Json(Call&)>;
    void For(const std::string& route, Who who, Operation operation);
    void For(const std::string& route, Operation operation) { For(route, Who::Asks, std::move(operation)); }
    /// Refused but by a development server: whatever keys a game has, every player has them.
    void ForDevelopers(const std::string& route, Operation operation);
    bool IsForDevelopment() const { return m_isForDevelopment; }
    /// Refused where there is no such player.
    void AboutPlayer(const std::string& route, Who who, Operation operation);
    void AboutPlayer(const std::string& route, Operation operation)
    {
        AboutPlayer(route, Who::Asks, std::move(operation));
    }
    /// Only his own devices may ask.
    void ForPlayer(const std::string& route, Operation operation);

    /// Refused where there is no such clan, unless something is said for that. Whoever acts is named in the path, in
    /// the form, or not at all: then it's the member who plays on that device.
    void AboutGroup(const std::string& route, Who who, Operation operation, Operation whereGone = {});
    void AboutGroup(const std::string& route, Operation operation, Operation whereGone = {})
    {
        AboutGroup(route, Who::Asks, std::move(operation), std::move(whereGone));
    }
    /// Only his own devices may ask for whoever acts.
    void ForActor(const std::string& route, Operation operation);
    /// He must be in it, in a role that has the right; any where none is named.
    void ForMember(const std::string& route, const char* right, Operation operation);

    /// What comes by itself, whoever looks: it is done before anything else is heard or done, and so finds all as it
    /// was when its time came. It returns when there will be something next. Where there is much to do, it does a part
    /// of it and returns 0: the rest comes with the next question, and later duties after that.
    using Duty = std::function<int64_t(Documents&)>;
    void OnTime(Duty duty)
    {
        m_duties.push_back(std::move(duty));
        LookAgain();
    }
    /// Other times hold from now on.
    void LookAgain() { m_nextDuty = 0; }

    /// On any thread; one after the other. Whoever has cost too much is told when to ask again.
    HttpReply Answer(const HttpRequest& request);
    /// How long they have worked lately for whoever asks: for a player's device, or for all strangers at that address.
    double WorkFor(const HttpRequest& request);
    /// What a function does with all that is kept, between two questions. It returns something.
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
        size_t longest; // that is read of what is sent there
        Page page;
    };

    void CatchUp();
    /// Under the lock.
    bool IsOfPlayer(const std::string& device);
    /// Adds what it costs.
    HttpReply AnswerNow(const HttpRequest& request, const Budgets::Asker& asker, Cost& cost);
    /// In seconds; 0 where the asker may have that at once.
    int WaitFor(const Budgets::Asker& asker, const Cost& next, const std::function<bool()>& isOfPlayer);

    Documents& m_documents;
    bool m_isForDevelopment;
    std::vector<Duty> m_duties;
    std::atomic<int64_t> m_nextDuty = 0; // from when on there is something to do
    int64_t m_lookedAt = 0;
    std::mutex m_lock;
    std::set<std::string> m_players; // devices that are known to be theirs
    Routes<Entry> m_pages;
    Budgets m_budgets{Limits::device, Limits::address, Limits::reserve};
};

}
