#include "pages/help/FeedBackNode.h"
#include "account/UserInfoModel.h"
#include "framework/LoadingPnl.h"
#include "framework/MiscUtils.h"
#include "framework/MultilingualManager.h"
#include "framework/NativePhotosTool.h"
#include "framework/NodeManager.h"
#include "framework/TextureTools.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "framework/Web.h"
#include "net/MessageProcessor.h"
#include "net/OSSUtils.h"
#include "net/protocol/messages.pb.h"
#include "stage/Image.h"
#include "utils/MessageDispatcher.h"
#include <fmt/format.h>

COMPONENT(FeedBackNode, Node)

static std::string Words(std::string_view id) { return MultilingualManager::GetTextDescribeFromId(id); }

void FeedBackNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(HelperCenterBtn, [] { NodeManager::OpenNode("HelperCenterNode"); });
    UIUtils::OnClick(confirmBtn->object, [this] { ConfirmBtnClick(); });
    options->onChange.Add<&FeedBackNode::OnOptionsValueChange>(this);
    repliesTab->onChange.Add(this, [this](bool isShown) {
        if (!isShown)
            return;
        RequestFeedbackList();
        MessageDispatcher::Broadcast(MessageGameName::Game::OnCustomerServiceRedDotRefresh, false);
    });
    gallery->SetActive(NativePhotosTool::HasGallery());
    for (size_t i = 0; i < PictureUploaders.size(); ++i) {
        UIUtils::OnClick(PictureUploaders[i].BtnAddPic, [this] {
            NativePhotosTool::PickSystemPhoto([node = Ref(this)](const std::string& file) {
                if (node)
                    node->Start(node->AddPicture(file));
            });
        });
        UIUtils::OnClick(PictureUploaders[i].BtnDelPic, [this, i] {
            photos.erase(photos.begin() + long(i));
            ShowPictures();
        });
    }
    ShowPictures();
}

void FeedBackNode::IntoOutLine()
{
    HOTFIX();
    NodeManager::OpenNode("HelperCenterNode");
}

// ---- Writing ----

static bool IsEmoji(char32_t c)
{
    return c >= 0x10000 || (c >= 0x2300 && c <= 0x23FF) || (c >= 0x2500 && c <= 0x27FF) || (c >= 0x2B00 && c <= 0x2BFF);
}

static std::u32string CharactersOf(const std::string& text)
{
    std::u32string all;
    for (const unsigned char byte : text)
        if ((byte & 0xC0) == 0x80 && !all.empty())
            all.back() = all.back() << 6 | (byte & 0x3F);
        else
            all += byte >= 0xF0 ? byte & 0x07 : byte >= 0xE0 ? byte & 0x0F : byte >= 0xC0 ? byte & 0x1F : byte;
    return all;
}

void FeedBackNode::OnOptionsValueChange()
{
    HOTFIX();
    if (std::ranges::none_of(CharactersOf(options->Text()), IsEmoji)) {
        lastValidText = options->Text();
        return;
    }
    options->SetText(lastValidText);
    TipManager::OpenTip(TipType::SimpleTip, "暂不支持输入emoji");
}

void FeedBackNode::ConfirmBtnClick()
{
    HOTFIX();
    constexpr size_t least = 5;
    if (CharactersOf(options->Text()).size() < least)
        TipManager::OpenTip(TipType::SimpleTip, "80000700009");
    else if (photos.empty())
        FeedBackSendMessage({});
    else
        Upload();
}

void FeedBackNode::FeedBackSendMessage(const std::vector<std::string>& imgUrls)
{
    HOTFIX(imgUrls);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_FEEDBACK_C2S);
    protocol::ReportFeedback_C2S& report = *msg.mutable_reportfeedback();
    const auto kind = std::ranges::find_if(kinds, [](const Ref<Toggle>& one) { return one->IsSet(); });
    report.set_feedbacktype(protocol::FeedbackType(protocol::PRODUCT_PROPOSAL + (kind - kinds.begin()) % 3));
    report.set_content(options->Text());
    report.set_contactinfo(contact->Text());
    report.set_appversion(MiscUtils::GetVersionName());
    report.mutable_imgurls()->Assign(imgUrls.begin(), imgUrls.end());
    MessageProcessor::Await(this, msg, nullptr);
}

// What was written stays until it has arrived.
void FeedBackNode::ShowFeedBackData(bool isKept)
{
    HOTFIX(isKept);
    TipManager::OpenTip(TipType::SimpleTip, isKept ? "80000700010" : "80000700011");
    if (isKept)
        Close(true);
}

static const MessageProcessor::Result sent { protocol::REPORT_FEEDBACK_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (const Ref<FeedBackNode> node = NodeManager::GetNode<FeedBackNode>())
            node->ShowFeedBackData(result.success());
    } };

// ---- Pictures ----

// Its middle, as a square
static Sprite Thumbnail(const Sprite& photo)
{
    const int width = int(photo.Size().x), height = int(photo.Size().y), side = std::min(width, height);
    return photo.Part((width - side) / 2, (height - side) / 2, side, side);
}

Routine FeedBackNode::AddPicture(std::string file)
{
    HOTFIX_ROUTINE(file);
    struct Read {
        Pixels pixels;
        std::string jpeg;
    };
    std::future<std::optional<Read>> reading = Beside([file]() -> std::optional<Read> {
        constexpr float longest = 1280; // is enough to see what is meant, and quickly sent
        const Result<std::string> bytes = ReadFile(file);
        std::optional<Pixels> pixels = bytes ? ReadImage(*bytes) : std::nullopt;
        if (!pixels)
            return std::nullopt;
        if (const float side = float(std::max(pixels->width, pixels->height)); side > longest)
            pixels = MiscUtils::ScaleTextureBilinear(*pixels, longest / side);
        std::string jpeg = WriteJpeg(*pixels);
        return Read { *std::move(pixels), std::move(jpeg) };
    });
    WAIT(When([&] { return IsReady(reading); }));
    std::optional<Read> read = reading.get();
    if (!read)
        TipManager::OpenTip(TipType::SimpleTip, "30012000230");
    else if (photos.size() < PictureUploaders.size())
        photos.push_back({ Sprite::Of(std::make_unique<Texture>(std::move(read->pixels))), std::move(read->jpeg) });
    ShowPictures();
}

void FeedBackNode::ShowPictures()
{
    HOTFIX();
    for (size_t i = 0; i < PictureUploaders.size(); ++i) {
        const PictureUploader& place = PictureUploaders[i];
        place.BtnAddPic->SetActive(i == photos.size());
        place.BtnDelPic->SetActive(i < photos.size());
        place.PicContent->object->SetActive(i < photos.size());
        if (i < photos.size())
            place.PicContent->SetSprite(Thumbnail(photos[i].sprite));
    }
    TextPictureCurCount->SetText(fmt::format(fmt::runtime(Words("80000700004")), photos.size()));
}

void FeedBackNode::Upload()
{
    HOTFIX();
    constexpr float longest = 3;
    const int upload = ++uploads;
    const Ref<Object> sign = LoadingPnl::OnButton();
    confirmBtn->SetEnabled(false);
    const auto end = [this, sign, upload] { // true: this is still what the person waits for
        if (upload != uploads)
            return false;
        ++uploads;
        confirmBtn->SetEnabled(true);
        if (sign)
            sign->Destroy();
        return true;
    };
    After(longest, [=, this] {
        if (end())
            ShowFeedBackData(false);
    });
    std::vector<std::optional<std::string>> files;
    for (const Photo& photo : photos)
        files.emplace_back(photo.jpeg);
    OSSUtils::UploadFilesToOSS(
        std::move(files), UploadFileType::Feedback, [node = Ref(this), end](const std::vector<std::string>& addresses) {
            if (node && end())
                node->FeedBackSendMessage(addresses);
        });
}

// ---- Replies ----

void FeedBackNode::RequestFeedbackList()
{
    HOTFIX();
    if (isListed)
        return;
    constexpr int most = 50;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_FEEDBACK_LIST_C2S);
    protocol::RequestFeedbackList_C2S& ask = *msg.mutable_requestfeedbacklist();
    ask.set_page(1);
    ask.set_pagecount(most);
    ask.set_isreplylist(true);
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) { OnRequestFeedbackList(answer); });
}

void FeedBackNode::OnRequestFeedbackList(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    isListed = true;
    UIUtils::DestroyChildren(replyScrollViewContent);
    bool isAllRead = true;
    for (const protocol::Feedback& feedback : answer.requestfeedbacklist().feedbacklist()) {
        AddReply(feedback);
        isAllRead = isAllRead && feedback.isread();
    }
    noMessageObj->SetActive(answer.requestfeedbacklist().feedbacklist().empty());
    if (isAllRead)
        return;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_READ_FEEDBACK_C2S);
    msg.mutable_requestfeedbackread()->set_id(-1); // all
    MessageProcessor::SendHttpMessage(msg);
}

void FeedBackNode::AddReply(const protocol::Feedback& feedback)
{
    HOTFIX(feedback);
    const Ref<Object> made = replyCell->Copy(replyScrollViewContent);
    const auto write = [&](std::string_view child, const std::string& text) {
        made->Child(child)->Find<Label>()->SetText(text);
    };
    write("Who/Name", UserInfoModel::Instance().simple.nick);
    write("Content", feedback.content());
    write("Answer/Text", feedback.replycontent());
    made->Child("Answer")->SetActive(!feedback.replycontent().empty());
    const Ref<Object> pictures = made->Child("Pictures");
    pictures->SetActive(!feedback.imgurls().empty());
    made->SetActive(true);
    for (int i = 0; i < std::min(feedback.imgurls_size(), pictures->ChildCount()); ++i) {
        std::string address = feedback.imgurls(i);
        std::erase(address, ' ');
        const Ref<Picture> picture = pictures->ChildAt(i).Find<Picture>();
        MiscUtils::DownloadImage(picture, address, [picture](Sprite sprite) {
            picture->object->SetActive(bool(sprite));
            if (sprite)
                picture->SetSprite(Thumbnail(sprite));
        });
    }
}
