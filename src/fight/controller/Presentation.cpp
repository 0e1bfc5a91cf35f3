// The cost of a special, what the screen shows of it, and a fighter's looks.
#include "core/balancing/GameVariables.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/lights/ContactShadow.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/Talents.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

namespace {

bool IsFree(ControlsScript& fighter, const Card& card)
{
    return (card.m_specialTier == eCardTier::SP_SHARED &&
            fighter.CheckConsumeNoEnergyAbility(eAbilityCategoryType::CONSUME_NO_ENERGY_SP)) ||
           (card.m_specialTier == eCardTier::SP_SIGNATURE &&
            fighter.CheckConsumeNoEnergyAbility(eAbilityCategoryType::CONSUME_NO_ENERGY_SIG));
}

/// Returns the factor on a special's cost: 1, unless it reverses the opponent's special. If the fighters reverse each
/// other's specials in turn, each reversal costs more than the one before.
float EnergyCostFactor(const Card& card, bool isReversal)
{
    LevelManager* level = KRN::MyLevelManager.Get();
    const bool isRaised = GameVariables::Instance().GameplayVariables.ReversalEnergyCostDeductionEnabled ||
                          GameManager::Mode() == eGameMode::TRAINING;
    if (!level || !isRaised) return 1.0f;
    if (!isReversal) {
        level->m_reversalCount = 1;
        return 1.0f;
    }
    const float factor = level->GetReversalCostMultiplier(card.m_specialTier);
    ++level->m_reversalCount;
    return factor;
}

}

// --- Energy

/// Gives back a part of the energy that a special of the cheapest kind (SP_SHARED) has cost, if the player has the
/// talent for it.
static void ReturnEnergy(ControlsScript& fighter, float cost)
{
    constexpr auto talent = eTalentType::ENERGY_RETURN_ON_SP1;
    if (!Talents::Owns(fighter.playerNum, talent)) return;
    fighter.MyEnergySystem()->IncrementEnergyInstantly(Talents::RaisedBy(fighter.playerNum, talent, cost) - cost);
    Talents::ShowNotice(fighter.playerNum, talent, eTalentNotification::TALENT_ENERGY_RETURN_SP1);
}

void ControlsScript::ConsumeEnergy(Ptr<Card> card, bool isReversal)
{
    if (!card || IsFree(*this, *card)) return;
    const float cost = EnergyCostFactor(*card, isReversal) * card->m_cost;
    if (EnergySystem* energy = MyEnergySystem()) energy->ConsumeEnergy(cost);
    if (card->m_specialTier == eCardTier::SP_SHARED) ReturnEnergy(*this, card->m_cost);
    SpecialEvents::OnSpecialResetEvent(playerNum == 1, playerNum != 1);
    SpecialEvents::OnSpecialShowEvent(false, 0);
}

void ControlsScript::ShowDamageBarQTE()
{
    if (!m_currentCard) return;
    QuickTimeEvents::OnQTEInit(QTEInfo(*this, playerNum == 1, QTEInfo::EventType::DAMAGE_BAR, *m_currentCard));
    QuickTimeEvents::OnQTEDisplay(*this);
}

// --- Questions

bool ControlsScript::IsInTagTransitionTandemSuccess(const MoveInfo& move) const
{
    const Ptr<Card> card = GetCurrentCard();
    return IsTagTransitionCard(card) && !move.myButton.empty() && move.CardButton() == card->m_myButton;
}

bool ControlsScript::AwaitsPartner(const MoveInfo& move) const
{
    return move.m_isStandupType && Hands::Of(playerNum).m_tagStage == Hands::TagStage::FlowSuccess;
}

// --- Looks

void ControlsScript::PlayIntroAnimationWithDelay()
{
    SetSkinnedMeshRenderer(true);
    CastMove(myMoveSetScript->intro, true, true);
    if (currentMove) return;
    introPlayed = true;
    KRN::CastNewRound();
}

void ControlsScript::SetSkinnedMeshRenderer(bool isVisible)
{
    for (const Ref<SkinnedMesh>& mesh : m_skinnedMeshes)
        if (mesh) mesh->SetEnabled(isVisible);
    if (!character) return;
    if (ContactShadow* shadow = character->Get<ContactShadow>()) shadow->SetEnabled(isVisible);
    for (ParticleSystem* particles : character->GetAllInChildren<ParticleSystem>(true))
        isVisible ? particles->Play() : particles->Stop(true);
}

void ControlsScript::SetHighCharacterScale()
{
    const int difference = static_cast<int>(m_CharacterDetailsRef->m_heightClass) -
                           static_cast<int>(opControlsScript->m_CharacterDetailsRef->m_heightClass);
    const float part = GameVariables::Instance().CharacterSetupData.m_characterScaleFactor / 100.0f;
    character->SetLocalScale(Vec3(1.0f + static_cast<float>(difference) * part));
    opControlsScript->character->SetLocalScale(Vec3(1.0f - static_cast<float>(difference) * part));
}

void ControlsScript::SetUnitCharacterScale()
{
    character->SetLocalScale(Vec3(1.0f));
    opControlsScript->character->SetLocalScale(Vec3(1.0f));
}
