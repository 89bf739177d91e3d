#include "framework/RedManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/Script.h"
#include "utils/Preferences.h"

COMPONENT(RedItem, Component)

static PerRun<std::vector<Ref<RedItem>>> items;

static std::string KeyOf(RedType type) { return std::string(Value<RedType>::names[size_t(type)]); }

static void Refresh(RedItem& item) { item.SetData(std::ranges::any_of(item.redTypes, RedManager::Check)); }

void RedItem::Started()
{
    HOTFIX();
    RedManager::RegisterRedDot({}, this);
}

void RedItem::SetData(bool show)
{
    HOTFIX(show);
    Go_RedDot->SetActive(show);
}

void RedManager::RegisterRedDot(std::vector<RedType> types, Ref<RedItem> dot)
{
    for (const RedType type : types)
        if (std::ranges::count(dot->redTypes, type) == 0)
            dot->redTypes.push_back(type);
    UnRegisterRedDot(dot);
    items->push_back(dot);
    Refresh(*dot);
}

void RedManager::UnRegisterRedDot(Ref<RedItem> dot) { std::erase(*items, dot); }

bool RedManager::Check(RedType type) { return Preferences::GetInt(KeyOf(type)) == 1; }

void RedManager::SetRed(RedType type, bool isShow)
{
    Preferences::SetInt(KeyOf(type), isShow);
    NotifyAll(type);
}

void RedManager::NotifyAll(RedType type)
{
    std::erase_if(*items, [](const Ref<RedItem>& item) { return !item; });
    for (const Ref<RedItem>& item : std::vector(*items))
        if (item && std::ranges::count(item->redTypes, type))
            Refresh(*item);
}

void RedManager::GetRedAll()
{
    for (int type = 0; type < std::ssize(Value<RedType>::names); ++type)
        NotifyAll(RedType(type));
}

static void OnNotice(const protocol::Msg_S2C& msg)
{
    for (const int notice : msg.alertnewnotice().alertenum())
        if (notice == protocol::ALERT_DAILY_REPORT)
            RedManager::SetRed(RedType::MyPanl_TrackReport, true);
}
static const MessageProcessor::Arrival notice { protocol::ALERT_NEW_NOTICE_S2C, OnNotice };

static const MessageProcessor::Arrival opened { protocol::REQUEST_USER_REPORT_S2C,
    [](const protocol::Msg_S2C&) { RedManager::SetRed(RedType::MyPanl_TrackReport, false); } };

CALLS(RedManager::SetRed, RedManager::NotifyAll, RedManager::GetRedAll, RedManager::UnRegisterRedDot)

// One type, or several
static const HotModule::Word words[] = {
    { "RedManager.Check", RedManager::Check },
    { "RedManager.Check", [](std::vector<RedType> types) { return std::ranges::any_of(types, RedManager::Check); } },
    { "RedManager.RegisterRedDot", RedManager::RegisterRedDot },
    { "RedManager.RegisterRedDot", [](RedType type, Ref<RedItem> dot) { RedManager::RegisterRedDot({ type }, dot); } },
};
