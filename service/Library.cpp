#include "Library.h"

#include "Areas.h"
#include "Codes.h"
#include "Service.h"

namespace service {

namespace {

constexpr size_t pageSize = 50;

struct Visibility {
    bool isPublic;
};
BOOST_DESCRIBE_STRUCT(Visibility, (), (isPublic))

struct Recipient {
    std::optional<QString> userId;
    std::optional<QString> email;
};
BOOST_DESCRIBE_STRUCT(Recipient, (), (userId, email))

const LibraryFile& ownFile(const Service& service, const Call& call) {
    const auto id = call.segment("id");
    const auto* file = service.world.library.find(id);
    if (!file || service.world.media.find(id)->owner != call.caller.id)
        throw Refusal{404, "There is no such file."};
    return *file;
}

QString linkTo(const Service& service, const LibraryFile& file) {
    return "https://" + service.server.host() + "/f/" + file.id;
}

QJsonObject visibility(const Service& service, const LibraryFile& file, const Account& viewer) {
    QJsonObject visibility{{"id", file.id},
                           {"can_change_visibility", service.world.media.find(file.id)->owner == viewer.id},
                           {"is_public", file.isPublic}};
    if (file.isPublic)
        visibility["share_url"] = linkTo(service, file);
    return visibility;
}

/// Lists the caller's own files and those shared with the caller, the newest first. The cursor is the sort
/// key of the last one.
QJsonValue list(const Service& service, const Call& call) {
    const auto cursor = call.parameter("cursor");
    std::vector<std::pair<QString, const LibraryFile*>> files;
    for (const auto& [id, file] : service.world.library) {
        const auto& media = *service.world.media.find(id);
        const auto place = file.saved + '|' + id;
        if ((media.owner == call.caller.id || isInvited(service.world, media, call.caller)) &&
            (cursor.isEmpty() || place < cursor))
            files.emplace_back(place, &file);
    }
    std::ranges::sort(files, std::greater());
    const bool hasMore = files.size() > pageSize;
    files.resize(std::min(files.size(), pageSize));
    QJsonArray items;
    for (const auto& [place, file] : files) {
        const auto& media = *service.world.media.find(file->id);
        auto item = visibility(service, *file, call.caller);
        item["filename"] = media.name;
        item["saved_by_display_name"] = service.world.accounts.find(media.owner)->name;
        item["content_type"] = media.type;
        item["size_bytes"] = media.size;
        item["created_at"] = file->saved;
        items.append(item);
    }
    QJsonObject page{{"items", items}};
    if (hasMore)
        page["next_cursor"] = files.back().first;
    return page;
}

QJsonObject described(const Service& service, const LibraryFile& file, const FileInvitation& invitation) {
    QJsonObject answer{{"id", invitation.id},
                       {"accepted", invitation.userId.has_value()},
                       {"invitation_url", linkTo(service, file) + "?invitation=" + invitation.id}};
    if (invitation.email)
        answer["email"] = *invitation.email;
    if (const auto* account = service.world.accounts.find(invitation.userId.value_or(QString()))) {
        answer["user_id"] = account->id;
        answer["account_name"] = account->name;
    }
    return answer;
}

QJsonValue invitations(const Service& service, const Call& call) {
    const auto& file = ownFile(service, call);
    QJsonArray list;
    for (const auto& invitation : file.invitations)
        list.append(described(service, file, invitation));
    return list;
}

QJsonValue invite(Service& service, const Call& call) {
    const auto recipient = call.body<Recipient>();
    const auto& file = ownFile(service, call);
    if (recipient.userId.has_value() == recipient.email.has_value())
        throw Refusal{400, "Name an account or an e-mail address."};
    if (recipient.userId &&
        (recipient.userId == call.caller.id || !service.world.accounts.find(*recipient.userId)))
        throw Refusal{404, "There is no such person."};
    if (recipient.email)
        checkMailAddress(*recipient.email);
    for (const auto& known : file.invitations)
        if (known.userId == recipient.userId && known.email == recipient.email)
            return described(service, file, known);
    auto& all = service.world.library.edit(file.id).invitations;
    all.insert(all.begin(), {.id = newId(), .userId = recipient.userId, .email = recipient.email});
    return described(service, file, all.front());
}

QJsonValue withdraw(Service& service, const Call& call) {
    auto& all = service.world.library.edit(ownFile(service, call).id).invitations;
    if (std::erase_if(all, [&](const auto& one) { return one.id == call.segment("invitation"); }) == 0)
        throw Refusal{404, "There is no such invitation."};
    return QJsonObject();
}

void open(const Service& service, const Request& request, const Reply& reply) {
    const auto* media = sharedFile(service.world, request.segment("id"), request.parameter("invitation"));
    if (!media)
        return reply.refuse(404, "There is no such file.");
    reply.file(service.world.fileOf(media->id), media->type.toUtf8());
}

} // namespace

bool isInvited(const World& world, const Media& media, const Account& account) {
    const auto* file = world.library.find(media.id);
    return file &&
           std::ranges::any_of(file->invitations, [&](const auto& one) { return one.userId == account.id; });
}

const Media* sharedFile(const World& world, const QString& id, const QString& invitation) {
    const auto* file = world.library.find(id);
    const auto isNamed = [&](const FileInvitation& one) { return one.id == invitation; };
    const bool isShared = file && (file->isPublic || std::ranges::any_of(file->invitations, isNamed));
    return isShared ? world.media.find(id) : nullptr;
}

void serveFileLibrary(Service& service) {
    auto& api = service.api;
    api.route("GET", "/media/library", [&](const Call& call) { return list(service, call); });
    api.route("GET", "/media/{id}/info",
              [&](const Call& call) { return visibility(service, ownFile(service, call), call.caller); });
    api.route("PATCH", "/media/{id}", [&](const Call& call) {
        auto& file = service.world.library.edit(ownFile(service, call).id);
        file.isPublic = call.body<Visibility>().isPublic;
        return visibility(service, file, call.caller);
    });
    api.route("GET", "/media/{id}/invitations", [&](const Call& call) { return invitations(service, call); });
    api.route("POST", "/media/{id}/invitations", [&](const Call& call) { return invite(service, call); });
    api.route("DELETE", "/media/{id}/invitations/{invitation}",
              [&](const Call& call) { return withdraw(service, call); });
    service.server.route("GET", "/f/{id}",
                         [&](const Request& request, const Reply& reply) { open(service, request, reply); });
}

} // namespace service
