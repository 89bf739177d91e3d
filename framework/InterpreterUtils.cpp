#include "framework/InterpreterUtils.h"
#include "content/HotFix.h"
#include "framework/BundleManager.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "utils/MiscUtils.h"

void InterpreterUtils::LoadHotFixWithInit()
{
    HotModule::Unload();
    const std::optional<std::string> bundle = BundleManager::Read("CommonResources/HotFix");
    if (!bundle)
        return;
    const std::optional<HotFix> hotFix = ReadHotFix(*bundle);
    if (!hotFix)
        return WriteLog(LogKind::Error, "the module of replaced methods is not signed by the publisher");
    const bool isTest = RuntimeTool::IsTestChannel();
    if (isTest && hotFix->symbols.empty())
        return;
    try {
        HotModule::Load(hotFix->module, isTest ? hotFix->symbols : "");
    } catch (const std::exception& error) {
        WriteLog(LogKind::Error, error.what());
    }
}
