#include "services/scoring/OssineScoringRunner.h"

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "services/analytics/Consent.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/PlayerPrefsManager.h"

LISTED_COMPONENT(OssineScoringRunner);

constexpr const char* installKey = "Ossine.InstallUtcSeconds";
// preference that is set after the first attempt to score the player, even if it has failed
constexpr const char* scoredKey = "Ossine.Scored";

void OssineScoringRunner::Describe(Fields& f) { SKIPPED(f, ActivityTracker); }

bool OssineScoringRunner::IsPending() { return PlayerPrefsManager::GetInt(scoredKey) == 0; }

/// Returns the device's time, in seconds since 1970.
static int64_t Now() { return DateTime::UtcNow().UnixSeconds(); }
static int64_t InstalledAt()
{
    if (const std::optional<int64_t> known = Text::ToInt64(PlayerPrefsManager::GetString(installKey))) return *known;
    PlayerPrefsManager::SetString(installKey, std::to_string(Now()));
    return Now();
}

void OssineScoringRunner::Begin(OssineScoringConfig config)
{
    if (config.baseUrl.empty() || !IsPending() || ActivityTracker) return;
    ActivityTracker.emplace();
    InstalledAt();
    StartRoutine(Score(std::move(config)));
}

Routine OssineScoringRunner::Score(OssineScoringConfig config)
{
    constexpr int64_t halfAnHour = 1800, twelveHours = 43'200;
    const int64_t installed = InstalledAt();
    co_await Until([=] { return Now() - installed >= halfAnHour && Consent::IsGiven(); });
    const auto window = Now() - installed < twelveHours ? ScoringWindow::ThirtyMinutes : ScoringWindow::TwelveHours;
    ScoringRequest request{.DeviceId = DeviceInfoManager::GetDeviceUniqueIdentifier(),
                           .InstallHour = DateTime::FromUnixSeconds(static_cast<double>(installed)).Hour()};
    ActivityTracker->Fill(request);
    ScoringResult result;
    const OssineScoringClient client(std::move(config));
    co_await client.ScoreAsync(window, std::move(request), result);
    PlayerPrefsManager::SetInt(scoredKey, 1);
    ActivityTracker.reset();
    OnScoringFinished(window, result);
}

void OssineScoringRunner::OnPause(bool isPaused)
{
    if (ActivityTracker) ActivityTracker->OnPause(isPaused);
}
void OssineScoringRunner::OnQuit() { OnPause(true); }
