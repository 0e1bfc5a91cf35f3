#include "ui/shared/RemotePicture.h"
#include "engine/data/Storage.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/FightTypes.h"
#include "screens/UiFramework.h"
#include "services/utilities/Util.h"
#include "support/Frames.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <gtest/gtest.h>

/// Stores a picture on the device as if it had been downloaded before.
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

TEST(RemotePicture, TakesThePlaceOfAnIconUntilTheTileShowsSomethingElse)
{
    UiFramework::Start();
    RegisterFightTypes(); // registers the types of abilities, which are read together with the team managers
    const std::string url = OnTheDevice("https://pictures.test/offer", 8);
    const ItemInfo product(eItemCategory::GACHA, 1, 0, 0, 1), other(eItemCategory::CURRENCY, 0, 0, 5, 1);
    const auto tiles = Templates::MakeMany<PanelMenuItemObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                                UiRoot::Get().Object(), 2, "Tile{0}");
    PanelMenuItemObject &shown = *tiles[0], &reused = *tiles[1];
    for (PanelMenuItemObject* each : {&shown, &reused}) {
        each->EnableItem(product, false);
        each->ShowPicture(url);
        EXPECT_TRUE(each->spriteIcon->IsEnabled()) << "until it has come";
    }
    reused.EnableItem(other, false);
    EXPECT_TRUE(RunFramesUntil([&] { return shown.textureCharacter->IsEnabled(); }));
    (void)RunFramesUntil([] { return false; }, 0.2);
    EXPECT_FALSE(shown.spriteIcon->IsEnabled()) << "it would show through";
    EXPECT_FALSE(reused.textureCharacter->IsEnabled());
    EXPECT_TRUE(reused.spriteIcon->IsEnabled());
    shown.EnableItem(product, false); // the store does this whenever it updates its shelves
    shown.ShowPicture(url);
    EXPECT_TRUE(shown.textureCharacter->IsEnabled()) << "it blinks";
}
