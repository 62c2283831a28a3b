#include "MessageLink.h"

#include "Hosts.h"
#include "Json.h"

#include <QScopeGuard>
#include <gtest/gtest.h>

TEST(MessageLinkTest, firstLink) {
    const auto first = [](const QString& text, const QSet<QUrl>& excluding = {}) {
        return MessageLink::first(text, excluding).value_or(QUrl()).toString();
    };
    EXPECT_EQ(first("bo@a.example, ftp://a.example and HTTPS://a.example/b"), "https://a.example/b");
    EXPECT_EQ(first("https://bo@a.example https://a.example"), "https://a.example");
    EXPECT_EQ(first("https://a.example https://b.example", {QUrl("https://a.example")}), "https://b.example");
    EXPECT_EQ(first("http://localhost"), "");
    const auto address = "https://a.example/" + QString(2030, 'x');
    EXPECT_EQ(first(address), address);
    EXPECT_EQ(first(address + 'x'), "");
}

TEST(MessageLinkTest, whatIsSentOfIt) {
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
