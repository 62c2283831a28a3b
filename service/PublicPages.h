#pragma once

#include <QUrl>
#include <optional>

class Service;

namespace service {

/// The preview of a link to this service, which anyone with the link can see.
struct PublicPage {
    QString title;
    QString text;
};

/// Returns nothing if the link doesn't work or leads to another host.
std::optional<PublicPage> publicPage(const Service& service, const QUrl& link);

} // namespace service
