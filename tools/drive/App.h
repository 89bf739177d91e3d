#pragma once
#include "server/DirectServer.h"

DirectServer& TheServer(); // that the app speaks with
