#include "player/ads/AdBreaks.h"

#include "game/GameManager.h"
#include "game/kinds/eGameMode.h"
#include "player/ads/QVAdSupportManager.h"
#include "services/ads/OfferWall.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/UIManager.h"

/// Returns the placement of the adverts that appear on this screen; null if there are none.
static const char* PlacementOf(UIManager::MenuState screen)
{
    using enum UIManager::MenuState;
    switch (screen) {
    case HOME:
        return "home_screen";
    case EVENTS:
    case ALLIANCE:
        return "events";
    case STORY:
        return "episode";
    case STORE:
        return "store";
    case LOOT:
        return "loot";
    case SQUAD:
        return "superstar";
    default:
        return nullptr;
    }
}

AdBreaks::AdBreaks()
{
    const auto onScreen = [](UIManager::MenuState screen) {
        const char* placement = PlacementOf(screen);
        if (placement)
            GameManager::m_instance->StartRoutine(QVAdSupportManager::ShowInterstitialAd_Delay(placement, 1.0f));
    };
    const auto onLeaving = [] {
        GameManager::m_instance->StartRoutine(QVAdSupportManager::ShowInterstitialAd_Delay("exit", 1.0f));
    };
    const auto onFight = [](UIManager::GameState state) {
        // no advert after a match between two devices, since the other player may be waiting for this one
        if (state == UIManager::GameState::RESULTS && GameManager::Mode() != eGameMode::LOCAL_MULTIPLAYER)
            QVAdSupportManager::ShowInterstitialAd("FightEnd");
    };
    const auto onPause = [](bool isPaused) {
        if (!isPaused) OfferWall::CollectReward();
    };
    m_listening.push_back(GameManager::OnGameInitializationCompleted.Connect(QVAdSupportManager::Initialize));
    m_listening.push_back(UIManager::OnMenuUITransitionEvent.Connect(onScreen));
    m_listening.push_back(UIManager::OnMenuQuitPopupEvent.Connect(onLeaving));
    m_listening.push_back(UIManager::OnGameUITransitionEvent.Connect(onFight));
    m_listening.push_back(PluginsManager::OnApplicationPaused.Connect(onPause));
}
