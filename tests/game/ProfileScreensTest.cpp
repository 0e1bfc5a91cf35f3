// Changes to the player's name and looks, which others see.
#include "backend/QV_Login.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "game/StartedGame.h"
#include "online/AsyncGameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/PlayerProfileData.h"
#include "roster/CharacterDetails.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/home/PanelPopupEula.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopUpTitleSystemObject.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/profile/PanelPopupPlayerProfileStatObject.h"
#include "screens/profile/PanelPopupProfileIconSelect.h"
#include "screens/profile/PanelPopupProfileIconSelectObject.h"
#include "screens/profile/PanelPopupProfileSelect.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <gmock/gmock.h>

using ProfileScreens = GameTest;

// Opens nothing itself: the caller has already clicked or called for the popup. This runs the game
// for 0.6 seconds so that it can appear, then finds it by type and takes a picture under the given
// name.
template <class Popup> static Popup& Open(const char* picture)
{
    UiPlayer::RunSeconds(0.6f);
    auto* popup = Scenes::FindComponent<Popup>();
    EXPECT_TRUE(popup);
    UiPlayer::Picture(picture);
    return *popup;
}

TEST_F(ProfileScreens, ChangeNamePictureAndTitle)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    ItemInventory& items = player.m_inventory->m_ItemsInventory;
    items.AddProfileIcons(static_cast<eProfileIcon>(2), "");
    items.AddTitles(static_cast<eTitle>(1), "");
    items.AddTitles(static_cast<eTitle>(3), "");
    UiPlayer::RunSeconds(1.5f);
    const Component& topBar = *UIManager::GetInstance()->GetPlayer();
    UiPlayer::Click(topBar, "objPlayer");
    auto& profile = Open<PanelPopupPlayerProfile>("profile");

    UiPlayer::Click(profile, "buttonName");
    auto& login = Open<PanelPopupLogin>("profile_name");
    // This name must be refused, so the player is still a guest after the click.
    login.inputName->SetValue("Bot_1");
    UiPlayer::Click(login, "buttonCreate"); // does nothing, since the button is disabled for such a name
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    // The field drops the space and the "#", so "K i#m" becomes "Kim", the name the top bar shows
    // after the click. The info label has to say why characters went missing.
    login.inputName->SetValue("K i#m");
    EXPECT_EQ(login.labelInfo->Text(), Texts::Get("k_USER_CHAR_KINDS")) << "why letters are missing";
    UiPlayer::Click(login, "buttonCreate");
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(UiPlayer::TextOf(topBar, "labelName"), "Kim");
    // Renames through the manager instead of the dialog, so the top bar must follow the name
    // without any popup passing it on.
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Kit"));
    EXPECT_EQ(UiPlayer::TextOf(topBar, "labelName"), "Kit") << "the dialog may be closed by then";

    // Kept as a reference because the same sprite is read twice: tinted while no picture is
    // chosen, and back to the default colour once one is.
    const Sprite& frame = *Scenes::FindComponent<PanelMenuPlayer>()->spriteCharacterFrame;
    EXPECT_NE(frame.GetColor(), Color())
        << "the frame should have the colour for the stars of the player's best wrestler";
    UiPlayer::Click(profile, "buttonPicture");
    auto& icons = Open<PanelPopupProfileIconSelect>("profile_pictures");
    auto pictures = icons.gridIcons->Object().GetAllInChildren<PanelPopupProfileIconSelectObject>();
    // Selecting a picture that isn't owned must change nothing and leave the popup usable, since
    // the next clicks go to the same list.
    UiPlayer::Click(pictures.at(2)->Object()); // the player doesn't own this picture
    UiPlayer::Click(icons, "selectButton");
    EXPECT_EQ(player.m_customProfileIcon, "");
    UiPlayer::Click(pictures.at(1)->Object());
    UiPlayer::Click(icons, "selectButton");
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(player.m_customProfileIcon, "Profile_03");
    EXPECT_EQ(frame.GetColor(), Color());

    UiPlayer::Click(profile, "buttonTitles");
    auto& titles = Open<PanelPopUpTitleSystem>("profile_titles");
    UiPlayer::Click(titles.table->Object().Child(1));
    UiPlayer::Click(titles, "applyButton");
    EXPECT_EQ(player.GetActiveTitle(), static_cast<eTitle>(1));
    // The text is compared with its markup, so the colour tag in front of the title is part of the
    // expected value.
    EXPECT_EQ(UiPlayer::TextOf(topBar, "labelTitle"), "[79D9F0]Crowd favourite");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("title_worn");
}

TEST_F(ProfileScreens, ShowANameAsItIsWritten)
{
    StartGame();
    QV_Login account;
    // FACADE consists only of hex digits, so the bracketed part has the same form as a colour tag
    // such as [79D9F0]. A label that uses markup would swallow it if the name were put in as it
    // is.
    account.name = "[FACADE]Ann";
    const auto popup = Popups::Open<PanelPopupProfileSelect>(account);
    std::string read;
    // Collects what a player would read: markup is stripped where a label uses it, and other
    // labels count as they stand. A name taken for a tag would thus lose its first part and not be
    // found below.
    for (const Label* label : popup->Object().GetAllInChildren<Label>())
        read += label->UsesMarkup() ? Markup::Strip(label->Text()) : label->Text();
    // Splitting gives one piece more than there are matches, so 3 pieces mean that the name occurs
    // twice.
    EXPECT_EQ(Text::Split(read, account.name).size(), 3u)
        << "the name should stand in the question, and above that account's wrestlers";
}

TEST_F(ProfileScreens, TellOfWrestlersAsTheyAreTrained)
{
    StartGame();
    CharacterDetails& titan = *PlayerData::Current().GetTopCharacters(1).front()->m_character;
    // Ranks count from 0 in the data but from 1 on screen: rank 1 set here is expected as "2 /" in
    // the popup. It is set before the profile opens, so that the profile is built from the trained
    // wrestler.
    titan.InitCharacterDetailsForRankAndLevel(1, 0, 0);
    Popups::Open<PanelPopupPlayerProfile>();
    auto& profile = Open<PanelPopupPlayerProfile>("profile_trained");
    UiPlayer::Click(profile.objFavourite->Object());
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>();
    ASSERT_TRUE(popup);
    EXPECT_THAT(popup->labelRank->Text(), testing::HasSubstr("2 /"));
}

TEST_F(ProfileScreens, TellOfOthersWhatTheServerKeeps)
{
    StartGame();
    PlayerProfileData other;
    // Fills the profile from the player's own data first, then replaces the fields checked below
    // with values that are easy to tell apart.
    other.UpdateMyProfileData();
    other.PlayerLevel = 12;
    other.TotalVersusFightsWon = 3456;
    other.AllianceName = "Oak Street";
    other.AllianceTag = "OAK";
    other.AllianceIcon = "07";
    other.AllianceRating = 12345;
    other.AllianceGiftsGiven = 17;
    // The profile is handed over as packed text, so packing and reading back are tested along with
    // the display.
    Popups::Open<PanelPopupPlayerProfile>()->ShowOther("Mara", other.Pack());
    auto& profile = Open<PanelPopupPlayerProfile>("profile_other");
    // The label holds the name alone, although the profile has an alliance tag; the tag is
    // expected with the alliance's name instead, as "[OAK] Oak Street".
    EXPECT_EQ(profile.labelPlayerNameAndAllianceTag->Text(), "Mara");
    EXPECT_EQ(profile.labelPlayerLevel->Text(), "Level 12");
    EXPECT_FALSE(profile.objOwn->IsSetActive());
    std::vector<std::string> stats;
    for (const auto* stat : profile.gridStats->Object().GetAllInChildren<PanelPopupPlayerProfileStatObject>())
        stats.push_back(stat->labelValue->Text());
    // Other stats may stand beside these two, in any order. Numbers are grouped by thousands, so
    // 3456 reads "3,456".
    EXPECT_THAT(stats, testing::IsSupersetOf({"3,456", "17"}));
    // Contains compares whole entries, so this rejects a stat that is just "0", not one with a
    // zero among its digits, such as "10".
    EXPECT_THAT(stats, testing::Not(testing::Contains("0")));
    EXPECT_EQ(profile.labelAllianceName->Text(), "[OAK] Oak Street");
    EXPECT_THAT(profile.labelPlayerAllianceRole->Text(), testing::HasSubstr("12,345"));
    EXPECT_TRUE(profile.textureAllianceIcon->GetTexture());
    // The first profile has to be gone before the next part, or the search for a profile popup
    // below would find it and fail.
    profile.ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    // Opened first so that another popup is already there when the failed request reports itself;
    // the message must still become the active one.
    Popups::Open<PanelPopupEula>();
    Popups::Open<PanelPopupPlayerProfile>("nobody"); // doesn't open, since there is no server
    UiPlayer::RunSeconds(0.5f);
    EXPECT_FALSE(Scenes::FindComponent<PanelPopupPlayerProfile>());
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupOk>()) << "before whatever else is open";
}
