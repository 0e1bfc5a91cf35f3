// When something is over. It is once every game could have reported what it knew: some seconds after the end, or after
// games can reach the servers again, if they couldn't at the end. Leagues, wars and their rounds ask this file, and
// each answer about a league's boards says it.
#include "backend/QV_League.h"
#include "backend/ScoreNames.h"
#include "modes/versus/CageTimes.h"
#include "server/boards/Leagues.h"

namespace Servers {

// Documents: the last time in which games couldn't reach the servers, and the last moment at which they could.
static constexpr const char *away = "away", *heard = "heard";
static constexpr int64_t often = 5; // seconds after which it is noted again that games can reach the servers
// Seconds after the last noted moment in which a game may have been told that something was over. So it stays over.
static constexpr int64_t maybeTold = 2 * often;
// Seconds in which games report everything once they reach the servers again. They try it every half minute.
static constexpr int64_t onceBack = 90;

static constexpr int64_t countedLonger = QV_League::timeOffsetSec;
// seconds from a league's end until its places are final, if games can reach the servers
static constexpr int64_t toSettle = countedLonger + Leagues::onItsWay;

int64_t Leagues::ToldBy(Documents& documents, int64_t moment)
{
    const Json* found = documents.Find("shared", away);
    const Json& last = found ? *found : Call::nobody;
    const int64_t back = last["until"].Int64() + onceBack;
    return last["since"].Int64() + maybeTold < moment && moment < back ? back : moment;
}

bool Leagues::MayHaveForgotten(Documents& documents)
{
    const Json* last = documents.Find("shared", away);
    return last && !(*last)["isSilence"].Bool();
}

int64_t Leagues::SettledFrom(Documents& documents, int64_t end) { return ToldBy(documents, end + toSettle); }

/// Returns when a round of a cage tournament ends; absent for all other scores.
static std::optional<int64_t> EndOfRound(Documents& documents, const std::string& league, const std::string& score)
{
    using enum eVexholdPhases;
    if (!score.starts_with(ScoreNames::cageWins)) return std::nullopt;
    const auto when = Leagues::When(documents, league);
    const Json extra = Leagues::SettingsOf(documents, league)["extra"];
    for (const eVexholdPhases round : {QuarterFinals, SemiFinals, Finals})
        if (const int number = static_cast<int>(round) - static_cast<int>(Selection);
            when && extra.IsObject() && score == ScoreNames::cageWins + std::to_string(number))
            return when->begins + countedLonger + CageTimes::Read(extra).EndOf(round);
    return std::nullopt;
}

/// Returns when the places on the league's boards are final if games can reach the servers; absent if the league's end
/// isn't known.
static std::optional<int64_t> FinalFrom(Documents& documents, const std::string& league, const std::string& score)
{
    // seconds after a round's end; older games take what they read five seconds later as final
    constexpr int64_t soon = 5;
    if (const auto end = EndOfRound(documents, league, score)) return *end + soon;
    const auto when = Leagues::When(documents, league);
    return when ? std::optional(when->ends + toSettle) : std::nullopt;
}

bool Leagues::IsSettled(Documents& documents, const std::string& league, const std::string& score)
{
    const auto moment = FinalFrom(documents, league, score);
    return moment && Now() > ToldBy(documents, *moment);
}

bool Leagues::IsDelayed(Documents& documents, const std::string& league, const std::string& score)
{
    const auto moment = FinalFrom(documents, league, score);
    return moment && Now() > *moment && Now() <= ToldBy(documents, *moment);
}

int64_t Leagues::NoteReach(Documents& documents, std::optional<Reach> reach)
{
    // corrects a time in the future, which was noted while the clock was ahead
    if (const Json* gone = documents.Find("shared", away); gone && (*gone)["until"].Int64() > Now())
        documents.Change("shared", away)->Set("until", Now());
    if (!reach) return Now() + often;
    Json& known = documents.Make("shared", heard);
    const int64_t last = known["last"].Int64();
    if (reach != Reach::Open && last > 0 && last < Now()) {
        Json& gone = documents.Make("shared", away);
        // servers that stop again before all games have reported were away all the time
        const bool isStill = reach != Reach::WasSilent && last < gone["until"].Int64() + onceBack;
        gone = Json::Members{{"since", isStill ? gone["since"].Int64() : last},
                             {"until", Now()},
                             {"isSilence", reach == Reach::WasSilent}};
    }
    if (reach != Reach::IsClosed) known.Set("last", Now());
    return Now() + often;
}

}
