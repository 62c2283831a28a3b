#include "ApiClient.h"
#include "SampleFiles.h"

#include <QImage>

using namespace std::chrono_literals;
using service::SampleFiles;

namespace {

QJsonObject messageOf(const QJsonObject& part, const QString& type = "text") {
    return {{"request_id", service::newId()},
            {"content", QJsonObject{{"content_type", type}, {"parts", QJsonArray{part}}}}};
}

} // namespace

TEST(Media, PhotosGetAThumbnailAndExpire) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto chat = service.direct("nora", "hana");
    const auto file = nora.upload("/media/image?conversation_id=" + chat, "bridge.jpg", "image/jpeg",
                                  SampleFiles::read("photos/bridge.jpg"));
    EXPECT_EQ(file["width"], 1600);
    const auto sent =
        nora.post("/conversations/" + chat + "/messages",
                  messageOf({{"type", "image"}, {"media_id", file["media_id"]}, {"url", file["url"]}}));
    const auto photo = [&] {
        return hana.get("/messages/" + sent["message_id"].toString())["content"]["parts"][0];
    };
    EXPECT_EQ(photo()["height"], 900);
    const auto small = nora.send("GET", QUrl(photo()["thumbnail_url"].toString()).path(), {}, {});
    EXPECT_EQ(QImage::fromData(small.body).size(), QSize(640, 360));

    service.world.advance(24h * 181);
    const auto again = ApiClient(service, "hana").get("/messages/" + sent["message_id"].toString());
    EXPECT_EQ(again["content"]["parts"][0]["status"], "expired");
    EXPECT_EQ(nora.send("GET", QUrl(file["url"].toString()).path(), {}, {}).status, 410);
}

TEST(Media, IncompletePhotosGetNoThumbnail) {
    Service service;
    ApiClient nora(service, "nora");
    const auto chat = service.direct("nora", "hana");
    const auto whole = SampleFiles::read("photos/bridge.jpg");
    const auto file = nora.upload("/media/image?conversation_id=" + chat, "bridge.jpg", "image/jpeg",
                                  whole.first(whole.size() / 2));
    EXPECT_EQ(file["width"], 1600);
    EXPECT_FALSE(service.world.media.find(file["media_id"].toString())->thumbnail);
}

TEST(Media, DetectsTheSizeAndDurationOfFiles) {
    const auto ferry = SampleFiles::read("Ferry.mp4");
    const QByteArray drawing = R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>)";
    struct Case {
        const char* what;
        QByteArray bytes;
        QSize size;
        double seconds;
    };
    const QSize none(0, 0);
    const Case cases[]{
        {"a film", ferry, {1280, 720}, 7},
        {"a film of a phone, stored sideways", SampleFiles::read("Ferry upright.mp4"), {720, 1280}, 7},
        {"a recording", SampleFiles::read("Second batch.m4a"), none, 8.534},
        {"a film cut off in its header", ferry.left(4000), none, 0},
        {"a film that ends before it says so", QByteArray(ferry).replace(32, 4, QByteArray(4, '\x7f')), none,
         0},
        {"a drawing, which could show other files of this computer", drawing, none, 0},
    };
    Service service;
    ApiClient nora(service, "nora");
    const auto chat = service.direct("nora", "hana");
    for (const auto& [what, bytes, size, seconds] : cases) {
        const auto file =
            nora.upload("/media/file?conversation_id=" + chat, "file", "application/octet-stream", bytes);
        EXPECT_EQ(file.status, 200) << what;
        EXPECT_EQ(QSize(file["width"].toInt(), file["height"].toInt()), size) << what;
        EXPECT_EQ(file["duration"].toDouble(), seconds) << what;
    }
}

TEST(Media, PrivateFilesAreOnlyVisibleToTheirOwner) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    EXPECT_EQ(nora.upload("/media/image", "a.txt", "text/plain", "a").status, 404) << "no chat is named";
    const auto id = nora.upload("/media/image?is_public=false", "a.txt", "text/plain", "a")["media_id"];
    EXPECT_EQ(nora.get("/media/" + id.toString()).body, "a");
    EXPECT_EQ(hana.get("/media/" + id.toString()).status, 404);
    EXPECT_EQ(ApiClient(service).get("/media/" + id.toString()).status, 401);
    EXPECT_EQ(nora.send("GET", "/media/" + id.toString(), {}, {}).status, 404);
}

TEST(Stickers, AreCollectedSentAndSaved) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto chat = service.direct("nora", "hana");
    const auto png = SampleFiles::read("stickers/cat.png");
    const auto add = [&](const QByteArray& key, const QByteArray& bytes) {
        return nora.upload("/me/stickers", "sticker.png", "image/png", bytes, {{"Idempotency-Key", key}});
    };
    EXPECT_EQ(add("1", SampleFiles::read("photos/cat.png")).status, 400) << "it is too large";
    EXPECT_EQ(add("2", "no picture").status, 400);
    const auto sticker = add("3", png)["sticker_id"].toString();
    EXPECT_EQ(add("3", png)["sticker_id"], sticker) << "the same upload, sent again";
    EXPECT_EQ(nora.get("/me/stickers")["items"].toArray().size(), 1);

    const QJsonObject part{{"type", "image"}, {"sticker_id", sticker.toUpper()}};
    const auto sent = nora.post("/conversations/" + chat + "/messages", messageOf(part));
    EXPECT_EQ(sent["content"]["parts"][0]["width"], 512);
    EXPECT_EQ(hana.get("/conversations/inbox")["items"][0]["last_message_preview"], "Sticker");
    const auto save = "/me/stickers/from-message/" + sent["message_id"].toString();
    EXPECT_EQ(hana.send("PUT", save)["sticker_id"], sticker);
    EXPECT_EQ(hana.send("PUT", "/me/stickers/from-message/" + service.say(chat, "nora", "Hi")).status, 404);

    EXPECT_EQ(nora.remove("/me/stickers/" + sticker.toUpper()).status, 200);
    EXPECT_EQ(nora.get("/me/stickers")["items"].toArray().size(), 0);
    const auto url = hana.get("/me/stickers")["items"][0]["url"].toString();
    EXPECT_EQ(hana.send("GET", QUrl(url).path(), {}, {}).body, png) << "Hana still has the sticker";
}

TEST(FileLibrary, ListsOwnAndSharedFiles) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana"), nobody(service);
    for (int number = 0; number < 51; ++number)
        service.world.library.add(
            {.id = service.world.storeMedia({.id = service::newId(), .owner = service.id("nora")}, "old").id,
             .saved = "2020"});
    const auto id =
        nora.upload("/media/file?is_public=false", "Plan.txt", "text/plain", "all")["media_id"].toString();
    const auto path = "/media/" + id;
    const auto page = nora.get("/media/library");
    EXPECT_EQ(page["items"][0]["filename"], "Plan.txt");
    EXPECT_EQ(page["items"].toArray().size(), 50);
    const auto cursor = QUrl::toPercentEncoding(page["next_cursor"].toString());
    EXPECT_EQ(nora.get("/media/library?cursor=" + cursor)["items"].toArray().size(), 2);

    const auto fetch = [&](const QJsonValue& url) {
        const QUrl address(url.toString());
        return nobody.send("GET", address.path() + '?' + address.query(), {}, {}).status;
    };
    const auto link = nora.patch(path, {{"is_public", true}})["share_url"];
    EXPECT_EQ(fetch(link), 200);
    nora.patch(path, {{"is_public", false}});
    EXPECT_EQ(fetch(link), 404);
    const auto mailed = nora.post(path + "/invitations", {{"email", "paul@example.com"}});
    EXPECT_EQ(fetch(mailed["invitation_url"]), 200);
    EXPECT_EQ(nora.remove(path + "/invitations/" + mailed["id"].toString()).status, 200);
    EXPECT_EQ(fetch(mailed["invitation_url"]), 404);

    EXPECT_EQ(hana.get(path).status, 404);
    EXPECT_EQ(nora.post(path + "/invitations", {{"user_id", service.id("hana")}})["account_name"], "Hana");
    EXPECT_EQ(hana.get(path).body, "all");
    EXPECT_EQ(hana.get("/media/library")["items"][0]["can_change_visibility"], false);
    EXPECT_EQ(hana.patch(path, {{"is_public", true}}).status, 404);
}
