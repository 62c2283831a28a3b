#pragma once

#include "Conversation.h"
#include "HistoryPage.h"

#include <functional>
#include <span>

/// An entry in the menu of a message.
struct MenuEntry {
    enum class Kind {
        action,
        /// A separator between groups.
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
    /// The page that the entry opens, for `MessagePages.open`, or empty.
    QString page;
    QVariantMap values;
    std::function<void()> work;
    /// The emoji of a row for reactions, each with `emoji` and `own`. An empty one opens the list of all
    /// others.
    QVariantList emoji;
};

/// A message in its chat, as features get it.
struct ShownMessage {
    SharedMessage message;
    Conversation& conversation;
    /// The index of the attachment that was clicked, or -1 for the whole message.
    int attachment = -1;
    /// The selected part of the message's text, or empty.
    QString selected;

    /// Whether people can react to the message and reply to it.
    bool answerable() const { return !message->isDecision() && message->supported(); }
};

/// What a feature adds to messages: elements, and entries in their menu. `MessageFeatures.cpp` lists all
/// features in their order.
///
/// A new kind of message, for example a poll, is a folder with
/// - `PollFeature.cpp`, which defines `extern const MessageFeature pollFeature`. `MessageContent::other`
///   contains the JSON of kinds that have no fields in `MessageContent`. The `text` in this JSON is shown in
///   lists, and can be quoted and forwarded.
/// - `PollElement.qml`, the view for the element {"kind": "poll", …}. Its properties are the other fields of
///   the element, and `content`, the `MessageContent` around it, which provides the chat and its look.
/// - `PollPage.qml`, if there is a page to open, by `content.wanted("PollPage", { … })` or by the `page` of a
///   menu entry. It gets these values, and those that describe the chat: see `MessagePages.open`.
///
/// Also add `pollFeature` to the list in `MessageFeatures.cpp`.
struct MessageFeature {
    /// A centred line that is shown instead of a bubble, for example for an event in the chat.
    struct Line {
        QString text;
        /// An element for `MessageContent`, or empty if the text is enough.
        QVariantMap view;
    };

    /// Elements for `MessageContent`.
    struct Parts {
        /// Replaces the text of the message.
        QVariantMap replacement;
        /// Shows the text in another way. Left out if another feature replaces the text.
        QVariantMap styledText;
        QVariantList below;
        /// Shown below the elements of all features.
        QVariantList last;
    };

    Line (*line)(const ShownMessage&) = nullptr;
    Parts (*parts)(const ShownMessage&) = nullptr;
    std::vector<MenuEntry> (*entries)(const ShownMessage&) = nullptr;
    /// What screen readers add to the message's text.
    QString (*spoken)(const ShownMessage&) = nullptr;
};

/// All features, in the order of their elements.
std::span<const MessageFeature* const> messageFeatures();
