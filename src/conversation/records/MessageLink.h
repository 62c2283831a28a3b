#pragma once

#include <QJsonObject>
#include <QSet>
#include <QString>
#include <QUrl>
#include <boost/describe.hpp>
#include <optional>

/// An address as it travels and is compared.
QString absoluteString(const QUrl& url);
/// The host as a card shows it: without "www.".
QString cardHost(const QUrl& url);
/// Whether the address leads to a shared post or a mini app of this product.
bool isVynShare(const QUrl& url);

/// What the service knows about a link.
struct LinkDetails {
    QString url;
    std::optional<QString> title;
    std::optional<QString> description;
    std::optional<QString> imageUrl;
    std::optional<QString> authorName;
    std::optional<QString> authorHandle;
    std::optional<QString> siteName;
    bool operator==(const LinkDetails&) const = default;

    /// What a card has for a title: one that says more than the address. Whoever wrote the page chose it, so
    /// it is shown as a name is.
    std::optional<QString> headline() const;
};
BOOST_DESCRIBE_STRUCT(LinkDetails, (),
                      (url, title, description, imageUrl, authorName, authorHandle, siteName))

/// A web link in a text.
struct WebLink {
    QUrl url;
    /// As the text spells it. Links are compared by this, here and on other devices, and `QUrl` writes many
    /// in another way.
    QString address;
    bool operator==(const WebLink&) const = default;
};

/// The link of a message that is shown as a card, with the preview that its sender saw.
struct MessageLink {
    QString url;
    std::optional<LinkDetails> preview;
    /// The sender took the preview away.
    bool dismissed = false;
    bool operator==(const MessageLink&) const = default;

    /// The first web link of a text.
    static std::optional<WebLink> first(const QString& text, const QSet<QUrl>& excluding = {});
    bool valid(const WebLink& link) const;
    /// What a message with this text carries of it, as the service reads it.
    std::optional<QJsonObject> payload(const QString& text) const;
};
BOOST_DESCRIBE_STRUCT(MessageLink, (), (url, preview, dismissed))
