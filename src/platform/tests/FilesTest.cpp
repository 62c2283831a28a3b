#include "Files.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <sys/stat.h>

namespace {

int modeOf(const QString& path) {
    struct stat status;
    return ::stat(path.toLocal8Bit().constData(), &status) == 0 ? int(status.st_mode & 0777) : 0;
}

template <class Work>
int errorOf(Work work) {
    try {
        work();
        return 0;
    } catch (const FileFailure& failure) {
        return failure.error;
    }
}

class FilesTest : public testing::Test {
protected:
    QString at(const char* name) const { return folder.filePath(name); }
    QTemporaryDir folder;
};

} // namespace

TEST_F(FilesTest, MakesFoldersAccessibleOnlyToTheirOwner) {
    const auto mask = ::umask(0277);
    Files::makeFolder(at("a/b/c"));
    ::umask(mask);
    for (const char* name : {"a", "a/b", "a/b/c"})
        EXPECT_EQ(modeOf(at(name)), 0700) << name;

    Files::write(at("file"), "x");
    EXPECT_EQ(errorOf([&] { Files::makeFolder(at("file")); }), EEXIST);
    EXPECT_EQ(errorOf([&] { Files::makeFolder(at("file/b")); }), EEXIST);
}

TEST_F(FilesTest, WritesCompleteFilesOrNone) {
    EXPECT_EQ(Files::read(at("file")), std::nullopt);
    const QByteArray content(3'000'000, 'x');
    Files::write(at("file"), "old");
    QFile::setPermissions(at("file"), QFile::ReadOwner | QFile::WriteOwner);
    Files::write(at("file"), content);
    EXPECT_EQ(Files::read(at("file")), content);
    EXPECT_EQ(modeOf(at("file")), 0600);
    // Files in /proc report a size of 0.
    EXPECT_TRUE(Files::read("/proc/self/status")->contains("VmSize"));

    Files::makeFolder(at("folder"));
    EXPECT_EQ(errorOf([&] { Files::write(at("folder"), "x"); }), EISDIR);
    EXPECT_EQ(errorOf([&] { Files::read(at("folder")); }), EISDIR);
    EXPECT_EQ(errorOf([&] { Files::write(at("missing/file"), "x"); }), ENOENT);
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
              QStringList({"file", "folder"}));
}

TEST_F(FilesTest, NeverReplacesAFileWhenMovingAnother) {
    Files::write(at("a"), "a");
    Files::write(at("b"), "b");
    EXPECT_EQ(errorOf([&] { Files::move(at("a"), at("b")); }), EEXIST);
    EXPECT_EQ(errorOf([&] { Files::move(at("missing"), at("c")); }), ENOENT);
    Files::move(at("a"), at("c"));
    EXPECT_EQ(Files::read(at("a")), std::nullopt);
    EXPECT_EQ(Files::read(at("b")), "b");
    EXPECT_EQ(Files::read(at("c")), "a");
}

TEST_F(FilesTest, MovesToAnotherFileSystem) {
    const QTemporaryDir other("/dev/shm/files-XXXXXX");
    if (!other.isValid())
        GTEST_SKIP() << "There is no second file system here";
    Files::makeFolder(at("a/b"));
    Files::write(at("a/b/c"), "content");
    Files::move(at("a"), other.filePath("a"));
    EXPECT_FALSE(QFileInfo::exists(at("a")));
    EXPECT_EQ(Files::read(other.filePath("a/b/c")), "content");
    EXPECT_EQ(modeOf(other.filePath("a/b")), 0700);

    Files::write(at("d"), "d");
    EXPECT_EQ(errorOf([&] { Files::move(at("d"), other.filePath("a")); }), EEXIST);
    EXPECT_EQ(Files::read(at("d")), "d");
    EXPECT_EQ(QDir(other.path()).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
              QStringList("a"));
}

TEST_F(FilesTest, RemovesFoldersButNotTheTargetsOfTheirLinks) {
    Files::write(at("kept"), "x");
    Files::makeFolder(at("folder"));
    QFile::link(at("kept"), at("folder/link"));
    QFile::link(folder.path(), at("folder/folders"));
    Files::remove(at("folder"));
    Files::remove(at("folder"));
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot), QStringList("kept"));
}

TEST_F(FilesTest, KeepsAttributes) {
    Files::write(at("file"), "x");
    EXPECT_EQ(Files::attribute(at("file"), "expiry"), std::nullopt);
    if (!Files::setAttribute(at("file"), "expiry", "2025"))
        GTEST_SKIP() << "This file system has no extended attributes";
    EXPECT_EQ(Files::attribute(at("file"), "expiry"), "2025");
    EXPECT_FALSE(Files::setAttribute(at("missing"), "expiry", "2025"));
}

TEST(Files, UseEmptyTemporaryFoldersInTests) {
    EXPECT_NE(Files::applicationSupport(), Files::caches());
    for (const auto& root : {Files::applicationSupport(), Files::caches()})
        EXPECT_TRUE(root.startsWith(QDir::tempPath())) << root.toStdString();
}

TEST(Files, HashesNames) {
    EXPECT_EQ(Files::hashedName("ä"), "33e6d73fee82904c8d7afb78de1154d1e8dc2a0edb08120e63df5b9385c2d9cc");
}

TEST(Files, ErrorsContainTheNameOfTheFile) {
    EXPECT_EQ(FileFailure("/a/photo.png", ENOSPC).description(), "There isn’t enough space for “photo.png”.");
    EXPECT_EQ(FileFailure("/a/photo.png", ENOSPC).code(), ENOSPC);
}
