#pragma once
#include <cstdint>
#include <string>

namespace server {
class Store;

// What parents have written, for whoever keeps the server
void PrintFeedback(Store& store, const std::string& uploads);             // all that nobody has answered yet
bool AnswerFeedback(Store& store, int64_t id, const std::string& answer); // false: there is none of this number
}
