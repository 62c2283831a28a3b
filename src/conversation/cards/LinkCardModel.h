#pragma once

#include "Answer.h"
#include "Conversation.h"
#include "LinkCard.h"

/// The card of a link. While it is seen, it has fetched what is missing.
class LinkCardModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// A `ChatLink`; none while there is no card.
    OBSERVED(QVariant, link)
    OBSERVED(bool, seen)
    /// It stands in the composer: what it finds goes with the draft.
    OBSERVED(bool, composing)
    /// For `MessageContent`, in the composer for a `LinkTile`.
    DERIVED(QVariantMap, card)
    /// The one that it becomes if the service knows the page; none when that is settled.
    DERIVED(QVariantMap, likelyCard)

public:
    LinkCardModel();

private:
    /// None before the chat is known, too.
    std::optional<ChatLink> shown() const;
    void follow();
    void show(const KnownLink& found);
    void load();
    Task<> fetch(ChatLink link);
    void keep(const ChatLink& link, const LinkDetails& details, const QString& draft) const;

    KnownLink known;
    std::vector<QPropertyNotifier> changes;
    /// By the link's address.
    KeyedTask<std::pair<QString, bool>> loading;
};
