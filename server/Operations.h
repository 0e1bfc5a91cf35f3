// What the servers answer: a path, and a function of a few lines. It sees all that is kept; what it changes is kept,
// too, or nothing of it where it refuses.
//
//     on.ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}});
//     });
//
// Most paths begin with whom they are about, by mode and id, or by the id of a group.
#pragma once

#include "server/Call.h"
#include "server/Routes.h"

#include <functional>
#include <mutex>

namespace Servers {

class Operations
{
public:
    Operations(Documents& documents, bool isForDevelopment)
        : m_documents(documents), m_isForDevelopment(isForDevelopment)
    {}

    /// Any path. Whoever answers by hand says by its status whether it has refused.
    using Page = std::function<HttpReply(Call&)>;
    void On(const std::string& route, Page page) { m_pages.Set(route, std::move(page)); }

    /// All others lie below the address of the game's app.
    using Operation = std::function<Json(Call&)>;
    void For(const std::string& route, Operation operation);
    /// Refused but by a development server: whatever keys a game has, every player has them.
    void ForDevelopers(const std::string& route, Operation operation);
    bool IsForDevelopment() const { return m_isForDevelopment; }
    /// Refused where there is no such player.
    void AboutPlayer(const std::string& route, Operation operation);
    /// Only his own devices may ask.
    void ForPlayer(const std::string& route, Operation operation);

    /// Refused where there is no such clan. Whoever acts is named in the path, in the form, or not at all:
    /// then it's the member who plays on that device.
    void AboutGroup(const std::string& route, Operation operation);
    /// Only his own devices may ask for whoever acts.
    void ForActor(const std::string& route, Operation operation);
    /// He must be in it, in a role that has the right; any where none is named.
    void ForMember(const std::string& route, const char* right, Operation operation);

    /// On any thread; one after the other.
    HttpReply Answer(const HttpRequest& request);
    /// What a function does with all that is kept, between two questions. It returns something.
    template <class Function> auto Do(Function function)
    {
        std::lock_guard guard(m_lock);
        auto done = function(m_documents);
        (void)m_documents.Keep();
        return done;
    }

private:
    Documents& m_documents;
    bool m_isForDevelopment;
    std::mutex m_lock;
    Routes<Page> m_pages;
};

}
