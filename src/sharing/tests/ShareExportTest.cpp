#include "ShareExport.h"
#include "Files.h"
#include "SharePackage.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <QUrl>
#include <gtest/gtest.h>

namespace {

class ShareExportTest : public testing::Test {
protected:
    SharePackage share(const QStringList& items, const QString& text = {}) const {
        return SharePackage::read(stageShare({.text = text, .items = items}, container), container);
    }
    QString file(const QString& name, const QByteArray& content = "content") const {
        Files::write(folder.filePath(name), content);
        return folder.filePath(name);
    }
    qsizetype packages() const { return QDir(container).entryList(QDir::Dirs | QDir::NoDotAndDotDot).size(); }

    const QTemporaryDir folder;
    const QString container = folder.filePath("Incoming");
};

} // namespace

TEST_F(ShareExportTest, TakesFilesAddressesAndTexts) {
    QDir(folder.path()).mkdir("other");
    const auto plan = file("My plan.txt");
    const auto package =
        share({plan, QUrl::fromLocalFile(file("other/My plan.txt", "other")).toString(QUrl::FullyEncoded),
               "https://example.com/a?b=1#c"},
              "Look at this");
    EXPECT_EQ(package.text, "Look at this\nhttps://example.com/a?b=1#c");
    ASSERT_EQ(package.files.size(), 2);
    EXPECT_TRUE(package.files[0].endsWith("/0/My plan.txt"));
    EXPECT_EQ(Files::read(package.files[1]), "other");

    const auto link = folder.filePath("link.txt");
    ASSERT_TRUE(QFile::link(plan, link));
    const auto linked = share({link}).files.front();
    EXPECT_TRUE(linked.endsWith("/0/link.txt"));
    EXPECT_FALSE(QFileInfo(linked).isSymLink()) << "The copy has to survive if the original is deleted.";
}

TEST_F(ShareExportTest, LeavesNothingBehindWhenSomethingCantBeShared) {
    const auto plan = file("plan.txt");
    QFile large(folder.filePath("large"));
    ASSERT_TRUE(large.open(QFile::WriteOnly) && large.resize((256 << 20) + 1));
    for (const QStringList& items : {QStringList{},
                                     {plan, folder.path()},
                                     {plan, folder.filePath("missing")},
                                     {"mailto:somebody@example.com"},
                                     {plan, large.fileName()}})
        EXPECT_THROW(share(items), FileFailure) << items.join(", ").toStdString();
    EXPECT_THROW(share({}, " \n"), FileFailure);
    int asked = 0;
    EXPECT_THROW(stageShare({.items = {plan, plan}}, container, [&] { return ++asked < 3; }), Interrupted);
    EXPECT_EQ(packages(), 0);
}
