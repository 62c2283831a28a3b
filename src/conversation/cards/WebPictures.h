#pragma once

#include "Http.h"
#include "Session.h"

/// Loads pictures of linked pages directly from the web, without sign-in, cookies and redirects, and never
/// from this computer or its network.
class WebPictures : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Returns nothing if pictures may not be loaded from this address.
    static std::optional<QUrl> address(const QString& text);

    /// Returns the file of the picture. Throws if it can't be loaded.
    Task<QByteArray> fetch(QUrl url);

private:
    HttpSession web;
};
