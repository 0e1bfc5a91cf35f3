#include "backend/async/QV_AsyncMultiplayer.h"
#include "game/StartedGame.h"
#include "game/reports/HeardReports.h"
#include "services/analytics/Reports.h"

#include <gmock/gmock.h>

using NamesInReports = GameTest;

/// When the game asks for the player's consent, it promises not to send the player's name.
TEST_F(NamesInReports, AreNobodys)
{
    StartGame();
    Consent::Set(Consent::Answer::Yes);
    const std::string before = std::exchange(QV_AsyncMultiplayer::userName, "Annabel");
    HeardReports heard;
    for (const char* operation :
         {"OnLogIn", "PlayerQualitySettings", "OnMultipleConnectionDetected", "PlayerSummarySnapShot"})
        Reports::Tell(operation);
    QV_AsyncMultiplayer::userName = before;
    EXPECT_EQ(heard.texts.size(), 4u);
    EXPECT_THAT(heard.texts, testing::Each(testing::Not(testing::HasSubstr("Annabel"))));
}
