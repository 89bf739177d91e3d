#include "pages/abilities/HelpPanlNew.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "framework/BundleManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "framework/MultilingualManager.h"
#include "framework/PageManager.h"
#include "games/framework/GamePage.h"

COMPONENT(HelpPanlNew, SecondaryWindow)

static const Filler opened(Doors::abilityHelp, HelpPanlNew::Show);

static std::array<PerRun<bool>*, 6> Played()
{
    using Help = HelpPanlNew;
    return { &Help::played10, &Help::played20, &Help::played30, &Help::played40, &Help::played50, &Help::played60 };
}

static const Filler afterGame(GamePage::onGame, [] {
    for (PerRun<bool>* played : Played())
        *played = false;
});

namespace {
struct Row {
    FIELDS(gameTypeId, name2, des, pictureName, pictureDescription)
    int gameTypeId = 0;
    std::string name2, des;
    std::vector<std::string> pictureName, pictureDescription;
};
}

void HelpPanlNew::Show(int ability)
{
    HOTFIX_STATIC(ability);
    const Json* table = CommonConfigManager::GetCacheData("GameTypeConfig");
    const std::vector<Row> rows = table ? RowsOf<Row>(*table) : std::vector<Row>();
    const auto row = std::ranges::find(rows, ability, &Row::gameTypeId);
    if (row == rows.end())
        return WriteLog(LogKind::Error, "能力ID不存在 ：" + std::to_string(ability));
    const Ref<Object> page = PageManager::Instance->currentPage->object;
    Ref<HelpPanlNew> panl = page->FindBelow<HelpPanlNew>(Object::WithHidden);
    if (!panl) {
        const Ref<Object> made = BundleManager::GetSceneObjectByUI("UIResources/Node/HelpPanlNew/Prefab/HelpPanlNew");
        if (!made)
            return;
        made->SetParent(page);
        panl = made->Find<HelpPanlNew>();
    }
    const auto textOf = MultilingualManager::GetTextDescribeFromId;
    panl->Init(textOf(row->name2), textOf(row->des), ability, row->pictureName, row->pictureDescription);
    panl->object->SetActive(true);
}

void HelpPanlNew::Init(const std::string& name, const std::string& des, int id,
    const std::vector<std::string>& pictureName, const std::vector<std::string>& pictureDescription)
{
    HOTFIX(name, des, id, pictureName, pictureDescription);
    ability = id;
    title->SetText("什么是" + name);
    RuntimeTool::WriteOnBrainColor(*title, id, 13);
    abilityDes->SetText(des);
    for (const Ref<Picture>& ground : titleBg)
        ground->SetColor(RuntimeTool::BrainColor(id)[1]);
    for (const Ref<Label>& text : titleTxt) {
        text->SetText("有了" + name);
        RuntimeTool::WriteOnBrainColor(*text, id, 8);
    }
    for (const Ref<Object>& sign : iconTypePar->Children())
        sign->SetActive(sign->name == std::to_string(id));
    for (size_t i = 0; i < std::min(picDesName.size(), pictureDescription.size()); ++i) {
        picDesName[i]->SetText(MultilingualManager::GetTextDescribeFromId(pictureDescription[i]));
        picDesName[i]->SetColor(RuntimeTool::BrainInk(id));
    }
    for (size_t i = 0; i < std::min(pics.size(), pictureName.size()); ++i)
        for (const Sprite& picture : allPics)
            if (picture.Name().ends_with("/" + pictureName[i]))
                pics[i]->SetSprite(picture);
    RefreshAnimStatus(id);
}

void HelpPanlNew::RefreshAnimStatus(int id)
{
    HOTFIX(id);
    if (id % 10 != 0 || id < 10 || id > 60)
        return;
    curAnimItems = animItems.at(id / 10 - 1);
    curAnimItems->RefreshAnim(!std::exchange(**Played()[size_t(id) / 10 - 1], true));
}

void HelpPanlNew::Disabled()
{
    SecondaryWindow::Disabled();
    if (curAnimItems)
        curAnimItems->FinishAnim();
    curAnimItems = nullptr;
    AudioManager::Instance()->StopTargetTempSound("Ability_" + std::to_string(ability)); // Nobody listens any more.
}
