/*
 * Makes the component classes of this folder and of the wiring and scenery folders known to
 * ComponentTypes, so that layouts can name them. The data classes are registered first, and then
 * the components in groups: wiring, popups and notices, single-purpose components, scenery and
 * timed effects. A new component must be added to one of these lists before a layout can use it.
 */
#include "core/components/CoreComponents.h"

#include "core/components/EventBehaviour.h"
#include "core/components/FPS.h"
#include "core/components/HealthHUD.h"
#include "core/components/Notification.h"
#include "core/components/ObjectPool.h"
#include "core/components/ParticlesTrigger.h"
#include "core/components/PopUp.h"
#include "core/components/RandomSelector.h"
#include "core/components/Rewarder.h"
#include "core/components/SamplePopUp.h"
#include "core/components/TextureReleaseComponent.h"
#include "core/components/ThumbFollow.h"
#include "core/components/TimedEffects.h"
#include "core/components/Timer.h"
#include "core/data/CoreData.h"
#include "core/scenery/CameraFacing.h"
#include "core/scenery/CameraFacingBillboard.h"
#include "core/scenery/ParticleDestroyOnPlay.h"
#include "core/scenery/SpriteAnimation.h"
#include "core/scenery/UVAnimation.h"
#include "core/wiring/ComponentActivator.h"
#include "core/wiring/ComponentAsyncConstructor.h"
#include "core/wiring/ComponentConstructor.h"
#include "core/wiring/ComponentCoupler.h"
#include "core/wiring/ComponentInitializer.h"
#include "core/wiring/ComponentSpliter.h"
#include "core/wiring/ComponentTrigger.h"
#include "core/wiring/GroupConstructor.h"
#include "engine/scene/ComponentTypes.h"

void RegisterCoreComponents()
{
    RegisterCoreData(); // layouts also name the tables of this folder and the classes that read them
    ComponentTypes::Register<ComponentActivator, ComponentAsyncConstructor, ComponentConstructor, ComponentCoupler,
                             ComponentInitializer, ComponentSpliter, ComponentTrigger, EventBehaviour,
                             GroupConstructor>();
    // Notification, ObjectPool and PopUp are singletons made from layouts of their own, and those
    // layouts must be able to name them.
    ComponentTypes::Register<Notification, ObjectPool, PopUp, SamplePopUp>();
    // Rewarder relies on a Timer on the same object, which passes it the elapsed seconds through
    // ITimer.
    ComponentTypes::Register<FPS, HealthHUD, ParticlesTrigger, RandomSelector, Rewarder, TextureReleaseComponent,
                             ThumbFollow, Timer>();
    ComponentTypes::Register<CameraFacing, CameraFacingBillboard, CrowdSpriteAnimation, ParticleDestroyOnPlay,
                             SpriteAnimation, UVAnimation>();
    // The effects are classes nested in TimedEffects, so each is registered with its short name
    // given explicitly.
    ComponentTypes::Register<TimedEffects::Effect>("Effect");
    ComponentTypes::Register<TimedEffects::VisualEffect>("VisualEffect");
    ComponentTypes::Register<TimedEffects::SoundEffect>("SoundEffect");
}
