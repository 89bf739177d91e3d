#include "utils/AssetsOwner.h"

namespace Orix::EngineCoreModule::AssetsOwners {
COMPONENT(ScriptableObjectOwner, Component)
}
