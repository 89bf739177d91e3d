#pragma once
#include "net/Transport.h"
#include "stage/Object.h"
#include "stage/Sprite.h"

// The web beside the app's own protocol: pictures, recordings, status pages. What was fetched once is kept on the
// device. Whoever asks is the owner of its callbacks: they end with it.
namespace MiscUtils {
using Answered = Transport::Answered;
using Form = std::vector<std::pair<std::string, std::string>>;

// Time-outs in seconds. Without a network `fail` is told at once, with status 0.
void SendHttpGetRequest(Ref<Thing> owner, std::string url, Answered success, Answered fail, int timeout);
void SendHttpPostRequest(
    Ref<Thing> owner, std::string url, const Form& formFields, Answered success, Answered fail, int timeout);
void SendHttpPutRequest( // posts a text as it is
    Ref<Thing> owner, std::string url, std::string body, Answered success, Answered fail, int timeout);

// None when it cannot be had. With a path it is also kept there, below GlobalVariableUtils::SpriteFolderPath(). One
// with a longer side is halved until it fits.
using GotPicture = std::function<void(Sprite)>;
using GotPixels = std::function<void(std::optional<Pixels>)>;
void DownloadImage(
    Ref<Thing> owner, std::string url, GotPicture callback, std::string path = "", int longestSide = 4096);
void DownloadImageTexture2D(
    Ref<Thing> owner, std::string url, GotPixels callback, std::string path = "", int longestSide = 4096);
template <class T> void DownloadImageWithParam(
    Ref<Thing> owner, std::string url, std::function<void(Sprite, T)> callback, T param, std::string path = "")
{
    DownloadImage(
        owner, std::move(url), [=](Sprite picture) { callback(std::move(picture), param); }, std::move(path));
}

// From the folder `saveUrl` when it is there, else from the web, and then kept there. Without one `downUrl` is a folder
// of the device.
enum class ImageType { PNG, JPG };
void GetUISprite(Ref<Thing> owner, std::string downUrl, std::string saveUrl, std::string name, GotPicture callback,
    ImageType imageType = ImageType::PNG);
void DownUISprite(Ref<Thing> owner, std::string downUrl, std::string name, std::string saveUrl, GotPicture callback,
    std::string extension = ".png"); // the same without looking there first

// Where a recording can be played from: its file, or the web while it is being fetched.
std::string CheckAudio(Ref<Thing> owner, std::string url, std::string path, Answered callback);
void DownloadAudio(Ref<Thing> owner, std::string url, std::string path, Answered callback); // in any case
std::string CheckAudioNew(std::string url, std::string path, Answered success); // never twice at the same time
}

// An answer that a routine waits for:  WebCall call({ .url = address });  co_await call;  call.answer().body
class WebCall {
public:
    // silence: it is given up when nothing has come for so many seconds. 0: the transport knows when.
    explicit WebCall(Transport::Request request, double silence = 0);
    bool IsDone() const;
    const Transport::Answer& answer() const { return arrived->answer; }
    // With a limit of silence, while it is under way: what has come, and which part of all that is; 0: nobody told
    const std::string& Come() const { return arrived->body; }
    double Part() const { return arrived->length ? double(arrived->body.size()) / double(arrived->length) : 0; }

private:
    struct Arrived {
        Transport::Answer answer { .error = "nothing has come for too long" };
        std::string body;  // as far as it has come in pieces
        size_t length = 0; // of the whole
        bool isOver = false;
        double heard = Clock::real;
    };
    // Shared with the transport, which may answer when the routine has gone.
    std::shared_ptr<Arrived> arrived = std::make_shared<Arrived>();
    double silence;
};
