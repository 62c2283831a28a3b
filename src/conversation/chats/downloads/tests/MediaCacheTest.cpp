#include "MediaCache.h"
#include "ChatDownloads.h"
#include "ChatHistory.h"
#include "ChatTransfer.h"
#include "DownloadLifetime.h"
#include "Files.h"
#include "MediaChat.h"
#include "MediaItems.h"
#include "MediaPreviews.h"
#include "MediaSize.h"
#include "NetworkError.h"
#include "RecentChats.h"
#include "TimeZoneOverride.h"
#include "ViewedMedia.h"

#include <QDir>
#include <QFileInfo>
#include <gmock/gmock.h>

using namespace std::chrono_literals;
using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray mediaRoute = "/media/{id}";

/// Hana sends the service's sample files to Nora.
class MediaCacheTest : public testing::Test, protected MediaChat {
protected:
    void open() {
        load();
        media = &conversation->get<MediaCache>();
        previews = &conversation->get<MediaPreviews>();
    }
    MessagePart part(int index = 0) const {
        return conversation->history.rows().back()->content.attachments()[size_t(index)];
    }
    ChatMediaItem item(int index = 0) const {
        const auto& message = *conversation->history.rows().back();
        const ChatMediaItem::ID id{message.messageId, index};
        return {id, id, part(index), *media->source(part(index))};
    }
    /// The error message of the task, or empty if it succeeds.
    template <class T>
    static QString failure(Task<T> task) {
        try {
            await(std::move(task));
        } catch (const std::exception& error) {
            return describe(error);
        }
        return {};
    }
    size_t requests() { return nora.service.server.requests("GET", mediaRoute).size(); }

    MediaCache* media = nullptr;
    MediaPreviews* previews = nullptr;
};

} // namespace

TEST_F(MediaCacheTest, DownloadsAFileOnceForSeveralTasks) {
    talk.sendPhotos("hana", 0s, {"cake.jpg"});
    open();
    std::vector<Task<QString>> both;
    both.push_back(media->localFile(part()));
    both.push_back(media->localFile(part()));
    const auto files = await(all(std::move(both)));
    EXPECT_EQ(files[0], media->destination(part()));
    EXPECT_EQ(files[0], files[1]);
    EXPECT_EQ(await(media->localFile(part())), files[0]);
    EXPECT_EQ(requests(), 1u);

    EXPECT_EQ(QFileInfo(files[0]).suffix(), "image");
    EXPECT_EQ(QFile(files[0]).permissions() & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    EXPECT_EQ(Files::read(files[0]), service::SampleFiles::read("photos/cake.jpg"));
    EXPECT_TRUE(DownloadLifetime::deadline(files[0]));

    // An expired attachment is only available on this computer.
    auto expired = part();
    expired.status = "expired";
    EXPECT_EQ(media->source(expired), QUrl::fromLocalFile(files[0]));
    EXPECT_EQ(await(media->localFile(expired)), files[0]);
    QFile::remove(files[0]);
    EXPECT_EQ(media->source(expired), std::nullopt);
    EXPECT_EQ(failure(media->localFile(expired)), "This is no longer available to your account.");
}

TEST_F(MediaCacheTest, RejectsInvalidMedia) {
    talk.sendFile("hana", 0s, "video", "Ferry.mp4");
    open();
    const auto known = part();
    auto picture = known;
    picture.type = "image";
    auto voice = known;
    voice.type = "voice";
    voice.url = nora.service.wire.mediaUrl(files["Prices.pdf"].id);
    auto video = known;
    video.url = voice.url;
    for (const auto& wrong : {picture, voice, video}) {
        EXPECT_NE(failure(media->localFile(wrong)), "");
        EXPECT_FALSE(QFile::exists(media->destination(wrong)));
    }
    // Other programs may be able to open what can't be shown here.
    EXPECT_EQ(Files::read(await(media->wholeFile(voice))), service::SampleFiles::read("Prices.pdf"));

    nora.service.server.fault("GET", mediaRoute, {.kind = Fault::refused, .status = 206, .times = 1});
    EXPECT_EQ(failure(media->localFile(known)), "This is no longer available to your account.");
    EXPECT_TRUE(await(media->localFile(known)).endsWith(".mp4"));
}

TEST_F(MediaCacheTest, ReleasesPicturesAWhileAfterTheirChatWasClosed) {
    ManualClock clock;
    talk.sendPhotos("hana", 0s, {"cake.jpg"});
    open();
    await(previews->preview(item()));
    store->select(std::nullopt);
    clock.advance(1min);
    EXPECT_FALSE(previews->cached(item()).isNull());
    store->select(conversation->chat);
    clock.advance(1h);
    EXPECT_FALSE(previews->cached(item()).isNull());
    store->select(std::nullopt);
    clock.advance(1h);
    EXPECT_TRUE(previews->cached(item()).isNull());
}

TEST_F(MediaCacheTest, StopsDownloadsOfOneKind) {
    talk.sendPhotos("hana", 0s, {"cake.jpg"});
    open();
    auto& server = nora.service.server;
    server.fault("GET", mediaRoute, {.kind = Fault::held});
    QString photo;
    QString file;
    TaskScope scope;
    const auto follow = [](QString& end, Task<QString> task) -> Task<> {
        end = "running";
        try {
            end = co_await std::move(task);
        } catch (const Interrupted&) {
            end = "interrupted";
        }
    };
    scope.start(follow(photo, media->localFile(part())));
    scope.start(follow(file, media->exportFile(part())));
    EVENTUALLY(requests() == 1);
    const auto stop = [&](DownloadKind kind) {
        MediaCache::stopDownloads(*RecentChats::of(conversation->session), std::nullopt, kind);
        runReadyTasks();
    };
    stop(DownloadKind::videos);
    EXPECT_EQ(photo, "running");
    stop(DownloadKind::photos);
    EXPECT_EQ(photo, "interrupted");
    EXPECT_EQ(file, "interrupted");
    server.removeFault("GET", mediaRoute);
    EXPECT_FALSE(QFile::exists(media->destination(part())));
    EXPECT_TRUE(QFile::exists(await(media->localFile(part()))));
}

TEST_F(MediaCacheTest, ExportsFilesUnderTheirNames) {
    talk.sendPhotos("hana", 2s, {"cake.jpg"});
    talk.sendFile("hana", 0s, "file", "Prices.pdf");
    open();
    const auto document = await(media->exportFile(part()));
    EXPECT_EQ(QFileInfo(document).fileName(), "Prices.pdf");
    EXPECT_EQ(await(media->exportFile(part())), document);
    EXPECT_EQ(requests(), 1u);
    auto renamed = part();
    renamed.filename = u"価"_qs.repeated(100) + ".pdf";
    EXPECT_TRUE(QFile::exists(await(media->exportFile(renamed))));

    const auto photo = conversation->history.rows().front()->content.attachments().front();
    const auto copy = await(media->exportFile(photo));
    EXPECT_TRUE(QFileInfo(copy).fileName().startsWith("Image 2026-06-01 "));
    EXPECT_TRUE(QFile::exists(media->destination(photo)));
    EXPECT_EQ(requests(), 3u);

    media->recordSave(photo, copy);
    EXPECT_EQ(media->savedFile(photo), copy);
    QFile::remove(copy);
    EXPECT_EQ(media->savedFile(photo), "");
}

TEST(SaveNameTest, ContainsTheDateIfTheAttachmentHasNoName) {
    const TimeZoneOverride zone("Asia/Tokyo");
    const QString sent = "2027-01-02T09:03:25.125Z";
    EXPECT_EQ(saveName({.type = "image", .mimeType = "image/jpeg", .sentAt = sent}),
              "Image 2027-01-02 18.03.25.jpg");
    EXPECT_EQ(saveName({.type = "video", .sentAt = sent}), "Video 2027-01-02 18.03.25.mp4");
    EXPECT_EQ(saveName({.type = "voice", .mimeType = "audio/mp4", .sentAt = sent}),
              "Voice message 2027-01-02 18.03.25.m4a");
    EXPECT_EQ(saveName({.type = "image", .sentAt = sent}), "Image 2027-01-02 18.03.25");
    EXPECT_EQ(saveName({.type = "file", .filename = "Prices.pdf", .sentAt = sent}), "Prices.pdf");
}

TEST_F(MediaCacheTest, RunsOneDownloadOfAFileAtATime) {
    open();
    auto& downloads = conversation->get<ChatDownloads>();
    const auto wait = [](ChatTransfer&) -> Task<> { co_await sleepFor(1h); };
    TaskScope scope;
    int cancelled = 0;
    const auto start = [&](const char* key, DownloadKind kind) {
        scope.start([&, key, kind]() -> Task<> {
            try {
                co_await downloads.run(key, kind, wait);
            } catch (const Interrupted&) {
                ++cancelled;
            }
        });
    };
    start("film", DownloadKind::videos);
    start("song", DownloadKind::audio);
    runReadyTasks();
    EXPECT_EQ(failure(downloads.run("film", DownloadKind::files, wait)), "Download already in progress.");
    downloads.cancelAll(DownloadKind::videos);
    runReadyTasks();
    EXPECT_EQ(cancelled, 1);
    EXPECT_FALSE(downloads.active("film"));
    EXPECT_TRUE(downloads.active("song"));
    downloads.cancelAll();
    runReadyTasks();
    EXPECT_EQ(cancelled, 2);
}

TEST_F(MediaCacheTest, ShowsAPreviewBeforeAPhotoIsDownloaded) {
    talk.sendPhotos("hana", 0s, {"cake.jpg"});
    open();
    EXPECT_TRUE(previews->cached(item()).isNull());
    std::vector<Task<QImage>> both;
    both.push_back(previews->preview(item()));
    both.push_back(previews->preview(item()));
    const auto pictures = await(all(std::move(both)));
    EXPECT_EQ(pictures[0].cacheKey(), pictures[1].cacheKey());
    EXPECT_EQ(requests(), 1u);
    EXPECT_FALSE(QFile::exists(media->destination(part())));
    EXPECT_EQ(previews->size(item()), QSizeF(pictures[0].size()));

    const auto original = await(previews->original(item(), {}));
    EXPECT_GT(original.width(), pictures[0].width());
    Files::write(media->destination(part()), "damaged");
    EXPECT_NE(failure(previews->original(item(), {})), "");
    EXPECT_EQ(await(previews->original(item(), {.room = {100, 100}, .downloadAgain = true})).width(), 100);

    Q_EMIT conversation->historyReset(Conversation::Reset::cleared);
    EXPECT_TRUE(previews->cached(item()).isNull());
    EXPECT_EQ(previews->size(item()), std::nullopt);
}

TEST_F(MediaCacheTest, ShowsTheFirstFrameOfAVideoWithoutDownloadingIt) {
    talk.sendFile("hana", 0s, "video", "Ferry upright.mp4");
    open();
    auto video = item();
    EXPECT_FALSE(await(previews->preview(video)).isNull());
    // Many services have no thumbnails.
    const auto poster =
        RecentChats::of(conversation->session)->mediaFile(conversation->id(), video.key(), "poster");
    EXPECT_TRUE(QFile::remove(poster));
    Q_EMIT conversation->historyReset(Conversation::Reset::cleared);
    video.part.thumbnailUrl.reset();
    const auto first = await(previews->preview(video));
    EXPECT_GT(first.height(), first.width());
    EXPECT_TRUE(QFile::exists(poster));
    EXPECT_FALSE(QFile::exists(media->destination(video.part)));
}

TEST_F(MediaCacheTest, GroupsPhotosAndBringsTheLastViewedToTheFront) {
    const auto message = talk.sendPhotos("hana", 0s, {"cake.jpg", "city.jpg", "desk.jpg", "tram.jpg"});
    open();
    auto mixed = *conversation->history.rows().back();
    auto file = mixed.content.parts[1];
    file.type = "video";
    mixed.content.parts[1] = file;
    std::vector<std::pair<size_t, int>> groups;
    for (const auto& media : mediaOf(mixed, *conversation))
        groups.emplace_back(media.photos.size(), media.index);
    EXPECT_THAT(groups, ElementsAre(std::pair(1, 0), std::pair(0, 1), std::pair(2, 2)));
    EXPECT_EQ(mediaItems(mixed, *conversation).size(), 4u);
    mixed.deletedAt = "2026-01-01T00:00:00Z";
    EXPECT_TRUE(mediaOf(mixed, *conversation).empty());

    const auto& items = conversation->get<MediaItems>().all();
    ASSERT_EQ(items.size(), 4u);
    const auto group = items[3].group;
    EXPECT_EQ(group, items[0].id);
    auto& viewed = conversation->session.get<ViewedMedia>();
    viewed.show(items[2].id, *conversation);
    EXPECT_EQ(viewed.finish(*conversation), items[2]);
    EXPECT_EQ(viewed.front(group), items[2].id);
    EXPECT_EQ(viewed.finish(*conversation), std::nullopt);
    viewed.show(items[0].id, *conversation);
    viewed.finish(*conversation);
    EXPECT_EQ(viewed.front(group), std::nullopt);
}

TEST(MediaSize, UsesTheRealSizeIfTheMessageIsWrong) {
    const auto size = [](std::optional<qint64> width, std::optional<qint64> height, const QSizeF& seen) {
        return displaySize({.type = "image", .width = width, .height = height}, maximumMediaSize, seen);
    };
    EXPECT_EQ(size(1000, 500, {}), QSizeF(264, 132));
    EXPECT_EQ(size(100, 100, {}), QSizeF(240, 240));
    EXPECT_EQ(size({}, {}, {}), QSizeF(264, 198));
    EXPECT_EQ(size(1000, 750, {1001, 750}), QSizeF(264, 198));
    EXPECT_EQ(size(1000, 750, {750, 1000}), QSizeF(180, 240));
}
