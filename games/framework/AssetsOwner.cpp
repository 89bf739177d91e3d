#include "games/framework/AssetsOwner.h"

namespace Orix::EngineCoreModule::AssetsOwners {
COMPONENT(ScriptableObjectOwner, Component)
}
