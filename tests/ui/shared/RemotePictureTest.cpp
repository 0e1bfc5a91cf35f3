#include "ui/shared/RemotePicture.h"
#include "engine/data/Storage.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Picture.h"
#include "services/utilities/Util.h"
#include "support/Frames.h"

#include <gtest/gtest.h>

/// As if it had been downloaded before.
static std::string OnTheDevice(const std::string& url, int width)
{
    const auto picture = Texture::Create(width, 2, TextureFormat::Rgba);
    EXPECT_TRUE(Storage::Write("GameImages/" + Util::GenerateMD5FromString(url), PictureWriter::ToPng(*picture)));
    return url;
}

TEST(RemotePicture, ShowsWhatWasAskedForLast)
{
    const std::string wide = OnTheDevice("https://pictures.test/wide", 8);
    const std::string narrow = OnTheDevice("https://pictures.test/narrow", 4);
    Picture& shown = SceneObject::Create("Shown").Add<Picture>();
    Picture& reused = SceneObject::Create("Reused").Add<Picture>();
    Picture& gone = SceneObject::Create("Gone").Add<Picture>();
    RemotePicture::Show(gone, wide);
    RemotePicture::Show(reused, wide);
    RemotePicture::Show(reused, "PackagedBackground");
    RemotePicture::Show(shown, wide);
    RemotePicture::Show(shown, narrow);
    gone.Object().DestroyNow();
    EXPECT_TRUE(RunFramesUntil([&] { return shown.GetTexture() != nullptr; }));
    (void)RunFramesUntil([] { return false; }, 0.2);
    EXPECT_EQ(shown.GetTexture()->Width(), 4);
    EXPECT_FALSE(reused.GetTexture());
}
