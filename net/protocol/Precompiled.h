#pragma once
// What is slow to read and stands in no header of ours: the messages and the JSON library. A part gets it by
// precompile(PART) in its CMakeLists.txt; headers declare `namespace protocol { class Msg_C2S; }` instead.
#include "net/protocol/messages.pb.h"
#include <algorithm>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>
