#include "EarlierName.h"
#include "Defaults.h"

#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(EarlierName, LeavesDraftsAndSettingsToWhatUsedItLast) {
    const QTemporaryDir folder;
    const auto root = folder.path(), earlier = root + "/com.vyn.VynOS", own = root + '/' + bundleIdentifier;
    const auto recording = "/Drafts/Voice-1.m4a";
    Files::makeFolder(earlier + "/Drafts");
    Files::write(earlier + recording, "hello");
    Defaults(earlier + "/defaults.sqlite").setData("draft.1", (earlier + recording).toUtf8());
    const auto startBy = [&](const char* program) {
        QFile::remove(root + "/vyn-os-start");
        QFile::link(program, root + "/vyn-os-start");
    };

    const auto caches = folder.filePath("caches");
    Files::makeFolder(caches + "/com.vyn.VynOS");
    const auto takeOver = [&](bool areShared) { EarlierName::takeOverFiles(root, caches, areShared); };

    startBy("/usr/bin/vyn-os");
    takeOver(false);
    EXPECT_FALSE(QFile::exists(own));

    startBy("/home/kim/vyn/run");
    takeOver(true);
    EXPECT_EQ(Files::read(own + recording), "hello");
    EXPECT_EQ(Defaults(own + "/defaults.sqlite").data("draft.1"), (own + recording).toUtf8());
    EXPECT_TRUE(QFile::exists(earlier + recording));

    Defaults(own + "/defaults.sqlite").setData("draft.1", "newer");
    takeOver(false);
    EXPECT_EQ(Defaults(own + "/defaults.sqlite").data("draft.1"), "newer");
    // A sign-out would not find it there.
    EXPECT_FALSE(QFile::exists(earlier));
    EXPECT_FALSE(QFile::exists(caches + "/com.vyn.VynOS"));
}
