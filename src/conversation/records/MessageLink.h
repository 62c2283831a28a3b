#pragma once

#include <QJsonObject>
#include <QSet>
#include <QString>
#include <QUrl>
#include <boost/describe.hpp>
#include <optional>

/// Returns the encoded URL, as it is sent and compared.
QString absoluteString(const QUrl& url);
/// The host as a card shows it: without "www.", and encoded if it imitates another site.
QString cardHost(const QUrl& url);
/// Whether the address leads to a shared post or a mini app of this product.
bool isVynShare(const QUrl& url);

/// The data for a link's preview, as provided by the service.
struct LinkDetails {
    QString url;
    std::optional<QString> title;
    std::optional<QString> description;
    std::optional<QString> imageUrl;
    std::optional<QString> authorName;
    std::optional<QString> authorHandle;
    std::optional<QString> siteName;
    bool operator==(const LinkDetails&) const = default;

    /// The title of the link's card: the page's title or description, unless it only repeats the address. It
    /// is cleaned like a name, because the author of the page could use it to mislead.
    std::optional<QString> headline() const;
};
BOOST_DESCRIBE_STRUCT(LinkDetails, (),
                      (url, title, description, imageUrl, authorName, authorHandle, siteName))

/// A web link in a text.
struct WebLink {
    QUrl url;
    /// The address as spelled in the text, with encoded characters. Links are compared by it, here and on
    /// other devices, because `QUrl` changes the spelling of many addresses.
    QString address;
    bool operator==(const WebLink&) const = default;
};

/// The link of a message that is shown as a card, with the preview that its sender saw.
struct MessageLink {
    QString url;
    std::optional<LinkDetails> preview;
    /// The sender has removed the preview.
    bool dismissed = false;
    bool operator==(const MessageLink&) const = default;

    /// The first web link of a text.
    static std::optional<WebLink> first(const QString& text, const QSet<QUrl>& excluding = {});
    bool valid(const WebLink& link) const;
    /// Returns the JSON to send with a message with this text, or nothing if it is sent without a preview.
    std::optional<QJsonObject> payload(const QString& text) const;
};
BOOST_DESCRIBE_STRUCT(MessageLink, (), (url, preview, dismissed))
