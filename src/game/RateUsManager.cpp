/*
 * Decides when to ask for a rating and remembers the answer. The constructor takes its limits from
 * the game variables, and UpdateBackendVars lets remote values replace them. Counted fights and
 * the timer decide in MayAsk whether AttemptShowPopup shows the popup, whose answer leads to
 * OpenStorePage or PostponeQuestion. These write the answer to the preferences at once, while the
 * fight count and the timer get there through Save.
 */
#include "game/RateUsManager.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/net/WebAddress.h"
#include "game/GameManager.h"
#include "player/save/TutorialProgressionData.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "services/utilities/ServiceSettings.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

RateUsManager::RateUsManager()
{
    const RateUsConfig& config = GameVariables::Instance().m_RateUsConfig;
    rateLaterCount = config.RateUsLaterCount;
    timePeriodBetweenInSeconds = config.TimePeriodForNextShowInSeconds;
    fightCountPerSession = config.FightCountPerSessionForShow;
    SetUrl(ServiceSettings::Get().storePageUrl);
}

void RateUsManager::SetUrl(const std::string& url)
{
    // A rejected address leaves the earlier one in place.
    if (!WebAddress::OnlySafe(url).empty()) URL = url;
}

/// Reads a remote number. -1 means that it is missing; `number` then stays as it is.
template <class T> static void Read(const char* key, T& number)
{
    T value = GameBalancingPlugin::GetVariableValue(key, T{-1});
    if (value != -1) number = value;
}

void RateUsManager::UpdateBackendVars()
{
    Read("RATEUS_INBETWEEN_TIME_SECS", timePeriodBetweenInSeconds);
    Read("RATEUS_POPUP_COUNTER", rateLaterCount);
    Read("RATEUS_FIGHTCOUNT_PER_SESSION", fightCountPerSession);
    SetUrl(PluginsManager::GetVariableValue("RATEUS_STORE_URL"));
}

void RateUsManager::CountFight()
{
    // Fights before this tutorial is complete don't count towards the limit.
    if (TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) ++fightCounterPerSession;
}

bool RateUsManager::MayAsk() const
{
    return rateUsTimer.m_TimeInSeconds <= GameManager::TimeInSeconds() &&
           fightCounterPerSession >= fightCountPerSession &&
           TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1) && !PlayerPrefsManager::HasKey("HasRated") &&
           !PlayerPrefsManager::HasKey("HasRateNoThanks");
}

void RateUsManager::AttemptShowPopup()
{
    if (URL.empty() || !MayAsk()) return;
    // The answer comes later and uses `this`, so the manager must outlive the popup. Any click
    // other than the right button counts as a postponement.
    auto onAnswer = [this](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        click == PopupButtonClick::RightButtonClick ? OpenStorePage() : PostponeQuestion();
        popup->ClosePopup(true);
    };
    PanelPopupYesNo::Question question{.title = Texts::Get("k_BUTTON_RATE"),
                                       .info = Texts::Get("k_RATEUS_DESC"),
                                       .left = Texts::Get(IsLastTime() ? "k_BUTTON_NO_THANKS" : "k_BUTTON_MAYBE"),
                                       .right = Texts::Get("k_BUTTON_RATE"),
                                       .positive = true,
                                       .hasCloseButton = false};
    Popups::Ask<PanelPopupYesNo>("YESNO", onAnswer, question);
}

void RateUsManager::OpenStorePage()
{
    Reports::Record("OnRateUs", {{"status", "RateUs"}});
    // Noted before the browser opens: the visit counts as an answer, whether or not the player
    // rates the game there.
    PlayerPrefsManager::SetInt("HasRated", 1);
    Browser::Open(URL);
}

void RateUsManager::PostponeQuestion()
{
    Reports::Record("OnRateUs", {{"status", IsLastTime() ? "NoThanks" : "MayBeLater"}});
    // With a rateLaterCount of 5, the counter goes from 0 to 5 in five postponements. The sixth
    // question then offers "no thanks" instead of "maybe", and declining it ends the questions.
    if (IsLastTime()) return PlayerPrefsManager::SetInt("HasRateNoThanks", 1);
    rateUsTimer.m_TimeInSeconds = GameManager::TimeInSeconds() + timePeriodBetweenInSeconds;
    PlayerPrefsManager::SetInt("RateLaterCounter", ++rateLaterCounter);
}

void RateUsManager::Save() const
{
    PlayerPrefsManager::SetString("RateUsTimer", std::to_string(rateUsTimer.m_TimeInSeconds));
    PlayerPrefsManager::SetInt("lifeTimeFightCount", fightCounterPerSession);
}

void RateUsManager::Load()
{
    // The count continues across starts. Without a stored value, the present one stays.
    fightCounterPerSession = PlayerPrefsManager::GetInt("lifeTimeFightCount", fightCounterPerSession);
    rateLaterCounter = PlayerPrefsManager::GetInt("RateLaterCounter");
    rateUsTimer.m_TimeInSeconds = Text::ToInt64(PlayerPrefsManager::GetString("RateUsTimer")).value_or(0);
    rateUsTimer.CorrectExpiry(timePeriodBetweenInSeconds);
}

void RateUsManager::DeletePrefs()
{
    // Only stored values are deleted. A manager that has already loaded keeps its fight count, but
    // MayAsk looks up both answers directly and notices at once.
    for (const char* key : {"lifeTimeFightCount", "HasRated", "HasRateNoThanks"}) PlayerPrefsManager::DeleteKey(key);
}
