#pragma once
#include "stage/Component.h"

namespace Orix::EngineCoreModule::AssetsOwners {

// Holds what a template offers to choose from, such as one entry for each theme: owner->assets.at(index)
template <class T> class AssetsOwner : public Component {
public:
    FIELDS(assets)
    std::vector<T> assets;
};

// Of settings: components that only hold fields
class ScriptableObjectOwner : public AssetsOwner<Ref<Component>> { };

}
