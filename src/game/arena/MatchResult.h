// What the player takes home from a fight that he began in the menu, and his way back there.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class KRNCharacterInfo;

// At rest: results and rewards of the modes.
class MatchResult : public Component
{
public:
    static constexpr int xpOfWinner = 60, xpOfLoser = 25, cashOfWinner = 100;

    void Describe(Fields& f) override;
    void OnStarted() override;

private:
    void ShowResults();
    void OnRoundEnds(const KRNCharacterInfo* winner);
    Connection m_end;
};
