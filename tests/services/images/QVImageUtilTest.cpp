/*
 * Checks that pictures are downloaded once, kept in storage and loaded from there. The tests
 * alternate between LoadFromUrlIfExist, which finds a picture only after a download, and a helper
 * that downloads a list of addresses and returns those that failed. A local server supplies the
 * answers and counts the requests.
 */
#include "services/images/QVImageUtil.h"
#include "engine/data/Storage.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "services/utilities/Util.h"
#include "support/Frames.h"
#include "support/servers/StandInServer.h"

#include <filesystem>
#include <gmock/gmock.h>

// Runs frames until the download reports its end, which it must also do for an empty list and for
// one with failures, but not before the call returns.
static std::vector<std::string> Failures(const std::vector<std::string>& urls)
{
    std::vector<std::string> failures;
    bool isDone = false;
    QVImageUtil::DownloadImagesFromUrl(
        urls, [&] { isDone = true; }, [&](const std::string& url, const std::string&) { failures.push_back(url); });
    EXPECT_FALSE(isDone) << "the caller should go on before the answer comes";
    EXPECT_TRUE(RunFramesUntil([&] { return isDone; }));
    return failures;
}

TEST(QVImageUtil, KeepsPicturesOnTheDevice)
{
    StandInServer server;
    server.On("/banner", {.body = PictureWriter::ToPng(*Texture::Create(6, 4, TextureFormat::Rgba))});
    // Answered with success but no picture, so it has to count as a failure and must not be kept.
    server.On("/login", {.body = "<html>Who are you?</html>"});
    const std::string banner = server.Url("/banner"), login = server.Url("/login"), none = server.Url("/none");
    EXPECT_FALSE(QVImageUtil::LoadFromUrlIfExist(banner, true, true));
    EXPECT_THAT(Failures({banner, login, banner, none}), testing::UnorderedElementsAre(login, none));
    EXPECT_THAT(Failures({banner}), testing::IsEmpty());
    EXPECT_THAT(Failures({}), testing::IsEmpty());
    EXPECT_EQ(server.Requests("/banner").size(), 1u);
    const std::shared_ptr<Texture> shown = QVImageUtil::LoadFromUrlIfExist(banner, true, true);
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->Width(), 6);
    EXPECT_FALSE(QVImageUtil::LoadFromUrlIfExist(login, true, true));
    EXPECT_FALSE(QVImageUtil::LoadFromUrlIfExist("", true, true));
}

TEST(QVImageUtil, FetchesADamagedOneAgain)
{
    StandInServer server;
    const std::string picture = PictureWriter::ToPng(*Texture::Create(2, 2, TextureFormat::Rgba));
    server.On("/", {.body = picture});
    // Files are named by the MD5 of their address, which lets the test put damaged data exactly
    // where the loader looks.
    const std::string path = "GameImages/" + Util::GenerateMD5FromString(server.Url());
    // One is no picture at all, the other begins like a proper PNG and breaks off halfway.
    for (const std::string& kept : {std::string("half a pic"), picture.substr(0, picture.size() / 2)}) {
        ASSERT_TRUE(Storage::Write(path, kept));
        EXPECT_FALSE(QVImageUtil::LoadFromUrlIfExist(server.Url(), true, true));
        EXPECT_THAT(Failures({server.Url()}), testing::IsEmpty());
        EXPECT_TRUE(QVImageUtil::LoadFromUrlIfExist(server.Url(), true, true));
    }
}
