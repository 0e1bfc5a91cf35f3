/*
 * Makes the component and data asset types of fights known to the engine in one call, which also
 * registers the types of moves. Components and data assets go to separate registries, so a new
 * type has to join the list that fits its base class.
 */
#include "fight/engine/FightTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/EnergySystem.h"
#include "fight/effects/MatDent.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveTypes.h"

void RegisterFightTypes()
{
    ComponentTypes::Register<CallBackManager, CameraScript, EnergySystem, KRN, LevelManager, MatDent, VFXObject>();
    DataAsset::Register<AbilityCategoryDetails, AbilityCollection, GlobalInfo, KRNCharacterInfo, StageOptions>();
    RegisterMoveTypes();
}
