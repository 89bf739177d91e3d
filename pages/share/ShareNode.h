#pragma once
#include "framework/Doors.h"
#include "framework/Node.h"
#include "framework/ShareManager.h"
#include "stage/Picture.h"

// To whom? A picture, a link or words go to WeChat or QQ. Titles and texts are ids of texts or texts themselves;
// `component` tells the server what was shared, and `action` follows when the page is closed.
class ShareNode : public Node {
public:
    FIELDS(btnWechat, btnWechatRound, btnQQ, btnSave, sheet, frame, paper, shareImage)
    METHODS(OpenSharePanelForText, Share, SavePhotoClick, ShareImageUploadResult)
    STATE(shareType, shareTitle, shareContent, shareUrl, pictureUrl, isStoring, saveTexture)

    static void OpenSharePanelForUrl(std::string_view component, std::string_view title, std::string_view url,
        std::string_view content, std::function<void()> action);
    static void OpenSharePanelForImage(std::string_view component, Pixels picture, std::function<void()> action);
    // With another one that can be saved
    static void OpenSharePanelForImage(
        std::string_view component, Pixels picture, Pixels saved, std::function<void()> action);
    static void OpenSharePanelForText(
        std::string_view component, std::string_view content, std::function<void()> action);
    // The picture is stored, and its address ends the link of the page that shows it; without one, our own page does.
    static void OpenSharePanelForPrintScreen(std::string_view component, Pixels picture, std::string_view title,
        std::string_view content, std::function<void()> action, std::string url = {});

    void Init() override;

private:
    using Platform = ShareManager::SharePlatform;
    using Scene = ShareManager::WechatShareScene;
    static Ref<ShareNode> Open(std::string_view component, ShareManager::ShareType type, std::function<void()> action);
    void ShowPicture(Pixels picture);
    void Store();
    void ShareImageUploadResult(const std::string& address); // where the picture lies now; none: nowhere
    Routine Share(Platform platform, Scene scene = Scene::Friend);
    void Send(Platform platform, Scene scene);
    void SavePhotoClick();

    Ref<Object> btnWechat, btnWechatRound, btnQQ, btnSave, sheet;
    Ref<Object> frame, paper; // the room for a picture, and what it lies on
    Ref<Picture> shareImage;
    ShareManager::ShareType shareType = ShareManager::ShareType::Image;
    std::string shareTitle, shareContent, shareUrl;
    Pixels shared, saveTexture;
    std::string pictureUrl; // the link without the picture's address
    bool isStoring = false;
};
