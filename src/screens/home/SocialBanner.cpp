#include "screens/home/SocialBanner.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/render/Texture.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/profile/PanelPopupLogin.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

namespace {

constexpr const char *loginTag = "facebook_login", *followTag = "facebook_follow_us";
constexpr const char* hasFollowed = "FACEBOOK_FOLLOW_US";
// the address of the game's page in the social network; the text exists only if there is such a page
constexpr const char* pageLink = "k_FB_FOLLOW_US_LINK";

int Variable(const char* name) { return GameBalancingPlugin::GetVariableValue(name, 0); }

/// Gives the gold once for each player, on whichever device. An amount of 0 is noted as given, too.
void GiveOnce(const char* key, int gold, const char* title)
{
    const RewardItem reward(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), 0, gold);
    if (gold > 0) PanelMenuPlayer::OnToggleTallyEvent(false);
    if (!RewardLedger::Current().PayOnce(key, {reward}, "REWARD_FACEBOOK") || gold <= 0) return;
    Popups::Open<PanelPopupItemReward>(Texts::Get(title), "", std::vector{ItemInfo(reward)});
}

}

std::optional<UIFeed> SocialBanner::FindInvitation()
{
    constexpr int firstLevel = 3, position = 5;
    const bool canSignIn =
        PlayerData::Level() >= firstLevel && AsyncGameManager::CanSignIn() && Variable("ENABLE_FB_LOGIN_BANNER") == 1;
    const bool mayFollow = !canSignIn && Variable("ENABLE_FB_FOLLOW_US_BANNER") == 1 &&
                           PlayerPrefsManager::GetInt(hasFollowed) != 1 && Texts::Has(pageLink);
    if (!mayFollow && (!canSignIn || PlayerData::m_isFBLoginRewarded())) return std::nullopt;
    const std::string key = mayFollow ? "k_FB_NEWSFEED_FOLLOWUS_" : "k_FB_NEWSFEED_LOGIN_";
    const bool paysNothing = !mayFollow && LoginReward() == 0;
    return UIFeed{.tag = mayFollow ? followTag : loginTag,
                  .text =
                      paysNothing ? Texts::Get("k_LOGIN_ALERT_TITLE") : Texts::Format(key + "Heading", LoginReward()),
                  .subtext = Texts::Get(key + "Description"),
                  .banner = Resources::Load<Texture>("03_UI_Assets/Textures/NewsFeed/Squad"),
                  .position = position};
}

bool SocialBanner::IsInvitation(const UIFeed& feed) { return feed.tag == loginTag || feed.tag == followTag; }

/// Opens the invitation's page. This counts as following the game's page, since only the network's own client could
/// tell whether the player really does, and no build includes that client. For the same reason, nothing reports levels,
/// purchases and finished lessons to the network.
void SocialBanner::Open(const UIFeed& feed)
{
    if (feed.tag == loginTag) {
        if (AsyncGameManager::CanSignIn()) PanelPopupLogin::OpenToSignIn();
    } else if (PlayerPrefsManager::GetInt(hasFollowed) != 1 && Browser::Open(Texts::Get(pageLink))) {
        PlayerPrefsManager::SetInt(hasFollowed, 1);
        const int gold = Variable("FACEBOOK_FOLLOWUS_REWARD");
        GiveOnce("follow", gold, "k_FACEBOOK_FOLLOWUS_REWARD");
        Reports::Record("OnLoginReward", {{"source", "FB_Folow"}, {"gold", gold}});
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    }
}

int SocialBanner::LoginReward()
{
    return PlayerData::m_isFBLoginRewarded() ? 0 : std::max(Variable("FACEBOOK_LOGIN_REWARD"), 0);
}

bool SocialBanner::GiveLoginReward()
{
    const bool isLinked = Backend::IsInitialized() && Backend::Instance()->player->IsFBLinked();
    if (PlayerData::m_isFBLoginRewarded() || !isLinked) return false;
    const int gold = LoginReward();
    GiveOnce(PlayerData::loginReward, gold, "k_FACEBOOK_LOGIN_REWARD");
    Reports::Record("OnLoginReward", {{"source", "FB_Banner"}, {"gold", gold}});
    return gold > 0;
}
