#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace {

struct Exchange {
    int request, requestField; // 0: the server says it unasked; field 0: it has no body.
    int answer, answerField;   // 0: nobody answers.
};

// Neither the ids nor the field numbers follow a rule, so this is the one place that joins them.
constexpr Exchange exchanges[] = {
    { 10001, 4, 0, 0 },
    { 10003, 5, 10004, 3 },
    { 10005, 6, 10002, 2 },
    { 10006, 7, 10002, 2 },
    { 10007, 8, 10008, 4 },
    { 10009, 9, 10046, 20 },
    { 10010, 10, 10011, 5 },
    { 10012, 11, 10013, 6 },
    { 10014, 12, 10015, 7 },
    { 10016, 13, 10017, 8 },
    { 10018, 14, 10019, 9 },
    { 10020, 15, 10021, 10 },
    { 10022, 16, 10023, 11 },
    { 10024, 17, 10002, 2 },
    { 10025, 18, 10026, 14 },
    { 10027, 19, 10028, 12 },
    { 10029, 20, 10030, 13 },
    { 10031, 21, 10032, 15 },
    { 10033, 22, 10002, 2 },
    { 10034, 23, 10002, 2 },
    { 10035, 24, 10002, 2 },
    { 10036, 25, 10037, 16 },
    { 10038, 26, 10039, 17 },
    { 10040, 27, 10002, 2 },
    { 10041, 28, 10042, 18 },
    { 10043, 29, 10002, 2 },
    { 10050, 33, 10002, 2 },
    { 10051, 34, 10002, 2 },
    { 10052, 35, 10002, 2 },
    { 10053, 36, 10002, 2 },
    { 10054, 37, 10002, 2 },
    { 0, 0, 10058, 24 },
    { 10059, 39, 10002, 2 },
    { 10060, 40, 10002, 2 },
    { 10061, 41, 10062, 25 },
    { 10063, 42, 10064, 26 },
    { 10065, 43, 10002, 2 },
    { 10066, 44, 10067, 27 },
    { 10068, 45, 10069, 28 },
    { 0, 0, 10070, 29 },
    { 10071, 46, 10072, 30 },
    { 10073, 47, 10074, 31 },
    { 10075, 48, 10002, 2 },
    { 10076, 49, 10077, 32 },
    { 10078, 50, 10002, 2 },
    { 10079, 51, 10080, 34 },
    { 10081, 52, 10082, 35 },
    { 10083, 53, 10084, 36 },
    { 10085, 54, 10086, 37 },
    { 10087, 55, 10088, 54 },
    { 10089, 56, 10090, 55 },
    { 10091, 57, 10092, 56 },
    { 10093, 58, 10094, 57 },
    { 10100, 62, 10002, 2 },
    { 10101, 63, 10002, 2 },
    { 10102, 64, 10103, 60 },
    { 10203, 95, 10002, 2 },
    { 10210, 99, 10211, 87 },
    { 10212, 100, 10002, 2 },
    { 10213, 0, 10214, 88 },
    { 10219, 101, 10220, 91 },
    { 10396, 65, 10397, 61 },
    { 10398, 66, 10002, 2 },
    { 0, 0, 10399, 62 },
    { 10400, 67, 10002, 2 },
    { 10404, 70, 10405, 64 },
    { 10406, 71, 10407, 65 },
    { 10408, 72, 10409, 66 },
    { 10410, 73, 10002, 2 },
    { 10411, 74, 10412, 67 },
    { 10413, 75, 10414, 68 },
    { 10415, 76, 10420, 72 },
    { 10421, 78, 10422, 73 },
    { 10432, 84, 10433, 78 },
    { 10435, 86, 10002, 2 },
    { 10436, 87, 10437, 79 },
    { 10438, 88, 10439, 80 },
    { 10440, 89, 10441, 81 },
    { 10442, 90, 10443, 82 },
    { 10444, 91, 10002, 2 },
    { 10445, 92, 10002, 2 },
};

// The body's field for the id that this envelope names; none for a message that travels alone.
const FieldDescriptor* BodyField(const Descriptor* envelope, int id)
{
    const bool isAnswer = envelope == protocol::Msg_S2C::descriptor();
    for (const Exchange& exchange : exchanges) {
        if (id == (isAnswer ? exchange.answer : exchange.request))
            return envelope->FindFieldByNumber(isAnswer ? exchange.answerField : exchange.requestField);
    }
    return nullptr;
}

int IdIn(const Message& envelope)
{
    const FieldDescriptor* field = envelope.GetDescriptor()->FindFieldByNumber(1);
    const Reflection& reflection = *envelope.GetReflection();
    return reflection.HasField(envelope, field) ? reflection.GetEnumValue(envelope, field) : 0;
}

} // namespace

std::string NameOf(int id)
{
    const std::string& name = protocol::ProtoId_IsValid(id) ? protocol::ProtoId_Name(protocol::ProtoId(id)) : "";
    return name.empty() ? std::to_string(id) : name;
}

int IdOf(const std::string& name)
{
    protocol::ProtoId id;
    return protocol::ProtoId_Parse(name, &id) ? id : 0;
}

int AnswerOf(int request)
{
    const Exchange* found = std::ranges::find(exchanges, request, &Exchange::request);
    return found == std::end(exchanges) || !request ? 0 : found->answer;
}

const Message* BodyOf(const Message& envelope)
{
    const FieldDescriptor* field = BodyField(envelope.GetDescriptor(), IdIn(envelope));
    const Reflection& reflection = *envelope.GetReflection();
    return field && reflection.HasField(envelope, field) ? &reflection.GetMessage(envelope, field) : nullptr;
}

Message* AddBody(Message& envelope, int id)
{
    const Reflection& reflection = *envelope.GetReflection();
    reflection.SetEnumValue(&envelope, envelope.GetDescriptor()->FindFieldByNumber(1), id);
    const FieldDescriptor* field = BodyField(envelope.GetDescriptor(), id);
    return field ? reflection.MutableMessage(&envelope, field) : nullptr;
}

int ErrorCodeOf(const protocol::CommonResult_S2C& result)
{
    // A code that the enumeration lacks lies among the unknown fields, where errorcode() reads "no error".
    const google::protobuf::UnknownFieldSet& unknown = result.unknown_fields();
    for (int i = unknown.field_count() - 1; i >= 0; --i) {
        const google::protobuf::UnknownField& field = unknown.field(i);
        if (field.number() == protocol::CommonResult_S2C::kErrorCodeFieldNumber
            && field.type() == google::protobuf::UnknownField::TYPE_VARINT)
            return static_cast<int>(field.varint());
    }
    return result.errorcode();
}

std::string ErrorNameOf(const protocol::CommonResult_S2C& result)
{
    const int code = ErrorCodeOf(result);
    return protocol::ErrorCode_IsValid(code) ? protocol::ErrorCode_Name(protocol::ErrorCode(code))
                                             : std::to_string(code);
}

void protocol::Change(SimpleUserInfo& profile, const SimpleUserInfo& changed)
{
    if (!changed.diylist().empty())
        profile.clear_diylist(); // What is worn comes as a whole; a merge would add to it.
    profile.MergeFrom(changed);
}
