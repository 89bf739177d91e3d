/*
 * Fills two pages with one item per picture and slides them in over the game. The items are made
 * at the first Open and kept, in the order of the picture numbers, so a picture's number is also
 * its place in the vector. A click hands the item's own object to the node, which lets the picture
 * grow out of it and shrink back into it.
 */
#include "games/game33/Game33ListPanl.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/SingleGameManager.h"
#include "games/game33/Game33Node.h"
#include "stage/Scene.h"

COMPONENT(Game33ListItem, Component)
COMPONENT(Game33ListPanl, Component)

static const Table lists { "SingleGame33/DrawConfig", { { "Id" }, { "Category", Table::Number } } };

void Game33ListItem::Init(int picture)
{
    HOTFIX(picture);
    index = picture;
    text->SetText(node->NameOf(picture));
    image->SetSprite(SingleGameManager::Instance().GetDrawSprite(picture));
    ground->SetColor(node->Pictures().IsPainted(picture) ? painted : waiting);
}

void Game33ListPanl::Open()
{
    HOTFIX();
    constexpr float farAway = 2000;
    if (items.empty())
        Create();
    object->SetActive(true);
    MoveTo(object, {}, 0.2f).From(Vec2 { farAway, 0 });
    node->Say("game33_more");
}

void Game33ListPanl::Clear()
{
    HOTFIX();
    // The member is emptied before the objects go, so it holds no destroyed item in between.
    for (const Ref<Game33ListItem>& item : std::exchange(items, {}))
        item->object->Destroy();
}

void Game33ListPanl::Create()
{
    HOTFIX();
    Clear();
    const std::optional<Json> table = node->GetJsonData("DrawConfig");
    for (int i = 0; i < node->Pictures().Count(); ++i) {
        // Row i belongs to picture i. Without a table, a row or a Category of 2, the picture lands
        // in the first list.
        const bool isSecond = table && size_t(i) < table->Count() && (*table)[i].TryGetInt("Category", 1) == 2;
        const Ref<Object> made = itemTemplate->Copy(isSecond ? type2 : type1);
        made->SetActive(true);
        const Ref<Game33ListItem> item = made->Find<Game33ListItem>();
        // Init asks the node for the name and the state, so the node has to be set first.
        item->node = node;
        item->Init(i);
        UIUtils::OnClick(made, [this, item] { node->Open(item->index, item->object); });
        items.push_back(item);
    }
    UIUtils::OnClick(type1btn, [this] { Select(1); });
    UIUtils::OnClick(type2btn, [this] { Select(2); });
    UIUtils::OnClick(typeMoreBtn, [] { TipManager::OpenTip(TipType::SimpleTip, "60420100008"); });
    Select(1);
}

void Game33ListPanl::Select(int tab)
{
    HOTFIX(tab);
    if (tab != 1 && tab != 2)
        return;
    type1select->SetActive(tab == 1);
    type2select->SetActive(tab == 2);
    // On a canvas 1920 wide, tab 2 moves both pages to x = -1920.
    MoveTo(pages, { tab == 1 ? 0 : -Scene::CanvasSize().x, 0 }, 0.2f);
}

void Game33ListPanl::Refresh(int picture)
{
    HOTFIX(picture);
    items.at(picture)->Init(picture);
}

void Game33ListPanl::Close()
{
    HOTFIX();
    if (node->IsOpen()) // One step back at a time
        return node->Close();
    // The object stays active until it has slid out, so IsOpen is still true on the way.
    MoveTo(object, { Scene::CanvasSize().x, 0 }, 0.2f).Then(this, [this] { object->SetActive(false); });
}
