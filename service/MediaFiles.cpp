#include "MediaFiles.h"

#include "Areas.h"
#include "Form.h"
#include "Service.h"

#include <QImageReader>
#include <QTemporaryFile>

namespace service {

namespace {

QJsonValue upload(Service& service, const Call& call) {
    static const std::map<QString, qint64> megabytes{
        {"image", 10}, {"video", 100}, {"audio", 25}, {"file", 256}};
    const auto limit = megabytes.find(call.segment("kind"));
    if (limit == megabytes.end())
        throw Refusal{404, "There is no such kind of files."};
    service.chats.chat(call.parameter("conversation_id"), call.caller.id);
    if (call.request.file->size() > (limit->second + 1) << 20)
        throw Refusal{413, "The file is too large."};
    const auto& media = keepFile(service.world, call);
    QJsonObject answer{{"media_id", media.id},
                       {"url", service.wire.mediaUrl(media.id)},
                       {"filename", media.name},
                       {"mime_type", media.type},
                       {"file_size", media.size}};
    if (media.width) {
        answer["width"] = *media.width;
        answer["height"] = *media.height;
    }
    return answer;
}

} // namespace

const Media& keepFile(World& world, const Call& call) {
    const auto file = fileIn(call.request);
    const auto& media = world.keep(
        {.id = newId(), .owner = call.caller.id, .name = file.name, .type = file.type}, file.bytes);
    if (const auto size = QImageReader(world.fileOf(media.id)).size(); size.isValid()) {
        auto& picture = world.media.edit(media.id);
        picture.width = size.width();
        picture.height = size.height();
    }
    return media;
}

void serveMedia(Service& service) {
    service.api.upload("POST", "/media/{kind}", [&](const Call& call) { return upload(service, call); });
    // Whoever knows the id may see it: pictures are loaded without a token.
    service.server.route("GET", "/media/{id}", [&](const Request& request, const Reply& reply) {
        const auto* media = service.world.media.find(request.segment("id"));
        if (!media)
            return reply.refuse(404, "There is no such file.");
        reply.file(service.world.fileOf(media->id), media->type.toUtf8());
    });
}

} // namespace service
