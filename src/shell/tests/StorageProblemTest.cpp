#include "StorageProblem.h"

#include "Awaiting.h"
#include "KeyValueStore.h"

TEST(StorageProblem, ReportsALossUntilItIsDismissed) {
    KeyValueStore::standard().setValue(KeyValueStore::lossKey, true);
    StorageProblem trouble;
    EVENTUALLY(trouble.words.value().startsWith("The file with your drafts"));
    trouble.dismiss();
    EXPECT_EQ(trouble.words.value(), "");
    EXPECT_EQ(StorageProblem().words.value(), "");
}
