#include "backend/async/QV_AsyncMultiplayer.h"
#include "game/StartedGame.h"
#include "game/reports/HeardReports.h"
#include "services/analytics/Reports.h"

#include <gmock/gmock.h>

using NamesInReports = GameTest;

/// Reports must not contain the player's name, as the game promises when it asks for the player's consent.
TEST_F(NamesInReports, AreNobodys)
{
    StartGame();
    Consent::Set(Consent::Answer::Yes);
    const std::string before = std::exchange(QV_AsyncMultiplayer::userName, "Annabel");
    HeardReports heard;
    for (const char* operation :
         {"OnLogIn", "PlayerQualitySettings", "OnMultipleConnectionDetected", "PlayerSummarySnapShot"})
        Reports::Record(operation);
    QV_AsyncMultiplayer::userName = before;
    EXPECT_EQ(heard.texts.size(), 4u);
    EXPECT_THAT(heard.texts, testing::Each(testing::Not(testing::HasSubstr("Annabel"))));
}
