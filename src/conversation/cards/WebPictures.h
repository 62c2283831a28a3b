#pragma once

#include "Http.h"
#include "Session.h"

class QHostAddress;

/// Fetches pictures that pages name, straight from the web: without sign-in, cookies and redirects, and never
/// from this computer or its network.
class WebPictures : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// None for an address from which nothing is fetched.
    static std::optional<QUrl> address(const QString& text);
    static bool isPublic(const QHostAddress& address);

    /// The picture's file. Throws when it can't be had.
    Task<QByteArray> fetch(QUrl url);

private:
    HttpSession web;
};
