#include "services/remotedata/NewsFeed.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "services/utilities/Util.h"
#include "support/servers/RemoteDataServer.h"

// The text in more goes in as it stands after a comma, so it has to hold at least one JSON member
// and no comma at its end.
static std::string Item(int id, int position, const std::string& more)
{
    return R"({"feedId":)" + std::to_string(id) + R"(,"position":)" + std::to_string(position) + "," + more + "}";
}

static GameBalancingPlugin::NewsFeedList News()
{
    std::optional<GameBalancingPlugin::NewsFeedList> list;
    GameBalancingPlugin::GetNewsFeedList([&](const auto& found, bool) { list = found; }, true);
    EXPECT_TRUE(RunFramesUntil([&] { return list.has_value(); }));
    return list.value_or(GameBalancingPlugin::NewsFeedList());
}

TEST(NewsFeed, BringsItsPicturesAndForgetsThoseOfOldNews)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    auto picture = Texture::Create(2, 2, TextureFormat::Rgba);
    server.On("/a.png", StandInReply{.body = PictureWriter::ToPng(*picture)});
    std::string url = R"("urlBanner":")" + server.Url("/a.png") + R"(")";
    // Feed 8 stands second here but comes out first, because position 1 goes before position 2.
    // The blanks and capital in " Yes " don't keep it from counting as true.
    server.Answer(R"({"newsFeeds":[)" + Item(7, 2, R"("feedVersion":1,"isNew":" Yes ",)" + url) + "," +
                  Item(8, 1, R"("language":"../..",)" + url) + "]}");
    ASSERT_TRUE(InitializeGameBalancing());
    GameBalancingPlugin::NewsFeedList news = News();
    ASSERT_EQ(news.size(), 2u);
    EXPECT_EQ(news[0]->id, 8);
    EXPECT_FALSE(news[0]->banner.texture) << "its language is no folder";
    EXPECT_TRUE(news[1]->isNewsFeedNew);
    ASSERT_TRUE(news[1]->banner.texture);
    EXPECT_EQ(news[1]->banner.texture->Width(), 2);
    news[1]->SetCanShowFlag(false);

    News(); // pictures that are on the device aren't downloaded again
    EXPECT_EQ(server.Requests("/a.png").size(), 1u);

    // Version 2 replaces version 1, so the feed's folder goes and the canShow flag set to false
    // above is true again.
    server.Answer(R"({"newsFeeds":[)" + Item(7, 2, R"("feedVersion":2,)" + url) + "]}");
    ASSERT_TRUE(InitializeGameBalancing());
    EXPECT_FALSE(Util::IsDirectoryExist(NewsFeed::FolderOf(7)));
    EXPECT_TRUE(News().at(0)->canShow);

    server.Answer(R"({"newsFeeds":[)" + Item(7, 2, url) + "," + Item(8, 2, url) + "]}");
    ASSERT_TRUE(InitializeGameBalancing());
    EXPECT_TRUE(News().empty()) << "two in one place";
}
