#include "FolderSave.h"

#include "Awaiting.h"
#include "Files.h"
#include "FolderCopy.h"

#include <QDir>
#include <QTemporaryDir>

namespace {

class FolderCopyTest : public testing::Test {
protected:
    FolderCopyTest() {
        Files::makeFolder(folder);
        Files::write(source, "content");
    }
    QStringList entries() const {
        return QDir(folder).entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
    }

    QTemporaryDir place;
    QString folder = place.filePath("folder");
    QString source = place.filePath("source");
};

} // namespace

TEST_F(FolderCopyTest, CopyToFolderNeverReplacesAFile) {
    Files::write(folder + "/photo.jpg", "old");
    Files::makeFolder(folder + "/photo 2.jpg");
    QFile::link("/nowhere", folder + "/photo 3.jpg");
    EXPECT_EQ(await(copyToFolder(source, folder, "a/photo.jpg")), folder + "/photo 4.jpg");
    EXPECT_EQ(await(copyToFolder(source, folder, "..")), folder + "/Attachment");
    EXPECT_EQ(await(copyToFolder(source, folder, "..")), folder + "/Attachment 2");
    EXPECT_EQ(Files::read(folder + "/photo.jpg"), "old");
    EXPECT_EQ(Files::read(folder + "/photo 4.jpg"), "content");
    EXPECT_EQ(entries().size(), 6);
}

TEST_F(FolderCopyTest, SaveCopyReplacesTheChosenFile) {
    Files::write(folder + "/photo.jpg", "old");
    await(saveCopy(source, folder + "/photo.jpg"));
    EXPECT_EQ(Files::read(folder + "/photo.jpg"), "content");
    EXPECT_THROW(await(saveCopy(source + "s", folder + "/photo.jpg")), FileFailure);
    EXPECT_EQ(Files::read(folder + "/photo.jpg"), "content");
    EXPECT_EQ(entries(), QStringList("photo.jpg"));
}

TEST_F(FolderCopyTest, LeavesNoIncompleteFiles) {
    const auto errorOf = [&](const QString& file, const QString& folder) {
        try {
            await(copyToFolder(file, folder, "a"));
            return 0;
        } catch (const FileFailure& failure) {
            return failure.error;
        }
    };
    EXPECT_EQ(errorOf(source + "s", folder), ENOENT);
    EXPECT_EQ(errorOf(source, folder + "s"), ENOENT);
    EXPECT_EQ(errorOf(folder, folder), EISDIR);

    // This source never ends.
    TaskScope scope;
    const auto copying =
        scope.start([&]() -> Task<> { co_await copyToFolder("/dev/zero", folder, "zeros"); });
    EVENTUALLY(!entries().isEmpty());
    copying.cancel();
    EVENTUALLY(entries().isEmpty());
}

TEST_F(FolderCopyTest, RetriesOnlyMissingFiles) {
    bool isThere = false;
    QStringList asked;
    const auto file = [&](const QString& id) {
        return FolderSave::File{.id = id, .name = "x.txt", .get = [&, id]() -> Task<QString> {
                                    asked << id;
                                    if (id == "b" && !isThere)
                                        throw FileFailure("b", ENOENT);
                                    co_return source;
                                }};
    };
    const std::vector files{file("a"), file("b"), file("c")};
    const auto always = [] { return true; };

    FolderSave save;
    auto outcome = await(save.save(files, folder, always));
    EXPECT_FALSE(outcome.isComplete);
    EXPECT_EQ(outcome.error, FileFailure("b", ENOENT).description());
    EXPECT_EQ(save.saved, 2);
    EXPECT_EQ(entries(), QStringList({"x 2.txt", "x.txt"}));

    isThere = true;
    asked.clear();
    outcome = await(save.save(files, folder, always));
    EXPECT_TRUE(outcome.isComplete);
    EXPECT_EQ(asked, QStringList("b"));

    // In another folder, all files are missing.
    outcome = await(save.save(files, place.path(), [&] { return save.saved < 1; }));
    EXPECT_FALSE(outcome.isComplete);
    EXPECT_EQ(outcome.error, QString());
    EXPECT_EQ(save.saved, 1);
}
