#include "ChatStorage.h"
#include "Clock.h"
#include "DownloadLifetime.h"
#include "MessagePart.h"
#include "RecentChats.h"
#include "RecentDownloads.h"
#include "SignedInUser.h"

#include <QFileInfo>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class DownloadsTest : public testing::Test {
protected:
    DownloadsTest() { clock.setDateTime(now); }
    ~DownloadsTest() override { account->removeAll(); }

    void SetUp() override {
        const auto file = add("probe.image");
        if (!Files::setAttribute(file, "probe", "x"))
            GTEST_SKIP() << "This file system keeps no attributes";
        Files::remove(file);
    }

    /// Creates a file that is `age` days old.
    QString add(const QString& name, int age = 0, const MessagePart& part = {}, qint64 size = 1'000'000) {
        const auto path = account->media() + '/' + Files::hashedName("room") + '/' + name;
        Files::makeFolder(QFileInfo(path).path());
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::ReadWrite) && file.resize(size));
        file.setFileTime(now.addDays(-age), QFile::FileModificationTime);
        DownloadLifetime::record(path, part);
        return path;
    }

    const QDateTime now{QDate(2029, 12, 31), QTime(12, 0), Qt::UTC};
    const MessagePart fresh{
        .type = "image", .url = "https://content.example/1", .expiresAt = "2030-01-01T00:00:00Z"};
    ManualClock clock;
    std::shared_ptr<RecentChats> account = std::make_shared<RecentChats>("nora");
};

} // namespace

TEST_F(DownloadsTest, CanBeDeletedAsLongAsTheServiceHasThem) {
    const auto photo = add("photo.image", 0, fresh);
    EXPECT_EQ(DownloadLifetime::deadline(photo), 1893456000.0);
    EXPECT_TRUE(DownloadLifetime::removable(photo, now));
    EXPECT_FALSE(DownloadLifetime::removable(photo, now.addDays(1)));

    DownloadLifetime::record(photo, 1893456001.0);
    EXPECT_EQ(DownloadLifetime::deadline(photo), 1893456000.0);
    DownloadLifetime::record(photo, MessagePart{.type = "image", .status = "expired"});
    EXPECT_FALSE(DownloadLifetime::removable(photo, now));

    EXPECT_FALSE(DownloadLifetime::removable(add("unknown.image"), now));
    EXPECT_TRUE(DownloadLifetime::removable(add("photo.thumb"), now));
    EXPECT_FALSE(DownloadLifetime::removable(add("copy.files/photo.thumb"), now));

    Files::setAttribute(photo, bundleIdentifier + ".expires", "1234");
    EXPECT_EQ(DownloadLifetime::deadline(photo), std::nullopt);
}

TEST_F(DownloadsTest, TrimsTheOldestFirst) {
    const auto onlyCopy = add("only.image", 9);
    const auto old = add("old.files/Old.pdf", 3, fresh);
    const auto poster = add("film.poster", 2);
    const auto recentOne = add("account->image", 1, fresh);
    await(RecentDownloads::trim(account, 3'000'000));
    EXPECT_TRUE(QFile::exists(old));
    await(RecentDownloads::trim(account, 1'500'000));
    const auto left = [](const QString& file) { return QFile::exists(file); };
    EXPECT_THAT(std::vector({left(onlyCopy), left(old), left(poster), left(recentOne)}),
                ElementsAre(true, false, false, true));
}

TEST_F(DownloadsTest, TrimsSoonAfterADownload) {
    const SignedInUser nora;
    account = RecentChats::of(nora.session());
    const auto old = add("old.image", 2, fresh, 300 << 20);
    const auto recentOne = add("account->image", 1, fresh, 300 << 20);
    auto& downloads = nora.session().get<RecentDownloads>();
    downloads.scheduleTrim();
    downloads.scheduleTrim();
    runReadyTasks();
    clock.advance(350ms);
    EVENTUALLY(!QFile::exists(old) || !QFile::exists(recentOne));
    EXPECT_TRUE(QFile::exists(recentOne));
}

TEST_F(DownloadsTest, MeasuresAndClearsByChatAndKind) {
    add("photo.image", 0, fresh, 100);
    add("photo.thumb", 0, {}, 10);
    add("film.poster", 0, {}, 20);
    const auto document = add("a.files/Report.pdf", 0, fresh, 300);
    const auto onlyCopy = add("only.image", 0, {}, 1000);
    const auto forgotten = account->media() + '/' + Files::hashedName("gone") + "/a.thumb";
    Files::makeFolder(QFileInfo(forgotten).path());
    Files::write(forgotten, "12345");
    Files::write(account->media() + "/loose", "123456");

    const QList<Chat> loaded{{.conversationId = "room", .title = "Friends"}};
    const auto report = await(storageReport(account, loaded));
    EXPECT_EQ(report.usage, (ChatStorage{6, {115, 20, 0, 300}, 1000}));
    ASSERT_EQ(report.chats.size(), 2u);
    EXPECT_EQ(report.chats[0].name, "Friends");
    EXPECT_EQ(report.chats[0].usage, (ChatStorage{0, {110, 20, 0, 300}, 1000}));
    EXPECT_EQ(report.chats[1].name, "Other chats");

    await(clearDownloads(account, {.folders = report.chats[1].folders}));
    EXPECT_FALSE(QFile::exists(forgotten));
    await(clearDownloads(account, {.kind = DownloadKind::photos}));
    EXPECT_TRUE(QFile::exists(document));
    await(clearDownloads(account, {}));
    const auto left = await(storageReport(account, loaded)).usage;
    EXPECT_EQ(left, (ChatStorage{6, {}, 1000}));
    EXPECT_TRUE(QFile::exists(onlyCopy));
}

TEST_F(DownloadsTest, FailsToMeasureAnUnreadableFolder) {
    const auto folder = QFileInfo(add("photo.image", 0, fresh)).path();
    QFile::setPermissions(folder, {});
    if (QFileInfo(folder).isReadable())
        GTEST_SKIP() << "Nothing is closed to this user";
    EXPECT_THROW(await(storageReport(account, {})), FileFailure);
    QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    EXPECT_EQ(await(storageReport(account, {})).usage.total(), 1'000'000);
}

TEST_F(DownloadsTest, KeepsFilesThatTheServiceHasLost) {
    auto lost = fresh;
    lost.status = "unavailable";
    HistoryPage page;
    for (const auto& part : {fresh, lost})
        page.messages.push_back(ChatMessage{.messageId = QString::number(page.messages.size()),
                                            .conversationId = "room",
                                            .sequenceId = qint64(page.messages.size()) + 1,
                                            .content = {.parts = {part}}});
    account->storeHistory(page, "room");
    const auto name = Files::hashedName(fresh.mediaKey());
    const auto photo = add(name + ".image", 0, fresh);
    const auto copy = add(name + ".files/Photo.jpg", 0, fresh);
    const auto other = add("other.image", 0, fresh);
    await(RecentDownloads::trim(account, 0));
    EXPECT_TRUE(QFile::exists(photo));
    EXPECT_TRUE(QFile::exists(copy));
    EXPECT_FALSE(QFile::exists(other));
}

TEST(MessagePart, ProvidesAMediaKey) {
    const MessagePart::ContentReference thumbnail{"thumbnail", "1"};
    const MessagePart::ContentReference media{"media", "2"};
    EXPECT_EQ(MessagePart{}.mediaKey(), "");
    EXPECT_EQ((MessagePart{.url = "address", .mediaId = ""}.mediaKey()), "address");
    EXPECT_EQ((MessagePart{.url = "address", .mediaId = "id"}.mediaKey()), "id");
    MessagePart part{.type = "image_content", .url = "address", .contentReferences = {{thumbnail, media}}};
    EXPECT_EQ(part.mediaKey(), "2");
    part.type = "image";
    EXPECT_EQ(part.mediaKey(), "address");
}
