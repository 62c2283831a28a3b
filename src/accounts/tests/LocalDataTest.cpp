#include "LocalData.h"

#include "KeyValueStore.h"

#include <gtest/gtest.h>

TEST(LocalData, DeletesTheValuesOfAnAccountExceptDrafts) {
    auto& defaults = KeyValueStore::standard();
    const QStringList keys{"ask.nora.chat.message", "draft.nora.chat", "unread.hana", "unread.nora"};
    for (const auto& key : keys)
        defaults.setValue(key, true);
    const auto left = [&] {
        auto left = keys;
        left.removeIf([&](const QString& key) { return !defaults.data(key); });
        return left;
    };
    LocalData::remove("nora", LocalData::Kind::copy);
    EXPECT_EQ(left(), keys);
    LocalData::remove("nora");
    EXPECT_EQ(left(), QStringList({"draft.nora.chat", "unread.hana"}));
}
