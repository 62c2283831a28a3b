#include "Invitation.h"

#include "APIRequest.h"
#include "Hosts.h"
#include "NetworkError.h"
#include "PhotoEncoding.h"
#include "PictureReader.h"
#include "PictureThreads.h"
#include "QRCodeReader.h"

#include <QRegularExpression>

namespace {

constexpr int contactToken = 22;
constexpr int maxGroupTokenLength = 128;

struct ContactReply {
    QString status;
};
BOOST_DESCRIBE_STRUCT(ContactReply, (), (status))

struct GroupReply {
    QString conversationId;
    bool joined;
    bool requested;
};
BOOST_DESCRIBE_STRUCT(GroupReply, (), (conversationId, joined, requested))

} // namespace

QString Invitation::address() const {
    return (kind == Kind::contact ? "vynos://invite/" : "vynos://join/") + token;
}

std::optional<Invitation> Invitation::of(const QString& text) {
    const QRegularExpression rule(QRegularExpression::anchoredPattern(
        "(?:https://(?:www\\.)?" + QRegularExpression::escape(withoutWww(Hosts::current().web)) +
        "/|vynos://)(invite|join)/([A-Za-z0-9_-]+)/?"));
    const auto match = rule.match(text.trimmed());
    const auto token = match.captured(2);
    const bool isContact = match.captured(1) == u"invite";
    if (!match.hasMatch() || (isContact ? token.size() != contactToken : token.size() > maxGroupTokenLength))
        return std::nullopt;
    return Invitation{isContact ? Kind::contact : Kind::group, token};
}

Task<Invitation> Invitation::scan(QString file) {
    // Large enough to find a code that is only a part of a larger photo.
    constexpr int maxSide = 3072;
    co_return co_await scan(
        co_await onPictureThread([file] { return PhotoEncoding::thumbnail(PictureReader(file), maxSide); }));
}

Task<Invitation> Invitation::scan(QImage picture) {
    const auto texts = co_await readQRCodes(picture);
    const auto found = texts.size() == 1 ? of(texts.first()) : std::nullopt;
    if (!found)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return *found;
}

Task<Invitation::Result> Invitation::accept(Invitation invitation, Session session) {
    using enum Result::Outcome;
    if (invitation.kind == Kind::contact) {
        const auto reply = co_await session.read<ContactReply>(
            APIRequest("/contacts/links/" + invitation.token, HTTPMethod::post));
        if (reply.status == u"pending" || reply.status == u"trusted")
            co_return Result{reply.status == u"trusted" ? added : requested, {}};
    } else {
        const auto reply = co_await session.read<GroupReply>(
            APIRequest("/conversations/join/" + invitation.token, HTTPMethod::post));
        if (reply.joined && !reply.conversationId.isEmpty())
            co_return Result{joined, reply.conversationId};
        if (reply.requested)
            co_return Result{requested, {}};
    }
    throw NetworkError(NetworkError::Kind::invalidResponse);
}
