#include "fight/flow/ModeProgression.h"

#include "roster/CharacterDetails.h"

Routine ModeProgression::AwaitPayment(bool&) { co_return; }

void ModeProgression::ShowWounds(const std::vector<std::shared_ptr<CharacterDetails>>& opponents, int node) const
{
    for (size_t i = 0; i < opponents.size(); ++i)
        if (const std::optional<float> left = GetOpponentHealth(static_cast<int>(i), node))
            opponents[i]->SetCurrentHealth(*left);
}
