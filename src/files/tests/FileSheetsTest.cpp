#include "ChatStore.h"
#include "FileListModel.h"
#include "Files.h"
#include "ForwardFileModel.h"
#include "Inbox.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QTemporaryDir>

namespace {

/// Tests the sheets for a file that Nora has uploaded.
class FileSheetsTest : public ViewTest {
protected:
    FileSheetsTest() {
        await(store.inbox.load({}));
        list.store = &store;
        list.componentComplete();
        const QTemporaryDir folder;
        const auto path = folder.filePath("Plan.txt");
        Files::write(path, "Bread");
        EVENTUALLY(!list.loading);
        list.upload({QUrl::fromLocalFile(path)});
        EVENTUALLY(!list.operation.running && list.rows.rowCount() == 1);
        file = list.rows.at(0).file;
    }
    ~FileSheetsTest() override { show("Item {}"); }

    void openAccess() {
        auto* const page = show(R"(
            Item {
                id: page
                required property LibraryList files
                required property string file
                width: 700; height: 600
                Component.onCompleted: Theme.reducedMotion = true
                FileAccessSheet { objectName: "sheet"; files: page.files; file: page.file }
            })",
                                {{"files", QVariant::fromValue<LibraryList*>(&list)}, {"file", file}});
        QMetaObject::invokeMethod(page->findChild<QObject*>("sheet"), "open");
    }

    SignedInUser nora;
    const QString omar = nora.service.direct("nora", "omar");
    QString file;
    ChatStore& store = nora.session().get<ChatStore>();
    FileListModel list;
};

} // namespace

TEST_F(FileSheetsTest, ReturnInvitesTheTypedPerson) {
    openAccess();
    EVENTUALLY(focusName() == "Name or email");
    type("a@example.com");
    press(Qt::Key_Return);
    EVENTUALLY(named("a@example.com") && named("Copy Invite"));
    EVENTUALLY(focusName() == "Name or email");
    type("omar");
    EVENTUALLY(named("Invite"));
    press(Qt::Key_Return);
    EVENTUALLY(named("Omar") && !named("Invite"));
    EVENTUALLY(focusName() == "Name or email");
    press(Qt::Key_Return);
    EVENTUALLY(!named("Done"));
}

TEST_F(FileSheetsTest, CanBeClosedDuringARequest) {
    nora.service.server.fault("GET", "/api/v1/media/{id}/info", {.kind = service::Fault::held});
    openAccess();
    EVENTUALLY(named("Done"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Done"));
}

TEST_F(FileSheetsTest, SendsACopyEvenIfTheListHasLostTheFile) {
    ForwardFileModel sheet;
    sheet.store = &store;
    sheet.files = &list;
    sheet.file = file;
    sheet.componentComplete();
    // After a reload, the list only has its first page.
    nora.service.world.library.remove(file);
    await(list.library->load(false));
    sheet.send(omar);
    EVENTUALLY(!sheet.sending.running);
    EXPECT_EQ(sheet.sending.error.value(), "");
}

TEST_F(FileSheetsTest, SendsACopyEvenIfTheSheetHasClosed) {
    auto sheet = std::make_unique<ForwardFileModel>();
    sheet->store = &store;
    sheet->files = &list;
    sheet->file = file;
    sheet->componentComplete();
    sheet->send(omar);
    QCoreApplication::processEvents();
    sheet.reset();
    EVENTUALLY(!nora.service.chats.history(omar).empty());
}
