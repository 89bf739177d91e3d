#include "framework/Web.h"
#include "framework/FileTools.h"
#include "framework/TextureTools.h"
#include "framework/TipManager.h"
#include "stage/Image.h"
#include "stage/Scene.h"
#include "stage/Script.h"
#include "stage/TheOnly.h"
#include "utils/Folders.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include "utils/StringUtils.h"
#include <filesystem>
#include <set>

// ---- Asking ----

WebCall::WebCall(Transport::Request request, double silence)
    : silence(silence)
{
    if (silence > 0) // The body comes in pieces, and each is a sign of life.
        request.receive = [arrived = arrived](const auto& piece) {
            arrived->heard = Clock::real;
            arrived->body += piece.body;
            if (const auto header = piece.headers.find("content-length"); header != piece.headers.end())
                arrived->length = std::strtoull(header->second.c_str(), nullptr, 10);
        };
    Transport::Current().Ask(
        std::move(request), [arrived = arrived, isInPieces = silence > 0](const Transport::Answer& answer) {
            arrived->answer = answer;
            if (isInPieces)
                arrived->answer.body = std::move(arrived->body);
            arrived->isOver = true;
        });
}

bool WebCall::IsDone() const { return arrived->isOver || (silence > 0 && Clock::real - arrived->heard > silence); }

static void Send(std::string_view kind, Ref<Thing> owner, Transport::Request request, MiscUtils::Answered success,
    MiscUtils::Answered fail)
{
    const auto tell = [owner](const MiscUtils::Answered& callback, const Transport::Answer& answer) {
        if (callback && owner)
            callback(answer);
    };
    if (!MiscUtils::IsNetworkConnecting())
        return tell(fail, { .error = std::string(Transport::Answer::withoutNetwork) });
    const std::string url = request.url;
    LogUtils::Log("发起" + std::string(kind) + "请求，URL：" + url);
    Transport::Current().Ask(std::move(request), [=](const Transport::Answer& answer) {
        if (answer.IsFine())
            return tell(success, answer);
        LogUtils::LogError(answer.Failure() + "，异常地址：" + url, true);
        tell(fail, answer);
    });
}

void MiscUtils::SendHttpGetRequest(Ref<Thing> owner, std::string url, Answered success, Answered fail, int timeout)
{
    Send("Get", owner, { .url = std::move(url), .timeout = double(timeout) }, std::move(success), std::move(fail));
}

void MiscUtils::SendHttpPostRequest(
    Ref<Thing> owner, std::string url, const Form& formFields, Answered success, Answered fail, int timeout)
{
    std::string body;
    for (const auto& [name, value] : formFields)
        body += (body.empty() ? "" : "&") + Util::StringUtils::Escaped(name) + "=" + Util::StringUtils::Escaped(value);
    Send("Post", owner,
        { .url = std::move(url),
            .method = "POST",
            .body = std::move(body),
            .headers = { { "Content-Type", "application/x-www-form-urlencoded" } },
            .timeout = double(timeout) },
        std::move(success), std::move(fail));
}

void MiscUtils::SendHttpPutRequest(
    Ref<Thing> owner, std::string url, std::string body, Answered success, Answered fail, int timeout)
{
    Send("Put", owner, { .url = std::move(url), .method = "POST", .body = std::move(body), .timeout = double(timeout) },
        std::move(success), std::move(fail));
}

// ---- Pictures ----

namespace {
// Reads pictures on other threads, so that a large one costs no frame.
class PictureReader : public Component {
public:
    using Read = std::function<std::optional<Pixels>()>;
    static void Start(Ref<Thing> owner, Read read, MiscUtils::GotPixels callback)
    {
        const Ref<PictureReader> reader = TheOnly<PictureReader>();
        reader->Component::Start(reader->Hand(owner, std::move(read), std::move(callback)));
    }

private:
    Routine Hand(Ref<Thing> owner, Read read, MiscUtils::GotPixels callback)
    {
        std::future<std::optional<Pixels>> later = Beside(std::move(read));
        WAIT(When([&later] { return IsReady(later); }));
        std::optional<Pixels> pixels = later.get();
        if (owner)
            callback(std::move(pixels));
    }
};
}
COMPONENT(PictureReader, Component)

static void LogFailure(const std::string& url, const std::string& error)
{
    LogUtils::Log("下载失败：url: " + url + ", error: " + error);
}

void MiscUtils::DownloadImageTexture2D(
    Ref<Thing> owner, std::string url, GotPixels callback, std::string path, int longestSide)
{
    if (url.empty())
        return callback({});
    Transport::Current().Ask({ .url = url }, [=](const Transport::Answer& answer) {
        if (!owner)
            return;
        if (!answer.IsFine()) {
            LogFailure(url, answer.Failure());
            return callback({});
        }
        const Path file = path.empty() ? "" : GlobalVariableUtils::SpriteFolderPath() + SafeName(path);
        const auto read = [body = answer.body, file, longestSide] {
            std::optional<Pixels> pixels = ReadImage(body, longestSide);
            if (pixels && !file.empty() && !WriteFile(file, WritePng(*pixels)))
                pixels.reset();
            return pixels;
        };
        PictureReader::Start(owner, read, [=](std::optional<Pixels> pixels) {
            if (!pixels)
                LogFailure(url, "it is no picture, or could not be kept");
            callback(std::move(pixels));
        });
    });
}

static MiscUtils::GotPixels AsSprite(MiscUtils::GotPicture callback)
{
    return [callback = std::move(callback)](std::optional<Pixels> pixels) {
        callback(pixels ? MiscUtils::TextureToSprite(std::move(*pixels)) : Sprite());
    };
}

void MiscUtils::DownloadImage(Ref<Thing> owner, std::string url, GotPicture callback, std::string path, int longestSide)
{
    DownloadImageTexture2D(owner, std::move(url), AsSprite(std::move(callback)), std::move(path), longestSide);
}

void MiscUtils::GetUISprite(Ref<Thing> owner, std::string downUrl, std::string saveUrl, std::string name,
    GotPicture callback, ImageType imageType)
{
    const std::string extension = imageType == ImageType::PNG ? ".png" : ".jpg";
    if (!saveUrl.empty() && std::filesystem::is_regular_file(saveUrl + SafeName(name) + extension))
        downUrl = std::exchange(saveUrl, "");
    DownUISprite(owner, downUrl, name, saveUrl, std::move(callback), extension);
}

void MiscUtils::DownUISprite(Ref<Thing> owner, std::string downUrl, std::string name, std::string saveUrl,
    GotPicture callback, std::string extension)
{
    name = SafeName(name) + extension;
    const std::string address = downUrl + name;
    const bool isLocal = saveUrl.empty();
    const Path file = isLocal ? address : saveUrl + name;
    const auto failed = [address](const std::string& error) {
        WriteLog(LogKind::Error, "图片加载失败:  url:" + address + " error:" + error);
    };
    const GotPixels show = [=, tell = AsSprite(callback)](std::optional<Pixels> pixels) {
        if (!pixels)
            failed("it is no picture");
        tell(std::move(pixels));
    };
    if (isLocal)
        return PictureReader::Start(
            owner,
            [file] {
                const Result<std::string> bytes = ReadFile(file);
                return bytes ? ReadImage(*bytes) : std::nullopt;
            },
            show);
    Transport::Current().Ask({ .url = address, .timeout = 50 }, [=](const Transport::Answer& answer) {
        if (!owner)
            return;
        if (!answer.IsFine()) {
            WriteLog(LogKind::Error, "图片下载失败:" + answer.Failure() + " url:" + address);
            return callback({});
        }
        const auto read = [body = answer.body, file]() -> std::optional<Pixels> {
            std::optional<Pixels> pixels = ReadImage(body);
            if (pixels && !WriteFile(file, body))
                WriteLog(LogKind::Error, "a picture could not be kept: " + file);
            return pixels;
        };
        PictureReader::Start(owner, read, show);
    });
}

// ---- Recordings ----

std::string MiscUtils::CheckAudio(Ref<Thing> owner, std::string url, std::string path, Answered callback)
{
    const Path file = GlobalVariableUtils::AudioFolderPath() + SafeName(path);
    if (std::filesystem::is_regular_file(file))
        return file;
    DownloadAudio(owner, url, std::move(path), std::move(callback));
    return url;
}

void MiscUtils::DownloadAudio(Ref<Thing> owner, std::string url, std::string path, Answered callback)
{
    const Path file = GlobalVariableUtils::AudioFolderPath() + SafeName(path);
    Transport::Current().Ask({ .url = url }, [=](const Transport::Answer& answer) {
        if (!answer.IsFine())
            return LogFailure(url, answer.Failure());
        if (!path.empty() && !CreateBytesFile(file, answer.body))
            return;
        if (owner && callback)
            callback(answer);
    });
}

std::string MiscUtils::CheckAudioNew(std::string url, std::string path, Answered success)
{
    static PerRun<std::set<Path>> underWay; // What failed stays here and is not asked for again in this run.
    const Path file = Folders::Data() + "/suggestaudio/" + SafeName(path);
    if (std::filesystem::is_regular_file(file))
        return file;
    if (!underWay->insert(file).second)
        return url;
    const auto keep = [=](const Transport::Answer& answer) {
        underWay->erase(file);
        if (!CreateBytesFile(file, answer.body))
            return TipManager::OpenTip(TipType::AlertTip, "缓存失败，请重试！");
        if (success)
            success(answer);
    };
    SendHttpGetRequest(Scene::Root(), url, keep, nullptr, 10);
    return url;
}

CALLS(MiscUtils::SendHttpGetRequest, MiscUtils::SendHttpPostRequest, MiscUtils::SendHttpPutRequest,
    MiscUtils::DownloadImage, MiscUtils::DownloadImageTexture2D, MiscUtils::GetUISprite, MiscUtils::DownUISprite,
    MiscUtils::CheckAudio, MiscUtils::DownloadAudio, MiscUtils::CheckAudioNew)
