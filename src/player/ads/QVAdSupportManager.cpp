#include "player/ads/QVAdSupportManager.h"

#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/ads/AdMonetizationVariables.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/ads/AdMediationManager.h"
#include "services/ads/OfferWall.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

static int64_t videoAdDisplayTime = 0;

static bool IsTutorialActive() { return !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1); }

bool QVAdSupportManager::IsVideoAvailable(const std::string& placement)
{
    return AdMediationManager::HasVendor() && !IsTutorialActive() && AdMonetizationVariables().IsForRewardedVideo() &&
           GameManager::IsNetworkConnected() && AdMediationManager::IsAdAvailable(AdType::AD_REWARD_VIDEO, placement);
}

static void ShowNoNetwork()
{
    constexpr const char* tag = "Offline";
    if (PopupManager::GetInstance()->GetActivePopupTag() != tag)
        Popups::Ask<PanelPopupOk>(
            tag, [](const std::string&, PopupButtonClick, PopUpBase* popup) { popup->ClosePopup(true); },
            Texts::Get("k_POP_NETWORK_HEADER"), Texts::Get("k_POP_NETWORK_INACTIVE"), Texts::Get("k_BUTTON_RETRY"),
            false);
}

void QVAdSupportManager::ShowVideoRewardAd(const std::string& placement, std::function<void(bool isEarned)> answer)
{
    constexpr int64_t secondsBetween = 5;
    const int64_t now = GameManager::TimeInSeconds();
    // whether a video was shown a moment ago; false if the clock went back, so that the next video may be shown at once
    const bool hasJustShown = videoAdDisplayTime <= now && now < videoAdDisplayTime + secondsBetween;
    const bool isConnected = GameManager::IsNetworkConnected();
    if (!isConnected) ShowNoNetwork();
    if (!isConnected || hasJustShown || !IsVideoAvailable(placement))
        return MainThread::Post([answer = std::move(answer)] { answer(false); });
    videoAdDisplayTime = now;
    AudioManager::Instance().PauseAudio(true);
    AdMediationManager::Show(AdType::AD_REWARD_VIDEO, placement, [answer = std::move(answer)](bool isSeen) {
        AudioManager::Instance().PauseAudio(false);
        answer(isSeen);
    });
}

int64_t QVAdSupportManager::LastVideo() { return videoAdDisplayTime; }

void QVAdSupportManager::ShowInterstitialAd(const std::string& placement)
{
    if (!AdMediationManager::HasVendor() || IsTutorialActive() || !AdMonetizationVariables().IsForInterstitial() ||
        !GameManager::IsNetworkConnected())
        return;
    if (!AdMediationManager::IsAdAvailable(AdType::AD_INTERSTITIAL, placement))
        return AdMediationManager::Preload(AdType::AD_INTERSTITIAL, placement);
    AudioManager::Instance().PauseAudio(true);
    AdMediationManager::Show(AdType::AD_INTERSTITIAL, placement,
                             [](bool) { AudioManager::Instance().PauseAudio(false); });
}

Routine QVAdSupportManager::ShowInterstitialAd_Delay(std::string placement, float seconds)
{
    co_await Seconds(seconds);
    ShowInterstitialAd(placement);
}

// --- Tasks of a partner

bool QVAdSupportManager::IsOfferwallEnabled()
{
    return OfferWall::IsAvailable() && AdMonetizationVariables::IsValidOfferWallInstallDays();
}
void QVAdSupportManager::ShowOfferWall() { OfferWall::Show(); }

static void CreditGold(int amount)
{
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, amount, "OFFERWALL");
    if (auto* save = GameManager::Manager<PlayerSaveData>()) save->Save(false, false, false);
}

void QVAdSupportManager::Initialize()
{
    constexpr int usualAge = 16;
    videoAdDisplayTime = 0;
    OfferWall::Initialize(CreditGold);
    OfferWall::CollectReward();
    AdMediationManager::Initialize(GameBalancingPlugin::GetVariableValue("Legal_Consent_Age", usualAge), [] {
        return AdMediationManager::Viewer{static_cast<int>(PlayerData::Current().m_totalAmountSpent),
                                          PlayerData::Level()};
    });
}
