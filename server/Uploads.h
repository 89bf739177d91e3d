#pragma once
#include "server/Web.h"

namespace server {
// What apps may put into the public folders and take away again: their own logs, pictures and recordings, signed with
// the key that they share with the server. Without a key nobody may.
bool MayChange(const WebRequest& request, const std::string& key);
std::string UploadSignature(const WebRequest& request, const std::string& key);
}
