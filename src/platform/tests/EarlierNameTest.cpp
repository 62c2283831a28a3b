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

    startBy("/usr/bin/vyn-os");
    EarlierName::takeOverFiles(root);
    EXPECT_FALSE(QFile::exists(own));

    startBy("/home/kim/vyn/run");
    EarlierName::takeOverFiles(root);
    EXPECT_EQ(Files::read(own + recording), "hello");
    EXPECT_EQ(Defaults(own + "/defaults.sqlite").data("draft.1"), (own + recording).toUtf8());
    EXPECT_TRUE(QFile::exists(earlier + recording));

    Defaults(own + "/defaults.sqlite").setData("draft.1", "newer");
    EarlierName::takeOverFiles(root);
    EXPECT_EQ(Defaults(own + "/defaults.sqlite").data("draft.1"), "newer");
}
