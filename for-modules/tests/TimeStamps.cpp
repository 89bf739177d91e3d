#include "for-modules/TimeStamps.h"
#include <gtest/gtest.h>

TEST(TimeStamps, Convert)
{
    using namespace Orix::CoreModule;
    const MillisecondTimeStamp summer(1'688'169'600'123);
    EXPECT_EQ(MillisecondTimeStamp(DateTime(summer)), summer);
    EXPECT_EQ(UnixTimeStamp(summer), UnixTimeStamp(1'688'169'600));
    EXPECT_EQ(UnixTimeStamp(MillisecondTimeStamp(-1)), UnixTimeStamp(0));
    EXPECT_EQ(MillisecondTimeStamp(UnixTimeStamp(1)), MillisecondTimeStamp(1000));
}
