#include "ui/shared/LivingGuest.h"

#include "engine/render/Camera.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <set>

using Guests = GameTest;

/// The camera that draws the guest.
static const Camera& Watching(const LivingGuest& guest)
{
    const auto& picture = guest.Get<Picture>()->GetTexture();
    return **std::ranges::find(Camera::All(), picture, &Camera::target);
}

TEST_F(Guests, AreSeenWholeWhateverTheyDo)
{
    StartGame();
    TestLayouts layouts;
    layouts.Write("Visited", "<dialog size='900x500'/>");
    std::set<std::string> seen;
    for (const auto& [key, wrestler] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        if (!seen.insert(wrestler->GetCharacterIcon(false)).second) continue;
        SCOPED_TRACE(wrestler->GetNameDisplay());
        SceneObject& popup = *Templates::Make("Visited", UiRoot::Get().Object());
        LivingGuest& guest = *popup.GetInChildren<LivingGuest>();
        guest.Show(*wrestler);
        const Camera& camera = Watching(guest);
        for (int moment = 0; moment < 16; ++moment) {
            UiPlayer::RunSeconds(0.25f);
            for (const char* joint : {"Head", "HandL", "HandR", "FootL", "FootR"}) {
                const Vec3 place = camera.WorldToScreen(camera.Object().Parent()->FindDeep(joint)->Position());
                EXPECT_TRUE(camera.PixelRect().Contains(Vec2(place))) << joint;
            }
        }
        UiPlayer::Picture("guest_" + wrestler->GetCharacterIcon(false));
        popup.DestroyNow();
    }
    EXPECT_GE(seen.size(), 16u);
}
