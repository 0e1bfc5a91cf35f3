// Decides what chooses the computer's buttons: fixed rules (TindraRandomAI), or a learned agent, which can be balanced,
// aggressive or defensive. Each fight has a list of switches that change between them, for example when the fighter's
// health is low; each switch works once in a fight. The object that has this component stays when scenes change.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "fight/episodes/MLSwitchObject.h"

#include <map>
#include <memory>

class QVAgent;
class TindraRandomAI;

class MLUtility : public Component
{
public:
    static inline Ref<MLUtility> Instance;
    MLUtility();
    ~MLUtility() override;

    /// Prepares for the fight that begins. `switches` say when a learned agent takes over from the computer's fixed
    /// rules.
    void LoadConfigFromSwitches(const MLSwitchObject& switches);
    void ClearSwitchingValuesOnFightEnd();

    void SetAIMode(eAI_Type type);
    bool HasMLTakenOver() const { return m_type != eAI_Type::TindraRandomAI; }

    // Reads the table of versus matches that tells how a learned agent takes part, such as "<0>...<5>...". The text
    // behind each number is for players with at least that many wins in a row.
    static std::map<int, std::string> ProcessMLSwitchData(const std::string& data);
    /// Returns the settings for this number of wins in a row; empty if all entries ask for more wins.
    static std::string GetConfigForCurrentWinStreak(const std::map<int, std::string>& table, int winStreak);

    /// Returns the learned agent; null as long as the computer's fixed rules have chosen all buttons of the fight.
    QVAgent* Agent();

    /// How likely the fighter is to parry a blow while an agent leads it, from 0 to 1.
    float parryPercentage = 0.0f;
    int side = 2; // the fighter that the agent plays; 1 only if the computer leads both

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    /// The state of the fight that the switches check.
    struct TriggerVariables
    {
        float fightTime = 0.0f;
        float aiHealthPercentage = 100.0f;
        float ratingDifference = 0.0f;
    };
    std::string LinesForLog();
    void FightStart();
    void TriggerSwitchVariables(float seconds);
    void TriggerMLSwitches();
    bool IsTriggerReached(const SwitchObject& one) const;

    MLSwitchObject m_mlSwitchObject; // the running fight's switches, which decide who chooses the computer's buttons
    TriggerVariables m_variables;
    bool ratingDiffTriggered = false;
    eAI_Type m_type = eAI_Type::TindraRandomAI;
    std::unique_ptr<QVAgent> m_QVAgent; // exists while the agent chooses the buttons
    Connections m_listening;
};
