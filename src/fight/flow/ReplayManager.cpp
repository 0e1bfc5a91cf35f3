#include "fight/flow/ReplayManager.h"

#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/teams/TagManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

namespace {

constexpr size_t mostShown = 4;

int GetMoveDamage(const Ptr<Card>& card, const CharacterDetails& attacker)
{
    if (!card) return 0;
    const float strength = attacker.m_Damage + attacker.m_MySynergyBoost.m_fDamage;
    const int blows = card->m_loopDamageMove ? GameVariables::Instance().GameplayVariables.CIRCLE_COUNT + 1 : 1;
    return blows * static_cast<int>(card->GetDamage(false, card->m_isSubmission, attacker) * strength);
}

/// Brings back the member who was in the ring when the move was recorded.
void BringBack(int index, bool isPlayer)
{
    TagTeam& team = *TagManager::Current().TeamOf(isPlayer ? 1 : 2);
    team.m_playerToBeTaggedIn = index;
    team.OnTag();
}

void ResetCharacterToDefaultState(ControlsScript& fighter)
{
    fighter.isReplaying = true;
    fighter.outroPlayed = false;
    fighter.KillCurrentMove(false);
    fighter.ResetData(false);
    fighter.SetSkinnedMeshRenderer(true);
    QuickCharacterController& looks = *fighter.m_myCharacterController();
    looks.DisableAllWeapons();
    looks.CharacterFadeIn(0.0f);
    looks.ManageAccessories();
}

struct ReplayRoutine : StepRoutine
{
    Ref<ReplayManager> replays;
    size_t next = 0;
    int times = 0;

    const ReplayManager::ReplayStorage& Stored() const { return replays->Shown()[next]; }

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(FixedStep());
        for (;; next = (next + 1) % replays->Shown().size()) {
            for (times = Stored().TimesInARow(); times > 0; --times) {
                replays->ReplayMove(Stored());
                ROUTINE_WAIT_UNTIL(Stored().IsOver());
            }
            ROUTINE_WAIT(FixedStep());
        }
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, replays, next, times);
    }
};

}

// --- Recording

bool ReplayManager::ReplayStorage::IsLoop() const
{
    return std::ranges::any_of(move->frameLinks, [](const Ptr<FrameLink>& link) {
        return link->m_isSuccessCase == eReversalResult::LOOP_DAMAGE;
    });
}

bool ReplayManager::ReplayStorage::IsSameAs(const ReplayStorage& other) const
{
    return controls == other.controls && move->name == other.move->name;
}

int ReplayManager::ReplayStorage::TimesInARow() const { return IsLoop() ? 0 : move->m_isStartDrainOnHit ? 2 : 1; }

bool ReplayManager::ReplayStorage::IsOver() const
{
    return !controls || !controls->currentMove || controls->currentMove->name != move->name;
}

void ReplayManager::OnCreated()
{
    m_listening.Add(ControlsScript::OnSpecialMove, this, &ReplayManager::RecordMove);
    m_listening.Add(KRN::OnRoundEnds, this,
                    [this](KRN::Player winner, KRN::Player) { m_winner = winner == KRN::GetPlayer1() ? 1 : 2; });
    m_listening.Add(UIManager::OnGameUITransitionEvent, this, [this](UIManager::GameState state) {
        if (state == UIManager::GameState::RESULTS && UIManager::fight && UIManager::fight->CanPlayReplay())
            ReplayAllMoves();
    });
}

bool ReplayManager::IsRecordedBySetMove(const MoveInfo& move)
{
    return std::ranges::any_of(move.customEvents, [&](const CustomEvent& event) {
        const bool endsGame =
            event.isActive && (event.m_event == eEventNames::CheckGameEnd || event.m_event == eEventNames::OnPinCheck);
        return endsGame ? !move.IsWonPin() : move.m_isStartDrainOnHit;
    });
}

void ReplayManager::RecordMove(const Ptr<MoveInfo>& move, ControlsScript* fighter)
{
    if (!m_shown.empty() || DeterminismMode::IsResimulating()) return;
    const TagManager& teams = TagManager::Current();
    const Ptr<Card> card = fighter->GetCurrentCard();
    // not recorded: the replay of a change of partners would bring the partner in again
    if (fighter->IsTagTransitionCard(card)) return;
    latestMove = {KRN::Objects().Copy(move),
                  fighter,
                  card,
                  teams.m_playerTagTeam->m_currentPlayerIndex,
                  teams.m_opponentTagTeam->m_currentPlayerIndex,
                  GetMoveDamage(card, *fighter->m_CharacterDetailsRef)};
    const auto isSame = [&](const ReplayStorage& known) { return known.IsSameAs(latestMove); };
    if (std::ranges::none_of(replayStore, isSame)) replayStore.push_back(latestMove);
}

std::vector<ReplayManager::ReplayStorage> ReplayManager::GetFinalReplayList() const
{
    if (replayStore.empty()) return {};
    std::vector<ReplayStorage> best = replayStore;
    std::erase_if(best, [&](const ReplayStorage& known) { return known.IsSameAs(latestMove); });
    std::ranges::stable_sort(best, std::greater(), &ReplayStorage::damage);
    best.insert(best.begin(), latestMove);
    std::erase_if(best, [&](const ReplayStorage& known) {
        return m_winner != 0 && (!known.controls || known.controls->playerNum != m_winner);
    });
    best.resize(std::min(best.size(), mostShown));
    return best;
}

// --- Replaying

void ReplayManager::ReplayAllMoves()
{
    if (!m_shown.empty()) return;
    m_shown = GetFinalReplayList();
    if (std::ranges::all_of(m_shown, &ReplayStorage::IsLoop)) return;
    // not mirrored, since the results always cover the right side
    if (Camera* camera = Camera::Main()) camera->isMirrored = false;
    const Ptr<ReplayRoutine> routine = KRN::Objects().Make<ReplayRoutine>();
    routine->replays = this;
    Det::StartCoroutine(this, routine);
}

void ReplayManager::ReplayMove(const ReplayStorage& stored) const
{
    ArenaEvents::OnReplayMoveEvent();
    ArenaEvents::OnSetBigScreenEvent(ArenaEvents::BigScreenState::DEFAULT, false);
    ArenaEvents::OnSetSPMomentEvent(false, eRarity::NONE, eCardTier::NONE);
    BringBack(stored.playerIndex, true);
    BringBack(stored.opIndex, false);
    ControlsScript& fighter = *stored.controls;
    fighter.SetUnitCharacterScale();
    if (LevelManager* level = LevelManager::_instance.Get(); level && level->m_modifierManager) {
        level->m_modifierManager->DisableAllModifiers();
        level->SetModifiersAtStart();
    }
    for (ControlsScript* one : {&fighter, fighter.opControlsScript.Get()}) {
        ResetCharacterToDefaultState(*one);
        one->isCinematic = one->special.isInSpecialMoveFlow = true;
    }
    fighter.m_currentReplayCard = stored.card;
    const Ptr<MoveInfo> move = fighter.myMoveSetScript->InstantiateMove(stored.move);
    move->cancelable = false;
    move->blendingIn = 0.0f;
    fighter.SetMove(move);
}

void ReplayManager::Describe(Fields& f) { SKIPPED(f, replayStore, latestMove, m_winner, m_shown, m_listening); }
