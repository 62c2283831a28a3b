#include "ArtifactLink.h"
#include "AttachmentActions.h"
#include "CallSessions.h"
#include "ChatDecision.h"
#include "ChatDownloads.h"
#include "ChatDraft.h"
#include "ChatFeedback.h"
#include "Clock.h"
#include "DateText.h"
#include "Desktop.h"
#include "MediaCache.h"
#include "Membership.h"
#include "MessageMenu.h"
#include "MessagePins.h"
#include "MessageReaction.h"
#include "MessageReaders.h"
#include "MessageRules.h"
#include "MessageSticker.h"
#include "MessageTranslations.h"
#include "SavedMessages.h"
#include "SenderProfile.h"
#include "UserStickers.h"

#include <QClipboard>
#include <QGuiApplication>

// The menu from top to bottom. Each entry says when it is there, and when it can be chosen.

namespace {

using Entry = MessageMenu::Entry;

Entry reactionRow(const ChatMessage& message, const QString& account, const QStringList& emoji) {
    Entry row{.kind = Entry::Kind::reactions};
    for (const auto& one : emoji)
        row.emoji.append(QVariantMap{{"emoji", one}, {"own", message.hasReaction(one, account)}});
    return row;
}

QSet<QString> peopleIn(const Conversation& room) {
    QSet<QString> people;
    for (const auto& member : room.membership.members())
        if (member.user && member.user->kind == u"person")
            people.insert(member.userId);
    return people;
}

/// None when the file can't be had any more.
std::vector<Entry> fileEntries(Conversation& chat, const MessagePart& file) {
    const auto& cache = chat.get<MediaCache>();
    const auto source = cache.source(file);
    if (!source)
        return {};
    auto& actions = chat.get<AttachmentActions>();
    const bool isFree = !chat.get<ChatDownloads>().active(file.mediaKey());
    const auto entry = [&](const QString& title, const QString& icon,
                           void (AttachmentActions::*work)(const MessagePart&)) {
        return Entry{.title = title, .icon = icon, .enabled = isFree, .work = [&actions, file, work] {
                         (actions.*work)(file);
                     }};
    };
    const Entry line{.kind = Entry::Kind::line};

    std::vector list{line,
                     entry(MessageMenu::tr("Save As…"), "vyn-symbol-download", &AttachmentActions::save)};
    if (!source->isLocalFile())
        list.push_back(
            {.title = MessageMenu::tr("Open original"), .work = [source] { openAddress(*source); }});
    if (file.stickerId)
        return list;
    list.push_back(line);
    list.push_back(entry(MessageMenu::tr("Preview"), "eye", &AttachmentActions::preview));
    list.push_back(entry(MessageMenu::tr("Copy File"), "vyn-symbol-copy", &AttachmentActions::copy));
    list.push_back(entry(cache.savedFile(file).isEmpty() ? MessageMenu::tr("Download and Show in Folder")
                                                         : MessageMenu::tr("Show in Folder"),
                         "folder", &AttachmentActions::reveal));
    return list;
}

/// Rows that tell of an event have no menu.
bool isEvent(const ChatMessage& message) {
    const auto& decision = message.content.decision;
    return spokenSession(message) || message.recalled() || message.content.contentType == u"activity" ||
           message.approvalNotice() || (decision && decision->approval() && decision->result());
}

} // namespace

std::vector<Entry> MessageMenu::entriesOf(const ChatMessage& message) const {
    auto* const chat = room.value();
    const auto& account = chat->accountID();
    const bool recalls = message.canRecall(chat->chat, account, peopleIn(*chat), Clock::date());
    const Entry recall{
        .title = tr("Recall"), .icon = "vyn-symbol-undo", .destructive = true, .page = "recall"};
    if (message.content.contentType == u"tickle")
        return recalls ? std::vector{recall} : std::vector<Entry>();
    if (isEvent(message))
        return {};

    std::vector<Entry> list;
    const auto add = [&](bool shown, Entry entry) {
        if (shown)
            list.push_back(std::move(entry));
    };
    const Entry line{.kind = Entry::Kind::line};

    const bool answers = !message.isDecision() && message.supported();
    add(answers, reactionRow(message, account, {"👍", "❤️", "😂", "😮", "😢", "🙏"}));
    add(answers, reactionRow(message, account, {"🎉", "👀", "🔥", "😎", "🩷", ""}));
    add(answers, line);
    add(answers && !MessageReaction::groups(message.reactions).empty(),
        {.title = tr("Reaction Details…"), .icon = "vyn-symbol-people", .page = "reactions"});
    add(answers, {.title = tr("Quote"),
                  .icon = "vyn-symbol-quote-circle",
                  .enabled = !chat->membership.postingRestriction(),
                  .work = [chat, message] { chat->draft.chooseQuote(&message); }});
    add(answers, {.title = tr("View Replies"), .icon = "bubble.left.and.bubble.right", .page = "replies"});
    add(answers && canAskVyn(message), {.title = tr("Ask Vyn…"), .icon = "sparkles", .page = "ask"});
    add(answers && canForward(message),
        {.title = tr("Forward…"), .icon = "vyn-symbol-forward", .page = "forward"});

    const auto text = bubbleText(message);
    add(!text.isEmpty(), {.title = tr("Copy"), .icon = "vyn-symbol-copy", .work = [text] {
                              QGuiApplication::clipboard()->setText(text);
                          }});
    auto& translations = chat->get<MessageTranslations>();
    const auto translation = translations.of(message);
    const bool translated = translation && (translation->state == MessageTranslations::State::shown ||
                                            translation->state == MessageTranslations::State::loading);
    add(!text.isEmpty() && selectable(message) && !(message.metadata && message.metadata->artifactAction),
        {.title = translated ? tr("Hide Translation") : tr("Translate"),
         .icon = "vyn-symbol-translate",
         .work = [&translations, message, translated] {
             translated ? translations.hide(message) : translations.translate(message);
         }});

    add(selectable(message), {.title = tr("Remind Me…"), .icon = "vyn-symbol-clock", .page = "reminder"});
    auto& pins = chat->get<MessagePins>();
    const bool pinned = message.pinned == true;
    add(pins.canPin(message), {.title = pinned ? tr("Unpin") : tr("Pin"),
                               .icon = pinned ? "pin.slash" : "pin",
                               .enabled = pins.changing.value().isEmpty(),
                               .work = [&pins, message, pinned] { pins.change(!pinned, message); }});
    auto& stickers = chat->session.get<UserStickers>();
    auto& saves = chat->session.get<SavedMessages>();
    const bool saved = saves.contains(message);
    add(canSaveLocally(message),
        {.title = saved ? tr("Saved") : tr("Save"),
         .icon = saved ? "vyn-symbol-star-filled" : "vyn-symbol-star",
         .enabled = !saved && !saves.busy && !saves.unavailable,
         .work = [&saves, chat, message] { saves.save({message}, chat->shared_from_this()); }});
    const auto sticker = ::sticker(message);
    const bool isOwnSticker = sticker && stickers.holds(*sticker->stickerId);
    add(sticker && sticker->mediaURL(),
        {.title = isOwnSticker ? tr("In My stickers") : tr("Add to My stickers"),
         .icon = isOwnSticker ? "vyn-symbol-heart-filled" : "vyn-symbol-heart",
         .enabled = !isOwnSticker && !stickers.busy,
         .work = [&stickers, chat, message] { stickers.keep(message, *chat); }});
    add(ChatFeedback::about(*chat, &message).has_value(),
        {.title = tr("Feedback…"), .icon = "vyn-symbol-exclamation-message", .page = "feedback"});
    add(senderProfile(message).has_value(),
        {.title = tr("View profile"), .icon = "vyn-symbol-person-circle", .page = "profile"});
    add(offersReaderList(message, chat->chat, account),
        {.title = tr("Message info"), .icon = "vyn-symbol-info-circle", .page = "readers"});
    add(selectable(message), {.title = tr("Select…"), .icon = "vyn-symbol-checklist", .page = "select"});

    const auto attachments = message.content.attachments();
    if (size_t(attachment) < attachments.size())
        std::ranges::move(fileEntries(*chat, attachments[size_t(attachment)]), std::back_inserter(list));

    if (const auto date = message.date()) {
        add(true, line);
        add(true, {.kind = Entry::Kind::note, .title = dateText(*date, "yMMMdjmmss")});
    }
    add(true, line);
    add(true, recalls ? recall
                      : Entry{.title = tr("Delete for me"),
                              .icon = "vyn-symbol-trash",
                              .destructive = true,
                              .page = "remove"});
    return list;
}
