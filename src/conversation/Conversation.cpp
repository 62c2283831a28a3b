/*
 * Keeps a chat's draft and outbox in step with the stored settings, under keys made from the
 * account and the chat. The constructor reads both back, and later changes go through the setters,
 * which update the observed value and the stored copy together. setHistory() does the same for
 * what is derived from the messages: the rows, the confirmed sends and the newest own message.
 */
#include "Conversation.h"

#include "AskReplyLinks.h"
#include "CallSessions.h"
#include "Defaults.h"
#include "RecentChats.h"
#include "VynReplyRetries.h"

#include <QCoreApplication>
#include <algorithm>

// The state itself, and what survives of it: the draft and the queued sends.

namespace {

bool countsAsSent(const ChatMessage& message, const QString& account) {
    static const QStringList others = {"recalled", "tickle", "activity"};
    return message.isOwn(account) && !others.contains(message.content.contentType.value_or(QString())) &&
           !spokenSession(message);
}

} // namespace

// The history sync is built from the member, written with `this`, because the parameter of the
// same name has already been moved from.
Conversation::Conversation(Chat chat, MacSession session)
    : session(std::move(session))
    , historySync(this->session.recent(), chat.conversationId) {
    // Must come before the restores, which build their storage keys from this row's id.
    this->chat = std::move(chat);
    initial = true;
    restoreDraft();
    restoreOutbox();
    // A draft that was queued just before the program ended.
    if (std::ranges::find(outbox(), saved().requestID, &Outgoing::id) != outbox().end()) {
        // The stored draft is emptied first, so that setEditor() finds the empty editor equal to
        // it and has nothing to store.
        setSaved({});
        setEditor({});
    }
}

Conversation::~Conversation() {
    // What ends with the chat is not to be done again.
    historySync.refreshInterrupted = nullptr;
}

QString Conversation::draftKey(const QString& account, const QString& chat) {
    return "draft." + account + '.' + chat;
}

void Conversation::restoreDraft() {
    // Assigned directly, as setSaved() would only write back what was just read.
    if (const auto stored = Defaults::standard().value<Draft>(draftKey()))
        savedDraft = *stored;
    setEditor(ChatMentionDraft::restoring(saved().text, saved().tokens));
}

void Conversation::restoreOutbox() {
    const auto stored = Defaults::standard().value<QJsonArray>(draftKey() + ".outbox").value_or(QJsonArray());
    std::vector<Outgoing> sends;
    for (const auto& item : stored) {
        try {
            auto send = fromJson<Outgoing>(item);
            // A stored send with neither mark was waiting or under way when the program ended, so
            // its outcome is unknown. It becomes a failed send that the user can retry, instead of
            // going out again by itself.
            if (!send.accepted && !send.error) {
                send.error = tr("Send interrupted. Check delivery before retrying.");
                send.retryable = true;
            }
            sends.push_back(std::move(send));
        } catch (const JsonFailure&) {
            // Kept as raw JSON so that the next setOutbox() writes it back unchanged.
            unreadableSends.append(item);
        }
    }
    needsOutboxCheck = !sends.empty();
    queued = std::move(sends);
}

void Conversation::setOutbox(std::vector<Outgoing> outbox) {
    queued = std::move(outbox);
    // Starts from the unreadable entries: with one of those, one accepted send and one waiting
    // send, two entries are stored. Accepted sends stay in memory only.
    auto stored = unreadableSends;
    for (const auto& send : this->outbox())
        if (!send.accepted)
            stored.append(toJson(send));
    if (stored.isEmpty())
        Defaults::standard().remove(draftKey() + ".outbox");
    else
        Defaults::standard().setValue(draftKey() + ".outbox", stored);
}

void Conversation::setSaved(Draft draft) {
    savedDraft = std::move(draft);
    if (saved().empty())
        Defaults::standard().remove(draftKey());
    else
        Defaults::standard().setValue(draftKey(), saved());
}

void Conversation::setEditor(ChatMentionDraft editor) {
    mentionDraft = std::move(editor);
    const auto& typed = this->editor();
    // Without a difference there is no write, and an error from the last send stays visible.
    if (typed.text == saved().text && typed.tokens == saved().tokens)
        return;
    auto draft = saved();
    // The preview belongs to the first link in the text; it goes when that link is removed,
    // changed or preceded by another.
    if (draft.linkPreview) {
        const auto link = MessageLink::first(typed.text);
        if (!link || absoluteString(*link) != draft.linkPreview->url)
            draft.linkPreview.reset();
    }
    draft.text = typed.text;
    draft.tokens = typed.tokens;
    setSaved(std::move(draft));
    sendError = QString();
}

void Conversation::setHistory(History history) {
    rowHeights->clear();
    heldHistory = std::move(history);
    // Refers to the held history, since the parameter has been moved from.
    const auto& messages = this->history().messages;
    rows = this->history().transcript();
    session.vynRetries->reconcile(id(), this->history());
    if (auto* const links = session.replyLinks())
        links->observe(messages, id());
    // An empty history forgets all confirmations. Otherwise they are recorded only while sends are
    // queued, as there is nothing to match without them.
    if (messages.empty()) {
        confirmedSends = ConfirmedSends();
    } else if (!outbox().empty()) {
        auto sends = confirmedSends.value();
        sends.record(messages, accountID(), outbox());
        confirmedSends = sends;
    }
    // Searches from the end, where the newest messages are, and skips own ones that countsAsSent()
    // rules out.
    const auto newest =
        std::find_if(messages.rbegin(), messages.rend(),
                     [this](const SharedMessage& message) { return countsAsSent(*message, accountID()); });
    latestSent = newest == messages.rend() ? std::nullopt : std::optional(*newest);
}

const std::vector<ChatDetails::Member>& Conversation::members() const {
    // Static, so that a reference to it can be returned while the details are unknown.
    static const std::vector<ChatDetails::Member> none;
    const auto& known = details.value();
    return known && known->members ? *known->members : none;
}

QString Conversation::nameOf(const QString& user) const {
    if (user == accountID())
        return tr("You");
    const auto member = std::ranges::find(members(), user, &ChatDetails::Member::userId);
    if (member != members().end() && member->user)
        return member->user->name();
    // Before the details have come, a direct chat can still name the other person from its inbox
    // row.
    const auto& row = chat.value();
    return isDirect() && row.memberIds && row.memberIds->contains(user) ? row.name() : tr("Participant");
}

// The pointer leads into the outbox and is valid only until the next setOutbox().
const Outgoing* Conversation::failedSend() const {
    const auto failed =
        std::ranges::find_if(outbox(), [](const Outgoing& send) { return !send.accepted && send.error; });
    return failed == outbox().end() ? nullptr : &*failed;
}

std::optional<SharedMessage> Conversation::latestOwn() const {
    return outbox().empty() ? latestSent.value() : std::nullopt;
}

bool Conversation::canMentionAll() const {
    return details.value() && details.value()->allowsEveryone(accountID());
}

#include "moc_Conversation.cpp"
