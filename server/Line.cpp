#include "server/Line.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"

namespace server {

Line::Said Line::Answer(std::string_view envelope, Desk& desk, Troubles& troubles, const std::string& address)
{
    const auto request =
        envelope.size() <= longestMessage ? ProtobufSerilizer::DeSerialize<protocol::Msg_C2S>(envelope) : std::nullopt;
    if (!request)
        return {};
    Said said;
    try {
        if (request->token() != token) {
            const auto [newVisitor, waiting] = desk.Meet(request->token(), address);
            token = request->token();
            for (const Push& push : waiting)
                said.envelopes.push_back(push.envelope);
            const std::lock_guard guard(lock);
            visitor = newVisitor;
        }
        using Kind = Trouble::Kind;
        const std::optional<Trouble> trouble = troubles.Meet(request->protoid());
        if (trouble && trouble->kind == Kind::LostRequest)
            return said;
        said.isOver = trouble && trouble->kind == Kind::Refused;
        if (said.isOver)
            return said;

        Reply reply = desk.Ask(*request, Way::Socket, address);
        said.pushes = std::move(reply.pushes);
        if (!reply.envelope || (trouble && trouble->kind == Kind::LostAnswer))
            return said;
        std::string answer = ProtobufSerilizer::Serialize(*reply.envelope).value_or("");
        if (trouble && trouble->kind == Kind::Garbage)
            std::ranges::fill(answer, '\xFF');
        said.isOver = trouble && trouble->kind == Kind::CutAnswer;
        if (trouble && trouble->kind == Kind::Repeated) {
            said.envelopes.push_back(answer);
            desk.Ask(*request, Way::Socket, address);
        }
        said.envelopes.push_back(std::move(answer));
    } catch (const std::exception&) { // The store failed; the sender tries again on a new connection.
        said.isOver = true;
    }
    return said;
}

bool Line::IsFor(const Push& push) const
{
    const std::lock_guard guard(lock);
    return push.user && visitor.user == push.user
        && (push.exceptMachine.empty() || visitor.machine != push.exceptMachine);
}

}
