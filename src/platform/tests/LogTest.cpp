#include "Log.h"
#include "CapturedLog.h"

#include <gtest/gtest.h>

TEST(Log, FillsInEachArgumentOnce) {
    const CapturedLog captured("Tests");
    const Log log("Tests");
    log.info("Plain, 100%1");
    log.error("%2 then %1: %3", QStringLiteral("%3"), "it’s", 7);
    Log("Others").info("Elsewhere");
    EXPECT_EQ(captured.lines(), (QStringList{"Plain, 100%1", "it’s then %3: 7"}));
}
