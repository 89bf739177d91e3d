#pragma once
#include "framework/Node.h"
#include "stage/InputField.h"
#include "widgets/Tab.h"

namespace protocol {
class Feedback;
class Msg_S2C;
}

struct PictureUploader { // a place for a picture
    FIELDS(BtnAddPic, BtnDelPic, PicContent)
    Ref<Object> BtnAddPic, BtnDelPic;
    Ref<Picture> PicContent;
};

// Parents write to the service here, and read its replies.
class FeedBackNode : public Node {
public:
    FIELDS(HelperCenterBtn, repliesTab, kinds, options, contact, confirmBtn, gallery, TextPictureCurCount,
        PictureUploaders, replyScrollViewContent, replyCell, noMessageObj)

    void Init() override;
    void IntoOutLine() override;        // Nobody can be written to, but there are answers.
    void ShowFeedBackData(bool isKept); // what became of the feedback

private:
    void OnOptionsValueChange();
    void ConfirmBtnClick();
    void FeedBackSendMessage(const std::vector<std::string>& imgUrls);

    // ---- Pictures ----
    struct Photo {
        Sprite sprite;
        std::string jpeg;
    };
    Routine AddPicture(std::string file);
    void ShowPictures();
    void Upload();

    // ---- Replies ----
    void RequestFeedbackList();
    void OnRequestFeedbackList(const protocol::Msg_S2C& answer);
    void AddReply(const protocol::Feedback& feedback);

    Ref<Object> HelperCenterBtn;
    Ref<Tab> repliesTab;
    std::vector<Ref<Toggle>> kinds;   // in the order of protocol::FeedbackType
    Ref<InputField> options, contact; // what they write, and where an answer may go
    std::string lastValidText;
    Ref<Control> confirmBtn;

    Ref<Object> gallery; // all about pictures
    Ref<Label> TextPictureCurCount;
    std::vector<PictureUploader> PictureUploaders;
    std::vector<Photo> photos;
    int uploads = 0; // tries so far: one that comes too late sends nothing

    Ref<Object> replyScrollViewContent, replyCell, noMessageObj;
    bool isListed = false; // The replies are there.
};
