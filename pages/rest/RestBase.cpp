#include "pages/rest/RestBase.h"
#include "framework/BundleManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/rest/RestRootNode.h"
#include "utils/Json.h"
#include "utils/Preferences.h"
#include <fmt/format.h>

COMPONENT(RestBase, Component)

void RestBase::Init(int restType, int id, int restChildId)
{
    HOTFIX(restType, id, restChildId);
    this->restType = restType;
    this->id = id;
    this->restChildId = restChildId;
}

void RestBase::Close() { HOTFIX(); }

bool RestBase::CloseLists()
{
    HOTFIX();
    return false;
}

std::optional<Json> RestBase::GetJsonData(const std::string& table) const
{
    HOTFIX(table);
    const std::string& kind = protocol::MusicGameType_Name(protocol::MusicGameType(restType));
    const auto own = BundleManager::GetCommonJsonData(table, fmt::format("Rest/{0}/{0}{1}", kind, id));
    return own || !restRootNode ? own : restRootNode->GetJsonData(table);
}

bool RestBase::IsSkipBegin() const { return Preferences::GetInt("isSkipBegin") == 1; }
