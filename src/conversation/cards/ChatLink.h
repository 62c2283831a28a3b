#pragma once

#include "MessageLink.h"

struct ChatMessage;

/// Like `cardHost`, but a long name is shortened at its beginning: its end says who owns the site.
QString shownHost(const QUrl& url);

/// The link of a message, or of a draft, that is shown as a card.
struct ChatLink {
    struct Choice {
        /// The preview that the sender has chosen or removed.
        const MessageLink* selection = nullptr;
        bool trustedOnly = false;
        QSet<QUrl> excluding;
    };
    struct Label {
        QString title;
        QString source;
    };

    QUrl url;
    /// The link as it is written in the text.
    QString address;
    /// The preview that the sender has seen.
    std::optional<LinkDetails> supplied;
    /// Ignore the sender's preview, and only request previews that the service trusts.
    bool trustedOnly = false;
    /// The text consists only of the link.
    bool standalone = false;
    bool operator==(const ChatLink&) const = default;

    /// Whether the link leads to a post on a social network.
    bool isPost() const;

    /// Returns nothing if there is no link, or if the sender has removed its preview.
    static std::optional<ChatLink> of(const QString& text, const Choice& choice);
    static std::optional<ChatLink> of(const ChatMessage& message, bool own);

    /// The title and the source for a card, with or without `details`.
    Label label(const std::optional<LinkDetails>& details) const;
};
