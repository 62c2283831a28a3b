#include "ProfileCodeModel.h"

#include "APIRequest.h"
#include "Clipboard.h"
#include "Hosts.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "QRCode.h"

#include <QRegularExpression>

namespace {

struct Link {
    QString url;
};
BOOST_DESCRIBE_STRUCT(Link, (), (url))

bool isInvitation(const QString& address) {
    const auto host = QRegularExpression::escape(Hosts::current().web);
    const QRegularExpression form(QRegularExpression::anchoredPattern("(?:https://(?:www\\.)?" + host +
                                                                      "|vynos:/)/invite/[A-Za-z0-9_-]{22}"));
    return form.match(address).hasMatch();
}

} // namespace

Task<QUrl> personalContactLink(Session session, std::optional<QUrl> replacing) {
    if (!replacing)
        co_await session.get<PendingWork>().changesEnded();
    const auto request = replacing ? APIRequest("/contacts/link/replace", HTTPMethod::post)
                                         .json({{"expected_url", replacing->toString(QUrl::FullyEncoded)}})
                                   : APIRequest("/contacts/link", HTTPMethod::get);
    const auto address = (co_await session.read<Link>(request)).url;
    const QUrl link(address);
    if (!isInvitation(address) || !link.isValid() || link == replacing)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return link;
}

void ProfileCodeModel::fetch(std::optional<QUrl> replacing) {
    link = QString();
    failed = false;
    copied = false;
    saving.error = QString();
    scope.start(read(app->session(), std::move(replacing)));
}

Task<> ProfileCodeModel::read(Session session, std::optional<QUrl> replacing) {
    try {
        link = (co_await personalContactLink(session, std::move(replacing))).toString(QUrl::FullyEncoded);
    } catch (const std::exception&) {
        failed = true;
    }
}

void ProfileCodeModel::copy() {
    Clipboard().copy(link);
    copied = true;
}

void ProfileCodeModel::save() {
    saving.begin([this] { return saveQRCode(link, tr("My QR Code.png")); });
}

#include "moc_ProfileCodeModel.cpp"
