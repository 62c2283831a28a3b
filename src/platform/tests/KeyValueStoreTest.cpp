#include "KeyValueStore.h"

#include "Files.h"
#include "FullDisk.h"

#include <QFileInfo>
#include <QTemporaryDir>
#include <QTest>
#include <gtest/gtest.h>
#include <thread>

namespace {

class KeyValueStoreTest : public testing::Test {
protected:
    QTemporaryDir folder;
    const QString file = folder.filePath("own/defaults.sqlite");
};

void overwrite(const QString& name, qint64 from, qint64 size, char with = 'x') {
    QFile file(name);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    file.seek(from);
    file.write(QByteArray(size, with));
}

} // namespace

TEST_F(KeyValueStoreTest, IsPersistentAndSharedBetweenConnections) {
    {
        KeyValueStore defaults(file);
        KeyValueStore other(file);
        defaults.setValue("number", 5);
        EXPECT_EQ(other.value<int>("number"), 5);
        other.setValue("number", 6);
        EXPECT_EQ(defaults.value<int>("number"), 6);
        defaults.setData("data", QByteArray("\0\xff", 2));
        defaults.setData("empty", "");
        defaults.setValue("gone", true);
        defaults.remove("gone");
    }
    const KeyValueStore defaults(file);
    EXPECT_EQ(defaults.value<int>("number"), 6);
    EXPECT_EQ(defaults.value<QString>("number"), std::nullopt);
    EXPECT_EQ(defaults.data("data"), QByteArray("\0\xff", 2));
    EXPECT_EQ(defaults.data("empty"), "");
    EXPECT_EQ(defaults.data("gone"), std::nullopt);
    EXPECT_EQ(QFile::permissions(file) & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
}

TEST_F(KeyValueStoreTest, ListsKeysByPrefix) {
    KeyValueStore defaults(file);
    for (const char* key : {"draft.ä.2", "draft.ä.1", "draft", "draft.b", "Draft.ä.3", "draft.ä%"})
        defaults.setData(key, "x");
    EXPECT_EQ(defaults.keys("draft.ä."), QStringList({"draft.ä.1", "draft.ä.2"}));
    EXPECT_EQ(defaults.keys().size(), 6);
}

TEST_F(KeyValueStoreTest, AllowsConcurrentWriters) {
    constexpr int count = 3000;
    const auto fill = [&](const QString& prefix) {
        KeyValueStore defaults(file);
        for (int number = 0; number < count; ++number)
            defaults.setValue(prefix + QString::number(number), QByteArray(500, 'x'));
    };
    std::thread one(fill, "one.");
    std::thread other(fill, "other.");
    one.join();
    other.join();
    const KeyValueStore defaults(file);
    EXPECT_EQ(defaults.keys("one.").size(), count);
    EXPECT_EQ(defaults.keys("other.").size(), count);
}

TEST_F(KeyValueStoreTest, KeepsChangesInMemoryWhileTheDiskIsFull) {
    KeyValueStore defaults(file);
    defaults.setData("draft", "typed");
    defaults.setData("old", "x");
    const QByteArray text(1'000'000, 'x');
    {
        const FullDisk disk;
        defaults.setData("outbox", text);
        defaults.remove("draft");
        defaults.remove("old");
        EXPECT_EQ(defaults.data("outbox"), text);
        EXPECT_TRUE(defaults.hasUnsavedChanges());
        EXPECT_EQ(defaults.keys(), QStringList("outbox"));
        // Nothing would be lost if the program ended now, because later changes are never written before
        // earlier ones.
        EXPECT_EQ(KeyValueStore(file).data("draft"), "typed");
    }
    EXPECT_FALSE(defaults.hasUnsavedChanges());
    defaults.setData("new", "x");
    EXPECT_EQ(KeyValueStore(file).keys(), QStringList({"new", "outbox"}));
    EXPECT_EQ(KeyValueStore(file).data("outbox"), text);
}

TEST_F(KeyValueStoreTest, CanBeReadWhenNothingCanBeWritten) {
    KeyValueStore(file).setValue("draft", QString("Dear all"));
    KeyValueStore defaults(file);
    {
        // There isn't even enough space for SQLite's additional files.
        const FullDisk full(1'000);
        EXPECT_EQ(defaults.value<QString>("draft"), "Dear all");
        EXPECT_EQ(defaults.keys(), QStringList("draft"));
        defaults.setValue("other", 1);
        EXPECT_TRUE(defaults.hasUnsavedChanges());
    }
    EXPECT_FALSE(defaults.hasUnsavedChanges());
    EXPECT_EQ(KeyValueStore(file).keys(), QStringList({"draft", "other"}));
}

TEST_F(KeyValueStoreTest, KeepsTheWriteAheadLogShort) {
    KeyValueStore defaults(file);
    for (int number = 0; number < 2000; ++number)
        defaults.setData(QString::number(number), QByteArray(500, 'x'));
    EXPECT_TRUE(QTest::qWaitFor([&] { return QFileInfo(file).size() > 500'000; }));
}

TEST_F(KeyValueStoreTest, ReplacesAFileThatIsNoDatabase) {
    Files::makeFolder(folder.filePath("own"));
    Files::write(file, QByteArray(10000, 'x'));
    KeyValueStore defaults(file);
    defaults.setValue("key", 1);
    EXPECT_EQ(defaults.value<int>("key"), 1);
    EXPECT_EQ(Files::read(file + ".damaged"), QByteArray(10000, 'x'));
    EXPECT_EQ(KeyValueStore(file).value<int>("key"), 1);
}

TEST_F(KeyValueStoreTest, SalvagesTheEntriesOfADamagedFile) {
    const auto valueOf = [](int number) {
        return QByteArray(number % 10 == 0 ? 30'000 : 300, char('a' + number % 26));
    };
    {
        KeyValueStore defaults(file);
        for (int number = 0; number < 1000; ++number)
            defaults.setData(QString::number(number), valueOf(number));
    }
    // This entry is still in the log when the power fails.
    KeyValueStore defaults(file);
    defaults.setData("5", "new");
    const auto copy = folder.filePath("copy.sqlite");
    // SQLite needs the first page to read any other.
    for (const qint64 place : {0, 20 * 4096}) {
        for (const auto* part : {"", "-wal"}) {
            QFile::remove(copy + part);
            ASSERT_TRUE(QFile::copy(file + part, copy + part));
        }
        QFile::remove(copy + "-shm");
        overwrite(copy, place, 4096);
        const KeyValueStore mended(copy);
        int kept = 0;
        for (int number = 0; number < 1000; ++number)
            kept += mended.data(QString::number(number)) == (number == 5 ? "new" : valueOf(number));
        EXPECT_TRUE(QFile::remove(copy + ".damaged"));
        EXPECT_GE(kept, place == 0 ? 1000 : 900);
        EXPECT_EQ(mended.data(KeyValueStore::lossKey).has_value(), place != 0);
    }
}

TEST_F(KeyValueStoreTest, SalvagesTheEntriesOfAPageThatSeemsEmpty) {
    // The number of entries in the first page, which describes the table, and in the table itself.
    for (const qint64 count : {100 + 3, 4096 + 3}) {
        {
            KeyValueStore defaults(file);
            for (const char* key : {"a", "b", "c"})
                defaults.setData(key, "x");
        }
        overwrite(file, count, 2, '\0');
        const KeyValueStore mended(file);
        for (const char* key : {"a", "b", "c"})
            EXPECT_EQ(mended.data(key), "x");
        EXPECT_TRUE(QFile::exists(file + ".damaged"));
        EXPECT_EQ(mended.data(KeyValueStore::lossKey).has_value(), count > 4096);
    }
}

TEST_F(KeyValueStoreTest, SalvagesTheEntriesOfADamagedLog) {
    KeyValueStore defaults(file);
    for (int number = 0; number < 50; ++number)
        defaults.setData("draft", QByteArray("Dear all").repeated(number));
    const auto draft = *defaults.data("draft");
    const auto copy = folder.filePath("copy.sqlite");
    const auto log = copy + "-wal";
    const struct {
        const char* about;
        std::function<void()> damage;
        bool isKept;
        bool isTold;
    } cases[]{{"none", [] {}, true, false},
              {"a byte", [&] { overwrite(log, QFileInfo(log).size() / 2, 1); }, true, false},
              {"a byte of what was written last", [&] { overwrite(log, QFileInfo(log).size() - 1, 1); },
               false, true},
              {"half of it", [&] { QFile::resize(log, QFileInfo(log).size() / 2); }, false, true},
              {"all of it", [&] { QFile::remove(log); }, false, true},
              // In these cases, the power failed before the disk had written everything.
              {"its first block is empty", [&] { overwrite(log, 0, 4096, '\0'); }, true, true},
              {"all blocks are empty",
               [&] {
                   overwrite(log, 0, QFileInfo(log).size(), '\0');
                   QFile::remove(copy + "-shm");
               },
               false, true}};
    for (const auto& [about, damage, isKept, isTold] : cases) {
        for (const auto* part : {"", "-wal", "-shm"}) {
            QFile::remove(copy + part);
            ASSERT_TRUE(QFile::copy(file + part, copy + part));
        }
        damage();
        const KeyValueStore mended(copy);
        EXPECT_EQ(mended.data("draft") == draft, isKept) << about;
        EXPECT_EQ(mended.data(KeyValueStore::lossKey).has_value(), isTold) << about;
        EXPECT_EQ(QFile::remove(copy + ".damaged"), about != cases[0].about) << about;
    }
}

TEST_F(KeyValueStoreTest, ReplacesAFileWhoseDamageIsFoundLater) {
    {
        KeyValueStore defaults(file);
        for (int number = 0; number < 200; ++number)
            defaults.setData(QString::number(number), QByteArray(1000, 'y'));
    }
    // The first page remains intact, and nothing else is read when the file is opened.
    overwrite(file, 4096, QFileInfo(file).size() - 4096);
    KeyValueStore defaults(file);
    KeyValueStore other(file);
    EXPECT_EQ(defaults.data("5"), std::nullopt);
    defaults.setValue("key", 1);
    EXPECT_EQ(defaults.value<int>("key"), 1);
    EXPECT_EQ(other.value<int>("key"), 1);
}
