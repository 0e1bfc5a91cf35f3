/*
 * Looks up a side's computer through its controller, anew on each call.
 */
#include "fight/hands/IComputerOpponent.h"

#include "fight/engine/KRN.h"
#include "fight/hands/KRNController.h"

IComputerOpponent* IComputerOpponent::Of(int player)
{
    const KRNController* controller = KRN::GetController(player);
    // The cast also gives null if the CPU controller doesn't implement this interface.
    return controller ? dynamic_cast<IComputerOpponent*>(controller->GetCpuController()) : nullptr;
}
