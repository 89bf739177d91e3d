#pragma once
#include "stage/Fields.h"
#include "stage/Ref.h"
#include <array>
#include <functional>
#include <optional>
#include <string>

// Where the device is: from its satellites, or roughly from its address in the network.
namespace MiscUtils {
struct Location {
    FIELDS(longitude, latitude, province, city, cityCode)
    std::string longitude, latitude, province, city, cityCode;
};
// None: it could not be found out.
using Located = std::function<void(const std::optional<Location>&)>;

void StartGPS(float desiredAccuracyInMeters, float updateDistanceInMeters);
// Roughly, by the last reading; that stops the service. None: it does not run.
std::optional<std::array<std::string, 2>> GetLatitudeAndLongitude();
void GetLocationByGPS(Ref<Thing> owner, Located callback); // at once when the person has switched it off
void GetLocationByIP(Ref<Thing> owner, Located callback);  // says nothing when the request fails
void GetLocation(Ref<Thing> owner, Located callback);      // the first way, else the second

inline std::string mapServiceKey; // "ak". A setting of the build
}
