// Requests between users, as the client sends them and the servers pass them on.
#include "backend/client/Operations.h"
#include "backend/client/VXFriend.h"
#include "backend/client/VXGifts.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"
#include "support/Hears.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>

using Vantorix::Events::Gifts, Vantorix::Events::Notifications, Vantorix::Events::Social;

namespace {

// Joins the client to a BackendServer that knows two players, Oak and Elm. Requests go to the
// server's URL, and their results come back as events.
class Friends : public testing::Test
{
protected:
    Friends()
    {
        for (const char* name : {"Oak", "Elm"}) server.AddPlayer({.attributes = Json::Members{{"username", name}}});
        client.app_id = "kravix";
        VXManager::SetBaseUrl(VXManager::ENVIRONMENT::SANDBOX, server.Url("/v1/app"));
    }
    // The body of a destructor runs before the members go, so the manager is gone while the server
    // still exists.
    ~Friends() override { client.Object().DestroyNow(); }

    /// Calls `ask`, waits for the event, and returns the event's first argument.
    template <class Answer, class Ask> static auto First(Answer& event, Ask ask)
    {
        return std::get<0>(Told(event, ask));
    }

    BackendServer server{{.isForDevelopment = true}};
    VXManager& client = SceneObject::Create("VXManager").Add<VXManager>();
    std::shared_ptr<VXUser> oak = VXUser::Make("username", "Oak"), elm = VXUser::Make("username", "Elm");
};

}

TEST_F(Friends, AreThoseWhoWereAskedAndAgreed)
{
    // Asks the server anew on each call, so the same lambda shows the list before and after Elm's
    // reply.
    const auto friends = [&] {
        return First(Social::OnFriendListRetrieved, [&] { elm->FetchFriends(SocialFilterMode::ALL, 0, 10, ""); });
    };
    EXPECT_TRUE(friends().empty());
    // Once Oak's requests are sent, this handler lets Elm list them. That in turn raises
    // OnFriendRequestsRetrieved, the event that First waits for below.
    const Connection sent =
        Social::OnFriendRequestsSent.Connect([&](int64_t, const std::string&) { elm->ListFriendRequests(""); });
    const auto requests = First(Social::OnFriendRequestsRetrieved, [&] { oak->SendFriendRequests({elm}, ""); });
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].sender->Attribute("username"), "Oak");

    ASSERT_TRUE(Hears(Social::OnFriendRequestReplied, [&] { elm->FriendRequestReply(requests[0], true, ""); }));
    const auto now = friends();
    ASSERT_EQ(now.size(), 1u);
    EXPECT_EQ(now[0].id, "Oak");
    EXPECT_EQ(now[0].status, VXFriendStatus::REGISTERED);
}

TEST_F(Friends, SendWhatOneOfThemHasAskedFor)
{
    const std::string id = server.AddItem(Json::Members{{"name", "medicine"}});
    // Elm needs a unit of the medicine to give away when Oak's request is answered.
    Tell(server, "inventory/user/username/Elm/" + id + "/credit", {{"units", "1"}});
    // Describes both what Oak asks for and what Elm sends in reply.
    const VXGiftItem medicine{.attribs = Json::Members{{"item", id}, {"quantity", "1"}}, .auto_process = true};
    const auto asked = First(Gifts::OnNewGiftRequestSuccess, [&] {
        VXGiftRequest::Create(oak, VXGiftRequestTarget::USERS, {{{"mode", "username"}, {"id", "Elm"}}}, {medicine}, 60,
                              "");
    });
    const auto requests =
        First(Gifts::OnListGiftsSuccess, [&] { elm->ListGiftRequests(0, 10, SortOrder::SORT_ASC, ""); });
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].request_id, asked.request_id);
    ASSERT_EQ(requests[0].items.size(), 1u);

    ASSERT_TRUE(Hears(Gifts::OnGiftReplySuccess, [&] { requests[0].Reply(*elm, {medicine}, true, ""); }));
    // StartNotificationLoop takes no user, so this static member has to say whose messages are
    // meant. It is set back at the end, since it would otherwise last into the next test.
    VXManager::User = oak;
    const auto messages =
        First(Notifications::OnNotificationMsgsReceived, [&] { VXManager::StartNotificationLoop(true, ""); });
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_EQ(messages[0].type, VXMsgType::MSG_TYPE_GIFT_RECEIVED);
    VXManager::User = nullptr;
}
