#include "StorageTrouble.h"

#include "Awaiting.h"
#include "Defaults.h"

TEST(StorageTrouble, ReportsALossUntilItIsDismissed) {
    Defaults::standard().setValue(Defaults::lossKey, true);
    StorageTrouble trouble;
    EVENTUALLY(trouble.words.value().startsWith("The file with your drafts"));
    trouble.dismiss();
    EXPECT_EQ(trouble.words.value(), "");
    EXPECT_EQ(StorageTrouble().words.value(), "");
}
