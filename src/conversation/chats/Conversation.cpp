#include "Conversation.h"

#include "ChatDraft.h"
#include "ChatHistoryNotifier.h"
#include "ChatLinks.h"
#include "HistorySync.h"
#include "Membership.h"
#include "MessageReceipts.h"
#include "Outbox.h"
#include "Quotes.h"
#include "Typing.h"

Conversation::Conversation(Chat chat, Session session)
    : session(std::move(session))
    , chat(std::move(chat))
    , history(get<ChatHistory>())
    , historySync(get<HistorySync>())
    , quotes(get<Quotes>())
    , membership(get<Membership>())
    , typing(get<Typing>())
    , outbox(get<Outbox>())
    , receipts(get<MessageReceipts>())
    , draft(get<ChatDraft>()) {
    connect(&this->session.get<ChatHistoryNotifier>(), &ChatHistoryNotifier::sessionOver, this,
            [this] { parts.end(); });
}

Conversation::~Conversation() = default;

void Conversation::reset(Reset reason) {
    if (reason == Reset::lost)
        accessDenied = true;
    revision = revision + 1;
    Q_EMIT historyReset(reason);
    Q_EMIT session.get<ChatHistoryNotifier>().historyReset(id(), reason);
}

void Conversation::checkSame(int known) const {
    checkCancelled();
    if (!session.token() || accessDenied || revision != known)
        throw Interrupted();
}

void Conversation::openLink(const QUrl& link) const {
    session.get<ChatLinks>().open(link, id());
}

#include "moc_Conversation.cpp"
