#include "Areas.h"
#include "Service.h"

#include <algorithm>

namespace service {

namespace {

bool isVisible(const Service& service, const Post& post, const QString& viewer) {
    const auto relation = service.contacts.relation(viewer, post.author);
    if (post.author == viewer)
        return true;
    return !service.contacts.isBlocked(viewer, post.author) && !relation.hideTheirPosts &&
           !service.contacts.relation(post.author, viewer).hideMyPosts &&
           (post.visibility == "public" || relation.isContact);
}

QJsonArray withAddresses(const Service& service, QJsonArray parts) {
    for (qsizetype index = 0; index < parts.size(); ++index) {
        auto part = parts[index].toObject();
        if (const auto media = part.take("media_id").toString(); !media.isEmpty())
            part["url"] = service.wire.mediaUrl(media);
        if (part.contains("media"))
            part["media"] = withAddresses(service, part["media"].toArray());
        parts[index] = part;
    }
    return parts;
}

QJsonObject shown(const Service& service, const Post& post) {
    const auto person = [&](const QString& id) {
        return service.wire.person(*service.world.accounts.find(id));
    };
    QJsonArray comments;
    for (const auto& comment : post.comments)
        comments.append(
            QJsonObject{{"id", comment.id}, {"author", person(comment.author)}, {"content", comment.text}});
    return {{"post", QJsonObject{{"id", post.id},
                                 {"author", QJsonObject{{"user", person(post.author)}}},
                                 {"content", withAddresses(service, post.content)},
                                 {"share_id", post.shareId},
                                 {"visibility", post.visibility},
                                 {"created_at", post.created}}},
            {"discussion", QJsonObject{{"comments", comments}}}};
}

/// Clients can also load a comment by its id, and then get it in the format of a post.
QJsonValue postOrComment(const Service& service, const Call& call) {
    const auto id = call.segment("post").toLower();
    for (const auto& [key, post] : service.world.posts) {
        if (!isVisible(service, post, call.caller.id))
            continue;
        if (key == id)
            return shown(service, post);
        for (const auto& comment : post.comments)
            if (comment.id == id)
                return shown(service, {.id = comment.id,
                                       .author = comment.author,
                                       .content = {QJsonObject{{"type", "text"}, {"text", comment.text}}},
                                       .visibility = post.visibility,
                                       .created = post.created});
    }
    throw Refusal{404, "There is no such post."};
}

QJsonValue saved(const Service& service, const Call& call) {
    std::vector<std::pair<QString, const Post*>> found;
    for (const auto& [id, post] : service.world.posts)
        if (const auto time = post.saved.find(call.caller.id);
            time != post.saved.end() && isVisible(service, post, call.caller.id))
            found.emplace_back(time->second, &post);
    std::ranges::sort(found, std::greater());
    const auto cursor = call.parameter("cursor");
    if (!cursor.isEmpty())
        std::erase_if(found, [&](const auto& entry) { return entry.first >= cursor; });
    const auto limit = size_t(call.number("limit", 20, 1, 100));
    const bool hasMore = found.size() > limit;
    found.resize(std::min(found.size(), limit));
    QJsonArray entries;
    for (const auto& [time, post] : found)
        entries.append(shown(service, *post));
    QJsonObject page{{"entries", entries}, {"has_more", hasMore}};
    if (hasMore)
        page["cursor"] = found.back().first;
    return page;
}

QJsonValue bookmark(Service& service, const Call& call, bool isSaved) {
    const auto* post = service.world.posts.find(call.segment("post").toLower());
    if (!post || !isVisible(service, *post, call.caller.id))
        throw Refusal{404, "There is no such post."};
    auto& changed = service.world.posts.edit(post->id).saved;
    if (isSaved)
        changed.emplace(call.caller.id, service.world.stamp());
    else
        changed.erase(call.caller.id);
    return QJsonObject();
}

} // namespace

void servePosts(Service& service) {
    auto& api = service.api;
    api.route("GET", "/posts/{post}", [&](const Call& call) { return postOrComment(service, call); });
    api.route("GET", "/feed/bookmarks", [&](const Call& call) { return saved(service, call); });
    api.route("POST", "/posts/{post}/bookmark",
              [&](const Call& call) { return bookmark(service, call, true); });
    api.route("DELETE", "/posts/{post}/bookmark",
              [&](const Call& call) { return bookmark(service, call, false); });
}

} // namespace service
