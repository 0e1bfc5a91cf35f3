// What the client asks about clans and factions, and what it makes of the answers.
#include "backend/VXLeague.h"
#include "backend/client/BusyCount.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXInventory.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/ClanActivityManager.h"
#include "backend/client/groups/VXClan.h"
#include "backend/client/groups/VXFaction.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "support/Frames.h"
#include "support/StandInServer.h"

#include <gmock/gmock.h>

using namespace Vantorix::Events;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

namespace {

constexpr const char* clanId = "0123456789abcdef0123456789abcdef";
constexpr const char* itemId = "00000000000000000000000000000005";

/// A server that answers whatever it is asked with the same.
class GroupRequests : public testing::Test
{
protected:
    GroupRequests()
    {
        client.app_id = "kravix";
        VXManager::SetBaseUrl(VXManager::ENVIRONMENT::SANDBOX, server.Url("/v1/app"));
        server.StandBetween([this](const StandInRequest&, const StandInServer::Handler&) {
            const std::lock_guard lock(m_lock);
            return StandInReply::Json(m_reply);
        });
    }
    ~GroupRequests() override { client.Object().DestroyNow(); }

    void Answer(const std::string& members)
    {
        const std::lock_guard lock(m_lock);
        m_reply = R"({"status": "ok")" + (members.empty() ? "" : ", " + members) + "}";
    }
    void Refuse()
    {
        const std::lock_guard lock(m_lock);
        m_reply = R"({"status": "error", "error": {"code": -130003, "code_str": "E_NO", "message": "no"}})";
    }

    /// The last request as one line: "POST path name=value&name=value".
    std::string Sent() const
    {
        const StandInRequest request = server.Requests().back();
        std::string line = request.method + " " + Text::Replace(request.path, "/v1/app/kravix/", "");
        char before = ' ';
        for (const auto& [name, value] : request.Fields())
            if (name != "secret_key") line += std::exchange(before, '&') + name + "=" + value;
        return line;
    }

    /// Calls it twice: once it goes well, once it is refused. Each time exactly one event tells of it, and the busy
    /// count is left.
    template <class... Results>
    void Check(const Vantorix::Operation<Results...>& operation, const std::function<void()>& call,
               const std::string& sent, const std::string& reply = {})
    {
        SCOPED_TRACE(sent);
        int successes = 0, failures = 0;
        const Connection succeeds = operation.succeeded.Connect([&](const auto&...) { ++successes; });
        const Connection fails = operation.failed.Connect([&](const VXException&, const std::string&) { ++failures; });
        for (bool isRefused : {false, true}) {
            isRefused ? Refuse() : Answer(reply);
            {
                const BusyCount::Gate gate(BusyCount::Gate::Kind::Counted);
                call();
            }
            EXPECT_EQ(BusyCount::Get(), 1);
            ASSERT_TRUE(RunFramesUntil([] { return BusyCount::Get() == 0; }));
            EXPECT_EQ(Sent(), sent);
            EXPECT_EQ(std::pair(successes, failures), std::pair(1, isRefused ? 1 : 0));
        }
    }

    /// What the event tells when the server answers so; the tag is left out.
    template <class... Args, class Call> auto Told(Event<Args...>& event, const std::string& reply, Call call)
    {
        std::optional<std::tuple<std::decay_t<Args>...>> told;
        const Connection hears = event.Connect([&](const auto&... all) { told.emplace(all...); });
        Answer(reply);
        call();
        EXPECT_TRUE(RunFramesUntil([&] { return told.has_value(); }));
        return told.value();
    }

    StandInServer server;
    VXManager& client = SceneObject::Create("VXManager").Add<VXManager>();
    std::shared_ptr<VXUser> oak = VXUser::Make("username", "Oak"), elm = VXUser::Make("username", "Elm");
    std::shared_ptr<VXClan> clan = std::make_shared<VXClan>("{01234567-89AB-cdef-0123-456789abcdef}");

private:
    std::mutex m_lock;
    std::string m_reply;
};

}
