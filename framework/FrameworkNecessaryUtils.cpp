#include "framework/FrameworkNecessaryUtils.h"
#include "framework/EternalAppObject.h"
#include "stage/Log.h"

void FrameworkNecessaryUtils::Log(std::string_view message)
{
    if (EternalAppObject::Instance && EternalAppObject::Instance->isDebugLog)
        WriteLog(LogKind::Log, message);
}

void FrameworkNecessaryUtils::AttachAndReset(Ref<Object> go, Ref<Object> parent, Ref<Object> model)
{
    go->SetParent(parent);
    go->SetScale(1);
    go->SetLocalAt({});
    if (model) {
        go->SetSize(model->Size());
        go->SetLocalAt(model->LocalAt());
        go->SetEdges(model->EdgeMin(), model->EdgeMax());
    } else {
        go->SetEdges({}, {});
    }
}

std::string_view FrameworkNecessaryUtils::NameOf(std::string_view path)
{
    path.remove_prefix(path.rfind('/') + 1); // npos + 1 is 0
    return path.substr(0, path.find('.'));
}

FrameworkNecessaryUtils::Screen FrameworkNecessaryUtils::MakeScreen(const std::string& folder, std::string_view name)
{
    if (BundleManager::Has(folder))
        return { BundleManager::GetSceneObjectByUI(folder), nullptr };
    const std::string inFolder = folder + "/Prefab/" + std::string(name);
    if (!BundleManager::Has(inFolder)) {
        WriteLog(LogKind::Error, "找不到路径: " + inFolder);
        return {};
    }
    const SpriteBundle sprites = BundleManager::GetSpriteBundle("DefaultLoad", folder); // before what shows them
    return { BundleManager::GetSceneObjectByUI(inFolder), sprites };
}
