#include "framework/FrameworkNecessaryUtils.h"
#include "framework/EternalAppObject.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/lua/Lua.h"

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

FrameworkNecessaryUtils::Screen FrameworkNecessaryUtils::MakeScreen(
    const std::string& folder, std::string_view name, const ClassInfo& kind)
{
    const std::string inFolder = folder + "/Prefab/" + std::string(name);
    const bool isAlone = BundleManager::Has(folder);
    const std::string& path = isAlone ? folder : inFolder;
    if (!BundleManager::Has(path)) {
        WriteLog(LogKind::Error, "找不到路径: " + inFolder);
        return {};
    }
    const SpriteBundle sprites = // before what shows them
        isAlone ? nullptr : BundleManager::GetSpriteBundle("DefaultLoad", folder);
    Ref<Object> made = BundleManager::GetSceneObjectByUI(path);
    if ((!made || !made->Find(kind)) && BundleManager::SetAside(path)) {
        if (made)
            made->Destroy();
        made = BundleManager::GetSceneObjectByUI(path);
    }
    return { made, sprites };
}

CALLS(FrameworkNecessaryUtils::GetCurrentPlatform, FrameworkNecessaryUtils::AttachAndReset,
    FrameworkNecessaryUtils::NameOf)
static const HotModule::Word logged { "FrameworkNecessaryUtils.Log",
    [](LuaText message) { FrameworkNecessaryUtils::Log(message.text); } };
