#include "NoticePost.h"
#include "Hosts.h"
#include "Json.h"
#include "NetworkError.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

NoticePost read(const QByteArray& content,
                const QByteArray& more = R"("visibility":"public","share_id":"a-B_9")") {
    return decodeJson<NoticePost>(R"({"post":{"id":"0b1f6fe0-1111-4222-8333-444455556666",
        "author":{"user":{"id":"maya","display_name":"Maya"}},"content":[)" +
                                      content + "]," + more + "}}",
                                  Keys::snakeCase);
}

QStringList shown(const NoticePost& post) {
    QStringList items;
    for (const auto& entry : post.items())
        items += entry.toMap()["kind"].toString() + ": " + entry.toMap()["text"].toString();
    return items;
}

} // namespace

TEST(NoticePost, ShowsItsPartsInOrder) {
    Hosts::current().web = "www.vyn.example";
    const QByteArray content = R"(
        {"type":"text","title":"Mugs","text":"Three","description":"Four"},
        {"type":"image","title":"Kiln","text":"Hot","url":"https://www.example.com/a.jpg"},
        {"type":"other","title":"","url":"https://www.example.com/b"},
        {"type":"text","text":"More","media":[{"type":"video","url":"https://example.com/v"},
                                              {"type":"image","url":"http://example.com/i"}]},
        {"type":"image","url":"https://example.com/c.jpg","media":[]})";
    EXPECT_THAT(shown(read(content)), ElementsAre("title: Mugs", "text: Four", "text: Hot", "link: Kiln",
                                                  "link: example.com", "text: More", "link: Video"));
    EXPECT_THAT(shown(read(R"({"type":"image","url":"HTTPS://example.com"})", R"("visibility":"contacts")")),
                ElementsAre("note: Attachment unavailable"));
}

TEST(NoticePost, OnlyLinksToSafeAddresses) {
    Hosts::current().web = "www.vyn.example";
    const std::pair<const char*, const char*> addresses[] = {
        {"https://example.com/a?b", "https://example.com/a?b"},
        {"http://example.com", ""},
        {"HTTPS://example.com", ""},
        {"https:///a", ""},
        {"https://maya@example.com", ""},
        {"https://maya:secret@example.com", ""},
        {"javascript:alert(1)", ""},
    };
    for (const auto& [address, leads] : addresses)
        EXPECT_EQ((NoticePost::Part{.type = "link", .url = address}).destination(), QUrl(leads)) << address;
    const std::pair<const char*, const char*> posts[] = {
        {R"("visibility":"public","share_id":"a-B_9")", "https://www.vyn.example/p/a-B_9"},
        {R"("visibility":"public","share_id":"a/../b")", ""},
        {R"("visibility":"public","share_id":"a\n")", ""},
        {R"("visibility":"public","share_id":"")", ""},
        {R"("visibility":"public")", ""},
        {R"("visibility":"Public","share_id":"a")", ""},
    };
    for (const auto& [more, link] : posts)
        EXPECT_EQ(read("", more).publicLink(), QUrl(link)) << more;
}

TEST(NoticePost, CanBeConvertedToAComment) {
    const auto post =
        read(R"({"type":"a","text":" One"},{"type":"b","text":"x","description":"Two"},{"type":"c"})");
    EXPECT_EQ(post.asComment(post.post.id).content, " One\nTwo");
    EXPECT_THROW(post.asComment(QUuid::createUuid()), NetworkError);
    EXPECT_THROW(read(R"({"type":"a","text":" \n"})").asComment(post.post.id), NetworkError);
}
