#include "net/NetWorkConfigUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/ProtobufByteBuffer.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "stage/Script.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include <random>

void NetWorkConfigUtils::UseServer(const std::string& address)
{
    hosts = { address, address, address, address, address, address, address, address, hosts.share, hosts.agreements,
        hosts.website };
}

// The pre-release channels have no servers of their own.
static bool IsOnTestServer() { return RuntimeTool::IsTestChannel() || RuntimeTool::IsPreChannel(); }

std::string NetWorkConfigUtils::CurrentUrl()
{
    return IsOnTestServer() ? TestUrl() : *isLin ? hosts.alternative : hosts.production;
}

std::string NetWorkConfigUtils::HttpCommonUrl()
{
    static std::minstd_rand random; // Not the game's: a request must not change what is played.
    return CurrentUrl() + "/gate/app/post" + std::to_string(std::uniform_int_distribution(1, 500)(random));
}

std::string NetWorkConfigUtils::HttpServerStatuUrl()
{
    return IsOnTestServer() ? TestUrl() + "/server" : hosts.status + "/status/server/status";
}

static std::string BundleFolder(const std::string& last)
{
    if (NetWorkConfigUtils::isLocalVersion())
        return "file://" + GlobalVariableUtils::StreamingBundleFolderPath();
    return NetWorkConfigUtils::hosts.files + "/tivora_app/client_source/" + std::string(MiscUtils::GetCurrentPlatform())
        + "/" + MiscUtils::GetBigVersionName() + "/" + last + "/";
}
std::string NetWorkConfigUtils::BundleDownLoadUrl() { return BundleFolder(MiscUtils::GetChannel()); }
std::string NetWorkConfigUtils::BundleDownLoadCommonUrl() { return BundleFolder("Common"); }

std::string NetWorkConfigUtils::BuildPackage(const protocol::Msg_C2S& c2s, bool insertLength)
{
    const std::string body = ProtobufSerilizer::Serialize(c2s).value_or("");
    if (body.empty() || !insertLength)
        return body;
    ProtobufByteBuffer frame = ProtobufByteBuffer::Allocate(int(body.size()) + 4);
    frame.WriteInt(int(body.size()));
    return frame.ToArray() + body;
}

void NetWorkConfigUtils::GetSocketUrl() { MessageProcessor::SendHttpMessage(protocol::REQUEST_SOCKET_HOST_C2S); }

CALLS(NetWorkConfigUtils::BuildPackage, NetWorkConfigUtils::isLocalVersion, NetWorkConfigUtils::isLin,
    NetWorkConfigUtils::TestUrl, NetWorkConfigUtils::CurrentUrl, NetWorkConfigUtils::HttpCommonUrl,
    NetWorkConfigUtils::HttpServerStatuUrl, NetWorkConfigUtils::FileUrl, NetWorkConfigUtils::APKDownloadUrl,
    NetWorkConfigUtils::BundleDownLoadUrl, NetWorkConfigUtils::BundleDownLoadCommonUrl,
    NetWorkConfigUtils::ReportVoiceUrl, NetWorkConfigUtils::EvaVoiceUrl, NetWorkConfigUtils::GetSocketUrl)
