#include "online/AsyncAlliance.h"

#include "backend/async/QV_AsyncMultiplayer.h"

#include <gmock/gmock.h>

using enum AsyncAlliance::AllianceAPIs;

TEST(AsyncAlliance, TellsOfErrorsOfItsOwnRequestsOnly)
{
    AsyncAlliance alliance;
    std::vector<AsyncAlliance::AllianceAPIs> came;
    const Connection hears =
        AsyncAlliance::OnAllianceServerResponse.Connect([&](const AsyncAlliance::AllianceServerRespond& response) {
            EXPECT_FALSE(response.isSuccess);
            EXPECT_EQ(AsyncAlliance::GetTag(std::any_cast<std::string>(response.response.back())), "page 2");
            came.push_back(response.apiType);
        });
    alliance.currentRunningAPI = Search;
    const std::string tag = alliance.SetTag("page 2");
    EXPECT_EQ(AsyncAlliance::GetTag(tag), "page 2");
    QV_AsyncMultiplayer::OnServerErrorEvent(-20, "broken", "somebody else's");
    EXPECT_EQ(alliance.currentRunningAPI, Search);
    QV_AsyncMultiplayer::OnServerErrorEvent(-20, "broken", tag);
    EXPECT_EQ(alliance.currentRunningAPI, None) << "it isn't waited for any more";
    alliance.currentRunningAPI = JoinRequest;
    QV_AsyncMultiplayer::OnNetworkFailureEvent(-10, "gone", tag);
    EXPECT_EQ(alliance.currentRunningAPI, JoinRequest) << "that one goes on";
    EXPECT_THAT(came, testing::ElementsAre(ServerError, NetworkError));
}
