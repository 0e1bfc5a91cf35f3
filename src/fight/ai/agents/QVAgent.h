// A learned agent that plays a fighter, on either side. A few times a second it looks at the fight and says which plain
// buttons it wants. The computer opponent that follows fixed rules keeps watching, proposes the specials and presses
// the buttons, so that an agent can do nothing that this opponent can't.
#pragma once

#include "determinism/services/Pcg32RandomSource.h"
#include "fight/ai/agents/AgentSenses.h"
#include "fight/ai/agents/DenseNetwork.h"
#include "fight/ai/agents/RewardSO.h"

#include <array>
#include <functional>
#include <memory>
#include <string>

enum class eButton : int;

class QVAgent
{
public:
    enum Branch
    {
        Left,
        Right,
        Block,
        TapSwipe,
        Charge,
        Branches
    };
    using Wishes = std::array<bool, Branches>;
    /// Half a dozen decisions a second are as quick as a person.
    static constexpr float secondsPerDecision = 0.15f;
    static inline float addedPause = 0.0f; // seconds that testers add to the pause between two presses, for all agents

    QVAgent(TindraRandomAI& rules, uint64_t seed);

    /// Called once a frame. Without a neural network (`model`), the agent wants nothing.
    void Update(float seconds);

    std::shared_ptr<const DenseNetwork> model;
    std::shared_ptr<const RewardSO> rewardSO = std::make_shared<RewardSO>();
    // Seconds of being struck after which the agent parries, drawn between these bounds. Both 0: never.
    float antiSpamMinimum = 0.0f;
    float antiSpamMaximum = 0.0f;

    /// Set while the agent learns: it tries things out, and reports what it saw, what it wanted, and the reward since
    /// the last decision. `isEnd`: a learning episode has ended, so that later rewards don't count for earlier
    /// decisions.
    std::function<void(const std::vector<float>& seen, const Wishes& wanted, float reward, bool isEnd)> learn;

    /// The agent's current wishes as a text. At rest: a display for developers.
    std::string ToString() const;

private:
    void Decide();
    void EndEpisode();
    void PressInput();
    eButton Button();
    void StopSpamWithParry(float seconds);
    void StopLongBlocking(float seconds);
    void ChangeStateReward(eAiCustEnum situation);
    void ActionReward(int player, eGameplayAction action);
    bool IsBusy() const;

    ControlsScript* OwnFighter() const;
    ControlsScript* Other() const;

    TindraRandomAI& m_rules;
    AgentSenses m_senses;
    Connection m_situations;
    Connection m_actions;
    Pcg32RandomSource m_random;
    Wishes m_wishes{};
    float m_untilDecision = 0.0f;
    float m_inputBufferPause = 0.0f;
    eAiCustEnum lastOrCurrentState = eAiCustEnum::None;
    float spamTime = 0.0f, spamLimit = 0.0f;
    float longBlockTime = 0.0f, longBlockLimit = 0.0f;
    float m_reward = 0.0f;             // rewards since the last decision
    int hitCount = 0, gothitcount = 0; // hits that the fighter has landed and taken in this learning episode
    bool m_isEnd = false;              // whether a learning episode has ended since the last decision
};
