#include "ChatStore.h"
#include "ChatTransfer.h"
#include "FailureNotices.h"
#include "FileAccess.h"
#include "FileListModel.h"
#include "Files.h"
#include "Hosts.h"
#include "LibraryDownload.h"
#include "LibraryFile.h"
#include "PendingWork.h"
#include "SignedInUser.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>

using service::Fault;
using testing::HasSubstr;

namespace {

class FileListTest : public testing::Test {
protected:
    FileListTest() {
        list.store = &store;
        list.componentComplete();
        EVENTUALLY(!list.loading);
    }

    QUrl local(const QString& name, qint64 size = 5) const {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly) && file.resize(size));
        return QUrl::fromLocalFile(file.fileName());
    }
    void upload(const QList<QUrl>& files) {
        list.upload(files);
        EVENTUALLY(!list.operation.running);
    }

    const QTemporaryDir folder;
    SignedInUser nora;
    ChatStore& store = nora.session().get<ChatStore>();
    FileListModel list;
};

} // namespace

TEST_F(FileListTest, ReportsFilesThatCouldNotBeUploaded) {
    upload({local("Plan.txt"), local("Film.mkv", 300LL << 20), local("Notes.txt")});
    EVENTUALLY(list.rows.rowCount() == 2);
    EXPECT_EQ(list.rows.at(0).name, "Notes.txt");
    EXPECT_EQ(list.operation.error, "Film.mkv — Choose a file under 256 MB.");
    EXPECT_EQ(list.uploading, QString());
}

TEST_F(FileListTest, UploadsContinueUntilTheAccountSignsOut) {
    nora.service.server.fault("POST", "/api/v1/media/{kind}",
                              {.kind = Fault::delayed, .span = 300ms, .times = 1});
    auto window = std::make_unique<FileListModel>();
    window->store = &store;
    window->componentComplete();
    window->upload({local("Plan.txt"), local("Notes.txt")});
    EVENTUALLY(list.uploading == "Plan.txt");
    window.reset();
    EVENTUALLY(list.rows.rowCount() == 2);

    nora.service.server.fault("POST", "/api/v1/media/{kind}", {.kind = Fault::held, .times = 1});
    list.upload({local("Film.txt"), local("Book.txt")});
    EVENTUALLY(list.uploading == "Film.txt");
    TaskScope scope;
    const auto page = scope.start(store.session.get<PendingWork>().changesEnded());
    runReadyTasks();
    EXPECT_FALSE(page) << "Pages must not wait for uploads.";
    store.session.end();
    EVENTUALLY(FailureNotices::shared().text.value().contains("Film.txt"));
    FailureNotices::shared().dismiss();
}

TEST_F(FileListTest, SharesAFileAndRemovesAccess) {
    upload({local("Plan.txt")});
    EVENTUALLY(list.rows.rowCount() == 1);
    const auto file = list.rows.at(0).file;
    FileAccess access;
    access.files = &list;
    access.file = file;
    access.componentComplete();
    const auto settle = [&] { EVENTUALLY(!access.busy); };
    settle();
    ASSERT_TRUE(access.loaded);

    // The service has made the change, but its response is incomplete.
    const QByteArray route = "/api/v1/media/{id}";
    nora.service.server.fault("PATCH", route, {.kind = Fault::truncated, .times = 1});
    access.setPublic(true);
    settle();
    EXPECT_TRUE(access.operation.failed);
    EXPECT_TRUE(access.isPublic);
    EXPECT_TRUE(access.link.value().endsWith("/f/" + file));
    access.setPublic(false);
    settle();
    EXPECT_EQ(access.link, QString());
    EVENTUALLY(!list.rows.at(0).isPublic);

    nora.service.direct("nora", "omar");
    access.query = " @omar ";
    EVENTUALLY(access.matches.rowCount() == 1 || access.searchFailed);
    ASSERT_FALSE(access.searchFailed);
    EXPECT_FALSE(access.matches.at(0).invited);
    access.invite(access.matches.at(0).person);
    settle();
    EXPECT_EQ(access.query, QString());
    access.query = "a@example.com";
    EXPECT_TRUE(access.isAddress);
    access.inviteAddress();
    settle();
    ASSERT_EQ(access.invitations.rowCount(), 2);
    EXPECT_EQ(access.invitations.at(0).name, "a@example.com");
    EXPECT_THAT(access.invitations.at(0).link.toStdString(), HasSubstr("?invitation="));
    EXPECT_EQ(access.invitations.at(1).link, QString());

    access.remove(access.invitations.at(1).invitation);
    settle();
    EXPECT_EQ(access.invitations.rowCount(), 1);
}

TEST(FileInvitation, OnlyReturnsLinksToItsOwnFile) {
    const QUuid file("0b1f6fe0-1111-4222-8333-444455556666"),
        invitation("0b1f6fe0-2222-4222-8333-444455556666");
    const auto web = Hosts::current().web;
    const auto own = "https://" + web + "/f/0B1F6FE0-1111-4222-8333-444455556666?invitation=" +
                     invitation.toString(QUuid::WithoutBraces);
    const std::pair<QString, bool> links[] = {
        {own, true},
        {QString(own).replace("https://", "https://www."), true},
        {QString(own).replace("https", "http"), false},
        {QString(own).replace(web, "example.com"), false},
        {QString(own).replace(web, web + "@example.com"), false},
        {QString(own).replace("1111", "3333"), false},
        {QString(own).replace("2222", "3333"), false},
    };
    for (const auto& [link, works] : links)
        EXPECT_EQ((FileInvitation{.id = invitation, .accepted = false, .invitationUrl = link}).link(file),
                  works ? link : QString())
            << link.toStdString();
}

TEST(LibraryDownload, LeavesTheFilesOfOtherProgramsAlone) {
    const auto other = Files::caches() + "/library";
    Files::makeFolder(other);
    Files::write(other + "/index", "theirs");
    const LibraryDownload download({.filename = "Prices.pdf"});
    EXPECT_EQ(Files::read(other + "/index"), "theirs");
}
