#include "screens/profile/PanelPopupPlayerProfile.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/kinds/ePasses.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/story/StoryModeManager.h"
#include "modes/versus/VexholdProgressionData.h"
#include "online/AsyncAlliance.h"
#include "online/AsyncGameManager.h"
#include "online/Question.h"
#include "player/AllianceAccess.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "player/profile/PlayerProfileData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/players/MemberActions.h"
#include "screens/alliance/players/PanelMenuSocialUserObject.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "screens/profile/PanelPopUpTitleSystem.h"
#include "screens/profile/PanelPopupLogin.h"
#include "screens/profile/PanelPopupPlayerProfileStatObject.h"
#include "screens/profile/PanelPopupProfileIconSelect.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/ProfilePicture.h"
#include "ui/shared/Rows.h"
#include "ui/shared/UserLine.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupPlayerProfile);

void PanelPopupPlayerProfile::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, texturePicture, labelPlayerNameAndAllianceTag, labelPlayerLevel, objSeasonPass, objVipPassType,
            spriteTitle, labelCurrTitle, objContent, objWho, objOwn, buttonPicture, buttonSignIn, objFavourite, objBest,
            gridTopCharacters, gridStats, objAllianceStats, textureAllianceIcon, labelAllianceName,
            labelPlayerAllianceRole, gridButtons, buttonPromote, buttonDemote, buttonTransfer, buttonKick);
    MEMBERS(f, &PanelPopupPlayerProfile::OnButton_Name, &PanelPopupPlayerProfile::OnButton_Picture,
            &PanelPopupPlayerProfile::OnButton_Titles, &PanelPopupPlayerProfile::OnButton_SignIn,
            &PanelPopupPlayerProfile::OnButton_Promote, &PanelPopupPlayerProfile::OnButton_Demote,
            &PanelPopupPlayerProfile::OnButton_Transfer, &PanelPopupPlayerProfile::OnButton_Kick,
            &PanelPopupPlayerProfile::OnButton_Alliance);
    SKIPPED(f, m_user, m_other);
}

// --- The player's results

using Stats = std::vector<std::pair<const char*, int64_t>>;

/// Returns the results that the servers keep of every player.
static Stats StatsOf(const PlayerProfileData& profile)
{
    Stats stats = {{"k_PROFILE_WRESTLERS", profile.TotalNumberOfHeroes},
                   {"k_PROFILE_RATING", profile.TotalBaseHeroRating},
                   {"k_PROFILE_VERSUS_SINGLE", profile.TotalVersus1V1FightsWon},
                   {"k_PROFILE_VERSUS_TAG", profile.TotalVersusFightsWon},
                   {"k_PROFILE_VERSUS_STREAK", profile.HighestVersusWinStreak},
                   {"k_PROFILE_TOURS", profile.TotalExtendedStoryFightsCompleted}};
    if (AllianceAccess::IsAllowed()) {
        stats.emplace_back("k_PROFILE_GIFTS", profile.AllianceGiftsGiven);
        stats.emplace_back("k_PROFILE_LOYALTY", profile.AllianceLoyaltyEarned);
        stats.emplace_back("k_PROFILE_ALLIANCE_EVENTS",
                           profile.AllianceNormalEventsComplete + profile.AllianceBGEventsComplete);
    }
    return stats;
}

/// Returns further results of the local player, which only this device knows.
static Stats OwnStats()
{
    const PlayerProgressionData& progress = PlayerProgressionData::Current();
    const auto story = StoryModeManager::Current().GetStoryModeData(StoryModeProgressionData::mainStory);
    int bouts = 0;
    if (const auto cage = VexholdProgressionData::Of(VexholdProgressionData::FindForPlayer()))
        for (int node = 0; node < VexholdProgressionData::nodes; ++node)
            bouts += cage->GetNodeStatus(node) == eStatus::COMPLETED;
    return {{"k_PROFILE_EPISODES", story ? story->m_totalEpisodesPlayed : 0},
            {"k_PROFILE_RIVALS", progress.m_PvPProgressionData.m_PvPStatsData.Rivals.WinCount},
            {"k_PROFILE_EVENT_STREAK", progress.m_pveCommonData.HighestWinStreak},
            {"k_PROFILE_CAGE", bouts}};
}

/// Shows the results in the grid, in lines of equal length over the whole width. Those that are still 0 are left out.
static void ShowStats(Grid& grid, Stats stats)
{
    std::erase_if(stats, [](const auto& stat) { return stat.second == 0; });
    const auto rows = Rows::MakeRows<PanelPopupPlayerProfileStatObject>(
        grid, "03_UI_Assets/Prefabs/Popup/PanelPopupPlayerProfileStatObject", stats.size());
    constexpr int width = 1145, gap = 7, mostInLine = 5;
    const int count = std::max(static_cast<int>(rows.size()), 1), lines = (count + mostInLine - 1) / mostInLine;
    grid.maxPerLine = (count + lines - 1) / lines;
    grid.cellWidth = static_cast<float>(width) / static_cast<float>(grid.maxPerLine);
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->Show(Texts::Get(stats[i].first), stats[i].second);
        rows[i]->Get<Widget>()->SetWidth(static_cast<int>(grid.cellWidth) - gap);
    }
    grid.Reposition();
}

// --- Whose it is

/// Shows the player's alliance, if there is one. Its crest and rating are known only if the profile was written in the
/// same alliance, or if it is the local player's own.
void PanelPopupPlayerProfile::ShowAlliance(const PlayerProfileData& profile, const std::string& name, ClanRole role)
{
    const auto own = PanelMenuAllianceBase::MyClan();
    const bool isOwn = own && own->name == name, isKnown = isOwn || profile.AllianceName == name;
    const std::string &tag = isOwn ? own->tag : profile.AllianceTag, roleText = AsyncAlliance::RoleText(role);
    const auto rating = isOwn ? static_cast<int64_t>(std::ceil(own->profileScores.hp)) : profile.AllianceRating;
    const bool hasAlliance = !name.empty() && AllianceAccess::IsAllowed();
    objAllianceStats->SetActive(hasAlliance);
    constexpr float toMiddle = -34.0f; // into the room that an alliance would need
    objWho->SetLocalY(hasAlliance ? 0.0f : toMiddle);
    textureAllianceIcon->SetTexture(!isKnown ? nullptr
                                    : isOwn  ? AlliancePictures::CrestOf(*own)
                                             : AlliancePictures::Crest("Alliance_" + profile.AllianceIcon));
    labelAllianceName->SetText(ClanTitle::Of(isKnown ? tag : "", name));
    labelPlayerAllianceRole->SetText(isKnown ? Texts::Format("k_PROFILE_ROLE", roleText, rating) : roleText);
}

void PanelPopupPlayerProfile::ShowPopup()
{
    untilDestroyed.Add(PlayerSaveData::OnProfileChanged, this, &PanelPopupPlayerProfile::ShowOwn);
    untilDestroyed.Add(AsyncGameManager::OnAsyncUserName, this, [this](const std::string&) { ShowOwn(); });
    ShowOwn();
    Reports::Record("OnPlayer_Profile", {{"profile", PlayerProfileData::Mine()}});
    QuestCallbackManager::VisitSection(eQuestVisitSectionType::PLAYER_PROFILE);
}

void PanelPopupPlayerProfile::ShowOwn()
{
    const PlayerProfileData profile = PlayerProfileData::Mine();
    Show(AsyncGameManager::GetUserName(), profile);
    texturePicture->SetTexture(ProfilePicture::PictureOf(PlayerData::Current()));
    const auto clan = PanelMenuAllianceBase::MyClan();
    ShowAlliance(profile, clan ? clan->name : "", clan ? PanelMenuAllianceBase::Player()->clanRole : ClanRole::none);
    LoadButtons();
    buttonPicture->SetActive(RemoteSwitches::Get().IsProfileIconEditEnabled);
    buttonSignIn->Object().SetActive(AsyncGameManager::CanSignIn());
    buttonSignIn->Object().GetInChildren<Label>(true)->SetText(PanelPopupLogin::SignInText());
    objOwn->Get<Grid>()->Reposition();
    Stats stats = StatsOf(profile);
    std::ranges::copy(OwnStats(), std::back_inserter(stats));
    ShowStats(*gridStats, std::move(stats));
}

void PanelPopupPlayerProfile::ShowPopup(const std::string& userName)
{
    using Backend = QV_AsyncMultiplayer;
    objContent->SetActive(false);
    Question::Ask(
        Backend::OnGetProfileSuccessEvent,
        [userName](Backend& backend, Question::Tag tag) { backend.GetProfile(userName, tag); },
        Bind(this, [this](const User* user) { user ? ShowUser(*user) : ShowNoData(); }), true);
    QuestCallbackManager::VisitSection(eQuestVisitSectionType::PLAYER_PROFILE);
}

void PanelPopupPlayerProfile::ShowNoData()
{
    ClosePopup(true);
    PanelPopupOk::OpenOverOthers(Texts::Get("k_PROFILE_TITLE"), Texts::Get("k_PLAYER_PROFILE_DATA_ERROR"));
}

void PanelPopupPlayerProfile::ShowUser(const User& user)
{
    m_user = PanelMenuSocialUserObject::WithAlliance(*user);
    ShowOther(user->name, user->extras);
    LoadButtons();
}

static void TellOfMember(const std::string& userName, const PlayerProfileData& profile)
{
    const auto best = profile.TopCharacters.empty() ? nullptr : profile.TopCharacters.front();
    Reports::Record(
        "Alliance_Member_VP",
        {{"best", best ? EnumText(best->m_CharacterName) + "|" + EnumText(best->m_RarityType) : "None|NONE"},
         {"rating", profile.TotalBaseHeroRating},
         {"wrestlers", profile.TotalNumberOfHeroes},
         {"level", profile.PlayerLevel}});
}

void PanelPopupPlayerProfile::ShowOther(const std::string& name, const std::string& extras)
{
    m_other = std::make_shared<PlayerProfileData>();
    m_other->Load(extras);
    const PlayerProfileData& profile = *m_other;
    const bool isUnknown = profile.PlayerLevel < 1 || profile.TotalNumberOfHeroes < 1 || profile.TopCharacters.empty();
    if (isUnknown && !(m_user && MemberActions::With(*m_user).kick)) return ShowNoData();
    objContent->SetActive(true);
    TellOfMember(m_user ? m_user->userName : name, profile);
    Show(name, profile);
    if (isUnknown) { // the player is unknown, but a leader may still want to remove them from the alliance
        labelPlayerLevel->SetText(Texts::Get("k_PLAYER_PROFILE_DATA_ERROR"));
        labelPlayerLevel->SetColor({1.0f, 0.3f, 0.3f});
    }
    texturePicture->SetTexture(ProfilePicture::PictureOf(profile));
    objOwn->SetActive(false);
    // the alliance's own data about members are newer than their profiles
    const auto own = PanelMenuAllianceBase::MyClan();
    const User member = own && m_user ? own->GetMember(m_user->userName) : nullptr;
    const ClanRole role = member ? member->clanRole : m_user ? m_user->clanRole : ClanRole::none;
    ShowAlliance(profile, member ? own->name : m_user ? m_user->clanName : profile.AllianceName, role);
    ShowStats(*gridStats, StatsOf(profile));
}

void PanelPopupPlayerProfile::Show(const std::string& name, const PlayerProfileData& profile)
{
    const int64_t now = GameManager::TimeInSeconds();
    const eSubscriptionVipPassType vipPass = profile.GetValidVipPass(now);
    labelPlayerNameAndAllianceTag->SetText(name);
    labelPlayerNameAndAllianceTag->SetColor(VipPassManager::ColorOf(vipPass));
    labelPlayerLevel->SetText(Texts::Format("k_PLAYER_LEVEL", profile.PlayerLevel));
    objSeasonPass->SetActive(profile.IsSeasonPassValid(now));
    UserLine::ShowVipPass(*objVipPassType, vipPass);
    PanelPopUpTitleSystem::ShowWorn(*spriteTitle, *labelCurrTitle, profile.GetActiveTitle());
    ShowTopCharacters(profile);
}

/// The best wrestler has a large card, the others stand beside it.
void PanelPopupPlayerProfile::ShowTopCharacters(const PlayerProfileData& profile)
{
    const auto show = [this](PanelMenuSquadObject& card, const std::shared_ptr<COwnedCharacter>& owned) {
        const CharacterDetails& shown = *owned->m_character;
        card.InitSquad(shown, !m_other);
        m_other ? card.EnableSquad(eSquadState::ALL, shown) : card.EnableSquadAll();
        card.OnSelect = [owned, isMine = !m_other] { Popups::Open<PanelPopUpAbility>(*owned->m_character, isMine); };
    };
    const auto& best = profile.TopCharacters;
    objFavourite->Object().SetActive(!best.empty());
    if (!best.empty()) show(*objFavourite, best.front());
    const auto cards = Rows::MakeRows<PanelMenuSquadObject>(
        *gridTopCharacters, "03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject", best.empty() ? 0 : best.size() - 1);
    for (size_t i = 0; i < cards.size(); ++i) {
        constexpr float small = 0.7f;
        cards[i]->Object().SetLocalScale(Vec3(small));
        show(*cards[i], best[i + 1]);
    }
    gridTopCharacters->Reposition();
    objBest->SetActive(!cards.empty());
}

// --- Buttons for the leaders of the player's alliance

void PanelPopupPlayerProfile::LoadButtons()
{
    const MemberActions::Allowed allowed = m_user ? MemberActions::With(*m_user) : MemberActions::Allowed();
    buttonPromote->SetActive(allowed.promote);
    buttonDemote->SetActive(allowed.demote);
    buttonTransfer->SetActive(allowed.transfer);
    buttonKick->SetActive(allowed.kick);
    gridButtons->Reposition();
}

void PanelPopupPlayerProfile::OnButton_Promote()
{
    MemberActions::Promote(m_user);
    ClosePopup(true);
}
void PanelPopupPlayerProfile::OnButton_Demote()
{
    MemberActions::Demote(m_user);
    ClosePopup(true);
}
void PanelPopupPlayerProfile::OnButton_Transfer()
{
    MemberActions::Transfer(m_user);
    ClosePopup(true);
}
void PanelPopupPlayerProfile::OnButton_Kick()
{
    MemberActions::Kick(m_user);
    ClosePopup(true);
}

void PanelPopupPlayerProfile::OnButton_Alliance()
{
    const auto own = PanelMenuAllianceBase::MyClan();
    const std::string clan = m_user ? m_user->clanId : own ? own->id : "";
    if (!clan.empty()) PanelPopupAllianceClanInfo::OpenForAlliance(clan);
}

// --- Changes that the local player can make

void PanelPopupPlayerProfile::OnButton_Name() { Popups::Open<PanelPopupLogin>(); }
void PanelPopupPlayerProfile::OnButton_SignIn() { PanelPopupLogin::OpenToSignIn(); }

void PanelPopupPlayerProfile::OnButton_Picture()
{
    if (!m_other && RemoteSwitches::Get().IsProfileIconEditEnabled) ChoosePicture();
}

void PanelPopupPlayerProfile::ChoosePicture()
{
    auto choose = [](int index, const std::string& icon) {
        if (index >= 0) PlayerData::Current().SetCustomProfileIcon(icon);
    };
    Popups::Open<PanelPopupProfileIconSelect>(choose);
}

// --- Those of others are shown, too

void PanelPopupPlayerProfile::OnButton_Titles()
{
    if (m_other)
        Popups::Open<PanelPopUpTitleSystem>(*m_other);
    else
        Popups::Open<PanelPopUpTitleSystem>();
}
