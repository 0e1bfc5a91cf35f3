// Accounts: creating, finding, linking them to the social network, and changing between them.
#include "backend/QV_Login.h"
#include "backend/QV_Player.h"
#include "backend/async/UserNameRules.h"
#include "backend/client/VXUser.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "online/AsyncGameManager.h"
#include "player/XpLevels.h"
#include "player/save/PlayerSaveData.h"
#include "services/platform/QVNativeShortcutIconUtil.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <array>

using Backend = QV_AsyncMultiplayer;

/// Returns details about the player that the social network has told, and that the game's servers don't know yet. The
/// keys are the servers' names for them.
static Backend::TextMap NewsOf(const FacebookController& social, const VXUser* known)
{
    const std::pair<const char*, const std::string&> said[] = {{"FB_Email", social.m_Email},
                                                               {"FB_PicUrl", social.m_ProfilePictureURL},
                                                               {"first_name", social.m_FirstName},
                                                               {"last_name", social.m_LastName}};
    Backend::TextMap news;
    for (const auto& [name, value] : said)
        if (!value.empty() && !(known && known->Attribute(name) == value)) news[name] = value;
    return news;
}

void AsyncGameManager::CreateAccount(Text userName, QV_Username_Type type)
{
    Backend::NewLogin login{.userName = userName, .uType = type, .skipAutoLogin = true};
    if (type == QV_Username_Type::Facebook) {
        login.attribs = NewsOf(*m_social, nullptr);
        login.attribs["fbid"] = m_social->FB_ID;
        login.attribs["FB_ID"] = m_social->FB_ID;
    }
    login.attribs["roles"] = "Normal";
    Backend::Instance()->CreateLogin(login, userName);
}

/// Makes the game open the current mode again after its restart. Some modes need an account: a player who signs in
/// there has to restart the game, and wants to go on in the same place.
static void ReturnHereAfterRestart()
{
    using enum UIManager::MenuState;
    const UIManager::MenuState here = UIManager::GetStateMenu();
    if (std::ranges::count(std::array{VERSUS, RIVALS, VEXHOLD, EVENTS, ALLIANCE}, here) > 0)
        QVNativeShortcutIconUtil::SetShortcutIconLaunchValue(EnumText(here));
}

/// Saves the new login, and asks the player to restart the game. The next start logs in, finds no save at the server,
/// and sends this device's.
void AsyncGameManager::OnAccountCreated(Text userName)
{
    Backend::SaveLogin(userName, {}, QV_Login_Type::UserName, true);
    PlayerPrefsManager::SetBool(newKey, true);
    PlayerPrefsManager::Save();
    StartRoutine(OfferRestart());
}

bool AsyncGameManager::IsFirstQuestionAboutNewAccount()
{
    if (!Backend::IsInitialized() || !PlayerPrefsManager::GetBool(newKey)) return false;
    PlayerPrefsManager::DeleteKey(newKey);
    return CanSignIn();
}

/// Whether a dialog can be shown: not during a fight, and not before the menu's scene is loaded, since that would close
/// it.
static bool IsInMenu() { return GameManager::MayBeginAnew() && UIManager::GetState() == UIManager::UIState::MENU; }

Routine AsyncGameManager::OfferRestart()
{
    co_await Until(IsInMenu);
    ReturnHereAfterRestart();
    // Closes popups that have opened by themselves, since the question about the restart would wait behind them.
    Ref<PopupManager> popups = PopupManager::GetInstance();
    while (popups && popups->GetPopupActive()) popups->DeactivatePopup();
    Ref<PanelPopupOk> popup = Popups::Ask<PanelPopupOk>(
        {},
        [](const std::string&, PopupButtonClick, PopUpBase* dialog) {
            dialog->ClosePopup(true);
            GameManager::m_instance->RelaunchGame();
        },
        Texts::Get("k_LOGIN_RELOAD_TITLE"), Texts::Get("k_LOGIN_RELOAD_MSG"), Texts::Get("k_BUTTON_RESTART"), false);
    if (popup) popup->restrictBackbutton = true;
}

/// The preference that keeps the social network's account with which the player has just signed in. The game links it
/// to the player's own account after the restart, so that other devices find the same progress.
static constexpr const char* returnKey = "ReturnsAs";

bool AsyncGameManager::RestartGame(const QV_Login& account, Text returnsAs, bool wasGuest)
{
    PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
    if (!save.Loaded()) return false; // the game is about to restart already, since the player has answered twice

    save.SetDirty(eSave::ALL, true, false); // stores the current state for the player's return
    if (!PlayersHere::StoreCurrent()) {
        Popups::Open<PanelPopupOk>(Texts::Get("k_POP_SAVING_HEADER"), Texts::Get("k_POP_SAVING_REFUSED"), false);
        return false;
    }
    // Tells the server that the previous account no longer belongs to this device. Otherwise, the server would offer
    // that account if the device's data were lost.
    if (Backend::IsInitialized())
        wasGuest ? Backend::Instance()->LeaveDevice("Delinking")
                 : Backend::Instance()->UpdateDeviceID({}, Backend::userName, "Delinking");
    ReturnHereAfterRestart();
    GameManager::m_instance->StartOver([account, returnsAs = returnsAs] {
        account.userName.empty() ? Backend::ResetCache()
                                 : Backend::SaveLogin(account.userName, {}, QV_Login_Type::UserName, true);
        localUserName.clear();
        PluginsManager::DeleteQVPluginsData(); // also deletes the services' data, which belongs to the previous account
        PanelNotification::RemoveAll();
        PlayersHere::ChangeTo(account.vx_id);
        if (!account.userName.empty()) PlayerPrefsManager::SetString(returnKey, returnsAs);
    });
    return true;
}

// --- Finding accounts

void AsyncGameManager::FindProfiles(const Backend::TextMap& who, const std::function<void(const Profiles&)>& take)
{
    Backend::Instance()->SearchProfiles(
        who, ReplyTag("profiles").When(Backend::OnSearchProfilesSuccessEvent, Bind(this, take)));
}

/// Asks the player a question in front of the loading screen, which would cover it otherwise.
static void AskAtStart(const char* tag, PopupManagerButtonDelegate answer, const PanelPopupYesNo::Question& question)
{
    Ref<PanelPopupYesNo> popup = Popups::Ask<PanelPopupYesNo>(tag, std::move(answer), question);
    if (!popup) return;
    popup->restrictBackbutton = true;
    popup->PutOverLoading();
}

void AsyncGameManager::OfferProfile(const QV_Login& profile)
{
    AskAtStart("YESNO_ProfileSelect",
               Bind(this,
                    [this, profile](const std::string&, PopupButtonClick click, PopUpBase* dialog) {
                        dialog->ClosePopup(true);
                        if (click == PopupButtonClick::LeftButtonClick) return AskForNewProfile(profile);
                        Backend::Instance()->Login(profile.userName, QV_Login_Type::UserName, {});
                    }),
               {.title = Texts::Get("k_POP_PROFILE_HEADER"),
                .info = Texts::Format("k_POP_PROF_EXISTS_MSG", profile.name),
                .left = Texts::Get("k_NEW"),
                .right = Texts::Get("k_BUTTON_CONTINUE"),
                .positive = true,
                .hasCloseButton = false});
}

/// Asks again whether the player wants a new profile, since the player may have answered too fast.
void AsyncGameManager::AskForNewProfile(const QV_Login& found)
{
    AskAtStart("YESNO_ProfileNew",
               Bind(this,
                    [this, found](const std::string&, PopupButtonClick click, PopUpBase* dialog) {
                        dialog->ClosePopup(true);
                        click == PopupButtonClick::RightButtonClick ? PlayWithoutAccount() : OfferProfile(found);
                    }),
               {.title = Texts::Get("k_POP_PROFILE_HEADER"),
                .info = Texts::Format("k_POP_PROFILE_CREATE_NEW", found.name),
                .hasCloseButton = false});
}

// --- The social network

bool AsyncGameManager::CanSignIn()
{
    if (!FacebookController::IsOffered() || !GetInstance() || !GetInstance()->m_social) return false;
    return !Backend::IsInitialized() || !Backend::Instance()->player->IsFBLinked();
}

void AsyncGameManager::SignIn() { m_social->Login(Bind(this, &AsyncGameManager::OnSignedIn)); }

void AsyncGameManager::OnSignedIn(bool hasWorked)
{
    if (!hasWorked) return OnLoginMessage(Texts::Get("k_POP_LOGIN_FB_F"));
    SendToken([this] { FindProfiles({{"fbid", m_social->FB_ID}}, [this](const Profiles& found) { LinkTo(found); }); });
}

/// Sends the social network's token, which the server must have before a request names the network's account.
void AsyncGameManager::SendToken(const std::function<void()>& then)
{
    const auto refuse = [then](int, Text) {
        if (then) OnLoginMessage(Texts::Get("k_POP_LOGIN_FB_F"));
    };
    const auto goOn = [then] {
        if (then) then();
    };
    Backend::Instance()->SetAccessToken(QV_Login_Type::Facebook, m_social->FB_ID, m_social->m_AccessToken,
                                        m_social->m_AccessTokenExpiry,
                                        ReplyTag("token")
                                            .When(Backend::OnSetFacebookTokenSuccessEvent, Bind(this, goOn))
                                            .When(Backend::OnSetFacebookTokenFailureEvent, refuse));
}

void AsyncGameManager::LinkTo(const Profiles& profiles)
{
    if (profiles.empty())
        return FindProfiles({{"former_fbid", m_social->FB_ID}},
                            [this](const Profiles& found) { LinkSignedOutPlayer(found); });
    const bool isPlayers = Backend::IsInitialized() && std::ranges::any_of(profiles, [](const QV_Login& profile) {
                               return Backend::IsMatched(profile.userName);
                           });
    if (isPlayers) {
        Backend::Instance()->UpdateProfile(NewsOf(*m_social, Backend::Instance()->currentPlayerUser.get()), {});
        return OnLoginMessage(Texts::Get("k_POP_LOGIN_FB_LINKED"));
    }
    // Sends the token first: with it, the server accepts this device for the account.
    SendToken([found = profiles.front()] { OnSyncSocialAccount(found); });
}

/// Waits until the menu can show a dialog, since a fight may have begun in the meantime, and then asks the player the
/// question `info`.
static Routine AskWhoPlays(std::string info, std::function<void(bool isYes)> answer)
{
    co_await Until(IsInMenu);
    const auto take = [answer](const std::string&, PopupButtonClick click, PopUpBase* dialog) {
        dialog->ClosePopup(true);
        answer(click == PopupButtonClick::RightButtonClick);
    };
    const PanelPopupYesNo::Question question{
        .title = Texts::Get("k_POP_PROFILE_HEADER"), .info = info, .positive = true, .hasCloseButton = false};
    Ref<PanelPopupYesNo> popup;
    Popups::OverOthers([&] { popup = Popups::Ask<PanelPopupYesNo>("YESNO_PlayedHere", take, question); });
    if (!popup) co_return answer(false);
    popup->restrictBackbutton = true;
}

static int LevelOf(const PlayersHere::Player& player)
{
    XpLevels levels;
    (void)levels.LoadData(player.xpLevels);
    return levels.GetCurrentXpLevel();
}

/// Returns the player's name; for guests without one, a name with their level, so that they can be told apart.
static std::string NameOf(const PlayersHere::Player& player)
{
    if (!player.name.empty()) return player.name;
    return Texts::Get("k_POP_LOGIN_GUEST") + " (" + Texts::Format("k_PLAYER_LEVEL", LevelOf(player)) + ")";
}

/// Returns the login of a player on this device, as it was when they left.
static QV_Login LoginOf(const PlayersHere::Player& player)
{
    QV_Login login;
    login.vx_id = player.id;
    login.userName = player.userName;
    login.name = NameOf(player);
    return login;
}

/// Returns the current player's name.
static std::string NameHere(const PlayersHere::Player& here)
{
    return QV_AsyncMultiplayer::IsInitialized() ? AsyncGameManager::GetUserName() : NameOf(here);
}

/// Called if no player is linked to the social network's account. Asks whether the player is one of those who were
/// linked to it and have signed out, the latest one first: people sign out on a device that they sell, for example, and
/// want to go on playing on another.
void AsyncGameManager::LinkSignedOutPlayer(Profiles profiles)
{
    const std::vector<PlayersHere::Player> playersHere = PlayersHere::PlayersOfNetwork(m_social->FB_ID);
    const auto isKnownHere = [&](const QV_Login& profile) {
        return (Backend::IsInitialized() && Backend::IsMatched(profile.userName)) ||
               std::ranges::count(playersHere, profile.vx_id, &PlayersHere::Player::id) > 0;
    };
    if (profiles.empty() || std::ranges::any_of(profiles, isKnownHere)) return AskIfLinkedByMistake(playersHere);
    const QV_Login latest = profiles.back();
    profiles.pop_back();
    OfferReturn("k_POP_PROFILE_EXISTS_L", latest, [=, this] { LinkSignedOutPlayer(profiles); });
}

/// Called if the social network's account was linked to a player of this device, perhaps the current one, or to nobody.
/// Whoever has signed in may have taken the current player's progress by mistake, and wants to go back to their own. So
/// if the device has others, or if this progress had another account before, the game asks whose it is.
void AsyncGameManager::AskIfLinkedByMistake(const std::vector<PlayersHere::Player>& others)
{
    const PlayersHere::Player here = PlayersHere::Current();
    if (here.networkId != m_social->FB_ID || (others.empty() && here.networkBefore.empty()))
        return OnUnknownSocialAccount(others);
    const auto answer = [=, this](bool isHe) {
        if (isHe) return LinkPlayer(false);
        PlayersHere::ForgetNetworkId();
        OnUnknownSocialAccount(others, true);
    };
    StartRoutine(AskWhoPlays(Texts::Format("k_POP_PROF_EXISTS_MSG", NameHere(here)), Bind(this, answer)));
}

/// Called if the server knows no player for the account of the social network with which the player has signed in. Asks
/// whether it is the account of one of the players whose data is on this device: one who has signed out, has never
/// signed in, or has lost their account. Each start asks again, since the server may only lack its data for a while.
/// `isAnother`: the player has said already that they aren't the current one.
void AsyncGameManager::OnUnknownSocialAccount(std::vector<PlayersHere::Player> playersHere, bool isAnother)
{
    if (playersHere.empty()) return LinkPlayer(isAnother);
    const PlayersHere::Player last = playersHere.front();
    playersHere.erase(playersHere.begin());
    FindProfiles({{"vxid", last.id}}, [=, this](const Profiles& profiles) {
        OfferReturn("k_POP_PROF_EXISTS_MSG", profiles.empty() ? LoginOf(last) : profiles.front(),
                    [=, this] { OnUnknownSocialAccount(playersHere, isAnother); });
    });
}

void AsyncGameManager::OfferReturn(const char* question, const QV_Login& profile,
                                   const std::function<void()>& otherwise)
{
    const auto answer = [=, this](bool isHe) {
        if (!isHe) return otherwise();
        RestartGame(profile, m_social->FB_ID);
    };
    const std::string name = profile.name.empty() ? Texts::Get("k_POP_LOGIN_GUEST") : profile.name;
    StartRoutine(AskWhoPlays(Texts::Format(question, name), Bind(this, answer)));
}

void AsyncGameManager::LinkReturnedPlayer()
{
    const std::string network = PlayerPrefsManager::GetString(returnKey);
    PlayerPrefsManager::DeleteKey(returnKey);
    if (!network.empty()) Backend::Instance()->LinkAccount(QV_Login_Type::Facebook, {.id = network}, {});
}

/// Links the social network's account to the current player, but first asks whether it is theirs. Somebody else may
/// have signed in on this device, such as a friend who only wanted to see whether they have an account. A guest may
/// also have signed in with a mistyped name, to which no account belongs. A player whose account is closed to this
/// device is no guest: that progress stays with its owner's account. `isAnother`: the player has said already that it
/// isn't theirs.
void AsyncGameManager::LinkPlayer(bool isAnother)
{
    const PlayersHere::Player here = PlayersHere::Current();
    const std::string name = NameHere(here);
    const auto begin = [this](bool isWanted) {
        isWanted ? void(RestartGame({})) : OnLoginMessage(Texts::Get("k_POP_LOGIN_FB_F"));
    };
    const auto link = [=, this](bool isHe) {
        if (!isHe)
            return void(StartRoutine(AskWhoPlays(Texts::Format("k_POP_PROFILE_OWN_GAME", name), Bind(this, begin))));
        const FacebookController& social = *m_social;
        if (!Backend::IsInitialized())
            return CreateAccount(UserNameRules::NumberFor(social.FB_ID), QV_Username_Type::Facebook);
        Backend::Instance()->LinkAccount(
            QV_Login_Type::Facebook,
            {social.FB_ID, social.m_Email, social.m_ProfilePictureURL, social.m_FirstName, social.m_LastName}, {});
    };
    if (isAnother) return link(false);
    if (!here.networkId.empty() && here.networkId != m_social->FB_ID) {
        StartRoutine(AskWhoPlays(Texts::Format("k_POP_PROF_EXISTS_MSG", name), Bind(this, link)));
    } else if (!Backend::IsInitialized()) {
        const std::string& first = m_social->m_FirstName;
        const std::string newName = first.empty() ? Texts::Get("k_NO_FB_NAME") : first;
        StartRoutine(AskWhoPlays(Texts::Format("k_POP_PROFILE_NO_ACCOUNT", newName), Bind(this, link)));
    } else {
        link(true);
    }
}

// --- Signing out

static void TellStillSignedIn() { PanelNotificationText::AttemptShowText(Texts::Get("k_POP_LOGIN_FB_DISC_F")); }

/// Asks whether the player signs out, and goes on playing on this device.
static void AskToSignOut()
{
    const auto disconnect = [] {
        if (!Backend::IsInitialized()) return;
        Backend::Instance()->DeLinkSocialAccount(
            QV_Login_Type::Facebook,
            ReplyTag().Either(Backend::OnDeLinkSocialAccountSuccessEvent, [] {}, TellStillSignedIn));
    };
    Popups::Ask<PanelPopupYesNo>(
        "YESNO_Disconnect", IfYes(disconnect),
        PanelPopupYesNo::Question{.title = Texts::Get("k_FACEBOOK_SIGNIN_ACTIVE"),
                                  .info = Texts::Format("k_POP_LOGIN_FB_DISC", Backend::userName)});
}

void AsyncGameManager::SignOut()
{
    const std::optional<PlayersHere::Player> before = PlayersHere::PlayerBefore();
    // on a device of their own, players are guests until they sign in
    if (!before || (before->isGuest && LevelOf(*before) <= 1)) return AskToSignOut();
    const auto answer = [this, before = *before](bool isHe) {
        isHe ? void(StartRoutine(GoBackTo(before))) : AskToSignOut();
    };
    StartRoutine(AskWhoPlays(Texts::Format("k_POP_PROF_EXISTS_MSG", NameOf(*before)), Bind(this, answer)));
}

/// Goes back to who played here before. First stores the current player's progress at the servers, since this device
/// can't do so later.
Routine AsyncGameManager::GoBackTo(PlayersHere::Player before)
{
    PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
    const auto isIdle = [&] { return !save.IsBusySaving; };
    co_await Until(isIdle);
    save.SetDirty(eSave::ALL, true, true);
    co_await Until(isIdle);
    if (save.IsFailedSaving) co_return TellStillSignedIn();
    RestartGame(LoginOf(before), {}, true);
}
