#include "pages/start/StartPageUpdatePnl.h"
#include "framework/EternalAppObject.h"
#include "framework/Web.h"
#include "stage/Layout.h"
#include "stage/Picture.h"
#include "utils/Json.h"
#include "widgets/UiEventListener.h"

COMPONENT(StartPageUpdatePnl, Component)

void StartPageUpdatePnl::Started()
{
    const auto on = [this](Ref<Object> button, std::function<void()> deed) {
        UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [deed](Ref<Object>) { deed(); });
    };
    on(btnClose, [] { EternalAppObject::Instance->Quit(); });
    on(btnUpdate, [] { EternalAppObject::Instance->EnterGame(true); });
}

void StartPageUpdatePnl::Show(std::string_view updateContent)
{
    object->SetActive(true);
    const Result<Json> content = Json::Parse(updateContent);
    if (!content)
        return WriteLog(LogKind::Error, "the notice cannot be read: " + content.error().text);
    for (const Json& entry : content->Rows())
        LoadTextContent(entry.TryGetString("value", ""), entry.TryGetString("type", ""));
}

void StartPageUpdatePnl::LoadTextContent(const std::string& content, std::string_view type)
{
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
        MiscUtils::DownloadImage(image, content, [image, width = contentDefaultWidth](Sprite picture) {
            const Vec2 size = picture.Size();
            if (size.x <= 0)
                return;
            image->Find<Picture>()->SetSprite(std::move(picture));
            image->SetAreaSize({ width, width * size.y / size.x });
            image->SetActive(true);
        });
    }
}
