/*
 * Shows one feedback with its reply: the texts at once, the pictures as their downloads come in.
 */
#include "pages/help/FeedbackCell.h"
#include "account/UserInfoModel.h"
#include "framework/Web.h"
#include "net/OSSUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/help/PictureUploader.h"

COMPONENT(FeedbackCell, Component)

void FeedbackCell::SetData(const protocol::Feedback& feedbackData)
{
    HOTFIX(feedbackData);
    nameText->SetText(UserInfoModel::Instance().simple.nick);
    feedbackContentText->SetText(feedbackData.content());
    replyContentText->SetText(feedbackData.replycontent());
    feedbackImgObj->SetActive(!feedbackData.imgurls().empty());
    // The smaller count rules: with five addresses and three places, three pictures are loaded.
    for (size_t i = 0; i < std::min(feedbackImgArr.size(), size_t(feedbackData.imgurls_size())); ++i) {
        std::string address = feedbackData.imgurls(int(i));
        std::erase(address, ' ');
        MiscUtils::DownloadImage(
            this, OSSUtils::AddressNow(address),
            [picture = feedbackImgArr[i]](const Sprite& photo) {
                // Without a photo the place is hidden, and MiddleOf gives an empty sprite for it.
                picture->object->SetActive(bool(photo));
                picture->SetSprite(PictureUploader::MiddleOf(photo));
            },
            "", PictureUploader::smallCopy);
    }
}
