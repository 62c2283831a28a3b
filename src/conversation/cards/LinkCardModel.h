#pragma once

#include "Conversation.h"
#include "LinkCard.h"
#include "SharedPromise.h"

/// The card of a link. Missing details are loaded while the card is visible.
class LinkCardModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    /// A `ChatLink`, or nothing if there is no card.
    OBSERVED(QVariant, link)
    OBSERVED(bool, seen)
    /// The card is in the composer, and its details are saved in the draft.
    OBSERVED(bool, composing)
    /// The card for `MessageContent`, or for a `LinkTile` in the composer.
    DERIVED(QVariantMap, card)
    /// The card that the link gets if the service knows its page. Empty when the details have been loaded.
    DERIVED(QVariantMap, likelyCard)

public:
    LinkCardModel();

private:
    /// Also returns nothing if `conversation` hasn't been set yet.
    std::optional<ChatLink> shown() const;
    void follow();
    void show(const KnownLink& found);
    void load();
    Task<> fetch(ChatLink link);
    void storePreview(const ChatLink& link, const LinkDetails& details, const QString& draft) const;

    KnownLink known;
    /// The key consists of the link's address and its `trustedOnly`.
    KeyedTask<std::pair<QString, bool>> loading;
};
