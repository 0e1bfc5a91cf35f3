#include "ui/shared/PopupGuest.h"

#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/render/PictureReader.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"

#include <gtest/gtest.h>

/// Whether a column of the picture shows a part of the figure.
static bool IsTouched(const Bitmap& figure, int x)
{
    constexpr uint8_t faint = 20;
    for (int y = 0; y < figure.height; ++y)
        if (figure.pixels[static_cast<size_t>((y * figure.width + x) * 4 + 3)] > faint) return true;
    return false;
}

TEST(PopupGuest, IsNoWrestlerWhoseArmsWouldBeCutOff)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Visited", "<dialog size='900x500'/>");
    SceneObject& popup = *Templates::Make("Visited", UiRoot::Get().Object());
    const auto& guest = *popup.GetInChildren<PopupGuest>();
    const Vec4 shown = guest.Get<Picture>()->TextureRect();
    int figures = 0;
    for (const std::string& path : Resources::ListFiles("03_UI_Assets/Textures/Heroes")) {
        const std::string name = path.substr(path.rfind('/') + 1, path.rfind('.') - path.rfind('/') - 1);
        const Result<Bitmap> figure = PictureReader::Read(Resources::ReadFile(path).value_or(""));
        if (!figure || Text::Contains(guest.spreading, name)) continue;
        ++figures;
        const auto width = static_cast<float>(figure->width);
        EXPECT_FALSE(IsTouched(*figure, static_cast<int>(shown.x * width) - 1)) << name;
        EXPECT_FALSE(IsTouched(*figure, static_cast<int>(shown.z * width) + 1)) << name;
    }
    EXPECT_GT(figures, 0);
    popup.DestroyNow();
}
