// Makes the computer do what a drill needs: stand still, tap at a steady pace, react for some seconds, or play
// specials.
#pragma once

#include "fight/drills/DrillPart.h"
#include "fight/kinds/eButton.h"
#include "player/drills/ScenarioDef.h"

#include <optional>

class EnergySystem;
class KRNCharacterInfo;
class MoveMapBase;
class TindraRandomAI;

class OpponentBehaviorProfiler : public DrillPart<OpponentBehaviorProfiler>
{
public:
    static constexpr float DEFAULT_SCRIPTED_CADENCE = 1.2f; // seconds between two scripted attacks
    static constexpr float REACTIVE_WINDOW_SECONDS = 5.0f;
    static constexpr float SPECIAL_ATTACK_CADENCE = 1.0f;

    static inline std::optional<eButton> ForcedSpecialSlot; // the only special that the opponent plays

    void ApplyProfile(const ScenarioDef& scenario, Difficulty difficulty);
    /// Ends the opponent's scripted behaviour.
    void ClearProfile() { _activeScenario = nullptr; }

    /// The opponent's difficulty in percent.
    static int GetDifficultyValue(Difficulty difficulty);
    /// The cheapest special that the opponent can pay for; MAX if there isn't enough energy for any.
    static eButton SelectSpecialButton(const MoveMapBase& moves, const EnergySystem& energy);

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void SetAllowedDecisions(TindraRandomAI& ai) const;
    void OnMove(const KRNCharacterInfo* who);
    void Attack() const;
    eButton ChooseAttack() const;

    const ScenarioDef* _activeScenario = nullptr; // the running drill; null if there is none
    float _untilAttack = 0.0f;                    // seconds until the next scripted attack
    float _reactsFor = 0.0f;                      // seconds for which the opponent may still react
    Connection m_moves;
};
