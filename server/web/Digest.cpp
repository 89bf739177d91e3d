#include "server/Rules.h"
#include <random>
#include <stdexcept>
#include <unistd.h>

namespace server {

// A page's C library does not know the slowest kind; its server knows one family.
void Digest::Make()
{
    std::random_device random;
    const std::string own = salt.empty() ? "$6$" + std::to_string(random()) + std::to_string(random()) : salt;
    const char* made = crypt(password.c_str(), own.c_str());
    if (!made || *made == '*')
        throw std::runtime_error("a password could not be salted");
    result = made;
}

}
