/*
 * Checks the overlays that are drawn above the game: a turning circle, a progress bar made of
 * picture files and a full-screen background image. The picture tests write their own files into a
 * temporary resource root, which must be there before the overlay is asked for. What is on screen
 * is then found by its type in the UI tree, and frames are run to let it turn, change or load.
 */
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Picture.h"
#include "services/platform/EngineBGImageManager.h"
#include "services/platform/PlatformTypes.h"
#include "services/platform/QVProgressBar.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

static SceneObject& Screen() { return UiRoot::Get().Object(); }

TEST(QVProgressBar_Circle, TurnsInItsCornerWhileItShows)
{
    RegisterPlatformTypes();
    QVProgressBar_Circle::ShowProgressBar(ProgressBarPosition::LEFT_TOP);
    // Showing the circle again while it is up is allowed, and the later call decides its corner.
    QVProgressBar_Circle::ShowProgressBar(ProgressBarPosition::RIGHT_BOTTOM, 6, 20);
    ASSERT_TRUE(QVProgressBar_Circle::IsProgressBarActive());
    auto* shown = Screen().GetInChildren<QVProgressBar_Circle>();
    Quat before = UiPlayer::Find(*shown, "arc").LocalRotation();
    UiPlayer::RunFrames(15); // the time in which the circle turns by 90 degrees
    // The inverse of the earlier rotation leaves just the turn made since then, so the check
    // doesn't depend on the angle at the start.
    EXPECT_NEAR(glm::degrees(glm::angle(glm::inverse(before) * UiPlayer::Find(*shown, "arc").LocalRotation())), 90.0f,
                0.5f);
    Vec3 place = UiPlayer::Find(*shown, "circle").LocalPosition();
    // Positions count from the middle of the screen with y upwards, so bottom right is half the
    // width and minus half the height, each moved 56 units inwards.
    EXPECT_FLOAT_EQ(place.x, UiRoot::Width() * 0.5f - 56.0f);
    EXPECT_FLOAT_EQ(place.y, -UiRoot::Height * 0.5f + 56.0f);

    QVProgressBar_Circle::HideProgressBar();
    EXPECT_FALSE(QVProgressBar_Circle::IsProgressBarActive());
    // Hiding it a second time must do no harm.
    QVProgressBar_Circle::HideProgressBar();
}

TEST(QVProgressBar, ShowsItsPicturesInTurn)
{
    RegisterPlatformTypes();
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    // The pictures don't exist yet, so the call has to leave nothing on screen.
    QVProgressBar::ShowFrameProgressBar(ProgressBarPosition::CENTER, 2, 1);
    EXPECT_FALSE(Screen().GetInChildren<QVProgressBar>()) << "there is nothing to show";
    // The pictures are 8 and 9 pixels wide, so the width alone tells which one is showing.
    for (int i = 0; i < 2; ++i)
        ASSERT_TRUE(
            Files::Write(Text::Format("{0}/StreamingAssets/QuovaneGamesPlugins/ProgressBar/{1}.png", package.Path(), i),
                         PictureWriter::ToPng(*Texture::Create(8 + i, 8, TextureFormat::Rgba))));
    QVProgressBar::ShowFrameProgressBar(ProgressBarPosition::CENTER, 2, 1);
    const auto* picture = Screen().GetInChildren<Picture>();
    ASSERT_TRUE(picture);
    std::set<float> widths;
    // The set keeps each width once: three samples must show both pictures, whichever comes first.
    for (int half = 0; half < 3; ++half) {
        UiPlayer::RunFrames(30);
        widths.insert(picture->NaturalSize().x);
    }
    EXPECT_THAT(widths, testing::ElementsAre(8.0f, 9.0f));
    QVProgressBar::HideProgressBar();
    EXPECT_FALSE(Screen().GetInChildren<QVProgressBar>());
}

TEST(EngineBGImageManager, CoversTheScreenAndTellsOfAPictureThatCantBeRead)
{
    RegisterPlatformTypes();
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    std::string folder = package / "StreamingAssets/QuovaneGamesPlugins/";
    ASSERT_TRUE(Files::Write(folder + "hall.png", PictureWriter::ToPng(*Texture::Create(8, 8, TextureFormat::Rgba))));
    ASSERT_TRUE(Files::Write(folder + "broken.png", "no picture"));

    std::vector<bool> answers;
    // One file is missing, one is no picture and one is good. The answers come with the next
    // frame, in the order of the calls, and a failure is told as false.
    for (const char* name : {"none.png", "broken.png", "hall.png"})
        EngineBGImageManager::InitializeImage(name, [&](bool isRead) { answers.push_back(isRead); });
    EXPECT_TRUE(answers.empty());
    UiPlayer::RunFrames();
    EXPECT_THAT(answers, testing::ElementsAre(false, false, true));
    EXPECT_FALSE(Screen().GetInChildren<EngineBGImageManager>()) << "it hides until it is to show";
    EngineBGImageManager::ShowImage("hall.png");
    UiPlayer::RunFrames();
    auto* picture = Screen().GetInChildren<Picture>();
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->Height(), picture->Width()) << "it keeps its shape";
    // The picture is square and must be at least as wide as the screen to cover it.
    EXPECT_GE(static_cast<float>(picture->Width()), UiRoot::Width());
    EngineBGImageManager::HideAndDestroyImage();
    // Hiding also gives up the loaded image, so it would have to be initialized again.
    EXPECT_FALSE(EngineBGImageManager::IsImageAlreadyInitialized());
}
