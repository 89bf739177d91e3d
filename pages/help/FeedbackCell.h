#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Picture.h"

namespace protocol {
class Feedback;
}

// A feedback, and what the service says to it
class FeedbackCell : public Component {
public:
    FIELDS(nameText, replyContentText, feedbackContentText, feedbackImgObj, feedbackImgArr)
    METHODS(SetData)
    void SetData(const protocol::Feedback& feedbackData);

private:
    Ref<Label> nameText, replyContentText, feedbackContentText;
    Ref<Object> feedbackImgObj; // the row of pictures
    std::vector<Ref<Picture>> feedbackImgArr;
};
