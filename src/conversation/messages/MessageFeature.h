#pragma once

#include "Conversation.h"
#include "HistoryPage.h"

#include <functional>
#include <span>

/// An entry in the menu of a message.
struct MenuEntry {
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
    /// What it opens, by the name and with the values that `MessagePages.open` takes; empty for nothing.
    QString page;
    QVariantMap values;
    std::function<void()> work;
    /// Each with `emoji` and `own`. An empty one stands for all others.
    QVariantList emoji;
};

/// A message in its chat, for those that add to it.
struct ShownMessage {
    SharedMessage message;
    Conversation& room;
    /// Which of its attachments was clicked; -1 for the whole message.
    int attachment = -1;
    /// What is selected of its words; empty for nothing.
    QString selected;

    /// It says something that people can react to and answer.
    bool answerable() const { return !message->isDecision() && message->supported(); }
};

/// What a feature adds to messages: parts of them, and entries in their menu. Each feature has its own, and
/// `MessageFeatures.cpp` puts them in order.
///
/// A new kind of message, say a poll, is a folder with
/// - `PollFeature.cpp`, which defines `extern const MessageFeature pollFeature`. What the service sends of a
///   kind that no record knows stands in `MessageContent::other`; its `text` is what lists show, and what can
///   be quoted and forwarded.
/// - `PollElement.qml`, the view of a part {"kind": "poll", …}. It gets the other fields of the part, and the
///   `content` that it stands in, with the chat and its look.
/// - `PollPage.qml`, if it opens one, by `content.wanted("Poll", { … })` or an entry's `page`. It gets those
///   values, and `pages` with the chat and the message: see `MessagePages.qml`.
/// and `pollFeature` in the list of `MessageFeatures.cpp`.
struct MessageFeature {
    /// Stands in the place of a bubble, in the middle of the list: an event in the chat.
    struct Line {
        QString text;
        /// As `MessageContent` takes it; empty where the text alone is shown.
        QVariantMap view;
    };

    /// As `MessageContent` takes them.
    struct Parts {
        /// In the place of the message's words.
        QVariantMap instead;
        /// The words in another form. It goes with them where something stands in their place.
        QVariantMap words;
        QVariantList below;
        /// Below the parts of all features.
        QVariantList last;
    };

    Line (*line)(const ShownMessage&) = nullptr;
    Parts (*parts)(const ShownMessage&) = nullptr;
    std::vector<MenuEntry> (*entries)(const ShownMessage&) = nullptr;
    /// What screen readers say of the row after the message's words.
    QString (*spoken)(const ShownMessage&) = nullptr;
};

/// From top to bottom.
std::span<const MessageFeature* const> messageFeatures();
