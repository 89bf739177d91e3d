#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Thing;

enum class LogKind { Error, Assert, Warning, Log, Exception };

// Writes one line. Any thread may call it; the receiver hears of it on the main thread.
void WriteLog(LogKind kind, std::string_view text);

// Called in a catch block: logs what was thrown, and in whose callback it happened. On other threads: nullptr.
void LogCaught(const Thing* where);
std::string NameOf(const Thing& thing); // for messages: "Sheet/Title (Label)"

// Gets text, where it came from, and kind. What it logs itself does not come back to it.
using LogReceiver = std::function<void(std::string_view text, std::string_view stack, LogKind kind)>;
void SetLogReceiver(LogReceiver receiver);

// The lines of this run as the terminal shows them, newest last, for scripts; and what other threads have logged since
// the last frame goes out.
const std::vector<std::pair<LogKind, std::string>>& LogLines();
void DeliverLog();
