/*
 * Has a clip's motion table made, and its bone table too if the figure lists any bone paths.
 */
#include "determinism/tables/BakeJob.h"

#include "determinism/tables/TableLibrary.h"
#include "engine/anim/Animator.h"

bool BakeJob::Run() const
{
    if (!figure->animator) return false;
    TableLibrary::TableFor(*figure->animator, figure->controller, clip);
    if (!figure->Paths.empty()) TableLibrary::BoneTableFor(*figure, clip, Mirror, RootMotion);
    return true;
}
