#include "NoticePost.h"

#include "APIRequest.h"
#include "Hosts.h"
#include "Json.h"
#include "MessageLink.h"
#include "NetworkError.h"
#include "Translated.h"

#include <QRegularExpression>
#include <algorithm>

namespace {

QVariantMap item(const char* kind, const QString& text, const QUrl& address = {}) {
    return {{"kind", kind}, {"text", text}, {"address", address}};
}

} // namespace

std::optional<QString> NoticePost::Part::bodyText() const {
    return description ? description : text;
}

std::vector<NoticePost::Part> NoticePost::Part::attachments() const {
    if (media)
        return *media;
    return url ? std::vector{*this} : std::vector<Part>();
}

QString NoticePost::Part::label() const {
    return type == u"image"   ? translated(QT_TRANSLATE_NOOP("Vyn", "Photo"))
           : type == u"video" ? translated(QT_TRANSLATE_NOOP("Vyn", "Video"))
                              : QString();
}

QString NoticePost::Part::linkText() const {
    // A link needs a visible text.
    for (const auto& text : {title.value_or(QString()), label()})
        if (!text.trimmed().isEmpty())
            return text;
    return cardHost(destination());
}

QUrl NoticePost::Part::destination() const {
    // Check the text, because `QUrl` converts the scheme to lower case.
    if (!url || !url->startsWith("https:"))
        return {};
    const QUrl parsed(*url, QUrl::StrictMode);
    const bool isPlain = parsed.isValid() && !parsed.host().isEmpty() && parsed.userInfo().isEmpty();
    return isPlain ? parsed : QUrl();
}

Task<NoticePost> NoticePost::load(Session session, QUuid id) {
    auto loaded = co_await session.read<NoticePost>(
        APIRequest("/posts/" + id.toString(QUuid::WithoutBraces), HTTPMethod::get));
    if (loaded.post.id != id)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return loaded;
}

std::optional<NoticePost::Comment> NoticePost::comment(const QUuid& id) const {
    if (!discussion)
        return std::nullopt;
    const auto found = std::ranges::find(discussion->comments, id, &Comment::id);
    return found == discussion->comments.end() ? std::nullopt : std::optional(*found);
}

NoticePost::Comment NoticePost::asComment(const QUuid& id) const {
    if (post.id != id)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    QStringList texts;
    for (const auto& part : post.content)
        if (const auto text = part.bodyText())
            texts += *text;
    const auto content = texts.join('\n');
    if (content.trimmed().isEmpty())
        throw NetworkError(NetworkError::Kind::unavailable);
    return {.id = id, .author = post.author.user, .content = content};
}

QUrl NoticePost::publicLink() const {
    static const QRegularExpression plain(QRegularExpression::anchoredPattern("[A-Za-z0-9_-]+"));
    if (post.visibility != u"public" || !post.shareId || !plain.match(*post.shareId).hasMatch())
        return {};
    return QUrl("https://" + Hosts::current().web + "/p/" + *post.shareId);
}

QString NoticePost::summary() const {
    QStringList texts;
    for (const auto& part : post.content)
        for (const auto& text : {part.title.value_or(QString()), part.bodyText().value_or(QString())})
            if (!text.isEmpty())
                texts.append(text);
    if (!texts.isEmpty())
        return texts.join(" · ");
    for (const auto& part : post.content)
        for (const auto& attachment : part.attachments())
            if (const auto label = attachment.label(); !label.isEmpty())
                return label;
    return translated(QT_TRANSLATE_NOOP("Vyn", "Post"));
}

QString NoticePost::photo() const {
    for (const auto& part : post.content)
        for (const auto& attachment : part.attachments())
            if (attachment.type == u"image")
                return attachment.destination().toString();
    return {};
}

QVariantList NoticePost::items() const {
    QVariantList items;
    for (const auto& part : post.content) {
        // If there is a URL, the title is the text of its link.
        if (const auto title = part.title.value_or(QString()); !title.isEmpty() && !part.url)
            items.append(item("title", title));
        if (const auto text = part.bodyText().value_or(QString()); !text.isEmpty())
            items.append(item("text", text));
        for (const auto& attachment : part.attachments()) {
            const auto address = attachment.destination();
            if (!address.isEmpty())
                items.append(item("link", attachment.linkText(), address));
            else if (!isPublic())
                items.append(item("note", translated(QT_TRANSLATE_NOOP("Vyn", "Attachment unavailable"))));
        }
    }
    return items;
}

QVariantList NoticePost::comments() const {
    QVariantList list;
    for (const auto& comment : discussion.value_or(Discussion()).comments)
        list.append(QVariantMap{{"id", comment.id.toString(QUuid::WithoutBraces)},
                                {"author", comment.author.name()},
                                {"text", comment.content}});
    return list;
}

#include "moc_NoticePost.cpp"
