#include "LinkCard.h"

#include "ChatMessage.h"
#include "Hosts.h"
#include "PlaceCards.h"
#include "SharedPart.h"
#include "WebPictures.h"

#include <QScopeGuard>
#include <gtest/gtest.h>

namespace {

const QString page = "https://www.mugs.example/blue";

ChatMessage message(const QString& text) {
    return {.author = {.user = {.userType = 0}, .role = "user"},
            .content = {.contentType = "text", .text = text}};
}

/// The address of the link, followed by the names of the properties that are set.
QString linkOf(const ChatMessage& message, bool own = false) {
    const auto link = ChatLink::of(message, own);
    if (!link)
        return "none";
    return link->address + (link->standalone ? " alone" : "") + (link->trustedOnly ? " trusted" : "") +
           (link->supplied ? " supplied" : "");
}

} // namespace

TEST(ChatLinkTest, OnlyTrustsPreviewsByPeople) {
    const auto seen = MessageLink{.url = page, .preview = LinkDetails{.url = page, .title = "Blue"}};
    auto sent = message(' ' + page + '\n');
    sent.content.linkPreview = seen;
    EXPECT_EQ(linkOf(sent), page + " alone supplied");
    sent.content.linkPreview = MessageLink{.url = page, .dismissed = true};
    EXPECT_EQ(linkOf(sent), "none");

    sent.author.user.userType.reset();
    EXPECT_EQ(linkOf(sent), page + " alone trusted");
    EXPECT_EQ(linkOf(sent, true), "none");
    sent.author.role = "assistant";
    EXPECT_EQ(linkOf(sent, true), page + " alone trusted");
}

TEST(ChatLinkTest, SkipsLinksThatTheMessageAlreadyShows) {
    auto sent = message({});
    const QString file = "https://files.example/a.png";
    sent.content.parts = {{.type = "text", .text = file + " and " + page},
                          {.type = "image", .url = file, .mediaId = "a"}};
    EXPECT_EQ(linkOf(sent), page);

    const std::pair<const char*, std::function<void(ChatMessage&)>> others[] = {
        {"tool", [](auto& message) { message.author.role = "tool"; }},
        {"recalled", [](auto& message) { message.content.contentType = "recalled"; }},
        {"deleted", [](auto& message) { message.deletedAt = "2026-01-01T00:00:00Z"; }},
        {"invitation",
         [](auto& message) { message.metadata = ChatMessage::Metadata{.groupInvitation = {{QUuid()}}}; }},
    };
    for (const auto& [kind, change] : others) {
        auto other = message(page);
        change(other);
        EXPECT_EQ(linkOf(other), "none") << kind;
    }
}

TEST(LinkCardTest, EachKindOfLinkHasItsOwnCard) {
    const auto hosts = qScopeGuard([before = Hosts::current()] { Hosts::current() = before; });
    Hosts::current().web = "vyn.example";
    const LinkDetails titled{.title = "Title", .description = "Words", .imageUrl = "https://a.example/i.png"};
    const LinkDetails written{.description = "Words", .authorHandle = "hana"};
    const struct {
        QString address;
        std::optional<LinkDetails> details;
        QString kind, title;
    } cases[] = {
        {page, titled, "pageLink", "Title"},
        {page, {}, "tileLink", "mugs.example"},
        {"https://x.com/hana/1", written, "postLink", ""},
        {"https://x.com/hana/1", titled, "pageLink", "Title"},
        {"https://youtu.be/1", {}, "videoLink", "youtu.be"},
        {"https://maps.app.goo.gl/1", {}, "placeLink", "maps.app.goo.gl"},
        {"https://soundcloud.com/1", titled, "songLink", "Title"},
        {"https://vyn.example/p/1", titled, "tileLink", "Vyn OS post"},
        {"https://vyn.example/explore/apps/chess", {}, "tileLink", "Mini app"},
    };
    for (const auto& [address, details, kind, title] : cases) {
        const auto card = linkCard(*ChatLink::of(address, {}), {.details = details});
        EXPECT_EQ(card["kind"], kind) << qPrintable(address);
        EXPECT_EQ(card["title"].toString(), title) << qPrintable(address);
    }
    const auto post = linkCard(*ChatLink::of("https://x.com/hana/1", {}), {.details = written});
    EXPECT_EQ(post["name"], "hana");
    EXPECT_EQ(post["handle"], "@hana");
    EXPECT_EQ(linkCard(*ChatLink::of(page, {}), {})["subtitle"], "/blue");
}

TEST(LinkCardTest, PrefersTheServicesPreviewOfAPostToThatOfItsSender) {
    const auto card = [](const QString& address, const LinkDetails& found) {
        const MessageLink seen{
            .url = address,
            .preview = LinkDetails{
                .url = address, .title = "Invented", .description = "Invented", .authorName = "Invented"}};
        return linkCard(*ChatLink::of(address, {.selection = &seen}), {.details = found});
    };
    const LinkDetails found{.title = "Real", .description = "Real", .authorName = "Hana"};
    const QString post = "https://x.com/hana/1";
    EXPECT_EQ(card(post, found)["words"], "Real");
    EXPECT_EQ(card(post, found)["name"], "Hana");
    // The service may not know the post.
    EXPECT_EQ(card(post, {})["words"], "Invented");
    EXPECT_EQ(card(page, found)["title"], "Invented");
}

TEST(LinkCardTest, KeepsAPostOf280Characters) {
    const auto words = QString("word ").repeated(56).trimmed();
    const auto card = linkCard(*ChatLink::of("https://x.com/hana/1", {}),
                               {.details = LinkDetails{.description = words, .authorName = "Hana"}});
    EXPECT_EQ(card["words"], words);
}

TEST(LinkCardTest, CutsOffTextsThatWouldTakeSecondsToLayOut) {
    const auto longText = (QString("😀").repeated(50) + '\n').repeated(300);
    const LinkDetails found{.title = longText, .description = longText, .authorName = longText};
    const SharedCard::Place place{.id = "a", .name = longText, .address = longText, .category = longText};
    const std::pair<QVariantMap, const char*> texts[] = {
        {linkCard(*ChatLink::of("https://x.com/hana/1", {}), {.details = found}), "words"},
        {linkCard(*ChatLink::of("https://x.com/hana/1", {}), {.details = found}), "name"},
        {linkCard(*ChatLink::of(page, {}), {.details = found}), "title"},
        {placeElement({.type = "map", .version = 1, .id = "a", .places = {{place}}})["places"]
             .toList()
             .front()
             .toMap(),
         "subtitle"},
        {appElement({.type = "mini_app", .miniAppId = "a", .appId = "chess", .name = longText}), "title"}};
    for (const auto& [card, field] : texts) {
        EXPECT_GT(card[field].toString().size(), 100) << field;
        EXPECT_LE(card[field].toString().size(), 400) << field;
    }
}

TEST(LinkCardTest, ShowsTheEndOfALongHostName) {
    const QString address = "https://x.com." + QString("a").repeated(40) + ".evil.example/1";
    const auto card = linkCard(*ChatLink::of(address, {}), {});
    for (const auto* field : {"source", "title"}) {
        EXPECT_TRUE(card[field].toString().startsWith(u"…a")) << field;
        EXPECT_TRUE(card[field].toString().endsWith("a.evil.example")) << field;
    }
}

TEST(LinkCardTest, NeverLoadsPicturesFromAddressesOfTheSender) {
    const LinkDetails supplied{.url = page, .title = "Blue", .imageUrl = "https://spy.example/i.png"};
    const auto seen = MessageLink{.url = page, .preview = supplied};
    const auto link = *ChatLink::of(page, {.selection = &seen});
    EXPECT_EQ(linkCard(link, {})["picture"], "");
    EXPECT_EQ(linkCard(link, {})["pictured"], true)
        << "The card reserves space for a picture that may come later.";
    const LinkDetails found{.url = page, .imageUrl = "https://mugs.example/i.png"};
    EXPECT_EQ(linkCard(link, {.details = found})["picture"], *found.imageUrl);
}

TEST(LinkCardTest, PostsAndPlacesReserveSpaceForExpectedPictures) {
    const QString plain = "", open = "http://a.example/i.png", secure = "https://a.example/i.png";
    const struct {
        std::optional<QString> supplied, found;
        bool pictured;
    } cases[] = {
        {{}, {}, false},        {{}, open, false},     {{}, secure, true},
        {secure, {}, true},     {open, {}, false},     {plain, {}, false},
        {secure, plain, false}, {secure, open, false}, {open, secure, true},
    };
    for (const QString address : {"https://x.com/hana/1", "https://maps.app.goo.gl/1"}) {
        const auto details = [&address](const std::optional<QString>& picture) {
            return picture ? std::optional(
                                 LinkDetails{.url = address, .imageUrl = *picture, .authorName = "Hana"})
                           : std::nullopt;
        };
        for (const auto& [supplied, found, pictured] : cases) {
            const MessageLink seen{.url = address, .preview = details(supplied)};
            const auto link = *ChatLink::of(address, {.selection = supplied ? &seen : nullptr});
            EXPECT_EQ(linkCard(link, {.details = details(found)})["pictured"].toBool(), pictured)
                << qPrintable(address + " sent " + supplied.value_or("nothing") + " found " +
                              found.value_or("nothing"));
        }
    }
}

TEST(SongPartTest, RecognizesLinksAndClips) {
    const std::pair<const char*, const char*> links[] = {
        {"https://music.apple.com/de/album/x/9?i=12", "12"},
        {"https://MUSIC.apple.com:443/de/song/x/12", "12"},
        {"https://music.apple.com/de/song/12?i=", "12"},
        {"https://music.apple.com/de/song/12?i=x", "none"},
        {"https://music.apple.com/de/song/012", "none"},
        {"https://music.apple.com/de/album/12", "none"},
        {"http://music.apple.com/de/song/12", "none"},
        {"https://bo@music.apple.com/de/song/12", "none"},
        {"https://music.apple.com:444/de/song/12", "none"},
        {"https://music.example.com/de/song/12", "none"},
    };
    for (const auto& [link, track] : links)
        EXPECT_EQ(SongPart::trackIdIn(QUrl(link)).value_or("none"), track) << link;

    const std::pair<const char*, bool> clips[] = {
        {"https://audio-ssl.itunes.apple.com/a.m4a", true},
        {"https://AUDIO-ssl.itunes.apple.com/a.m4a", false},
        {"https://audio-ssl.itunes.apple.com:443/a.m4a", false},
        {"https://audio-ssl.itunes.apple.com@evil.example/a.m4a", false},
        {"http://audio-ssl.itunes.apple.com/a.m4a", false},
    };
    for (const auto& [clip, isHeard] : clips)
        EXPECT_EQ(SongPart{.previewUrl = clip}.audio().has_value(), isHeard) << clip;
}

TEST(WebPicturesTest, NeverConnectsToTheLocalNetwork) {
    const std::pair<const char*, bool> addresses[] = {
        {"https://a.example/i.png", true},
        {"https://a.example./i.png", true},
        {"http://a.example/i.png", false},
        {"https://bo@a.example/i.png", false},
        {"https://a.example:8443/i", false},
        {"https://localhost/i.png", false},
        {"https://localhost./i.png", false},
        {"https://printer.local./i.png", false},
        {"https://127.0.0.1./i.png", false},
        {"https://0x7f.1/i.png", false},
        {"https://0xc0a8010a/i.png", false},
        {"https://0xc0.0xa8.0x1.0xa/i.png", false},
        {"https://[::1]/i.png", false},
        {"https://[::ffff:192.168.1.1]/i.png", false},
        {"https://１２７.０.０.１/i.png", false},
        {"https://127。0。0。1/i.png", false},
        {"file:///etc/passwd", false},
    };
    for (const auto& [address, isAsked] : addresses)
        EXPECT_EQ(WebPictures::address(address).has_value(), isAsked) << address;
}
