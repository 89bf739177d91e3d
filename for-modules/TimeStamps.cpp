/*
 * Gives loaded modules the conversions of TimeStamps.h as plain functions on counts. Four
 * templates do the work, and the table binds each to a unit under the name that modules call.
 */
#include "for-modules/TimeStamps.h"
#include "stage/HotFix.h"

// In modules a stamp is its count:  UnixTimeStamp.ToDateTime(UnixTimeStamp.FromMillisecondTimeStamp(1500))

using namespace Orix::CoreModule;
template <class Stamp> static int64_t Of(DateTime local) { return Stamp(local).count; }
template <class Stamp> static DateTime ToDate(int64_t count) { return DateTime(Stamp(count)); }
template <class Stamp> static std::string ToText(int64_t count) { return Stamp(count).ToString(); }
// Goes through both stamp types, so the cast rounds toward zero: 1500 milliseconds become 1
// second, and 1 second becomes 1000 milliseconds.
template <class To, class From> static int64_t Convert(int64_t count) { return To(From(count)).count; }

static const HotModule::Word stamps[] = {
    { "MillisecondTimeStamp.FromDateTime", Of<MillisecondTimeStamp> },
    { "MillisecondTimeStamp.FromUnixTimeStamp", Convert<MillisecondTimeStamp, UnixTimeStamp> },
    { "MillisecondTimeStamp.ToDateTime", ToDate<MillisecondTimeStamp> },
    { "MillisecondTimeStamp.ToString", ToText<MillisecondTimeStamp> },
    { "UnixTimeStamp.FromDateTime", Of<UnixTimeStamp> },
    { "UnixTimeStamp.FromMillisecondTimeStamp", Convert<UnixTimeStamp, MillisecondTimeStamp> },
    { "UnixTimeStamp.ToDateTime", ToDate<UnixTimeStamp> },
    { "UnixTimeStamp.ToString", ToText<UnixTimeStamp> },
};
