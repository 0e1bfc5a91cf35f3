#include "core/components/CoreComponents.h"

#include "core/components/ParticlesTrigger.h"
#include "core/components/TextureReleaseComponent.h"
#include "engine/scene/ComponentTypes.h"

void RegisterCoreComponents() { ComponentTypes::Register<ParticlesTrigger, TextureReleaseComponent>(); }
