#include "LinkDestination.h"

#include "Hosts.h"
#include "MessageLink.h"

#include <QRegularExpression>

std::optional<LinkDestination> LinkDestination::of(const QUrl& link) {
    const auto path = link.path(QUrl::FullyEncoded);
    if (link.scheme() != u"https" || !Hosts::current().isWeb(link) || link.hasQuery() || link.hasFragment())
        return std::nullopt;
    if (const auto invitation = Invitation::of(absoluteString(link)))
        return LinkDestination{*invitation};
    static const QRegularExpression group(
        QRegularExpression::anchoredPattern("/group/invitation/([0-9A-Fa-f-]{36})/?"));
    const QUuid id(group.match(path).captured(1));
    return id.isNull() ? std::nullopt : std::optional(LinkDestination{PrivateGroup{id}});
}
