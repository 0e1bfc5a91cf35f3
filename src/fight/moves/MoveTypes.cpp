/*
 * Registers the components and data assets of moves, and the readers of the move library, in one
 * call.
 */
#include "fight/moves/MoveTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "fight/cards/CardCollection.h"
#include "fight/cards/NewDeck.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"
#include "fight/moves/MoveLibrary.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/moves/PinCollection.h"

void RegisterMoveTypes()
{
    // Only types that derive from Component belong here; data assets are registered separately
    // below.
    ComponentTypes::Register<AnimatorControl, LegacyControl, MoveSetScript>();
    MoveLibrary::RegisterReaders();
    DataAsset::Register<CardCollection, NewDeck, PinCollection>();
}
