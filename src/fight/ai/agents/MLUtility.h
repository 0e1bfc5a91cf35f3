// Decides who chooses the computer's buttons: the rules, or a learned agent with one of three characters. A fight
// brings a list of switches; each fires once. Lives as long as the game does, on an object that outlives scenes.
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

    /// Prepares for the fight that begins. Its switches say when a learned agent takes over from the rules.
    void LoadConfigFromSwitches(const MLSwitchObject& switches);
    void ClearSwitchingValuesOnFightEnd();

    void SetAIMode(eAI_Type type);
    bool HasMLTakenOver() const { return m_type != eAI_Type::TindraRandomAI; }

    // Reads a table of versus matches: "<0>...<5>..." has settings for players with at least 0, and at least 5, wins in
    // a row.
    static std::map<int, std::string> ProcessMLSwitchData(const std::string& data);
    /// Returns the settings for this number of wins in a row; empty if all entries ask for more wins.
    static std::string GetConfigForCurrentWinStreak(const std::map<int, std::string>& table, int winStreak);

    /// Returns the learned agent; null while the rules play without one.
    QVAgent* Agent();

    /// How likely the fighter is to parry while an agent leads it.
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
    bool HasCome(const SwitchObject& one) const;

    MLSwitchObject m_mlSwitchObject; // the running fight's switches, which decide who chooses the computer's buttons
    TriggerVariables m_variables;
    bool ratingDiffTriggered = false;
    eAI_Type m_type = eAI_Type::TindraRandomAI;
    std::unique_ptr<QVAgent> m_QVAgent; // exists while the agent chooses the buttons
    Connections m_listening;
};
