#include "pages/start/StartPageUpdatePnl.h"
#include "framework/EternalAppObject.h"
#include "framework/UIUtils.h"
#include "framework/Web.h"
#include "pages/start/StartPage.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Picture.h"
#include "utils/Json.h"

COMPONENT(StartPageUpdatePnl, Component)

void StartPageUpdatePnl::Started()
{
    HOTFIX();
    UIUtils::OnClick(btnClose, [] { EternalAppObject::Instance->Quit(); });
    UIUtils::OnClick(btnUpdate, [] { StartPage::Instance->LookAgain(); });
}

bool StartPageUpdatePnl::Show(std::string_view updateContent)
{
    HOTFIX(updateContent);
    const Result<Json> content = Json::Parse(updateContent);
    if (!content || content->Rows().empty())
        return false;
    object->SetActive(true);
    for (const Json& entry : content->Rows())
        LoadTextContent(entry.TryGetString("value", ""), entry.TryGetString("type", ""));
    Fit();
    return true;
}

void StartPageUpdatePnl::Fit()
{
    constexpr float rest = 336, highest = 1500; // rest: what the panel holds besides its content
    Layout::Now(contentParent);
    panel->SetSize({ panel->Size().x, std::min(highest, contentParent->Area().Size().y + rest) });
}

void StartPageUpdatePnl::LoadTextContent(const std::string& content, std::string_view type)
{
    HOTFIX(content, type);
    if (type == "1") {
        const Ref<Object> line = contentTxtPf->object->Copy(contentParent);
        const Ref<Label> label = line->Find<Label>();
        line->SetActive(true);
        label->SetText(content);
        line->SetAreaSize({ contentDefaultWidth, 0 });
        line->SetAreaSize({ contentDefaultWidth, label->PreferredHeight() });
    }
    if (type == "2") {
        const Ref<Object> image = imagePf->object->Copy(contentParent);
        MiscUtils::DownloadImage(image, content, [this, image, width = contentDefaultWidth](Sprite picture) {
            const Vec2 size = picture.Size();
            if (size.x <= 0)
                return;
            image->Find<Picture>()->SetSprite(std::move(picture));
            image->SetAreaSize({ width, width * size.y / size.x });
            image->SetActive(true);
            Fit();
        });
    }
}
