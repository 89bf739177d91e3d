/*
 * Takes a feedback of words, contact and pictures and sends it. The confirm button checks the
 * length; then UploadPictures re-encodes and uploads the photos, and UploadJpg2ServerResult sends
 * the report with their addresses, or is called directly when there are no photos. The result
 * arrives in a static handler that looks the panel up through its page, so it does not need the
 * page to be open. Adding, replacing and deleting change photos, and ShowPictures then draws the
 * places from it. The draft outlives the panel and is cleared when a report succeeds.
 */
#include "pages/help/SuggestContentPanl.h"
#include "framework/MultilingualManager.h"
#include "framework/NativePhotosTool.h"
#include "framework/NodeManager.h"
#include "framework/TextureTools.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OSSUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/help/FeedBackNode.h"
#include "stage/Image.h"
#include "stage/text/Characters.h"
#include "utils/MiscUtils.h"
#include "utils/Session.h"
#include <fmt/format.h>

COMPONENT(SuggestContentPanl, Component)

namespace {
struct Draft { // of who left the screen before it was sent
    std::string user, words, contact;
};
}
static PerRun<Draft> draft;

void SuggestContentPanl::Started()
{
    HOTFIX();
    // A draft is restored just for the user who wrote it. This happens before the change handlers
    // are added, so restoring does not run them.
    if (const Draft last = *draft; last.user == *Session::userId) {
        options->SetText(last.words);
        contact->SetText(last.contact);
    }
    contactRow->SetActive(!NetWorkConfigUtils::isServerInside);
    staysRow->SetActive(NetWorkConfigUtils::isServerInside);
    lastValidText = options->Text();
    contact->onChange.Add(this, [this] { KeepDraft(); });
    UIUtils::OnClick(confirmBtn->object, [this] { ConfirmBtnClick(); });
    options->onChange.Add<&SuggestContentPanl::OnOptionsValueChange>(this);
    for (size_t i = 0; i < PictureUploaders.size(); ++i) {
        UIUtils::OnClick(PictureUploaders[i]->BtnAddPic, [this, i] { AddPicClick(i); });
        UIUtils::OnClick(PictureUploaders[i]->BtnDelPic, [this, i] { DeletePicture(i); });
    }
    ShowPictures();
    BindMsgEvent();
}

void SuggestContentPanl::BindMsgEvent() { HOTFIX(); }

// ---- Writing ----

static bool IsEmoji(const std::string& character)
{
    // The first code point decides: U+1F600 and U+2764 are refused, U+4EAE passes.
    const char32_t c = FirstCharacter(character).code;
    return c >= 0x10000 || (c >= 0x2300 && c <= 0x23FF) || (c >= 0x2500 && c <= 0x27FF) || (c >= 0x2B00 && c <= 0x2BFF);
}

void SuggestContentPanl::OnOptionsValueChange()
{
    HOTFIX();
    if (std::ranges::none_of(CharactersOf(options->Text()), IsEmoji)) {
        lastValidText = options->Text();
        return KeepDraft();
    }
    // The whole change is undone, not just the emoji: the text returns to the last one that
    // passed.
    options->SetText(lastValidText);
    TipManager::OpenTip(TipType::SimpleTip, "暂不支持输入emoji");
}

void SuggestContentPanl::KeepDraft() { draft = Draft { *Session::userId, options->Text(), contact->Text() }; }

void SuggestContentPanl::ConfirmBtnClick()
{
    HOTFIX();
    constexpr size_t least = 5;
    // Characters count, not bytes: four Chinese ones are refused, although they take twelve bytes
    // in UTF-8.
    if (CharactersOf(options->Text()).size() < least)
        return TipManager::OpenTip(TipType::SimpleTip, "80000700009");
    if (photos.empty())
        return UploadJpg2ServerResult({});
    uploading->object->SetActive(true);
    uploading->Start(UploadPictures());
}

void SuggestContentPanl::UploadJpg2ServerResult(const std::vector<std::string>& imgUrls)
{
    HOTFIX(imgUrls);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_FEEDBACK_C2S);
    protocol::ReportFeedback_C2S& report = *msg.mutable_reportfeedback();
    report.set_feedbacktype(protocol::PRODUCT_PROPOSAL);
    // The position of a switch is added to PRODUCT_PROPOSAL, so kinds must stand in the order of
    // the enum: the third gives PRODUCT_PROPOSAL + 2. With none set the default above stays; with
    // several the last one wins.
    for (size_t i = 0; i < kinds.size(); ++i)
        if (kinds[i]->IsSet())
            report.set_feedbacktype(protocol::FeedbackType(protocol::PRODUCT_PROPOSAL + int(i)));
    report.set_content(options->Text());
    report.set_contactinfo(contact->Text());
    report.set_appversion(MiscUtils::GetVersionName());
    report.mutable_imgurls()->Assign(imgUrls.begin(), imgUrls.end());
    // No handler for success is given, as the outcome comes through the static handler below. A
    // lost request ends in Fail.
    MessageProcessor::Await(this, msg, nullptr, [this] { Fail(); });
    // The button stays off until Fail turns it on again, so that further taps don't send the
    // report twice.
    confirmBtn->SetEnabled(false);
}

static const MessageProcessor::Result sent { protocol::REPORT_FEEDBACK_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (result.success()) {
            // The addresses come from the request inside the result, not from the panel, which may
            // be gone by now.
            for (const std::string& address : result.c2s().reportfeedback().imgurls())
                OSSUtils::Keep(address);
            draft = Draft();
        }
        if (const Ref<FeedBackNode> node = NodeManager::GetNode<FeedBackNode>())
            node->suggestContentPanl->ShowFeedBackData(result);
    } };

void SuggestContentPanl::ShowFeedBackData(const protocol::CommonResult_S2C& result)
{
    HOTFIX(result);
    if (!result.success())
        return Fail();
    TipManager::OpenTip(TipType::SimpleTip, "80000700010");
    NodeManager::CloseNode<FeedBackNode>();
}

void SuggestContentPanl::Fail()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, "80000700011");
    confirmBtn->SetEnabled(true);
}

// ---- Pictures ----

void SuggestContentPanl::AddPicClick(size_t place)
{
    HOTFIX(place);
    NativePhotosTool::PickSystemPhoto([panel = Ref(this), place](const std::string& path) {
        // The panel may have been closed while the person was picking.
        if (panel)
            panel->Start(panel->UploadPicture(place, path));
    });
}

Routine SuggestContentPanl::UploadPicture(size_t place, std::string path)
{
    HOTFIX_ROUTINE(place, path);
    struct Read {
        std::string file;
        std::optional<Pixels> small;
    };
    // Reading and decoding run beside the screen, on a copy of the path. A file that can't be read
    // leaves small empty and so ends in the same tip as one that is no picture.
    std::future<Read> reading = Beside([path] {
        Result<std::string> file = ReadFile(path);
        if (!file)
            return Read();
        std::optional<Pixels> small = ReadImage(*file, PictureUploader::smallCopy);
        return Read { *std::move(file), std::move(small) };
    });
    WAIT(When([&] { return IsReady(reading); }));
    Read read = reading.get();
    if (!read.small) {
        TipManager::OpenTip(TipType::SimpleTip, "30012000230");
        co_return;
    }
    Photo photo { MiscUtils::TextureToSprite(*std::move(read.small)), std::move(read.file) };
    // Counted after the wait, since photos may have changed meanwhile. If place 2 was tapped and
    // one of the two photos was deleted since, the new one lands at 1, without a gap.
    // uploadPicture is raised for an added photo, not for a replaced one.
    const size_t before = photos.size();
    if (place < before)
        photos[place] = std::move(photo);
    else if (before < PictureUploaders.size())
        photos.push_back(std::move(photo));
    ShowPictures();
    if (photos.size() > before)
        PictureUploaders[before]->uploadPicture();
}

void SuggestContentPanl::DeletePicture(size_t place)
{
    HOTFIX(place);
    if (place >= photos.size())
        return;
    // Later photos move down: of three, deleting place 0 leaves two at 0 and 1, and place 2
    // becomes the free one.
    photos.erase(photos.begin() + long(place));
    ShowPictures();
    PictureUploaders[place]->deletePicture(int(place));
    places->takesTaps = false; // The second tap of a double one is not meant for the next picture.
    After(0.35f, [this] { places->takesTaps = true; });
}

// The first free place waits for the next one.
void SuggestContentPanl::ShowPictures()
{
    HOTFIX();
    for (size_t i = 0; i < PictureUploaders.size(); ++i) {
        // With two photos, places 0 to 2 are visible, the last of them empty.
        PictureUploaders[i]->object->SetActive(i <= photos.size());
        PictureUploaders[i]->RefreshLoadTexture(i < photos.size() ? photos[i].small : Sprite());
    }
    SetPicCountText(photos.size());
}

void SuggestContentPanl::SetPicCountText(size_t count)
{
    HOTFIX(count);
    const std::string text = MultilingualManager::GetTextDescribeFromId("80000700004");
    // The pattern comes from a table of texts, so fmt can check it only at run time, and throws if
    // it is malformed.
    TextPictureCurCount->SetText(fmt::format(fmt::runtime(text), count));
}

// As JPEG, upright and in full size. Where and with what it was taken stays on the phone.
static std::vector<std::optional<std::string>> ToSend(const std::vector<std::string>& files)
{
    std::vector<std::optional<std::string>> pictures;
    // A file that can't be decoded is skipped. UploadPictures notices this by the number of
    // addresses.
    for (const std::string& file : files)
        if (const std::optional<Pixels> whole = ReadImage(file, std::numeric_limits<int>::max()))
            pictures.push_back(WriteJpeg(*whole, 75));
    return pictures;
}

Routine SuggestContentPanl::UploadPictures()
{
    HOTFIX_ROUTINE();
    std::vector<std::string> files;
    // The files are copied, so the work beside the screen does not read photos while the screen
    // may change them.
    for (const Photo& photo : photos)
        files.push_back(photo.file);
    std::future<std::vector<std::optional<std::string>>> pictures = Beside([files] { return ToSend(files); });
    WAIT(When([&] { return IsReady(pictures); }));

    using Addresses = std::vector<std::string>;
    const auto arrived = std::make_shared<std::optional<Addresses>>(); // shared: the store may answer too late
    OSSUtils::UploadFilesToOSS(
        pictures.get(), UploadFileType::Feedback, [arrived](const Addresses& addresses) { *arrived = addresses; });
    // An empty list counts as an answer too, because the optional then holds a value.
    WAIT(When([&] { return arrived->has_value(); }));
    uploading->object->SetActive(false);
    // With three photos and two addresses no report is sent, and Fail lets the person try again.
    if ((*arrived)->size() == photos.size())
        UploadJpg2ServerResult(**arrived);
    else
        Fail();
}
