/*
 * Passes the fight's component and data asset classes to the engine's registries as template
 * arguments, runs the set-up functions of other parts of the fight, and puts a concrete computer
 * opponent behind a replaceable hook. It keeps no state of its own. One function without
 * conditions does it all, so its call has to come before any code that relies on these
 * registrations or on the hook.
 */
#include "fight/FightTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/ai/agents/DenseNetwork.h"
#include "fight/ai/agents/RewardSO.h"
#include "fight/camera/CameraController.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/EnergySystem.h"
#include "fight/effects/AbilityVFXManager.h"
#include "fight/effects/ArensVfxDock.h"
#include "fight/effects/AssistAbilityElectricVfx.h"
#include "fight/effects/Electric.h"
#include "fight/effects/MatDent.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ReplayManager.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/hud/HudTypes.h"
#include "fight/moves/MoveTypes.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"
#include "fight/presentation/CageWalls.h"
#include "fight/presentation/ModifierController.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/WeaponScript.h"
#include "fight/presentation/ropes/MultiRopeController.h"
#include "fight/presentation/ropes/RopeController.h"
#include "fight/presentation/ropes/RopeScript.h"
#include "fight/replay/FightInRuns.h"

void RegisterFightTypes()
{
    ComponentTypes::Register<ArenaManager, ArensVfxDock, AssistAbilityElectricVfx, BigScreen, CageWalls,
                             CallBackManager, CameraController, CameraScript, Electric, EnergySystem, KRN, LevelManager,
                             MatDent, ModifierController, ModifierManager, MultiRopeController, ReplayManager,
                             RopeController, RopeScript, SpecialGuestController, VFXObject, WeaponScript>();
    // AbilityVFXManager is registered as a data asset, unlike the classes named Manager in the
    // list above, so a name doesn't tell which list a class belongs in.
    DataAsset::Register<AbilityCategoryDetails, AbilityCollection, DenseNetwork, RewardSO, AbilityVFXManager,
                        GlobalInfo, KRNCharacterInfo, RopeAnim, StageOptions>();
    FightInRuns::Install();
    CharacterAbilities::Install();
    // Code that calls Make sees only AbstractInputController, so another opponent class can be put
    // in here without touching the callers. The lambda captures nothing, so it stays usable after
    // this function returns.
    IComputerOpponent::Make = [](SceneObject& hub) -> AbstractInputController& { return hub.Add<TindraRandomAI>(); };
    RegisterMoveTypes();
    RegisterHudTypes();
}
