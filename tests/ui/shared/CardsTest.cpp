// The cards of wrestlers and team managers.
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/FightTypes.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eShowType.h"
#include "screens/UiFramework.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/PanelPopupItemInfo.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"

#include <gtest/gtest.h>

// Makes a card under the common UI root. The framework is started and the fight types are
// registered before the template is made, so a test can fill the card at once. The caller has to
// destroy the card, or it stays under the root for the tests that follow.
template <class Card> static Ref<Card> MakeCard(const char* name)
{
    UiFramework::Start();
    RegisterFightTypes(); // needed for the characters' abilities
    return Templates::Make<Card>(std::string("03_UI_Assets/Prefabs/Menu/") + name, UiRoot::Get().Object());
}

// Returns a copy of Titan's master data, so a test can change ratings in it without changing the
// collection that other tests read.
static std::shared_ptr<CharacterDetails> Somebody(eRarity rarity = eRarity::STAR_1)
{
    return std::make_shared<CharacterDetails>(
        *Warehouse::Current().m_CharMasterCollection.GetCharacter(eCharacterNames::Titan, rarity));
}

TEST(Cards, HaveAPictureForAllStarsAndShows)
{
    UiFramework::Start();
    auto& sprite = SceneObject::Create("Sprite", &UiRoot::Get().Object()).Add<Sprite>();
    const auto expectFound = [&](const std::string& name) {
        sprite.SetSpriteName(name);
        EXPECT_TRUE(sprite.IsFound()) << name;
    };
    // Starts at -1, so a rarity below zero needs its pictures too, and stops before MAX, which is
    // just the end of the range.
    for (int rarity = -1; rarity < static_cast<int>(eRarity::MAX); ++rarity)
        for (bool list : {false, true}) {
            const auto stars = static_cast<eRarity>(rarity);
            expectFound(PanelMenuSquadObject::GetCharacterFrame(stars, list));
            // The overlay and the selection set the sprite themselves instead of returning a name,
            // so the sprite is asked afterwards whether it found its picture.
            PanelMenuSquadObject::SetCharacterFrameOverlay(sprite, stars, list);
            EXPECT_TRUE(sprite.IsFound()) << sprite.SpriteName();
            PanelMenuSquadObject::SetCharacterFrameSelect(sprite, stars, eSquadState::ALL, list);
            EXPECT_TRUE(sprite.IsFound()) << sprite.SpriteName();
            expectFound(PanelMenuSquadObject::GetRaritySprite(stars, list));
        }
    // A show may have no sprite, in which case its name is empty and there is nothing to look for.
    for (int show = 0; show < static_cast<int>(eShowType::MAX); ++show)
        if (const std::string name = PanelMenuSquadObject::GetShowSprite(static_cast<eShowType>(show)); !name.empty())
            expectFound(name);
    sprite.Object().DestroyNow();
}

TEST(Cards, ShowWhatBelongsToTheirState)
{
    using enum eSquadState;
    auto card = MakeCard<PanelMenuSquadObject>("PanelMenuSquadObject");
    // Puts what is switched on into one text, so that a step compares three widgets at once: a
    // shown card with its info but without its cover gives "card plate".
    const auto seen = [&] {
        return std::string(card->Object().IsSetActive() ? "card" : "") +
               (card->widgetInfo->IsSetActive() ? " plate" : "") + (card->widgetHidden->IsSetActive() ? " cover" : "");
    };
    struct Step
    {
        eSquadState state;
        const char* seen;
    };
    // One card goes through these steps in order, so each step also has to clear away what the one
    // before it left. Moving a step changes what is tested.
    for (const Step& step : {Step{ALL, "card plate"},
                             {HIDDEN, "card cover"},
                             {INACTIVE, "card"},
                             {SELECT, "card plate"},
                             // the plate of SELECT disappears, and PROGRESS shows neither plate nor cover
                             {PROGRESS, "card"},
                             {NONE, ""},
                             {INFO_TAG, "card plate"}}) {
        card->EnableSquad(step.state, *Somebody());
        EXPECT_EQ(seen(), step.seen) << EnumText(step.state);
    }
    card->DisableSquad();
    // Switches the object on behind the card's back. The second DisableSquad must hide it again,
    // although the card was disabled before.
    card->Object().SetActive(true);
    card->DisableSquad();
    EXPECT_EQ(seen(), "") << "somebody else had shown it";
    card->Object().DestroyNow();
}

TEST(Cards, RoundRatingsUpButForTheirLastHundredth)
{
    auto card = MakeCard<PanelMenuSquadObject>("PanelMenuSquadObject");
    auto somebody = Somebody();
    // The texts agree with taking 0.01 off and rounding up: 10.005 gives 9.995 and so 10, while
    // 10.02 gives 10.01 and so 11. 0.009 falls below zero and leaves the label empty.
    for (const auto& [rating, text] : {std::pair{0.009f, ""}, {10.005f, "10"}, {10.02f, "11"}, {1234.0f, "1,234"}}) {
        somebody->m_CharRating = rating;
        card->EnableSquad(eSquadState::ALL, *somebody);
        EXPECT_EQ(card->labelRating->Text(), text);
    }
    // m_CharRating is still 1234 from the loop, so the "10" below shows that EnableSquadSelect
    // takes the rating with the class bonus.
    somebody->m_CharRatingClassBonus = 10.005f;
    card->EnableSquadSelect(*somebody, nullptr);
    EXPECT_EQ(card->labelRating->Text(), "10") << "also before a fight, where others tell it as well";
    card->Object().DestroyNow();
}

TEST(Cards, FollowFreeAgentsAsLongAsTheyShowThem)
{
    auto card = MakeCard<PanelMenuSquadListObject>("PanelMenuSquadListObject");
    PlayerData& player = PlayerData::Current();
    // The event is static and shared by all characters, so Any() can tell whether a card is still
    // bound to it.
    auto& event = COwnedCharacter::OnAuthorityCharacterUpdatedEvent;
    for (eCharacterNames name : {eCharacterNames::Titan, eCharacterNames::Falcon})
        ASSERT_TRUE(player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, ""));
    player.GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1)->m_IsAuthority = true;
    // The same character is set twice on purpose. If the second call bound the card again, one
    // binding would be left over when Falcon takes Titan's place.
    for (int i = 0; i < 2; ++i) card->InitSquad(eCharacterNames::Titan, eRarity::STAR_1, true);
    card->EnableSquadAll();
    // The event's first value turns the frame green, and false brings back the colour of the
    // rarity.
    event(true, eCharacterNames::Titan, eRarity::STAR_1);
    EXPECT_EQ(card->spriteFrame->GetColor(), Color(0.0f, 1.0f, 0.0f, 1.0f));
    event(false, eCharacterNames::Titan, eRarity::STAR_1);
    EXPECT_EQ(card->spriteFrame->GetColor(), PanelMenuSquadObject::GetCharacterFrameColor(eRarity::STAR_1));
    card->InitSquad(eCharacterNames::Falcon, eRarity::STAR_1, true);
    EXPECT_FALSE(event.Any()) << "bound twice, it listened twice";
    // Binds the card once more, so that its destruction has a binding to remove.
    card->InitSquad(eCharacterNames::Titan, eRarity::STAR_1, true);
    card->Object().DestroyNow();
    UiPlayer::RunFrames();
    EXPECT_FALSE(event.Any()) << "it is gone";
    player.Clear();
}

TEST(Cards, OfManagersShowAnEmptyPlace)
{
    auto card = MakeCard<PanelMenuMgrObject>("PanelMenuMgrObject");
    card->InitSquad(eTeamManagerName::Baron, false);
    card->EnableSquadInfo();
    EXPECT_FALSE(card->widgetNone->IsSetActive());
    EXPECT_EQ(card->labelName->Text(), "BARON BELLOW");
    // The card that showed Baron is used again, so his plate and his picture have to go when the
    // place becomes empty.
    card->InitSquad(eTeamManagerName::NONE, true);
    card->EnableSquadInfo();
    EXPECT_TRUE(card->widgetNone->IsSetActive());
    EXPECT_FALSE(card->widgetInfo->IsSetActive());
    EXPECT_FALSE(card->textureManager->GetTexture());
    card->Object().DestroyNow();
}

TEST(Cards, TellWhoSomebodyIsWhereNothingElseIsMeant)
{
    auto card = MakeCard<PanelMenuSquadObject>("PanelMenuSquadObject");
    // Taps the card, gives the popup half a second to open and tells whether the item info is
    // there. The reference may be empty if there is no such popup, so it is tested before its
    // object is asked.
    const auto isTold = [&] {
        UiPlayer::RunFrames(2);
        UiPlayer::Click(card->Object());
        UiPlayer::RunSeconds(0.5f);
        const Ref<PanelPopupItemInfo> info = PopupManager::GetInstance()->GetPopup<PanelPopupItemInfo>();
        return info && info->Object().IsActive();
    };
    card->InitSquad(*Somebody(), false);
    card->EnableSquadHidden(*Somebody());
    EXPECT_FALSE(isTold()) << "nobody may know yet";
    card->EnableSquadAll();
    int taps = 0;
    // A card with a handler gives the tap to it and opens no info. Without one, as further down,
    // the same tap opens the info.
    card->OnSelect = [&] { ++taps; };
    EXPECT_FALSE(isTold());
    EXPECT_EQ(taps, 1);
    card->OnSelect = nullptr;
    EXPECT_TRUE(isTold());
    // The popup belongs to the manager and not to the card, so it is closed separately before the
    // card goes.
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    card->Object().DestroyNow();
}
