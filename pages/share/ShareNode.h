#pragma once
#include "framework/Node.h"
#include "framework/ShareManager.h"
#include "stage/Picture.h"

// To whom? A picture, a link or words go to WeChat or QQ. Titles and texts are ids of texts or texts themselves;
// `component` tells the server what was shared, and `action` follows when the page is closed.
class ShareNode : public Node {
public:
    FIELDS(btnWechat, btnWechatRound, btnQQ, btnSave, sheet, frame, shareImage)

    static void OpenSharePanelForUrl(std::string_view component, std::string_view title, std::string_view url,
        std::string_view content, std::function<void()> action);
    static void OpenSharePanelForImage(std::string_view component, Pixels picture, std::function<void()> action);
    // With another one that can be saved
    static void OpenSharePanelForImage(
        std::string_view component, Pixels picture, Pixels saved, std::function<void()> action);
    static void OpenSharePanelForText(
        std::string_view component, std::string_view content, std::function<void()> action);
    // A picture of the screen is stored; what is shared is the page that shows it.
    static void OpenSharePanelForPrintScreen(std::string_view component, Pixels picture, std::string_view title,
        std::string_view content, std::function<void()> action);

    void Init() override;

private:
    using Scene = ShareManager::WechatShareScene;
    static Ref<ShareNode> Open(std::string_view component, ShareManager::ShareType type, std::function<void()> action);
    void ShowPicture(Pixels picture);
    void ClickShareWechat(Scene scene);
    void ClickShareQQ();
    void SavePhotoClick();
    void Leave();

    Ref<Object> btnWechat, btnWechatRound, btnQQ, btnSave, sheet, frame;
    Ref<Picture> shareImage;
    ShareManager::ShareType shareType = ShareManager::ShareType::Image;
    std::string shareTitle, shareContent, shareUrl;
    Pixels shared, saveTexture;
    bool isStoring = false; // the picture that the link shows
};
