// Which players see adverts, and how often.
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "services/ads/AdMediationManager.h"
#include "services/analytics/Consent.h"
#include "support/servers/RemoteDataServer.h"

namespace {

// Is available for each kind of advert and place, so that only the rules under test can hold an
// advert back.
class ReadyVendor : public AdVendor
{
public:
    std::string Name() const override { return "ANYBODY"; }
    bool IsAvailable(AdType, const std::string&) const override { return true; }
    // Reports success before it returns, so no frames have to run between showing an advert and
    // the next check.
    void Show(AdType, const std::string&, Answer heard) override { heard(true); }
};

class AdMediation : public testing::Test
{
protected:
    void SetUp() override
    {
        StartServices("");
        setenv("LC_ALL", "en_GB.UTF-8", 1); // no vendor shows adverts if the player's country isn't known
        Consent::Set(Consent::Answer::Yes);
        AdMediationManager::RegisterAdSDK(std::make_unique<ReadyVendor>());
    }
    void TearDown() override
    {
        // Vendors, consent, clock and environment outlast the fixture, so they are put back for
        // the tests that follow.
        AdMediationManager::Clear();
        Consent::isNeeded = false;
        DateTime::SetClock({});
        unsetenv("LC_ALL");
    }

    // Takes the rules as JSON members without outer braces, since they are set into an object that
    // already names the vendor. The file must be in place before the manager is initialized.
    void Start(const std::string& rules)
    {
        const std::string file = "QuovaneGamesData/game_variable_api_files/cdn_files/qv_ad_mediation_config.txt";
        ASSERT_TRUE(Files::Write(m_package / file, R"({"enabledAdSdk":["ANYBODY"],)"
                                                   R"("defaultSdkOrderForInterstitialAds":["ANYBODY"],)" +
                                                       rules + "}"));
        Resources::AddRoot(m_package.Path());
        StartAgain();
    }
    static void StartAgain()
    {
        AdMediationManager::Initialize(30, [] { return AdMediationManager::Viewer(); });
    }

private:
    TemporaryFolder m_package;
};

}

TEST_F(AdMediation, InterruptionsKeepTheirDistanceAlsoAcrossStarts)
{
    // Adverts must be 600 seconds apart. The -1 leaves no wait after the launch, so the check at
    // second 0 can succeed.
    Start(R"("adMonetizationKeys":{"interstitialDelayInSec":600,"interstitialDelayAfterLaunchInSec":-1})");
    const DateTime begun = DateTime::UtcNow();
    // Stops the clock at the given number of seconds after the beginning. It stays there until the
    // next call, so the advert shown below counts as shown at second 0.
    const auto mayInterruptAfter = [begun](int seconds) {
        DateTime::SetClock([now = begun + TimeSpan::FromSeconds(seconds)] { return now; });
        return AdMediationManager::IsAdAvailable(AdType::AD_INTERSTITIAL, "Results");
    };
    ASSERT_TRUE(mayInterruptAfter(0));
    AdMediationManager::Show(AdType::AD_INTERSTITIAL, "Results", [](bool) {});
    EXPECT_FALSE(mayInterruptAfter(300));
    StartAgain();
    // One second short of the 600 is still too early, which also proves that the restart didn't
    // forget the last advert.
    EXPECT_FALSE(mayInterruptAfter(599));
    EXPECT_TRUE(mayInterruptAfter(601));
}
