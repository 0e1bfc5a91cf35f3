#include "fight/hud/results/DefeatAdvice.h"

#include "engine/base/Contains.h"
#include "engine/data/Texts.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <ranges>

namespace {

constexpr const char* unknownEnd = "k_RESULT_DEFEAT_INFO";

/// The key of the text that says how the match ended.
const char* EndKey()
{
    const ControlsScript* loser = KRN::GetLocalFighter();
    const ControlsScript* winner = loser ? loser->opControlsScript.Get() : nullptr;
    if (!winner) return unknownEnd;
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_matchType == eMatchType::LADDER) return "k_RESULT_DEFEAT_LADDER";
    if (KRN::HasEndedOnTime())
        return fight && fight->m_matchTime > 0 ? "k_RESULT_DEFEAT_CLOCK" : "k_RESULT_DEFEAT_TIME";
    const eQTEType finish = QuickTimeEvents::FinishOf(*winner);
    if (finish == eQTEType::SUBMISSION_TAPOUT) return "k_RESULT_DEFEAT_HOLD";
    if (finish != eQTEType::PIN_DOWN) return unknownEnd;
    return loser->m_GameplayQVA->couldKickOut ? "k_RESULT_DEFEAT_PIN" : "k_RESULT_DEFEAT_WEAK";
}

/// What the player's team has done in this match, and what has happened to it.
struct Deeds
{
    int chancesForSpecials = 0;          // how often there was enough energy for a special
    int specials = 0;                    // with those that came to nothing, and with reversals
    std::array<int, 4> failedSpecials{}; // by SpecialEvents::Failure
    int unpaidReversals = 0;
    int missedReversals = 0;
    int blocks = 0;
    int blowsTaken = 0;
};

template <class Kind> int Sum(const std::map<Kind, int>& counts)
{
    const auto values = std::views::values(counts);
    return std::accumulate(values.begin(), values.end(), 0);
}

std::vector<const GameplayQVA*> CountsOf(int player)
{
    std::vector<const GameplayQVA*> counts;
    if (const Ptr<TagTeam>& team = TagManager::Current().TeamOf(player))
        for (const Ptr<TagPlayer>& member : team->m_playerList)
            if (member->m_controlScript) counts.push_back(member->m_controlScript->m_GameplayQVA.Get());
    return counts;
}

Deeds DeedsInMatch()
{
    Deeds deeds;
    for (const GameplayQVA* own : CountsOf(KRN::localPlayer)) {
        const int reversals = Sum(own->reversalQVA);
        deeds.chancesForSpecials += std::accumulate(own->EnergyBar.begin(), own->EnergyBar.end(), 0);
        deeds.specials += Sum(own->SPCardsQVA) + reversals;
        for (size_t i = 0; i < deeds.failedSpecials.size(); ++i) {
            deeds.failedSpecials[i] += own->failedSpecials[i];
            deeds.specials += own->failedSpecials[i];
        }
        deeds.unpaidReversals += own->unpaidReversals;
        deeds.missedReversals += own->reversibleCount - reversals;
        if (const auto blocks = own->BlockMovesQVA.find(eMoveType::BLOCK); blocks != own->BlockMovesQVA.end())
            deeds.blocks += blocks->second;
    }
    for (const GameplayQVA* theirs : CountsOf(3 - KRN::localPlayer)) deeds.blowsTaken += Sum(theirs->BasicMovesQVA);
    return deeds;
}

/// The key of the advice against what has happened most often; null if nothing of the kind has happened.
const char* AdviceKey(const Deeds& deeds)
{
    constexpr int manyBlows = 8, blowsForEachBlock = 4;
    const bool hadEnergy = deeds.chancesForSpecials > 0;
    if (hadEnergy && deeds.specials == 0) return "k_ADVICE_SPECIAL";
    const auto failed = [&](SpecialEvents::Failure how) { return deeds.failedSpecials[static_cast<size_t>(how)]; };
    using enum SpecialEvents::Failure;
    const std::pair<int, const char*> mishaps[] = {
        {deeds.missedReversals, "k_ADVICE_REVERSE"},   {hadEnergy ? deeds.unpaidReversals : 0, "k_ADVICE_ENERGY"},
        {failed(Reversed), "k_ADVICE_REVERSED"},       {failed(Blocked), "k_ADVICE_BLOCKED"},
        {failed(Interrupted), "k_ADVICE_INTERRUPTED"}, {failed(Missed), "k_ADVICE_MISSED"}};
    const auto worst = std::ranges::max_element(mishaps, {}, &std::pair<int, const char*>::first);
    if (worst->first > 0) return worst->second;
    const bool isOpen = deeds.blowsTaken >= manyBlows && deeds.blocks * blowsForEachBlock < deeds.blowsTaken;
    return isOpen ? "k_ADVICE_BLOCK" : nullptr;
}

}

std::string DefeatAdvice::Text()
{
    const std::string_view end = EndKey();
    constexpr std::string_view leavingRoom[] = {"k_RESULT_DEFEAT_PIN", "k_RESULT_DEFEAT_WEAK", "k_RESULT_DEFEAT_HOLD"};
    const char* advice = Contains(leavingRoom, end) ? AdviceKey(DeedsInMatch()) : nullptr;
    return Texts::Get(end) + (advice ? " " + Texts::Get(advice) : "");
}
