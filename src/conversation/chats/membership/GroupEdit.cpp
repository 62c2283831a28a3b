#include "GroupEdit.h"

#include "ChatDetails.h"
#include "NetworkError.h"

namespace {

constexpr qsizetype maxPhotoSize = 5 << 20;

void check(bool isSound) {
    if (!isSound)
        throw NetworkError(NetworkError::Kind::invalidResponse);
}

struct Requests {
    QString path;

    APIRequest operator()(const GroupEdit::Details& details) const {
        QJsonObject changed;
        if (const auto& name = details.name) {
            check(!name->trimmed().isEmpty() && GroupEdit::length(*name) <= GroupEdit::maxNameLength);
            changed.insert("name", *name);
        }
        if (const auto& description = details.description) {
            check(GroupEdit::length(*description) <= GroupEdit::maxTextLength);
            changed.insert("description", *description);
        }
        check(!changed.isEmpty());
        return APIRequest(path, HTTPMethod::patch).json(changed);
    }

    APIRequest operator()(const GroupEdit::Photo& photo) const {
        check(!photo.content.isEmpty() && photo.content.size() <= maxPhotoSize);
        return APIRequest(path + "/avatar", HTTPMethod::post)
            .multipart("avatar.jpg", "image/jpeg", photo.content);
    }

    APIRequest operator()(const GroupEdit::Announcement& announcement) const {
        const auto& text = announcement.text;
        check(GroupEdit::length(text) <= GroupEdit::maxTextLength);
        if (text.isEmpty())
            return {path + "/announcement", HTTPMethod::delete_};
        return APIRequest(path + "/announcement", HTTPMethod::post).json({{"text", text}});
    }
};

} // namespace

APIRequest GroupEdit::request(const ChatDetails& details, const QString& account) const {
    const bool isForAll = std::holds_alternative<Details>(change);
    if (!details.member(account) || (!isForAll && !details.managesGroup(account)))
        throw NetworkError(NetworkError::Kind::unavailable);
    return std::visit(Requests{"/conversations/" + pathSegment(details.id)}, change);
}

bool GroupEdit::isIncludedIn(const ChatDetails& details) const {
    const auto group = details.metadata.value_or(ChatDetails::Details());
    if (const auto* const texts = std::get_if<Details>(&change))
        return (!texts->name || group.name == texts->name) &&
               (!texts->description || group.description.value_or(QString()) == *texts->description);
    const auto* const announcement = std::get_if<Announcement>(&change);
    return announcement && group.announcementText.value_or(QString()) == announcement->text;
}
