/*
 * Counts for each fighter the consecutive steps in which a special's card is set although no move
 * or special flow runs, and sends the fighter to idle when the count reaches the limit. Outside a
 * linked match nothing is counted.
 */
#include "localmp/lockstep/LocalMpLockstepSpecials.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <fmt/format.h>

static int StepLeftCard(ControlsScript* fighter, int frames)
{
    const Ptr<Card> card = fighter ? fighter->GetCurrentCard() : nullptr;
    if (!card || !card->isSpecial() || fighter->currentMove || fighter->special.isInSpecialMoveFlow) return 0;
    // The 25th such step in a row clears the card; a single step that fails the check above starts
    // the count again at 0.
    if (++frames < LocalMpLockstepSpecials::LeftCardClearFrames) return frames;
    if (!DeterminismMode::IsResimulating())
        DeterminismMode::WriteFightLine(
            fmt::format("sp P{} card {} left on idle fighter for {} frames", fighter->playerNum, card->m_key, frames));
    fighter->OnIdle();
    return 0;
}

void LocalMpLockstepSpecials::ClearLeftSpecialCards()
{
    if (!DeterminismMode::InLinkedMatch()) return;
    LeftCardFramesP1 = StepLeftCard(KRN::GetControlsScript(1), LeftCardFramesP1);
    LeftCardFramesP2 = StepLeftCard(KRN::GetControlsScript(2), LeftCardFramesP2);
}

void LocalMpLockstepSpecials::DescribeStatics(Fields& f) { MEMBERS(f, LeftCardFramesP1, LeftCardFramesP2); }
