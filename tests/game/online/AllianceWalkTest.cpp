// The walk through the menus of an alliance's leader, while the alliance's events and wars begin and end. For a longer
// one:
//     SEED=7 STEPS=20000 build/game_tests --gtest_filter=AllianceWalk.*
#include "backend/clans/QV_Clan.h"
#include "game/MenuWalk.h"
#include "server/starters/Starters.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceWallet.h"
#include "support/servers/ServerCalls.h"

// Walks through the menus at random as Carl, the leader of a new alliance, against servers that
// run inside the test. Begin brings him to the point where he has an alliance with money, and
// MenuWalk then takes the steps. In the second test another player, Dora, acts between the steps
// through requests made directly to the servers, while the game's own requests get late answers or
// none. Both sides share m_server, and m_last remembers the alliance that they act on.
class AllianceWalk : public MenuWalk
{
protected:
    AllianceWalk()
    {
        // Five entries against one for VERSUS: an even draw among them leads to the alliance five
        // times out of six.
        modes.assign(5, UIManager::MenuState::ALLIANCE);
        modes.push_back(UIManager::MenuState::VERSUS);
        ServiceSettings::backendInstead = m_server.Url("");
        Starters::AddTo(m_server);
    }
    void Begin() override
    {
        ServiceSettings::backendInstead = m_server.Url("");
        AccountRun::Begin();
        ASSERT_TRUE(SignUp("Carl"));
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
            PlayerData::Current().m_wallet.AttemptCredit(currency, 50'000, "test");
        // Creating and donating are both answered later. The donation needs the alliance, and the
        // walk should begin with a filled treasury, so each is waited for.
        AllianceManager::Instance()->Create({{"name", "Harbour"}, {"tag", "Har"}, {"membership", "open"}});
        ASSERT_TRUE(RunFramesUntil([] { return AllianceManager::MyClan() != nullptr; }));
        AllianceManager::Instance()->Donate(eCurrency::Cash, 9000, {{eCurrency::Cash, 9000}});
        ASSERT_TRUE(RunFramesUntil([] { return AllianceWallet::Balance(eCurrency::Cash) >= 9000; }));
    }
    bool IsWaiting() const override { return QV_AsyncMultiplayer::IsBusy(); }
    void OnTimePassed() override
    {
        if (QV_AsyncMultiplayer* backend = QV_AsyncMultiplayer::Instance())
            // asks the server for the time, which the test has moved on; a game that doesn't know it would restart
            backend->GetCurrentTime("");
    }

    /// Some answers come so late that the player is on another screen, and some requests get lost, now and then many in
    /// a row.
    void AnswerBadly()
    {
        m_server.StandBetween([this](const StandInRequest& request, const StandInServer::Handler& answer) {
            // Since 7 and 100 have no common divisor, luck takes each value from 0 to 99 once in a
            // hundred questions. One in a hundred is therefore lost, for example question 57, as
            // 57 * 7 = 399. Questions 192 to 199 of every two hundred are lost in a row.
            const unsigned question = m_questions++, luck = question * 7 % 100;
            // Returns before the servers are asked, so a lost request has no effect there.
            if (luck == 99 || question % 200 > 191) return StandInReply{.status = 502};
            StandInReply reply = answer(request);
            // The longest delay is 29 * 0.003, about 0.09 seconds.
            if (luck < 30) reply.delaySeconds = 0.003 * luck;
            return reply;
        });
    }
    void Meet()
    {
        EXPECT_EQ(Told("Dora", "profile/username/Dora/new", {}), "");
        hasCompany = true;
    }
    // Without company no number is drawn, so Dora's part doesn't change the random course of the
    // other test.
    std::string OthersDo() override { return hasCompany && Draw(6) == 0 ? ", while " + DoraDoes() : ""; }
    bool hasCompany = false;

private:
    /// Lets another player, Dora, do something: she joins, leaves, becomes the leader, invites the player or removes
    /// the player. The servers refuse what she may not do at the moment.
    std::string DoraDoes()
    {
        // While Carl is in no alliance, the last id stays, so that Dora can go on acting there and
        // Carl can ask to come back.
        if (const AllianceManager::Clan mine = AllianceManager::MyClan()) m_last = mine->id;
        const std::string clan = "groups/clan/" + m_last + "/";
        const Form dora{{"user:mode", "username"}, {"user:id", "Dora"}};
        const Form carl{{"user:mode", "username"}, {"user:id", "Carl"}};
        const Form invited{{"users", R"([{"mode":"username","id":"Carl"}])"}};
        const std::string byDora = clan + "username/Dora/", byCarl = clan + "username/Carl/";
        // Draw gives 0 to 15, so an action with two cases comes twice as often, and only 15
        // reaches the default.
        switch (Draw(16)) {
        case 0:
        case 1:
            return "Dora joins" + Told("Dora", clan + "user/username/Dora/join", {});
        case 2:
            return "Dora leaves" + Told("Dora", clan + "user/username/Dora/leave", {});
        case 3:
            return "Dora throws Carl out" + Told("Dora", clan + "user/username/Dora/remove", carl);
        case 4:
            return "Dora lets Carl lead" + Told("Dora", byDora + "ownership/transfer", carl);
        case 5:
        case 6:
            return "Carl lets Dora lead elsewhere" + Told("Carl", byCarl + "ownership/transfer", dora);
        case 7:
        case 8: {
            // One time in three the alliance is dissolved. Otherwise Dora founds her own, and if
            // that is refused, m_last stays as it was.
            if (Draw(3) == 0) return "Dora dissolves it" + Told("Dora", clan + "delete", {{"force", "1"}});
            const Json founded = Ask("Dora", "groups/clan/user/username/Dora/new", {{"name", "Cove"}});
            if (!ErrorOf(founded).empty()) return "Dora stays";
            m_last = founded["clan"]["id"].Text();
            return "Dora founds another";
        }
        case 9:
            return "Dora invites Carl" + Told("Dora", clan + "invites", invited);
        case 10:
            GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::ALL, true, true);
            return "Carl saves";
        case 11:
            QV_AsyncMultiplayer::OnUserSaveDataModified(true, {});
            return "Carl has played elsewhere";
        case 12:
            return "Carl leaves elsewhere" + Told("Carl", clan + "user/username/Carl/leave", {});
        case 13: {
            const std::string name = AnotherName();
            return "Carl is called " + name + " elsewhere" +
                   Told("Carl", "profile/username/Carl", {{"attrib:username", name}});
        }
        // Here Carl's own game changes the name, while in the case before the servers change it
        // without the game.
        case 14: {
            const std::string name = AnotherName();
            (void)AsyncGameManager::UpdateUserName(name);
            return "Carl is called " + name;
        }
        default:
            return "Carl joins elsewhere" + Told("Carl", clan + "user/username/Carl/join", {});
        }
    }
    /// A random one of the names that the player may take.
    std::string AnotherName() { return std::array{"Carl", "Cole", "Cody"}[static_cast<size_t>(Draw(3))]; }
    // A refusal is no failure: its text is added in brackets to the description of the step.
    std::string Told(const std::string& who, const std::string& path, const Form& fields)
    {
        const std::string error = ErrorOf(Ask(who, path, fields));
        return error.empty() ? "" : " (" + error + ")";
    }
    Json Ask(const std::string& who, const std::string& path, const Form& fields)
    {
        HttpRequest request{.method = "POST", .path = "/v1/app/kravix/" + path};
        for (const WebField& field : fields) request.body += field.name + "=" + Encoding::ToUrl(field.value) + "&";
        request.headers.Add("Content-Type", "application/x-www-form-urlencoded");
        // Carl's requests carry the key of his game's last device, so the servers take them for
        // his. Dora has no game, and her name serves as her key.
        request.headers.Add("Device-Key", who == "Carl" ? LastDeviceAt(m_server) : who);
        // The qualified call takes the answer of GameServers itself, whatever BackendServer
        // overrides. A body that can't be parsed becomes an empty Json.
        return Json::Parse(m_server.GameServers::Answer(request).body).ValueOr({});
    }

    struct Leagues : TemporaryFolder
    {
        Leagues() { Starters::WriteLeagues(Path()); }
    };
    // Must stay above m_server, whose initialiser needs the path of the folder with the leagues
    // already written. Members are destroyed in reverse order, so the folder also outlives the
    // server.
    const Leagues m_leagues;
    std::atomic<unsigned> m_questions = 0;
    std::string m_last; // id of Carl's last alliance
    BackendServer m_server{{.folder = m_leagues.Path()}};
};

TEST_F(AllianceWalk, OfALeaderLeadsNowhereWrong) { Walk(); }

TEST_F(AllianceWalk, AmongOthersLeadsNowhereWrong)
{
    Meet();
    hasManyHands = true;
    AnswerBadly();
    Walk();
}
