// Whatever arrives at its doors, the server neither falls nor hangs nor grows.
#include "net/protocol/ProtobufSerilizer.h"
#include "server/DirectServer.h"
#include "server/Server.h"
#include "server/tests/World.h"
#include "tools/server/Client.h"
#include "utils/Hashes.h"
#include <arpa/inet.h>
#include <filesystem>
#include <malloc.h>
#include <unistd.h>

using namespace server;

using namespace protocol;
using google::protobuf::FieldDescriptor;

extern "C" __attribute__((weak)) size_t __sanitizer_get_current_allocated_bytes();

namespace {

size_t AllocatedBytes()
{
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
}

struct Mutator {
    std::mt19937_64 random;
    std::string token;

    int Draw(int count) { return static_cast<int>(random() % count); }

    int64_t Number()
    {
        constexpr int64_t odd[] = { 0, 1, 2, 3, 5, 10, 20, 100, 1001, 100'003, -1, INT32_MAX, INT32_MIN, INT64_MAX,
            INT64_MIN };
        return odd[Draw(std::size(odd))];
    }
    std::string Text()
    {
        const std::string odd[] = { "", "a", "1", "-1", "12", "1e999", "nan", "0.75", "2026-01-01", "w", "跳过",
            "'; --", "\xFF\0x", token, std::string(5000, 'x') };
        return odd[Draw(std::size(odd))];
    }
    void Fill(google::protobuf::Message& message)
    {
        const auto& of = *message.GetReflection();
        const auto& type = *message.GetDescriptor();
        for (int i = 0; i < type.field_count(); ++i) {
            const FieldDescriptor* field = type.field(i);
            for (int count = field->is_repeated() ? Draw(4) : Draw(4) != 0; count > 0; --count) {
                const bool isList = field->is_repeated();
                switch (field->cpp_type()) {
                case FieldDescriptor::CPPTYPE_INT32: {
                    const auto value = static_cast<int32_t>(Number());
                    isList ? of.AddInt32(&message, field, value) : of.SetInt32(&message, field, value);
                    break;
                }
                case FieldDescriptor::CPPTYPE_INT64:
                    isList ? of.AddInt64(&message, field, Number()) : of.SetInt64(&message, field, Number());
                    break;
                case FieldDescriptor::CPPTYPE_BOOL:
                    of.SetBool(&message, field, Draw(2));
                    break;
                case FieldDescriptor::CPPTYPE_ENUM: {
                    const auto* value = field->enum_type()->value(Draw(field->enum_type()->value_count()));
                    isList ? of.AddEnum(&message, field, value) : of.SetEnum(&message, field, value);
                    break;
                }
                case FieldDescriptor::CPPTYPE_STRING:
                    isList ? of.AddString(&message, field, Text()) : of.SetString(&message, field, Text());
                    break;
                case FieldDescriptor::CPPTYPE_MESSAGE:
                    Fill(isList ? *of.AddMessage(&message, field) : *of.MutableMessage(&message, field));
                    break;
                default:
                    break;
                }
            }
        }
    }
    std::string Request()
    {
        Msg_C2S request;
        int id;
        do
            id = SYSTEM_HEART_C2S + Draw(ProtoId_MAX - SYSTEM_HEART_C2S + 1);
        while (!AnswerOf(id) || id == REQUEST_CANCEL_ACCOUNT_C2S);
        if (google::protobuf::Message* body = AddBody(request, id))
            Fill(*body);
        request.set_token(Draw(10) ? token : Text());
        std::string bytes = ProtobufSerilizer::Serialize(request).value();
        return Draw(2) ? bytes : Broken(bytes);
    }
    std::string Broken(std::string bytes)
    {
        for (int times = 1 + Draw(4); times > 0 && !bytes.empty(); --times) {
            const size_t place = random() % bytes.size();
            switch (Draw(4)) {
            case 0:
                bytes[place] = static_cast<char>(random());
                break;
            case 1:
                bytes.erase(place, 1 + Draw(20));
                break;
            case 2:
                bytes.insert(place, bytes.substr(random() % bytes.size(), Draw(50)));
                break;
            case 3:
                bytes.resize(place);
                break;
            }
        }
        return bytes;
    }
};

}

TEST(Mutations, LeaveTheServerStanding)
{
    const std::string folder = testing::TempDir() + "mutations-" + std::to_string(getpid());
    Mutator mutator { std::mt19937_64(3), "" };
    const int rounds = IsLong() ? 150'000 : 2'000;
    {
        int64_t now = 1'767'000'000'000;
        DirectServer server(
            { .folder = folder, .console = [](const std::string&) {} }, [&] { return now; },
            [&] { return mutator.random(); });
        const auto ask = [&](const std::string& form) {
            WebAnswer answer { .status = 0 };
            server.Ask({ "POST", "/gate/app/post1", form }, 120, [&](const WebAnswer& came) { answer = came; });
            server.Update();
            return answer;
        };
        const auto form = [](const std::string& bytes) { return "data=" + MiscUtils::EncodeBase64(bytes); };
        Msg_C2S login;
        login.set_protoid(REQUEST_LOGIN_C2S);
        login.mutable_requestlogin()->set_machinecode("a");
        mutator.token = ProtobufSerilizer::DeSerialize<Msg_S2C>(
            MiscUtils::DecodeBase64(ask(form(ProtobufSerilizer::Serialize(login).value())).body))
                            ->requestlogin()
                            .token();

        size_t settled = 0;
        server.Connect([](const std::string&) {}, [] {});
        for (int round = 0; round < rounds; ++round, now += mutator.Draw(1'000'000)) {
            SCOPED_TRACE(round);
            const std::string request = mutator.Request();
            if (mutator.Draw(3) == 0)
                server.Send(request);
            else
                ASSERT_NE(ask(mutator.Draw(5) ? form(request) : mutator.Broken(form(request))).status, 0);
            if (round == rounds / 2)
                settled = AllocatedBytes();
        }
        EXPECT_LT(AllocatedBytes(), settled + 2'000'000);
    }
    std::filesystem::remove_all(folder);
}

TEST(Mutations, OfFramesHarmNobodyElse)
{
    const std::string folder = testing::TempDir() + "frames-" + std::to_string(getpid());
    {
        Server::Options options;
        options.folder = folder;
        options.console = [](const std::string&) {};
        const std::unique_ptr<Server> server = *Server::Start(options);
        Client other(server->Port());
        other.SignIn("b");
        Mutator mutator { std::mt19937_64(5), other.token };
        sockaddr_in address {};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        for (int round = 0; round < (IsLong() ? 3'000 : 200); ++round) {
            // Whole frames, broken ones, and wrong lengths on the one port; anything at all on the other.
            const bool isWeb = mutator.Draw(3) == 0;
            std::string bytes;
            for (int i = 0; i < 3; ++i) {
                const std::string request = mutator.Request();
                const uint32_t length =
                    htonl(static_cast<uint32_t>(mutator.Draw(10) ? request.size() : mutator.Number()));
                bytes += isWeb
                    ? "POST /gate/app/post1 HTTP/1.1\r\nContent-Length: " + std::to_string(request.size()) + "\r\n\r\n"
                    : std::string(reinterpret_cast<const char*>(&length), sizeof length);
                bytes += request;
            }
            if (mutator.Draw(2))
                bytes = mutator.Broken(bytes);
            address.sin_port = htons(static_cast<uint16_t>(isWeb ? server->Port() : server->SocketPort()));
            const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
            ASSERT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
            EXPECT_GE(send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL), 0);
            close(socket);

            Msg_C2S time;
            time.set_protoid(REQUEST_SERVER_TIME_C2S);
            time.mutable_requestservertime();
            ASSERT_TRUE(other.Ask(time)) << round;
        }
    }
    std::filesystem::remove_all(folder);
}
