#include "utils/Preferences.h"
#include "stage/Clock.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include <filesystem>

namespace {
// One letter before the key tells the kind, so that "1" the text and 1 the number stay apart: {"i:star": 3}
struct Remembered {
    Path file;
    Json values { Json::Object() };
    bool isChanged = false;
    double nextTry = 0; // in real time: the storage may be full
};
}
static PerRun<Remembered> remembered;

void Preferences::Open(const Path& file)
{
    *remembered = { file };
    const Result<std::string> text = ReadFile(file);
    if (!text) {
        // The first run has no file. One that cannot be read now is not written over.
        if (std::error_code error; std::filesystem::exists(file, error)) {
            WriteLog(LogKind::Error, "the preferences cannot be read and start anew: " + text.error().text);
            std::filesystem::rename(file, file + ".damaged", error);
        }
        return;
    }
    Result<Json> values = Json::Parse(*text);
    if (values && values->IsObject()) {
        remembered->values = std::move(*values);
        return;
    }
    WriteLog(LogKind::Error, "the preferences cannot be read and start anew");
    if (!WriteFile(file + ".damaged", *text))
        WriteLog(LogKind::Error, "the damaged preferences could not be kept");
}

void Preferences::Save()
{
    if (!remembered->isChanged || remembered->file.empty() || Clock::real < remembered->nextTry)
        return;
    const Result<void> written = WriteFile(remembered->file, remembered->values.Write());
    remembered->isChanged = !written;
    if (written)
        return;
    remembered->nextTry = Clock::real + 1;
    WriteLog(LogKind::Error, written.error().text);
}

bool Preferences::IsSaved() { return !remembered->isChanged || remembered->file.empty(); }

static const Json* FindValue(char kind, std::string_view key)
{
    return remembered->values.Find(std::string { kind, ':' }.append(key));
}

bool Preferences::Has(std::string_view key)
{
    return FindValue('i', key) || FindValue('f', key) || FindValue('t', key);
}

void Preferences::Delete(std::string_view key)
{
    if (!Has(key))
        return;
    Json::Object kept;
    for (const Json::Property& property : remembered->values.Properties())
        if (std::string_view(property.name).substr(2) != key)
            kept.push_back(property);
    remembered->values = Json(std::move(kept));
    remembered->isChanged = true;
}

void Preferences::DeleteAll()
{
    remembered->values = Json(Json::Object());
    remembered->isChanged = true;
}

int Preferences::GetInt(std::string_view key, int otherwise)
{
    return FindValue('i', key) ? remembered->values.TryGetInt(std::string("i:").append(key), otherwise) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise)
{
    return FindValue('f', key) ? remembered->values.TryGetFloat(std::string("f:").append(key), otherwise) : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise)
{
    const Json* value = FindValue('t', key);
    return value ? value->Text() : std::string(otherwise);
}

static void Set(char kind, std::string_view key, Json value)
{
    const Json* old = FindValue(kind, key);
    if (old && *old == value)
        return;
    if (!old)
        Preferences::Delete(key); // it may have been of another kind
    remembered->values.Set(std::string { kind, ':' }.append(key), std::move(value));
    remembered->isChanged = true;
}

void Preferences::SetInt(std::string_view key, int value) { Set('i', key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set('f', key, double(value)); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set('t', key, value); }

CALLS(Preferences::Save, Preferences::IsSaved, Preferences::Has, Preferences::Delete, Preferences::DeleteAll,
    Preferences::GetInt, Preferences::GetFloat, Preferences::GetText, Preferences::SetInt, Preferences::SetFloat,
    Preferences::SetText)
