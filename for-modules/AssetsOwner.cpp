/*
 * Registers ScriptableObjectOwner as a component within its nested namespace.
 */
#include "for-modules/AssetsOwner.h"

namespace Orix::EngineCoreModule::AssetsOwners {
COMPONENT(ScriptableObjectOwner, Component)
}
