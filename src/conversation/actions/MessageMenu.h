#pragma once

#include "ChatMessage.h"
#include "Conversation.h"
#include "ProfileSubject.h"

/// What can be done with one message of the chat. A feature that adds to it has one entry in
/// `MessageMenuEntries.cpp`; an entry that opens a page names it, and `MessagePages.qml` has the page.
class MessageMenu : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// The message that all this is about.
    OBSERVED(QString, messageId)
    /// Which of the message's attachments was clicked; -1 for the whole message.
    OBSERVED(int, attachment)
    /// Who reacted to it: for `ReactionDetails`.
    DERIVED(QVariantList, chips)
    /// Who wrote it. Without a name there is nothing to tell of them.
    DERIVED(ProfileSubject, sender)
    DERIVED(bool, isTickle)

    // Of the last nudge from here
    DERIVED(QString, tickledName)
    DERIVED(bool, canRecallTickle)

public:
    struct Entry {
        enum class Kind {
            action,
            /// Between groups.
            line,
            /// A text that can't be chosen.
            note,
            /// Emoji to react with.
            reactions
        };

        Kind kind = Kind::action;
        QString title;
        QString icon;
        bool enabled = true;
        bool destructive = false;
        /// What it opens; empty for nothing.
        QString page;
        std::function<void()> work;
        /// Each with `emoji` and `own`. An empty one stands for all others.
        QVariantList emoji;
    };

    MessageMenu();

    /// The entries from top to bottom, as they are now.
    Q_INVOKABLE QVariantList open();
    /// One of those that `open` gave.
    Q_INVOKABLE void choose(int index);
    Q_INVOKABLE void react(const QString& emoji);
    /// Takes the message back, for everyone.
    Q_INVOKABLE void recall();
    /// Removes it for the user alone.
    Q_INVOKABLE void remove();

    Q_INVOKABLE bool canTickle() const;
    /// Nudges who wrote the message; `tickled` follows when that has worked.
    Q_INVOKABLE void tickle();
    Q_INVOKABLE void recallTickle();

Q_SIGNALS:
    void pageWanted(const QString& page);
    void tickled();

private:
    /// None when it is no longer held.
    std::optional<ChatMessage> message() const;
    std::vector<Entry> entriesOf(const ChatMessage& message) const;

    void showTickle(const ChatMessage& source, const ChatMessage& tickle);

    std::vector<Entry> entries;
    /// The message whose sender is being nudged.
    QString nudging;
    std::optional<ChatMessage> lastTickle;
    QPropertyNotifier roomChange;
};
