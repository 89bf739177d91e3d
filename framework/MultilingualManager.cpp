#include "framework/MultilingualManager.h"
#include "framework/BundleManager.h"
#include "net/NetWorkConfigUtils.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Script.h"
#include <map>

COMPONENT(MultilingualText, Label)

using Words = std::map<LanguageType, std::string>;
static PerRun<std::map<std::string, Words, std::less<>>> LanguageDic;
static PerRun<bool> isLoaded { false };

void MultilingualManager::LoadLanguageConfig()
{
    HOTFIX_STATIC();
    isLoaded = true;
    LanguageDic->clear();
    const std::optional<Json> table = BundleManager::GetCommonJsonData("LanguageConfig", "CommonResources");
    if (!table)
        return;
    for (const Json& row : table->Rows()) {
        Words words;
        for (const Json::Property& cell : row.Properties()) {
            ::LanguageType language;
            if (Parse(Value<::LanguageType>::type, &language, cell.name))
                words[language] = cell.value.IsNull() ? "" : cell.value.Text();
        }
        const std::string id = row.TryGetString("Index", "");
        if (!LanguageDic->emplace(id, std::move(words)).second)
            WriteLog(LogKind::Error, "key已存在：" + id);
    }
}

std::string MultilingualManager::GetTextDescribeFromId(std::string_view id)
{
    HOTFIX_STATIC(id);
    if (!*isLoaded)
        LoadLanguageConfig();
    auto found = LanguageDic->end();
    if (NetWorkConfigUtils::isServerInside) // What only a service can promise has other words then.
        found = LanguageDic->find(std::string(id) + "_ON_DEVICE");
    if (found == LanguageDic->end())
        found = LanguageDic->find(id);
    if (id.empty() || found == LanguageDic->end())
        return std::string(id);
    return found->second[*LanguageType];
}

std::string MultilingualManager::GetTextDescriptionFromId(int id) { return GetTextDescribeFromId(std::to_string(id)); }

std::string MultilingualManager::Complete(std::string_view text)
{
    constexpr std::string_view open = "〈", close = "〉";
    std::string complete;
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find('\n', start), text.size());
        std::string line(text.substr(start, end - start));
        start = end + 1;
        bool isWhole = true;
        for (size_t at = 0; isWhole && (at = line.find(open, at)) != line.npos;) {
            const size_t id = at + open.size(), after = line.find(close, id);
            if (after == line.npos)
                break;
            const std::string words = GetTextDescribeFromId(line.substr(id, after - id));
            isWhole = !words.empty();
            line.replace(at, after + close.size() - at, words);
            at += words.size();
        }
        if (isWhole)
            complete += line + '\n';
    }
    return complete.substr(0, complete.rfind('\n'));
}

void MultilingualText::Started()
{
    HOTFIX();
    if (isAutoConversion)
        RefreshContent();
}

void MultilingualText::SetText(std::string_view s)
{
    HOTFIX(s);
    Label::SetText(s);
    RefreshContent();
}

void MultilingualText::SetMultilingualID(std::string_view id)
{
    HOTFIX(id);
    SetText("<L>" + std::string(id) + "</L>");
}

void MultilingualText::RefreshContent()
{
    HOTFIX();
    const std::string s = Text();
    const size_t a = s.find("<L>"), b = s.find("</L>");
    if (a == s.npos || b == s.npos || a >= b)
        return;
    std::string id = s.substr(a + 3, b - a - 3);
    std::erase_if(id, [](char c) { return std::string_view(" \t\n\f\r").find(c) != std::string_view::npos; });
    if (id.empty())
        return;
    std::string words = MultilingualManager::ofRunningGame(id);
    if (words.empty())
        words = MultilingualManager::GetTextDescribeFromId(id);
    if (words.empty())
        return;
    Label::SetText(s.substr(0, a) + words + s.substr(b + 4));
    if (isAutoAdaptedWidth)
        object->SetAreaSize({ PreferredWidth(), object->Area().Height() });
}

CALLS(MultilingualManager::LoadLanguageConfig, MultilingualManager::GetTextDescribeFromId,
    MultilingualManager::GetTextDescriptionFromId)
