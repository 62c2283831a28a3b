#include "ConversationViewModel.h"

#include "ChatDeliveryQueue.h"
#include "ChatDraft.h"
#include "ChatEvents.h"
#include "ChatJumps.h"
#include "ChatReadState.h"
#include "ChatVisits.h"
#include "FailureReporter.h"
#include "HistorySync.h"
#include "MessageElements.h"
#include "MessageFeature.h"
#include "MessageList.h"
#include "MessageReceipts.h"
#include "MessageTranslations.h"
#include "Outbox.h"
#include "ReadingPositions.h"
#include "SystemEvents.h"
#include "Typing.h"
#include "VoiceSources.h"
#include "VynComputer.h"
#include "VynCreation.h"

#include <QCoreApplication>
#include <QGuiApplication>

// Reacts to changes of the chat while it is visible.

namespace {

/// Used before the history has been loaded: the messages that appear next aren't new.
constexpr qint64 notRead = -1;
/// The maximum number of messages that screen readers announce at once, for example after an outage.
constexpr std::ptrdiff_t spokenAtOnce = 5;

} // namespace

ConversationViewModel::ConversationViewModel() {
    typing.send = [this](bool active) {
        if (chats)
            chats->events.typing(keptChat->id(), active);
    };
}

ConversationViewModel::~ConversationViewModel() {
    if (!keptChat)
        return;
    keptChat->historySync.readers.erase(timeline.motion);
    if (!chats)
        return;
    if (!chats->openConversations().contains(keptChat->id())) {
        keptChat->typing.clear();
        keptChat->historySync.cancelReview();
    }
    typing.stop();
    leave();
}

template <class Value, class Action>
void ConversationViewModel::follow(Value value, Action action) {
    struct Followed {
        ObservedValue<std::invoke_result_t<Value>> now;
        std::invoke_result_t<Value> handled;
    };
    const auto followed = std::make_shared<Followed>();
    followed->now.setBinding(value);
    followed->handled = followed->now.value();
    const auto act = [action, it = followed.get()] {
        if (it->now.value() == it->handled)
            return;
        const auto before = std::exchange(it->handled, it->now.value());
        action(before, it->handled);
    };
    followed->now.onChange(this, [this, act] { QMetaObject::invokeMethod(this, act, Qt::QueuedConnection); });
    this->observers.push_back(followed);
}

template <class Value, class Work>
void ConversationViewModel::runFor(Value value, Work work) {
    const auto running = std::make_shared<RunningTask>();
    const auto begin = [this, running, work](const QString& key) {
        running->reset();
        if (!key.isEmpty())
            *running = scope.start(work());
    };
    begin(value());
    follow(value, [begin](const QString&, const QString& key) { begin(key); });
}

void ConversationViewModel::begin() {
    chats = store.value();
    keptChat = conversation->shared_from_this();
    timeline.conversation = conversation.value();
    visit = chats->read_visits()->revision;
    if (!ownWindow)
        connect(chats->read_visits(), &ChatVisits::leaving, this, &ConversationViewModel::leave);
    if (keptChat->isDirect())
        keptChat->session.get<VynCreation>().resume(keptChat->chat.value());
    showMessages();
    showState();
    followChat();
    followNews();
    followTyping();
    keptChat->get<VoiceSources>();
    open();
    scope.start(chats->loadDetails(keptChat));
}

void ConversationViewModel::followChat() {
    const auto isNow = [](auto action) {
        return [action](bool, bool now) {
            if (now)
                action();
        };
    };
    const auto see = [this] { read(); };

    // Only the main window handles jumps from other parts of the program.
    if (!ownWindow) {
        timeline.takeInboxJump();
        follow([this] { return conversation->get<ChatJumps>().pendingMainJump.value(); },
               [this](const QString&, const QString&) { timeline.takeInboxJump(); });
        const auto showQuestion = [this] {
            if (!conversation->get<ChatJumps>().showQuestion)
                return;
            conversation->get<ChatJumps>().showQuestion = false;
            timeline.latest();
        };
        showQuestion();
        follow([this] { return conversation->get<ChatJumps>().showQuestion.value(); }, isNow(showQuestion));
        timeline.revealFailure();
        follow(
            [this] {
                return timeline.positioned && !conversation->historySync.initial() &&
                       conversation->get<ChatJumps>().showFailedSend;
            },
            isNow([this] { timeline.revealFailure(); }));
        const auto visit = [this](const QString& message) {
            conversation->get<ChatJumps>().visited(message);
        };
        connect(&timeline, &TranscriptState::visited, this, visit);
        connect(&timeline, &TranscriptState::jumpFailed, this, visit);
    }

    follow([this] { return timeline.jumpError.value(); },
           [this](const QString&, const QString& reason) {
               if (reason.isEmpty())
                   return;
               timeline.jumpError = QString();
               conversation->session.get<FailureReporter>().report(
                   {.title = tr("Couldn’t complete the action"), .reason = reason});
           });
    follow([this] { return conversation->get<ChatJumps>().jumpRevision.value(); },
           [this](int, int) { timeline.cancelNavigation(); });
    follow([this] { return conversation->revision.value(); },
           [this](int, int) {
               if (timeline.passage || timeline.hasPreviousPosition())
                   timeline.cancelNavigation();
           });
    follow(
        [this] {
            const auto& messages = conversation->history.loaded().messages;
            return messages.empty() ? QString() : messages.back()->messageId;
        },
        [this](const QString& before, const QString&) {
            const auto saved = chats->session.get<ReadingPositions>().at(positionKey());
            timeline.tailChanged(before, saved ? saved->message : QString());
        });
    // `follow` can't be used here: it ignores a value that has changed back before the event loop runs.
    const auto answer = [this] {
        if (timeline.shouldLoadOlder)
            timeline.requestOlderPage();
    };
    timeline.shouldLoadOlder.onChange(
        this, [this, answer] { QMetaObject::invokeMethod(this, answer, Qt::QueuedConnection); });
    follow([this] { return !conversation->historySync.offline(); }, isNow([this] {
               if (timeline.restoreFailed)
                   open();
           }));

    follow([this] { return covered || !timeline.jumpTarget.value().isEmpty(); },
           [this](bool, bool) { read(); });
    follow([this] { return conversation->historySync.error.value().isEmpty(); }, isNow(see));
    follow([this] { return isInFront(); }, isNow(see));

    runFor([this] { return timeline.newerCursor.value(); },
           [this] { return timeline.extend(HistoryPassage::Direction::newer); });
    runFor([this] { return timeline.jumpTarget.value(); }, [this] { return timeline.jump(); });
    runFor(
        [this] {
            const auto own = conversation->receipts.latestOwn();
            return own ? (*own)->messageId : QString();
        },
        [this] { return conversation->receipts.updateReceipt(); });

    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
        if (state != Qt::ApplicationActive)
            savePosition();
    });
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] { savePosition(); });
    connect(&chats->session.get<ReadingPositions>(), &ReadingPositions::ending, this, [this] { leave(); });
}

void ConversationViewModel::followNews() {
    const auto tell = [this](const QString& words) {
        if (isInFront() && !words.isEmpty())
            Q_EMIT announced(words);
    };
    // Compare sequence ids, because the last message also changes when it is deleted.
    follow(
        [this] {
            const auto& rows = conversation->history.rows();
            if (!rows.empty() && !conversation->historySync.initial())
                return rows.back()->sequenceId;
            const bool isEmpty = conversation->historySync.lastResult == HistorySync::LoadResult::current &&
                                 !conversation->accessDenied;
            return isEmpty ? 0 : notRead;
        },
        [this, tell](qint64 before, qint64) {
            if (before == notRead || !isSeen())
                return;
            const auto& rows = conversation->history.rows();
            const auto isOld = [before](const auto& row) { return row->sequenceId <= before; };
            const auto latest = rows.end() - std::min(std::ssize(rows), spokenAtOnce);
            for (auto row = std::find_if_not(latest, rows.end(), isOld); row != rows.end(); ++row) {
                const ShownMessage shown{*row, *keptChat};
                if (!shown.message->isOwn(conversation->accountID()))
                    tell(spokenRow(shown, shown.message->author.name(), messageLine(shown).text));
            }
        });
    follow(
        [this] {
            const auto* const failed = conversation->outbox.failedSend();
            return failed ? *failed->error : QString();
        },
        [tell](const QString&, const QString& error) { tell(error); });
    connect(&keptChat->get<MessageTranslations>(), &MessageTranslations::answered, this, tell);
}

void ConversationViewModel::followTyping() {
    follow([this] { return conversation->draft.editor().text; },
           [this](const QString&, const QString& text) {
               if (text.isEmpty())
                   typing.stop();
               else if (windowActive)
                   typing.typed();
           });
    const auto earliest = [this] {
        QDateTime first;
        for (const auto& [user, end] : conversation->typing.people.value())
            first = first.isValid() ? std::min(first, end) : end;
        return first;
    };
    runFor([earliest] { return earliest().toString(Qt::ISODateWithMs); },
           [this, earliest]() -> Task<> { return expireTyping(earliest()); });
}

Task<> ConversationViewModel::expireTyping(QDateTime at) {
    const auto left = Clock::date().msecsTo(at);
    co_await sleepFor(std::chrono::milliseconds(std::max<qint64>(left, 0)));
    conversation->typing.expire(std::max(at, Clock::date()));
}

// Reading

void ConversationViewModel::open() {
    opening.reset();
    opening = scope.start(timeline.open(
        {.savedPosition = [this] { return chats->session.get<ReadingPositions>().find(positionKey()); },
         .read = [this] { read(); }}));
}

bool ConversationViewModel::isInFront() const {
    return windowActive && SystemEvents::shared().userPresent;
}

bool ConversationViewModel::isSeen() const {
    if (!isInFront() || covered || conversation->accessDenied || !chats)
        return false;
    const auto open = chats->openConversations();
    const auto shown = open.find(keptChat->id());
    return shown != open.end() && shown->second == keptChat;
}

void ConversationViewModel::read() {
    if (!isSeen())
        return;
    if (const auto reason = timeline.readReason())
        chats->session.get<ChatReadState>().acknowledge(keptChat, *reason);
}

void ConversationViewModel::report(const QStringList& messages, bool end, bool start, int revision) {
    // The report is about a scroll position that the list has already left.
    if (revision != timeline.scrollPosition.value().revision)
        return;
    const auto& rows = timeline.rows();
    timeline.report(messages, rows.empty() ? QString() : rows.back()->messageId, end, start);
    if (!timeline.visibility().end.isEmpty() || timeline.waitingForOpen())
        read();
}

QString ConversationViewModel::positionKey() const {
    return ReadingPositions::key(keptChat->id(), ownWindow);
}

void ConversationViewModel::leave() {
    // If the revision has changed, `ChatVisits` has already set the position to show next.
    if (ownWindow || visit == chats->read_visits()->revision)
        savePosition();
}

void ConversationViewModel::savePosition() {
    if (chats && timeline.positioned && !keptChat->accessDenied)
        chats->session.get<ReadingPositions>().set(positionKey(), timeline.savedPosition());
}

// Actions

void ConversationViewModel::submit() {
    typing.stop();
    if (conversation->draft.imports.running || !conversation->draft.saved().canSend())
        return;
    chats->deliveryQueue.submit(keptChat);
    timeline.latest();
}

void ConversationViewModel::retry() {
    if (timeline.restoreFailed)
        open();
    else if (timeline.passage && !timeline.passage->error.value().isEmpty())
        retrying = scope.start(timeline.extend(timeline.passage->failedDirection()));
    else
        retrying = scope.start(conversation->historySync.load({}));
}

#include "moc_ConversationViewModel.cpp"
