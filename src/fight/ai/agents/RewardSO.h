// The rewards with which an agent is trained: a value for each thing that may happen to it.
#pragma once

#include "engine/data/DataAsset.h"

class RewardSO : public DataAsset
{
public:
    float gotHit = -0.5f;
    float gotHitCharged = -0.45f;
    float gotHitSpecial = -0.15f;
    float gotHitEnder = -0.2f;
    float hitSuccess = 0.5f;
    float hitSuccessCharged = 2.0f;
    float hitBlocked = 0.5f;
    float blockSuccess = 0.0f;
    float blockSuccessEnder = 0.35f;
    float farRange = -0.005f;
    // Rewards for actions of the first player's fighter (`p1`), and of the agent's own (`p2`).
    float p1Dodge = -0.5f;
    float p1Parry = 0.5f;
    float p1ChargeInterrupt = 0.75f;
    float p2Dodge = 0.4f;
    float p2Parry = 2.5f;
    float p2ChargeInterrupt = -0.15f;
    float positionReward = -0.001f;      // reward for each frame in which the fighter stands at the ring's edge
    float negativeBlockReward = -0.004f; // reward for each decision in which the agent wants to block
    // reward if a stretch of training ends because the fighter has landed enough hits
    float endEpPositiveReward = 5.0f;
    float endEpNegativeReward = -5.0f; // reward if the stretch ends because the fighter has taken enough hits
    float inputBufferDuration = 0.0f;  // no reward, but the seconds between two buttons of the agent

    void Describe(Fields& f) override;
};
