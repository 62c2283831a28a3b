#include "DraftAttachments.h"
#include "ChatDraft.h"
#include "Conversation.h"
#include "Files.h"
#include "Membership.h"
#include "SignedInUser.h"
#include "TestPortal.h"
#include "ViewTest.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTest>
#include <QThreadPool>
#include <csignal>
#include <sys/resource.h>

namespace {

/// Nora puts files into a message to Omar.
class DraftAttachmentsTest : public ViewTest {
protected:
    DraftAttachmentsTest() {
        Files::remove(drafts);
        const auto* const composer = show(
            "MessageComposer { width: 600; height: 400; Component.onCompleted: Theme.reducedMotion = true }",
            {{"conversation", QVariant::fromValue(omar.get())}});
        attachments = composer->findChild<DraftAttachments*>();
    }
    ~DraftAttachmentsTest() override { show("Item {}"); }

    QUrl file(const QString& name, qint64 size = 10) {
        const auto path = folder.filePath(name);
        QFile file(path);
        EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.resize(size));
        return QUrl::fromLocalFile(path);
    }
    QUrl photo(const QString& name) {
        QImage picture(400, 300, QImage::Format_RGB32);
        picture.fill(Qt::blue);
        picture.save(folder.filePath(name));
        return QUrl::fromLocalFile(folder.filePath(name));
    }
    QStringList staged() const {
        QStringList names;
        for (const auto& file : omar->draft.saved().files)
            names += file.url.fileName();
        return names;
    }
    void add(const QList<QUrl>& files) {
        omar->draft.imports.add(files);
        EVENTUALLY(!omar->draft.imports.running);
    }
    /// The files that the program has stored for drafts.
    QStringList kept() const { return QDir(drafts).entryList(QDir::AllEntries | QDir::NoDotAndDotDot); }

    DraftAttachments* attachments = nullptr;
    const QString drafts = Files::applicationSupport() + '/' + bundleIdentifier + "/Drafts";

    QTemporaryDir folder;
    SignedInUser nora;
    const std::shared_ptr<Conversation> omar = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = nora.service.direct("nora", "omar"), .type = "direct", .title = "Omar"},
        nora.session());
};

} // namespace

TEST_F(DraftAttachmentsTest, ARejectedFileDoesNotExcludeTheOthers) {
    constexpr qint64 maximum = 10 << 20;
    add({file("a.png", maximum), file("b.png", maximum + 1), file("c.txt"), file("c.txt")});
    EXPECT_EQ(staged(), (QStringList{"a.png", "c.txt"}));
    EXPECT_EQ(omar->draft.error.value(), "Choose a image under 10 MB.");
    EXPECT_EQ(kept().size(), 2);
    omar->draft.removeAttachment(omar->draft.saved().files.front().id);
    EXPECT_EQ(kept().size(), 1);
    EXPECT_EQ(omar->draft.error.value(), "");
}

TEST_F(DraftAttachmentsTest, SendsUnsupportedMediaAsFiles) {
    add({file("a.heic"), file("b.xcf"), file("c.mp3"), file("d.aiff"), file("e.mov")});
    QStringList files;
    for (const auto& attachment : omar->draft.saved().files)
        if (attachment.fileContentType)
            files += attachment.name();
    EXPECT_EQ(files, (QStringList{"b.xcf", "d.aiff"}));
}

TEST_F(DraftAttachmentsTest, NamesAPastedPictureWhenTheDiskIsFull) {
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit whole{};
    getrlimit(RLIMIT_FSIZE, &whole);
    const rlimit none{.rlim_cur = 0, .rlim_max = whole.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    QString failure;
    try {
        Attachment::pasted(QImage(40, 30, QImage::Format_RGB32));
    } catch (const FileFailure& error) {
        failure = error.description();
    }
    setrlimit(RLIMIT_FSIZE, &whole);
    EXPECT_TRUE(failure.startsWith("“Picture”")) << failure.toStdString();
    EXPECT_TRUE(kept().isEmpty());
}

TEST_F(DraftAttachmentsTest, AStoppedImportLeavesNoFilesBehind) {
    add({file("first.txt")});
    const auto before = kept();
    omar->draft.imports.add({file("large.bin", 200 << 20), file("next.txt")});
    EVENTUALLY(kept().size() > before.size());
    click(named("Stop importing"));
    EXPECT_FALSE(omar->draft.imports.running);
    EVENTUALLY(kept() == before);
    EXPECT_EQ(staged(), QStringList{"first.txt"});
    EXPECT_EQ(omar->draft.error.value(), "");
    add({file("next.txt")});
    EXPECT_EQ(staged(), (QStringList{"first.txt", "next.txt"}));
}

TEST_F(DraftAttachmentsTest, ChecksThePermissionBeforeAddingFilesToAClosedGroupChat) {
    const auto id = nora.service.group("Team", {"omar", "nora"});
    const auto team = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = id, .type = "group", .title = "Team"}, nora.session());
    team->draft.imports.addUnseen({file("a.txt")});
    EVENTUALLY(!team->draft.imports.running);
    EXPECT_EQ(team->draft.saved().files.size(), 1);

    nora.service.world.chats.edit(id).metadata["only_admins_can_send"] = true;
    team->draft.imports.addUnseen({file("b.txt"), file("c.txt")});
    EVENTUALLY(!team->draft.imports.running);
    EXPECT_EQ(team->draft.saved().files.size(), 1);
    EXPECT_EQ(team->draft.error.value(), "This is no longer available to your account.");
}

TEST_F(DraftAttachmentsTest, FilesAreChosenFromTheMenu) {
    TestPortal portal;
    portal.choose({file("b.txt"), photo("a.png")});
    for (const QString entry : {"Photos and Videos…", "From Folder…"}) {
        click(named("Add attachment"));
        EVENTUALLY(named(entry));
        picture();
        click(named(entry));
        EVENTUALLY(staged() == (QStringList{"b.txt", "a.png"}));
        EVENTUALLY(focusName() == "Message Omar");
    }
    EXPECT_EQ(portal.options["multiple"], true);
}

TEST_F(DraftAttachmentsTest, AScreenshotIsMarkedUpAndThenAttached) {
    TestPortal portal;
    portal.answer({{"uri", photo("Screenshot.png").toString()}});
    omar->draft.error = "The one before it failed.";
    press(Qt::Key_S, Qt::ControlModifier | Qt::ShiftModifier);
    EVENTUALLY(named("Attach") && named("Attach")->isEnabled());
    picture();
    // Another screenshot must not replace this one.
    const auto* const editor = attachments->editor.value();
    attachments->capture();
    EXPECT_FALSE(attachments->choosing);
    EXPECT_EQ(attachments->editor, editor);
    click(named("Attach"));
    EVENTUALLY(staged().size() == 1 && !named("Attach"));
    EXPECT_TRUE(staged().front().startsWith("Screenshot-"));
    EXPECT_EQ(omar->draft.error.value(), "");
    EVENTUALLY(named("Preview Picture"));
    EXPECT_EQ(focusName(), "Message Omar");
}

TEST_F(DraftAttachmentsTest, AnEditedPhotoReplacesTheOldOne) {
    add({photo("a.png"), file("b.txt")});
    const auto old = omar->draft.saved().files.front().url.toLocalFile();
    for (const bool removed : {false, true}) {
        picture();
        click(named("Edit photo"));
        EVENTUALLY(named("Photo") && named("Photo")->width() > 0);
        picture();
        auto* const photo = named("Photo");
        const auto at = [&](double part) {
            return photo->mapToScene({photo->width() * part, photo->height() * part}).toPoint();
        };
        QTest::mousePress(&window, Qt::LeftButton, {}, at(0.2));
        QTest::mouseMove(&window, at(0.5));
        QTest::mouseRelease(&window, Qt::LeftButton, {}, at(0.8));
        if (removed) {
            omar->draft.removeAttachment(omar->draft.saved().files.front().id);
            EVENTUALLY(named("This draft is no longer available."));
            click(named("Cancel"));
        } else {
            click(named("Done"));
        }
        EVENTUALLY(!named("Done"));
        EXPECT_EQ(staged(), removed ? QStringList{"b.txt"} : (QStringList{"Edited.png", "b.txt"}));
        EXPECT_FALSE(QFile::exists(old));
    }
    EXPECT_EQ(kept().size(), 1);
}

TEST_F(DraftAttachmentsTest, FilesCanBePreviewed) {
    Files::write(folder.filePath("notes.txt"), "Three mugs");
    add({photo("a.png"), QUrl::fromLocalFile(folder.filePath("notes.txt")), file("c.zip")});
    picture();
    click(named("Preview a.png"));
    EVENTUALLY(named("Photo"));
    press(Qt::Key_Right);
    EVENTUALLY(named("Three mugs"));
    press(Qt::Key_Right);
    EVENTUALLY(named("10 bytes"));
    press(Qt::Key_Right);
    EXPECT_TRUE(named("3 of 3"));
    press(Qt::Key_Escape);
    EVENTUALLY(focusName() == "Message Omar");
}

TEST_F(DraftAttachmentsTest, RemovingTheLastFileMovesTheFocusToTheTextField) {
    add({file("a.txt")});
    EVENTUALLY(named("Remove a.txt"));
    named("Remove a.txt")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Message Omar");
}

TEST_F(DraftAttachmentsTest, StoppingAlsoDropsAFileThatHasJustBeenCopied) {
    omar->draft.imports.add(QList<QUrl>{file("a.txt")});
    runReadyTasks();
    QThreadPool::globalInstance()->waitForDone();
    EXPECT_EQ(kept().size(), 1);
    // The task that waits for the copy continues in the next iteration of the event loop.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::MetaCall);
    omar->draft.imports.stop();
    runReadyTasks();
    EXPECT_TRUE(staged().isEmpty());
    EXPECT_TRUE(kept().isEmpty());
    add({file("b.txt")});
    EXPECT_EQ(staged(), QStringList("b.txt"));
}
