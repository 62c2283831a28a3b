#include "Areas.h"
#include "Service.h"

namespace service {

void serveMedia(Service& service) {
    // Whoever knows the id may see it: pictures are loaded without a token.
    service.server.route("GET", "/media/{id}", [&](const Request& request, const Reply& reply) {
        const auto* media = service.world.media.find(request.segment("id"));
        if (!media)
            return reply.refuse(404, "There is no such file.");
        reply.file(service.world.fileOf(media->id), media->type.toUtf8());
    });
}

} // namespace service
