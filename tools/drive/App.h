#pragma once
#include "server/DirectServer.h"

server::DirectServer& TheServer(); // that the app speaks with
