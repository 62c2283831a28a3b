#include "ChatDestination.h"
#include "ChatHistory.h"
#include "ChatMediaWindow.h"
#include "MediaChat.h"
#include "MediaItems.h"
#include "MediaPreviews.h"
#include "SharedLinks.h"
#include "SharedMediaModel.h"
#include "TestChats.h"
#include "ViewTest.h"

using namespace std::chrono_literals;
using service::Fault;

namespace {

/// Shows what Hana has sent to Nora.
class SharedMediaTest : public ViewTest, protected MediaChat {
protected:
    ~SharedMediaTest() override { show("Item {}"); }

    void open(bool dark = false) {
        load();
        showChat(dark);
        EVENTUALLY(!conversation->historySync.initial());
        showSheet();
    }
    void showChat(bool dark = false) {
        screen = show(chatView(600), {{"store", QVariant::fromValue(store)},
                                      {"conversation", QVariant::fromValue(conversation.get())},
                                      {"dark", dark}});
    }
    void showSheet() {
        QMetaObject::invokeMethod(screen, "showSharedMedia");
        EVENTUALLY(named("Done"));
    }

    QQuickItem* screen = nullptr;
};

} // namespace

TEST_F(SharedMediaTest, ShowsEachCategory) {
    talk.sendPhotos("hana", 9h, {"cake.jpg", "books.jpg", "lake.webp", "tram.jpg"});
    talk.sendFile("hana", 8h, "video", "Ferry.mp4");
    talk.sendFile("hana", 7h, "file", "Prices.pdf");
    talk.sendFile("hana", 7h, "audio", "Whistled tune.m4a");
    talk.say("hana", 6h, "Look: https://example.com/kiln and `https://example.org`");
    for (const bool dark : {false, true}) {
        open(dark);
        EVENTUALLY(named("Open photo"));
        save(dark ? "shared-photos-dark" : "shared-photos");
        click(named("Videos"));
        EVENTUALLY(named("Play video in new window"));
        save("shared-videos");
        click(named("Files"));
        EVENTUALLY(named("Prices.pdf"));
        save(dark ? "shared-files-dark" : "shared-files");
        click(named("Links"));
        EVENTUALLY(named("https://example.com/kiln"));
        EXPECT_FALSE(named("https://example.org"));
        save("shared-links");
        click(named("Show in chat"));
        EVENTUALLY(!named("Done"));
    }
}

TEST_F(SharedMediaTest, LoadsOlderMessagesAfterTheFirstPageOfTheChat) {
    talk.sendPhotos("hana", 9h, {"cake.jpg"});
    for (int count = 0; count < 120; ++count)
        talk.say("hana", 8h, "Nothing");
    await(store->inbox.load({}));
    store->select(*store->inbox.row(hana));
    conversation = store->retainedConversation(hana);
    const QByteArray route = "/api/v1/conversations/{id}/messages";
    nora.service.server.fault("GET", route, {.kind = Fault::held});
    showChat();
    showSheet();
    EXPECT_TRUE(conversation->historySync.initial());
    nora.service.server.removeFault("GET", route);
    EVENTUALLY(named("Open photo"));
}

TEST_F(SharedMediaTest, StartsEachCategoryAtItsTop) {
    for (int count = 0; count < 20; ++count) {
        talk.sendFile("hana", 8h, "file", "Prices.pdf");
        talk.sendFile("hana", 7h, "video", "Ferry.mp4");
    }
    open();
    click(named("Files"));
    EVENTUALLY(named("Prices.pdf"));
    const auto list = [this] {
        auto* item = named("Show in chat");
        while (item && !item->property("contentY").isValid())
            item = item->parentItem();
        return item;
    };
    list()->setProperty("contentY", 700);
    picture();
    click(named("Videos"));
    EVENTUALLY(named("Play video in new window"));
    picture();
    EXPECT_EQ(list()->property("contentY"), list()->property("originY"));
}

TEST_F(SharedMediaTest, OffersTheMenuOfAFile) {
    talk.sendFile("hana", 8h, "video", "Ferry.mp4");
    talk.sendFile("hana", 7h, "file", "Prices.pdf");
    // Scroll both files out of view in the chat behind the sheet.
    for (int count = 0; count < 40; ++count)
        talk.say("hana", 6h, "Nothing");
    talk.everyoneReads();
    open();
    for (const auto& [category, file] :
         {std::pair("Videos", "Play video in new window"), std::pair("Files", "Prices.pdf")}) {
        click(named(category));
        EVENTUALLY(named(file));
        click(named(file), Qt::RightButton);
        EVENTUALLY(named("Copy File") && named("Download and Show in Folder"));
        press(Qt::Key_Escape);
        EVENTUALLY(!named("Copy File"));
        EXPECT_FALSE(conversation->session.get<ChatMediaWindow>().shownWindow());
    }
}

TEST_F(SharedMediaTest, TheViewerShowsTheMessageInTheSameView) {
    talk.sendPhotos("hana", 9h, {"cake.jpg"});
    open();
    EVENTUALLY(named("Open photo"));
    click(named("Open photo"));
    auto& viewer = conversation->session.get<ChatMediaWindow>();
    EVENTUALLY(viewer.shownWindow());
    viewer.showInChat();
    EVENTUALLY(!named("Done"));
    EXPECT_FALSE(conversation->session.get<ChatDestination>().place.value());
}

TEST_F(SharedMediaTest, UsesTheRealProportionsOfPhotosOfUnknownSize) {
    nora.service.world.media.edit(files["photos/tram.jpg"].id).width.reset();
    talk.sendPhotos("hana", 1h, {"tram.jpg"});
    await(store->inbox.load({}));
    conversation = store->conversation(*store->inbox.row(hana));
    await(conversation->historySync.load({}));
    SharedMediaModel model;
    model.conversation = conversation.get();
    model.componentComplete();
    ASSERT_EQ(model.photos.rowCount(), 1);
    const auto picture =
        await(conversation->get<MediaPreviews>().preview(conversation->get<MediaItems>().all().front()));
    const auto shape = [](const QSizeF& size) { return size.width() / size.height(); };
    ASSERT_GT(std::abs(shape(model.photos.at(0).size) - shape(picture.size())), 0.1);
    EVENTUALLY(std::abs(shape(model.photos.at(0).size) - shape(picture.size())) < 0.1);
}

TEST_F(SharedMediaTest, PausesTheSearchAfterManyPages) {
    talk.sendPhotos("hana", 99h, {"cake.jpg"});
    for (int count = 0; count < 1200; ++count)
        talk.say("hana", 98h, "Nothing");
    open();
    EVENTUALLY(named("Search earlier"));
    EXPECT_FALSE(named("No photos"));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    click(named("Search earlier"));
    EVENTUALLY(named("Couldn’t load more"));
    click(named("Retry"));
    EVENTUALLY(named("Open photo"));
    click(named("Files"));
    EVENTUALLY(named("No files"));
}

TEST(SharedLinks, FindsLinksThatCanBeOpened) {
    const auto links = [](const QString& text) {
        QStringList found;
        const ChatMessage message{.author = {.role = "user"},
                                  .content = {.contentType = "text", .text = text}};
        for (const auto& link : sharedLinks(message))
            found += link.toString();
        return found.join(' ');
    };
    EXPECT_EQ(links("https://a.example and [again](https://a.example)"), "https://a.example");
    EXPECT_EQ(links("`https://a.example` and nora@b.example"), "");
    EXPECT_EQ(links("# https://a.example\n> - https://b.example"), "https://a.example https://b.example");
    EXPECT_EQ(links("| https://b.example | B |\n|---|---|\n| 1 | https://a.example |"),
              "https://b.example https://a.example");
    EXPECT_EQ(links("No address."), "");
}
