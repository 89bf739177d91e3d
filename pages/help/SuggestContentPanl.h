#pragma once
#include "framework/SecondaryWindow.h"
#include "pages/help/PictureUploader.h"
#include "stage/Group.h"
#include "stage/InputField.h"
#include "stage/Toggle.h"

namespace protocol {
class CommonResult_S2C;
}

// Where parents write to the service. What they wrote stays until it has arrived.
class SuggestContentPanl : public Component {
public:
    FIELDS(kinds, options, contact, contactRow, staysRow, confirmBtn, places, PictureUploaders, TextPictureCurCount,
        uploading)
    METHODS(ShowFeedBackData, OnOptionsValueChange, ConfirmBtnClick, UploadJpg2ServerResult, Fail, AddPicClick,
        UploadPicture, DeletePicture, ShowPictures, UploadPictures, BindMsgEvent, SetPicCountText)
    STATE(lastValidText, photos)

    void Started() override;
    void BindMsgEvent(); // for modules: its buttons are bound
    void ShowFeedBackData(const protocol::CommonResult_S2C& result);

private:
    void OnOptionsValueChange();
    void KeepDraft();
    void ConfirmBtnClick();
    void UploadJpg2ServerResult(const std::vector<std::string>& imgUrls);
    void Fail();

    // ---- Pictures ----
    struct Photo {
        FIELDS(small, file)
        Sprite small;     // what is shown of it
        std::string file; // its bytes
    };
    void AddPicClick(size_t place);
    Routine UploadPicture(size_t place, std::string path);
    void DeletePicture(size_t place);
    void ShowPictures();
    void SetPicCountText(size_t count);
    Routine UploadPictures();

    std::vector<Ref<Toggle>> kinds;   // in the order of protocol::FeedbackType
    Ref<InputField> options, contact; // what they write, and where an answer may go
    Ref<Object> contactRow, staysRow; // the second one where nobody reads it
    std::string lastValidText;
    Ref<Control> confirmBtn;

    Ref<Group> places;
    std::vector<Ref<PictureUploader>> PictureUploaders;
    std::vector<Photo> photos; // in the first places
    Ref<Label> TextPictureCurCount;
    Ref<SecondaryWindow> uploading; // over everything, until the pictures are there; who closes it goes on writing
};
