/*
 * Hashes a password with yescrypt, under a fresh salt or the one already set, for at most two
 * callers at a time.
 */
#include "server/Rules.h"
#include <crypt.h>
#include <semaphore>
#include <stdexcept>

namespace server {

void Digest::Make()
{
    static std::counting_semaphore<2> places(2);
    places.acquire();
    char newSalt[CRYPT_GENSALT_OUTPUT_SIZE];
    if (!salt.empty() || crypt_gensalt_rn("$y$", 0, nullptr, 0, newSalt, sizeof newSalt)) {
        crypt_data data {};
        const char* made = crypt_rn(password.c_str(), salt.empty() ? newSalt : salt.c_str(), &data, sizeof data);
        result = made ? made : "";
    }
    places.release();
    // Thrown only after the release, so a failure keeps no place.
    if (result.empty())
        throw std::runtime_error("a password could not be salted");
}

}
