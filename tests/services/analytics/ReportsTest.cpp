/*
 * Rows of a catalogue turn a named occurrence and its arguments into QVAEvents. Record() looks up
 * the row, fills the numbered fields from arguments, registered values and writers, and sends the
 * result, which the fixture collects as text. Values and writers are registered before the rows
 * that name them. The other tests cover errors, switches, faulty rows and the way back from a sent
 * text to field names.
 */
#include "services/analytics/ReportCatalogue.h"
#include "services/analytics/ReportReader.h"

#include "engine/base/NamedEnum.h"
#include "services/remotedata/QVPluginsManager.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using namespace Reports;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

NAMED_ENUM(eCoin, Gold, Cash)

struct Wrestler
{
    std::string name;
    int rank;
};
using Wrestlers = std::vector<Wrestler>;

// Sends one event for each wrestler, so an empty team sends none. It works on a copy, in which
// field 0 keeps what the row wrote.
void SendEach(const Report& report)
{
    QVAEvent event = report.event;
    for (const Wrestler& each : report.Get<Wrestlers>("team")) {
        event.fields[1] = each.name;
        event.Send();
    }
}

class ReportsTest : public testing::Test
{
protected:
    ReportsTest()
    {
        AddValue("level", [] { return std::string("12"); });
        AddValue("trail", [] { return std::string("STORY;NODE"); });
        AddValue("nothing", [] { return std::string(); });
        AddWriter<Wrestler>("info", [](const Wrestler& who) { return who.name + "|" + std::to_string(who.rank); });
        // Cash is the second coin and so has number 1, the only one with a balance here.
        AddWriterOf("balance", [](const Value& currency) { return currency.Number() == 1 ? "750" : "0"; });
        // The number after the event's name is its count of fields. In a field, "/" tries the next
        // source if one is empty, "@" names a registered value, ":" a writer, "?" chooses by a
        // flag, and "+" joins texts.
        AddRows({
            {"OnWord", "Word", 1, "0 'Said; done'"},
            {"OnVisit", "Visit", 6, "0 tab/@nothing/'Store', 2 @level|isOpen?Open:Closed, 3 @trail"},
            {"OnWrestler", "Wrestler", 2, "0 who:info, 1 'Rank_'+rank"},
            {"OnPaid", "=what+'_Paid'", 2, "0 coin", Money{"#coin", "amount"}},
            {"OnTeam", "Team", 3, "0 @level", Shape{"team", SendEach}, Switch::None},
            {"OnLesson", "Lesson", 1, "0 step", Switch::Lessons},
        });
        m_hears = QVPluginsManager::OnQVAEventReceived.Connect([this](const QVAEventData& event) {
            heard.push_back(event.EventName + ": " + event.SubEventName);
            if (!event.CurrencyName.empty())
                heard.back() += " " + event.CurrencyName + " " + event.CurrencyValue + " " + event.AccountBalance;
        });
    }

    std::vector<std::string> heard;

private:
    Connection m_hears;
};

}

TEST_F(ReportsTest, ARowSaysWhatBecomesOfWhatIsTold)
{
    EXPECT_THAT(FaultsOfCatalogue(), IsEmpty());
    Record("OnWord");
    // The tab and @nothing are both empty, so the quoted 'Store' is used. @trail keeps its
    // semicolon and thereby fills fields 3 and 4.
    Record("OnVisit", {{"tab", ""}, {"isOpen", true}});
    // A semicolon in an argument becomes a blank, or it would shift the later fields. With the
    // blank already there, "Gold  more" has two.
    Record("OnVisit", {{"tab", "Gold; more"}, {"isOpen", false}});
    Record("OnWrestler", {{"who", Wrestler{"Titan", 3}}, {"rank", 2.5f}});
    // A null pointer leaves the field empty, and the writer, which takes a reference, must not be
    // called.
    Record("OnWrestler", {{"who", static_cast<const Wrestler*>(nullptr)}, {"rank", 0}});
    Record("OnPaid", {{"what", "Shop"}, {"coin", eCoin::Cash}, {"amount", int64_t{250}}});
    Record("OnTeam", {{"team", Wrestlers{{"Titan", 3}, {"Juniper", 1}}}});
    EXPECT_THAT(heard,
                ElementsAre("Word: Said; done", "Visit: Store;;12|Open;STORY;NODE;",
                            "Visit: Gold  more;;12|Closed;STORY;NODE;", "Wrestler: Titan|3;Rank_2.5",
                            "Wrestler: ;Rank_0", "Shop_Paid: Cash; 1 250 750", "Team: 12;Titan;", "Team: 12;Juniper;"));
}

TEST_F(ReportsTest, WhatIsToldOfGoesOnThoughAReportFails)
{
    Mishaps::Expect();
    AddValue("broken", []() -> std::string { throw std::runtime_error("nobody is there"); });
    AddRows({{"OnBroken", "Broken", 1, "0 @broken"}, {"OnFollowed", "Followed", 1, "0 @level"}});
    // "OnFollowed" must still be sent although its listener throws, while "OnBroken" lacks a value
    // and sends nothing.
    Listen("OnFollowed", [](const Report&) { throw std::runtime_error("no vendor"); });
    EXPECT_NO_THROW(Record("OnBroken"));
    EXPECT_NO_THROW(Record("OnFollowed"));
    EXPECT_THAT(heard, ElementsAre("Followed: 12"));
}

TEST_F(ReportsTest, SwitchesSilenceTheirRows)
{
    isHeard = [](Switch heeds) { return heeds == Switch::None; };
    Record("OnLesson", {{"step", 1}});
    Record("OnTeam", {{"team", Wrestlers{{"Titan", 3}}}});
    // The switch check is shared by all tests, so it must not stay set.
    isHeard = nullptr;
    EXPECT_THAT(heard, ElementsAre("Team: 12;Titan;"));
}

/// Developers who add a report with a mistake get an error at once, even if nothing receives the reports.
TEST_F(ReportsTest, MistakesAreNamed)
{
    // This style runs the test program anew for each death test, instead of going on in a forked
    // copy that may lack other threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_DEATH(Record("OnWard"), "no row of the reports is called OnWard");
    EXPECT_DEATH(Record("OnVisit", {{"tab", ""}}), "OnVisit wants \"isOpen\"");
    EXPECT_DEATH(Record("OnWord", {{"tab", ""}}), "OnWord doesn't use \"tab\"");
    // The row has one field, numbered 0, so field 1 has no place. Adding it is allowed; the faults
    // appear only when the catalogue is checked.
    AddRows({{"OnFault", "Fault", 1, "0 @nobody, 1 who:unknown"}});
    EXPECT_THAT(FaultsOfCatalogue(),
                ElementsAre("OnFault: no @nobody", "OnFault: no :unknown", "OnFault: no place for who:unknown"));
}

TEST_F(ReportsTest, AReaderFindsNamesInThem)
{
    using ReportReader::DescribeReport;
    // The names come from the rows. The trail takes both of its fields, joined by a blank, and
    // empty fields are left out.
    EXPECT_EQ(DescribeReport("Visit", "Gold;;12|Open;STORY;NODE;"), "  Visit  tab=Gold level=12|Open trail=STORY NODE");
    EXPECT_EQ(DescribeReport("Shop_Paid", "Cash;"), "  Shop_Paid  coin=Cash");
    // A text that doesn't fit its row is marked with "!", and a name without a row with "?".
    EXPECT_EQ(DescribeReport("Wrestler", "Titan;1;2"), "! Wrestler  info=Titan 1 2");
    EXPECT_EQ(DescribeReport("Nobody", "a;b"), "? Nobody  a;b");
}

// An event has 26 fields and so 25 semicolons, even if all are empty. In the second case, 3 stand
// before "Gold" and 22 after it.
TEST(QVAEvent, EmptyFieldsKeepTheirPlaces)
{
    EXPECT_EQ(QVAEvent{}.SubEventName(), std::string(25, ';'));
    QVAEvent event;
    event.fields[0] = "Win";
    event.fields[1] = "3";
    event.fields[3] = "Gold";
    EXPECT_EQ(event.SubEventName(), "Win;3;;Gold" + std::string(22, ';'));
}
