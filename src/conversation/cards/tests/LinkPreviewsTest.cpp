#include "ChatDraft.h"
#include "ChatLinkPreviews.h"
#include "MediaDevices.h"
#include "MessageList.h"
#include "NetworkError.h"
#include "Pictures.h"
#include "SampleFiles.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

#include <QDesktopServices>

using service::Fault;

namespace {

const QByteArray previewRoute = "/api/v1/link-preview";
const QString mugs = "https://www.mugs.example/blue";

ChatLink linkTo(const QString& address, bool trustedOnly = false) {
    return *ChatLink::of(address, {.trustedOnly = trustedOnly});
}

/// Used instead of the person's browser.
class Browser : public QObject {
    Q_OBJECT
public:
    Browser() { QDesktopServices::setUrlHandler("https", this, "open"); }
    ~Browser() override { QDesktopServices::unsetUrlHandler("https"); }
    Q_INVOKABLE void open(const QUrl& address) { opened = address; }

    QUrl opened;
};

/// Nora and Hana send each other links.
class LinkPreviewsTest : public ViewTest {
protected:
    LinkPreviewsTest() {
        nora.service.world.pages.add({.id = mugs, .title = "Blue mugs", .picture = keep(QSize(1200, 630))});
        chat = loadedChat(nora.session(), id);
    }
    ~LinkPreviewsTest() override { show("Item {}"); }

    QString keep(const QSize& size) {
        return nora.service.world
            .storeMedia({.id = service::newId(), .name = "mugs.jpg", .type = "image/jpeg"},
                        service::asJpeg(service::drawLandscape(1, size)))
            .id;
    }
    MessageList* showChat(int height) {
        return show(chatView(height), {{"store", QVariant::fromValue(&nora.session().get<ChatStore>())},
                                       {"conversation", QVariant::fromValue(chat.get())}})
            ->findChild<MessageList*>();
    }
    size_t asked() { return nora.service.server.requests("GET", previewRoute).size(); }
    ChatLinkPreviews& previews() { return chat->get<ChatLinkPreviews>(); }

    ManualClock clock;
    SignedInUser nora;
    const QString id = nora.service.direct("nora", "hana");
    std::shared_ptr<Conversation> chat;
};

} // namespace

TEST_F(LinkPreviewsTest, AreRequestedOnceAndCached) {
    std::vector<Task<LinkDetails>> two;
    two.push_back(previews().details(linkTo(mugs)));
    two.push_back(previews().details(linkTo(mugs)));
    EXPECT_EQ(await(all(std::move(two))).back().title, "Blue mugs");
    EXPECT_EQ(asked(), 1u);
    await(previews().details(linkTo(mugs, true)));
    EXPECT_EQ(asked(), 2u);
    EXPECT_EQ(nora.service.server.requests("GET", previewRoute).back().parameter("trusted_only"), "true");
    clock.advance(899s);
    await(previews().details(linkTo(mugs)));
    EXPECT_EQ(asked(), 2u);
    clock.advance(1s);
    await(previews().details(linkTo(mugs)));
    EXPECT_EQ(asked(), 3u);

    // Results without details are cached for a shorter time, because that may change soon.
    const auto other = linkTo("https://other.example");
    await(previews().details(other));
    clock.advance(15s);
    await(previews().details(other));
    EXPECT_EQ(asked(), 5u);
    chat->reset(Conversation::Reset::cleared);
    EXPECT_FALSE(previews().known(other));
}

TEST_F(LinkPreviewsTest, RejectsResponsesForAnotherAddress) {
    nora.service.server.fault(
        "GET", previewRoute,
        {.kind = Fault::refused, .status = 200, .body = R"({"url": "https://a.example"})"});
    EXPECT_THROW(await(previews().details(linkTo(mugs))), NetworkError);
    EXPECT_FALSE(previews().known(linkTo(mugs)));
}

/// Sends data until the client closes the connection.
void sendWithoutEnd(const service::Stream& stream, QObject& context) {
    if (!stream.isOpen())
        return;
    stream.write(QByteArray(1 << 18, 'x'));
    QTimer::singleShot(5ms, &context, [stream, &context] { sendWithoutEnd(stream, context); });
}

TEST_F(LinkPreviewsTest, RejectsPicturesOfHostilePages) {
    const auto host = "https://" + nora.service.server.host();
    QObject context;
    nora.service.server.route("GET", "/endless", [&](const auto&, const service::Reply& reply) {
        sendWithoutEnd(reply.stream("image/png"), context);
    });
    nora.service.server.route("GET", "/elsewhere", [&](const auto&, const service::Reply& reply) {
        reply.send({.status = 302, .headers = {{"Location", host.toUtf8() + "/docs"}}});
    });
    const PictureForm form{{320, 168}, 12};
    EXPECT_EQ(await(previews().image(host + "/media/" + keep({900, 600}), form, Qt::BottomEdge)).size(),
              form.size);
    for (const auto* path : {"/endless", "/elsewhere", "/docs", "/media/none"})
        EXPECT_ANY_THROW(await(previews().image(host + path, form, Qt::BottomEdge))) << path;
}

TEST_F(LinkPreviewsTest, ShowThePageThatAMessageLinksTo) {
    nora.service.say(id, "hana", "Look: " + mugs);
    await(chat->historySync.load({}));
    const Browser browser;
    showChat(700);
    EVENTUALLY(named("mugs.example"));
    EXPECT_EQ(asked(), 0u);
    clock.advance(160ms);
    EVENTUALLY(named("Blue mugs"));
    EXPECT_EQ(nora.service.server.requests("GET", previewRoute).back().parameter("trusted_only"), "");
    // The card has its full height before the picture has been loaded.
    const auto height = named("Blue mugs")->height();
    EXPECT_GT(height, 168);
    EVENTUALLY([&] {
        clock.advance(160ms);
        return !nora.service.server.requests("GET", "/media/{id}").empty();
    }());
    EXPECT_EQ(named("Blue mugs")->height(), height);
    picture();
    click(named("Blue mugs"));
    EVENTUALLY(browser.opened == QUrl(mugs));
}

TEST_F(LinkPreviewsTest, CorrectAPostThatItsSenderHasInvented) {
    const QString post = "https://x.com/nora/status/1";
    nora.service.world.pages.add({.id = post, .description = "Real", .authorName = "Nora"});
    const QJsonObject preview{{"url", post}, {"description", "Invented"}, {"author_name", "Nora"}};
    nora.service.world.messages.edit(nora.service.say(id, "hana", post)).content["link_preview"] =
        QJsonObject{{"url", post}, {"dismissed", false}, {"preview", preview}};
    await(chat->historySync.load({}));
    showChat(700);
    EVENTUALLY(named("Nora: Invented"));
    clock.advance(160ms);
    EVENTUALLY(named("Nora: Real"));
}

TEST_F(LinkPreviewsTest, PrepareOneCardOfEachKindForTheNextRow) {
    const QString posts = "https://x.com/hana/status/";
    for (const QString number : {"1", "2"})
        nora.service.world.pages.add(
            {.id = posts + number, .description = "Post " + number, .authorName = "Hana"});
    for (const auto& link :
         {mugs, posts + "1", QString("https://youtu.be/1"), QString("https://soundcloud.com/1"),
          QString("https://maps.app.goo.gl/1"), QString("https://other.example/1")})
        nora.service.say(id, "hana", link);
    await(chat->historySync.load({}));
    auto* const list = showChat(2000);
    ASSERT_TRUE(list);
    for (const auto* kind : {"pageLink", "postLink", "videoLink", "songLink", "placeLink", "tileLink"})
        EVENTUALLY([&] {
            clock.advance(160ms);
            return !list->spareViews[kind].empty();
        }());
    nora.service.say(id, "hana", posts + "2");
    await(chat->historySync.load({}));
    EVENTUALLY([&] {
        clock.advance(160ms);
        return named("Hana: Post 2");
    }());
    EXPECT_TRUE(named("Hana: Post 1"));
}

TEST_F(LinkPreviewsTest, AppearWhileTheListIsScrolling) {
    nora.service.say(id, "hana", mugs);
    await(chat->historySync.load({}));
    auto* const list = showChat(700);
    ASSERT_TRUE(list);
    // The card has been created before the service's response shows that it is needed.
    EVENTUALLY(!list->spareViews["pageLink"].empty());
    EXPECT_EQ(asked(), 0u);
    EVENTUALLY([&] {
        list->scrollByKey(Qt::Key_Up);
        clock.advance(60ms);
        return named("Blue mugs");
    }());
    EXPECT_TRUE(list->scrolling);
}

TEST_F(LinkPreviewsTest, ASongCanBePlayedOrOpened) {
    const QString link = "https://music.apple.com/pt/album/x/7?i=";
    const auto clip = nora.service.world
                          .storeMedia({.id = service::newId(), .type = "audio/mp4"},
                                      service::SampleFiles::read("Whistled tune.m4a"))
                          .id;
    nora.service.world.songs.add({.id = "12", .title = "Harbour Lights", .artist = "Ferry", .clip = clip});
    nora.service.world.songs.add({.id = "13", .title = "Night Lights", .artist = "Ferry"});
    nora.service.say(id, "hana", link + "12");
    nora.service.say(id, "hana", link + "13");
    await(chat->historySync.load({}));
    const Browser browser;
    showChat(700);
    EVENTUALLY(named("Open song"));
    clock.advance(160ms);
    EVENTUALLY(named("Harbour Lights") && named("Night Lights"));
    picture();
    click(named("Open song"));
    EVENTUALLY(browser.opened == QUrl(link + "13"));

    MediaDevices::current().loudspeaker = "fakesink sync=true";
    click(named("Play preview"));
    EVENTUALLY(named("Pause") && named(QRegularExpression("^0:0[5-7]$")));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Pause"));
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::refused});
    click(named("Play preview"));
    EVENTUALLY(named("Preview unavailable"));
    MediaDevices::current() = {};
}

TEST_F(LinkPreviewsTest, AreSavedInTheDraftUntilTheyAreRemoved) {
    show("MessageComposer { width: 600; height: 400 }", {{"conversation", QVariant::fromValue(chat.get())}});
    type("See " + mugs);
    clock.advance(300ms);
    EVENTUALLY(named("Blue mugs"));
    ASSERT_TRUE(chat->draft.saved().linkPreview);
    EXPECT_EQ(chat->draft.saved().linkPreview->preview->title, "Blue mugs");
    picture();
    click(named("Remove preview"));
    type(" and more");
    EXPECT_FALSE(named("Remove preview"));
    EXPECT_TRUE(chat->draft.saved().linkPreview->dismissed);
    press(Qt::Key_Home);
    type("https://other.example ");
    EVENTUALLY(named("Remove preview"));
}

#include "LinkPreviewsTest.moc"
