#pragma once

#include "MessageLink.h"

struct ChatMessage;

/// The link of a message, or of a draft, that is shown as a card.
struct ChatLink {
    struct Choice {
        /// What the sender chose to show of the link.
        const MessageLink* selection = nullptr;
        bool trustedOnly = false;
        QSet<QUrl> excluding;
    };
    struct Label {
        QString title;
        QString source;
    };

    QUrl url;
    /// As the text spells it.
    QString address;
    /// What the sender saw of it.
    std::optional<LinkDetails> supplied;
    /// What the sender says of it doesn't count.
    bool trustedOnly = false;
    /// The text is nothing but the link.
    bool standalone = false;
    bool operator==(const ChatLink&) const = default;

    /// None where the sender took the preview away.
    static std::optional<ChatLink> of(const QString& text, const Choice& choice);
    static std::optional<ChatLink> of(const ChatMessage& message, bool own);

    /// What a card calls it, with what is known of it.
    Label label(const std::optional<LinkDetails>& details) const;
};
