#include "MessageLink.h"

#include "Hosts.h"
#include "Json.h"

#include <QScopeGuard>
#include <gtest/gtest.h>

TEST(MessageLinkTest, FirstLink) {
    const auto first = [](const QString& text, const QSet<QUrl>& excluding = {}) {
        return MessageLink::first(text, excluding).value_or(WebLink()).url.toString();
    };
    EXPECT_EQ(first("bo@a.example, ftp://a.example and HTTPS://a.example/b"), "https://a.example/b");
    EXPECT_EQ(first("https://bo@a.example https://a.example"), "https://a.example");
    EXPECT_EQ(first("https://a.example https://b.example", {QUrl("https://a.example")}), "https://b.example");
    EXPECT_EQ(first("http://localhost"), "");
    const auto address = "https://a.example/" + QString(2030, 'x');
    EXPECT_EQ(first(address), address);
    EXPECT_EQ(first(address + 'x'), "");
}

TEST(MessageLinkTest, KeepsTheSpellingOfTheText) {
    const std::pair<const char*, const char*> cases[] = {
        {"Www.Example.com", "http://Www.Example.com"},
        {"HTTPS://a.example/%c3%a9?q=it's", "HTTPS://a.example/%c3%a9?q=it's"},
        {"https://a.example/é", "https://a.example/%C3%A9"},
        {"https://bücher.example/a", "https://xn--bcher-kva.example/a"},
        {"https://a.example/100%", "https://a.example/100%25"},
    };
    for (const auto& [text, address] : cases) {
        const auto link = MessageLink::first(text);
        ASSERT_TRUE(link) << text;
        EXPECT_EQ(link->address, address);
        EXPECT_TRUE(MessageLink{.url = address}.valid(*link));
    }
}

TEST(MessageLinkTest, HeadlineNeverRepeatsTheAddress) {
    const auto headline = [](const char* title, std::optional<QString> description = {}) {
        return LinkDetails{.url = "https://www.a.example/b", .title = title, .description = description}
            .headline()
            .value_or("none");
    };
    EXPECT_EQ(headline(" Mugs\n"), "Mugs");
    EXPECT_EQ(headline("A.Example", "Mugs"), "Mugs");
    EXPECT_EQ(headline("https://www.a.example/b", " "), "none");
    EXPECT_EQ(headline("\u202Emoc.knab\u202C"), "moc.knab") << "Direction overrides are removed.";
}

TEST(MessageLinkTest, Payload) {
    const auto hosts = qScopeGuard([before = Hosts::current()] { Hosts::current() = before; });
    Hosts::current().web = "www.vyn.example";
    const auto sent = [](const MessageLink& link, const QString& text = {}) {
        return link.payload(text.isEmpty() ? link.url : text).value_or(QJsonObject{{"none", true}});
    };
    const QJsonObject none{{"none", true}};

    MessageLink link{.url = "https://a.example/b",
                     .preview = LinkDetails{.url = "https://a.example/b", .imageUrl = "i"}};
    EXPECT_EQ(sent(link), parseJson(R"({"url": "https://a.example/b", "dismissed": false,
                                        "preview": {"url": "https://a.example/b", "image_url": "i"}})")
                              .toObject());
    EXPECT_EQ(sent(link, "https://b.example"), none);
    link.preview->url = "https://a.example";
    EXPECT_EQ(sent(link), none);
    link.preview->url = link.url;
    link.dismissed = true;
    EXPECT_EQ(sent(link), (QJsonObject{{"url", "https://a.example/b"}, {"dismissed", true}}));

    EXPECT_EQ(sent({.url = "https://vyn.example/p/1"}), none);
    EXPECT_NE(sent({.url = "https://vyn.example/p/1", .dismissed = true}), none);
    EXPECT_NE(sent({.url = "https://vyn.example:444/p/1"}), none);
    EXPECT_NE(sent({.url = "https://vyn.example/about"}), none);
}
