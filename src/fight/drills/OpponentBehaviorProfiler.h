// Makes the computer do what a drill needs: stand there, tap at a steady pace, answer for some seconds, or play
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
    static constexpr float DEFAULT_SCRIPTED_CADENCE = 1.2f; // seconds
    static constexpr float REACTIVE_WINDOW_SECONDS = 5.0f;
    static constexpr float SPECIAL_ATTACK_CADENCE = 1.0f;

    static inline std::optional<eButton> ForcedSpecialSlot; // he plays no other special

    void ApplyProfile(const ScenarioDef& scenario, Difficulty difficulty);
    /// The opponent does nothing by himself any more.
    void ClearProfile() { _activeScenario = nullptr; }

    /// In percent.
    static int GetDifficultyValue(Difficulty difficulty);
    /// MAX while he can't pay for any.
    static eButton SelectSpecialButton(const MoveMapBase& moves, const EnergySystem& energy);

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Rule(TindraRandomAI& ai) const;
    void OnMove(const KRNCharacterInfo* who);
    void Attack() const;
    eButton ChooseAttack() const;

    const ScenarioDef* _activeScenario = nullptr; // null while none is in force
    float _untilAttack = 0.0f;                    // seconds
    float _reactsFor = 0.0f;                      // likewise
    Connection m_moves;
};
