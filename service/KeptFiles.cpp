#include "KeptFiles.h"

#include "Areas.h"
#include "Form.h"
#include "Library.h"
#include "MovieHeader.h"
#include "PictureReader.h"
#include "Pictures.h"
#include "Service.h"

#include <QFile>
#include <QTemporaryFile>

namespace service {

using namespace std::chrono_literals;

namespace {

constexpr auto attachmentLifetime = 24h * 180;
/// The longer side of a thumbnail in pixels, enough for a chat bubble on a high-resolution screen.
constexpr int thumbnailSide = 640;

bool isRead(const PictureReader& picture) {
    return picture.format() && picture.format() != PictureFormat::heif;
}

void describe(const World& world, Media& media) {
    const auto path = world.fileOf(media.id);
    if (const PictureReader picture(path); isRead(picture)) {
        const auto size = picture.size();
        media.width = size.width();
        media.height = size.height();
        return;
    }
    QFile file(path);
    const auto movie = file.open(QFile::ReadOnly) ? readMovieHeader(file) : std::nullopt;
    if (!movie)
        return;
    media.duration = movie->seconds;
    if (movie->size) {
        media.width = movie->size->width();
        media.height = movie->size->height();
    }
}

/// Returns nothing for a damaged picture, because a thumbnail would hide that the picture itself can't be
/// shown.
std::optional<QString> keepThumbnail(World& world, const Media& media) {
    const PictureReader reader(world.fileOf(media.id));
    if (!isRead(reader) || std::max(*media.width, *media.height) <= thumbnailSide)
        return std::nullopt;
    const auto picture = reader.read({thumbnailSide, thumbnailSide});
    if (picture.isNull())
        return std::nullopt;
    const bool isClear = picture.hasAlphaChannel();
    return keepFile(world,
                    {.id = newId(),
                     .owner = media.owner,
                     .name = media.name,
                     .type = isClear ? "image/png" : "image/jpeg",
                     .expires = media.expires},
                    isClear ? asPng(picture) : asJpeg(picture))
        .id;
}

QJsonObject described(const Service& service, const Media& media) {
    QJsonObject answer{{"media_id", media.id},
                       {"url", service.wire.mediaUrl(media.id)},
                       {"filename", media.name},
                       {"mime_type", media.type},
                       {"file_size", media.size}};
    if (media.width) {
        answer["width"] = *media.width;
        answer["height"] = *media.height;
    }
    if (media.duration)
        answer["duration"] = *media.duration;
    return answer;
}

QJsonValue upload(Service& service, const Call& call) {
    static const std::map<QString, qint64> megabytes{
        {"image", 10}, {"video", 100}, {"audio", 25}, {"file", 256}};
    const auto limit = megabytes.find(call.segment("kind"));
    if (limit == megabytes.end())
        throw Refusal{404, "There is no such kind of files."};
    // Private files don't belong to a chat.
    const bool isPrivate = call.parameter("is_public") == "false";
    if (!isPrivate)
        service.chats.chat(call.parameter("conversation_id"), call.caller.id);
    const auto file = fileIn(call.request);
    if (file.bytes.size() > limit->second << 20)
        throw Refusal{413, "The file is too large."};
    Media media{.id = newId(), .owner = call.caller.id, .name = file.name, .type = file.type};
    if (!isPrivate)
        return described(service, keepAttachment(service.world, std::move(media), file.bytes));
    media.isPrivate = true;
    const auto& kept = keepFile(service.world, std::move(media), file.bytes);
    if (limit->first == "file")
        service.world.library.add({.id = kept.id, .saved = service.world.stamp()});
    return described(service, kept);
}

void send(const Service& service, const Media* media, const Reply& reply) {
    if (!media)
        return reply.refuse(404, "There is no such file.");
    if (media->isExpired(service.world.stamp()))
        return reply.refuse(410, "This file is no longer kept.");
    reply.file(service.world.fileOf(media->id), media->type.toUtf8());
}

} // namespace

const Media& keepFile(World& world, Media media, const QByteArray& bytes) {
    auto& kept = world.media.edit(world.storeMedia(std::move(media), bytes).id);
    describe(world, kept);
    return kept;
}

const Media& keepFile(World& world, const Call& call) {
    const auto file = fileIn(call.request);
    return keepFile(world, {.id = newId(), .owner = call.caller.id, .name = file.name, .type = file.type},
                    file.bytes);
}

const Media& keepAttachment(World& world, Media media, const QByteArray& bytes) {
    media.expires = world.stamp(attachmentLifetime);
    const auto& kept = keepFile(world, std::move(media), bytes);
    world.media.edit(kept.id).thumbnail = keepThumbnail(world, kept);
    return kept;
}

void serveMedia(Service& service) {
    service.api.upload("POST", "/media/{kind}", [&](const Call& call) { return upload(service, call); });
    // Anyone who knows the id can load the file, because clients load the files of chats without an access
    // token.
    service.server.route("GET", "/media/{id}", [&](const Request& request, const Reply& reply) {
        const auto* media = service.world.media.find(request.segment("id"));
        send(service, media && !media->isPrivate.value_or(false) ? media : nullptr, reply);
    });
    service.server.route("GET", "/api/v1/media/{id}", [&](const Request& request, const Reply& reply) {
        const auto& caller = service.api.caller(request);
        const auto* media = service.world.media.find(request.segment("id"));
        const bool isAllowed =
            media && (media->owner == caller.id || isInvited(service.world, *media, caller));
        send(service, isAllowed ? media : nullptr, reply);
    });
}

} // namespace service
