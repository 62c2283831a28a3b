#include "ChatShares.h"
#include "ChatDraft.h"
#include "ChatStore.h"
#include "Files.h"
#include "Inbox.h"
#include "OpenedAddresses.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QSignalSpy>

namespace {

/// Creates a package in the folder where the program looks for it.
QUuid share(const QString& text, const QStringList& names, const QStringList& missing = {}) {
    const auto id = QUuid::createUuid();
    const auto folder = SharePackage::container() + '/' + id.toString(QUuid::WithoutBraces).toUpper();
    Files::makeFolder(folder);
    for (int place = 0; place < names.size(); ++place) {
        if (missing.contains(names[place]))
            continue;
        Files::makeFolder(folder + '/' + QString::number(place));
        Files::write(folder + '/' + QString::number(place) + '/' + names[place], "content");
    }
    Files::write(
        folder + "/items.json",
        QJsonDocument(QJsonObject{{"text", text}, {"names", QJsonArray::fromStringList(names)}}).toJson());
    return id;
}

bool isReadable(const QUuid& id) {
    try {
        SharePackage::read(id, SharePackage::container());
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

void open(const QUuid& id) {
    Q_EMIT OpenedAddresses::shared().opened(SharePackage::link(id));
}

/// Elis receives what other programs share.
class ChatSharesTest : public ViewTest {
protected:
    ChatSharesTest() {
        store->attachWindow();
        EVENTUALLY(store->inbox.loaded);
        shares.model = &elis.app;
        shares.componentComplete();
        show(
            R"(IncomingShares { width: 600; height: 600; Component.onCompleted: Theme.reducedMotion = true })",
            {{"store", QVariant::fromValue(store)}, {"shares", QVariant::fromValue(&shares)}});
    }
    ~ChatSharesTest() override {
        show("Item {}");
        Files::remove(SharePackage::container());
    }
    static qsizetype kept() {
        return QDir(SharePackage::container()).entryList(QDir::AllDirs | QDir::NoDotAndDotDot).size();
    }
    Draft draftOf(const QString& chat) { return store->conversation(*store->inbox.row(chat))->draft.saved(); }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    const QString maya = elis.service.direct("elis", "maya");
    ChatStore* const store = &elis.session().get<ChatStore>();
    ChatShares shares;
};

} // namespace

TEST(SharePackage, IsOpenedByItsOwnAddressOnly) {
    const auto id = QUuid::createUuid();
    const auto link = SharePackage::link(id);
    EXPECT_EQ(SharePackage::identifier(link), id);
    for (const auto& other : {link.toLower(), link + '/', link + "?a=1", "vynos" + link.mid(11), QString()})
        EXPECT_FALSE(SharePackage::identifier(other)) << qPrintable(other);
}

TEST(SharePackage, RefusesFilesOutsideOfItsFolder) {
    EXPECT_TRUE(isReadable(share(" text ", {})));
    EXPECT_TRUE(isReadable(share("", {"a.txt", "a.txt"})));
    EXPECT_FALSE(isReadable(share(" \n", {})));
    EXPECT_FALSE(isReadable(share("", {"a.txt", "gone.txt"}, {"gone.txt"})));
    EXPECT_FALSE(isReadable(share("", {"../../secret"}, {"../../secret"})));

    const auto linked = share("", {"a.txt"});
    const auto file = SharePackage::read(linked, SharePackage::container()).files.constFirst();
    Files::remove(file);
    QFile::link("/etc/hostname", file);
    EXPECT_FALSE(isReadable(linked));
    Files::remove(SharePackage::container());
}

TEST_F(ChatSharesTest, AreAddedToTheDraftOfTheChosenChat) {
    store->conversation(*store->inbox.row(maya))->draft.setEditor({.text = "Look"});
    const auto first = share("The view this morning", {"bridge.jpg", "notes.txt"});
    open(first);
    open(first);
    open(share("Later", {}));
    EVENTUALLY(named("The view this morning · bridge.jpg · notes.txt"));
    type("maya");
    EVENTUALLY(named("Maya Lindqvist"));
    picture();
    click(named("Maya Lindqvist"));
    click(named("Add to draft"));
    EVENTUALLY(named("Later"));
    EXPECT_EQ(draftOf(maya).text, "Look\nThe view this morning");
    ASSERT_EQ(draftOf(maya).files.size(), 2);
    EXPECT_EQ(Files::read(draftOf(maya).files.back().url.toLocalFile()), "content");
    EXPECT_EQ(store->askedChat.value(), maya);
    EXPECT_EQ(kept(), 1);
    press(Qt::Key_Escape);
    EVENTUALLY(kept() == 0);
}

TEST_F(ChatSharesTest, SummaryNamesTheLastFileAfterALongText) {
    open(share("One line.\n" + QString("And much more. ").repeated(30), {"bridge.jpg", "notes.txt"}));
    const QRegularExpression beginning("^One line. And much more.");
    EVENTUALLY(named(beginning));
    const auto shown = named(beginning)->property("text").toString();
    EXPECT_TRUE(shown.contains(u'…') && shown.endsWith("bridge.jpg · notes.txt")) << qPrintable(shown);
    EXPECT_FALSE(named(beginning)->property("truncated").toBool());
}

TEST_F(ChatSharesTest, EmitsAddedOnlyIfAChatWasChosen) {
    QSignalSpy added(window.contentItem()->childItems().front(), SIGNAL(added()));
    open(share("One", {}));
    EVENTUALLY(named("Maya Lindqvist"));
    press(Qt::Key_Escape);
    EVENTUALLY(kept() == 0);
    EXPECT_EQ(added.size(), 0);
    open(share("Two", {}));
    EVENTUALLY(named("Maya Lindqvist"));
    click(named("Maya Lindqvist"));
    click(named("Add to draft"));
    EVENTUALLY(added.size() == 1);
}

TEST_F(ChatSharesTest, AreNotAddedToAnUnfinishedVoiceMessage) {
    store->conversation(*store->inbox.row(maya))
        ->draft.setSaved({.files = {Attachment{.url = QUrl("file:///Voice.m4a"), .recordedSeconds = 3}}});
    open(share("", {"bridge.jpg"}));
    EVENTUALLY(named("bridge.jpg"));
    type("maya");
    EVENTUALLY(named("Maya Lindqvist"));
    picture();
    click(named("Maya Lindqvist"));
    click(named("Add to draft"));
    EVENTUALLY(named("Finish the voice draft in this chat first."));
    EXPECT_EQ(draftOf(maya).files.size(), 1);
}

TEST_F(ChatSharesTest, AreDeletedWhenTheAccountSignsOut) {
    open(share("Secret", {}));
    EVENTUALLY(named("Secret"));
    show("Item {}");
    await(elis.app.signOut());
    EXPECT_EQ(kept(), 0);
    EXPECT_EQ(shares.first.value(), "");
    open(share("While nobody is signed in", {}));
    EXPECT_NE(shares.first.value(), "");
    open(QUuid::createUuid());
    EXPECT_EQ(shares.issue.value(), "Couldn’t open the shared items. Share them again.");
}
