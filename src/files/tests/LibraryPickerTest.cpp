#include "Attachment.h"
#include "ChatDraft.h"
#include "ChatStore.h"
#include "LibraryPickerModel.h"
#include "SignedInUser.h"
#include "ViewTest.h"

using service::Fault;

namespace {

const QByteArray libraryRoute = "/api/v1/media/library";

class LibraryPickerTest : public ViewTest {
protected:
    ~LibraryPickerTest() override { show("Item {}"); }

    void keep(const QString& name, const QByteArray& content) {
        auto& world = nora.service.world;
        const auto& media = world.storeMedia(
            {.id = service::newId(), .owner = nora.service.id("nora"), .name = name, .type = "text/plain"},
            content);
        world.advance(std::chrono::seconds(1));
        world.library.add({.id = media.id, .saved = world.stamp()});
    }
    void open() {
        show(R"(Item {
                    id: chat

                    required property Conversation conversation

                    width: 600
                    height: 500
                    Component.onCompleted: Theme.reducedMotion = true

                    MessageComposer {
                        anchors.fill: parent
                        conversation: chat.conversation
                        onLibraryWanted: library.createObject(chat).open()
                    }
                    Component {
                        id: library

                        LibraryPicker {
                            conversation: chat.conversation
                            onClosed: destroy()
                        }
                    }
                })",
             {{"conversation", QVariant::fromValue(omar.get())}});
        click(named("Add attachment"));
        EVENTUALLY(named("Files…"));
        picture();
        click(named("Files…"));
        EVENTUALLY(named("Search files"));
    }
    QStringList staged() const {
        QStringList names;
        for (const auto& file : omar->draft.saved().files)
            names.append(file.name());
        return names;
    }

    SignedInUser nora;
    std::shared_ptr<Conversation> omar = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = nora.service.direct("nora", "omar"), .type = "direct", .title = "Omar"},
        nora.session());
};

} // namespace

TEST_F(LibraryPickerTest, AddsUnchangedFilesToTheDraft) {
    keep("Plan.txt", "the plan");
    keep("Budget.csv", "1;2");
    open();
    EVENTUALLY(named("Plan.txt"));
    picture();
    save("library");
    click(named("Plan.txt"));
    click(named("Attach"));
    EVENTUALLY(staged() == QStringList("Plan.txt"));
    const auto file = omar->draft.saved().files.front();
    EXPECT_EQ(file.fileContentType, "text/plain");
    QFile content(file.url.toLocalFile());
    ASSERT_TRUE(content.open(QFile::ReadOnly));
    EXPECT_EQ(content.readAll(), "the plan");
    EVENTUALLY(!named("Search files"));
}

TEST_F(LibraryPickerTest, SelectsSeveralFiles) {
    for (const auto* const name : {"1", "2", "3", "4", "5"})
        keep(name, "!");
    LibraryPickerModel picker;
    picker.conversation = omar.get();
    picker.componentComplete();
    EVENTUALLY(picker.rows.rowCount() == 5);
    const auto file = [&](int row) { return picker.rows.at(row).file; };
    picker.choose(file(3));
    picker.extend(file(1));
    picker.toggle(file(2));
    picker.toggle(file(4));
    EXPECT_TRUE(picker.attach());
    EVENTUALLY(staged() == QStringList({"4.txt", "2.txt", "1.txt"}));
}

TEST_F(LibraryPickerTest, SearchingLoadsAllPages) {
    keep("Needle.txt", "!");
    for (int count = 0; count < 120; ++count)
        keep(QStringLiteral("Hay %1.txt").arg(count), "-");
    const auto requests = [this] { return nora.service.server.requests("GET", libraryRoute).size(); };
    open();
    EVENTUALLY(named("Load more") && named("Hay 119.txt"));
    EXPECT_EQ(requests(), 1u);

    auto* list = named("Hay 119.txt");
    while (list && !list->property("contentY").isValid())
        list = list->parentItem();
    ASSERT_TRUE(list);
    list->setProperty("contentY", 700);
    picture();
    type("hay");
    EVENTUALLY(list->property("contentY") == list->property("originY"))
        << "The first result has to be visible.";
    press(Qt::Key_A, Qt::ControlModifier);
    type("needle");
    EVENTUALLY(named("Needle.txt"));
    EXPECT_EQ(requests(), 3u);
    type("s");
    EVENTUALLY(named("No results for “needles”"));

    nora.service.server.fault("GET", libraryRoute, {.kind = Fault::refused, .times = 1});
    open();
    EVENTUALLY(named("Couldn’t load files."));
    click(named("Try Again"));
    EVENTUALLY(named("Hay 119.txt"));
}
