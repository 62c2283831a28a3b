#pragma once

#include <QUrl>
#include <optional>

class Service;

namespace service {

/// What a link to this service is about, for whoever has it.
struct PublicPage {
    QString title;
    QString text;
};

/// None for links that don't work, and for those of other places.
std::optional<PublicPage> publicPage(const Service& service, const QUrl& link);

} // namespace service
