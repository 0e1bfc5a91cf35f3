#include "fight/engine/KRN.h"

#include "engine/base/Fields.h"
#include "fight/engine/GlobalInfo.h"

void DelayedAction::Describe(Fields& f) { MEMBERS(f, action, steps); }

Event<int>& KRN::OnRoundBegins = *new Event<int>;
Event<const KRNCharacterInfo*, const KRNCharacterInfo*>& KRN::OnGameEnds =
    *new Event<const KRNCharacterInfo*, const KRNCharacterInfo*>;

const KRNCharacterInfo* KRN::GetPlayer1() { return config ? config->player1Character.get() : nullptr; }
const KRNCharacterInfo* KRN::GetPlayer2() { return config ? config->player2Character.get() : nullptr; }

void KRN::DescribeStatics(Fields& f)
{
    MEMBERS(f, timer, intTimer, pauseTimer, newRoundCasted, delayedLocalActions, delayedSynchronizedActions, freeCamera,
            freezePhysics);
}
