#include "ChatStore.h"
#include "ContactsStore.h"
#include "PrivateContactEditor.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QImage>
#include <QTemporaryDir>
#include <QTest>

namespace {

void populate(Service& service) {
    const auto elis = service.id("elis");
    for (const auto* name : {"Maya Lindqvist", "Oskar Holm"})
        service.contacts.connect(elis, service.id(name));
    service.contacts.ask(service.id("Kenji Watanabe"), elis);
    service.contacts.ask(service.id("Amara Nwosu"), elis, service.id("Maya Lindqvist"));
    service.contacts.ask(elis, service.id("Greta Lund"));
    service.person("Sofie Holm");
}

struct Home {
    SignedInUser elis{"elis", populate};
    ChatStore* chats = &elis.session().get<ChatStore>();
    std::shared_ptr<ContactsStore> directory = makeSharedDeletedLater<ContactsStore>(elis.session());
};

/// Shows the list of contacts and the page of the selected person, like the main window.
class ContactPagesTest : protected Home, public ViewTest {
protected:
    ContactPagesTest() {
        await(directory->refreshCount());
        page = show(
            R"(
            Rectangle {
                id: window
                required property ContactsStore directory
                required property ChatStore chats
                property string wanted
                property int renamings: 0
                width: 900
                height: 640
                color: Theme.content
                Component.onCompleted: Theme.reducedMotion = true
                Rectangle { width: 280; height: parent.height; color: Theme.sidebar }
                ContactsList {
                    width: 280
                    height: parent.height
                    directory: window.directory
                    chats: window.chats
                    onVynsWanted: wanted = "My Vyns"
                    onMessageWanted: subject => wanted = subject.name
                    onSearchWanted: wanted = "search"
                }
                Repeater {
                    model: window.directory.selectedID === "" ? [] : [window.directory.selectedID]
                    ContactView {
                        x: 280
                        width: window.width - x
                        height: window.height
                        directory: window.directory
                        chats: window.chats
                        onMessageWanted: subject => wanted = subject.name
                        onRenamed: ++renamings
                    }
                }
            })",
            {{"directory", QVariant::fromValue(directory.get())}, {"chats", QVariant::fromValue(chats)}});
        EVENTUALLY(named("Maya Lindqvist"));
    }
    ~ContactPagesTest() override { show("Item {}"); }

    void press(const QString& name) {
        ASSERT_TRUE(waitUntil([&] { return named(name) && named(name)->isEnabled(); })) << name.toStdString();
        picture();
        click(named(name));
    }
    using ViewTest::press;
    QString wanted() const { return page->property("wanted").toString(); }

    QQuickItem* page = nullptr;
};

} // namespace

TEST_F(ContactPagesTest, LeadsToPeopleAndTheirChats) {
    press("Oskar Holm");
    press("Message");
    EXPECT_EQ(wanted(), "Oskar Holm");
    press("My Vyns");
    EXPECT_EQ(wanted(), "My Vyns");
}

TEST_F(ContactPagesTest, KeysOnlyPressButtonsWithVisibleFocus) {
    press("Oskar Holm");
    EVENTUALLY(named("Message"));
    named("Message")->forceActiveFocus(Qt::OtherFocusReason);
    press(Qt::Key_Space);
    press(Qt::Key_Return);
    EXPECT_EQ(wanted(), "");
    page->forceActiveFocus();
    named("Message")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Space);
    EXPECT_EQ(wanted(), "Oskar Holm");
}

TEST_F(ContactPagesTest, AnswersRequests) {
    press("Requests");
    press("Amara Nwosu");
    EVENTUALLY(named("Introduced by Maya Lindqvist"));
    press("Accept");
    EVENTUALLY(!named("Amara Nwosu"));
    EXPECT_EQ(directory->selected.value()->name(), "Kenji Watanabe");
    // A click right after the next request has opened was meant for the previous one.
    EVENTUALLY(named("Accept") && named("Accept")->isEnabled());
    clickOnce(named("Accept"));
    EVENTUALLY((click(named("Block")), named("Block Kenji Watanabe?")));
    press("Cancel");
    EVENTUALLY(!named("Block Kenji Watanabe?"));
    press("Decline");
    EVENTUALLY(named("No new requests"));
}

TEST_F(ContactPagesTest, FindsSomebodyNew) {
    directory->search = "Greta";
    press("Search across Vyn OS");
    EXPECT_EQ(directory->search, "Greta");
    press("Greta Lund");
    // The user has already sent her a request.
    EVENTUALLY(named("Request sent"));
    directory->search = "@sofie";
    EVENTUALLY(named("Sofie Holm"));
    EXPECT_EQ(named("Sofie Holm")->property("term"), "sofie") << "The search text is marked in the name.";
    press("Sofie Holm");
    EVENTUALLY(named("Add contact"));
    directory->start(ContactAction::add, *directory->selected.value());
    EVENTUALLY(named("Request sent"));
    // Sofie's answer arrives while the page is open.
    chats->attachWindow();
    auto& contacts = elis.service.contacts;
    contacts.close(*contacts.openRequest(elis.service.id("elis"), elis.service.id("Sofie Holm")), "approved");
    EVENTUALLY(named("Message"));
    directory->tab = ContactsStore::Directory::people;
    EXPECT_EQ(directory->search, "");
    EVENTUALLY(named("Maya Lindqvist"));
}

TEST_F(ContactPagesTest, ChangesThePermissionsOfAContact) {
    press("Oskar Holm");
    press("More");
    press("Permissions…");
    EVENTUALLY((press(Qt::Key_Tab), focusName() == "Starred"));
    press(Qt::Key_Space);
    EVENTUALLY(directory->preferences.value().at(elis.service.id("Oskar Holm")).starred);
    EVENTUALLY(focused()->property("checked").toBool());
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Permissions"));
}

TEST_F(ContactPagesTest, SavesPrivateDetails) {
    press("Oskar Holm");
    press("More");
    press("Private details…");
    EVENTUALLY(named("Nickname"));
    EVENTUALLY(focusName() == "Nickname");
    type(QString(101, 'O'));
    EVENTUALLY(named("Use up to 100 characters for the nickname."));
    press(Qt::Key_A, Qt::ControlModifier);
    type("Ossi");
    press("Save");
    EVENTUALLY(page->property("renamings") == 1);
    EVENTUALLY(named("Ossi"));
    EVENTUALLY(directory->selected.value()->name() == "Ossi");
}

TEST_F(ContactPagesTest, LoadsPhotosWhenTheyBecomeVisible) {
    const QTemporaryDir folder;
    const auto file = folder.filePath("photo.png");
    QImage picture(4, 4, QImage::Format_RGB32);
    picture.fill(Qt::darkGreen);
    picture.save(file);
    const auto editor =
        makeSharedDeletedLater<PrivateContactEditor>(elis.session(), elis.service.id("Maya Lindqvist"));
    await(editor->load());
    await(editor->add(QList<QUrl>(12, QUrl::fromLocalFile(file))));
    await(editor->save());
    const auto loads = [&] { return elis.service.server.requests("GET", "/api/v1/media/{id}").size(); };

    // The page has room for one row of four photos.
    show("PageColumn { id: column; required property PrivateContactEditor editor; width: 360; height: 110; "
         "inset: 0; PrivateContactPhotos { editor: column.editor } }",
         {{"editor", QVariant::fromValue(editor.get())}});
    EVENTUALLY(loads() == 4);
    for (size_t seen = 5; seen < 8; ++seen) {
        editor->removePhoto(editor->photos.at(0).id);
        EVENTUALLY(loads() == seen);
    }
}
