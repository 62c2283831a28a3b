#include "AskVynDraft.h"

#include "ArtifactLink.h"
#include "AskAttachment.h"
#include "AskReplies.h"
#include "ChatHistory.h"
#include "Clock.h"
#include "FileLibrary.h"
#include "HistorySync.h"
#include "MediaCache.h"
#include "MessageRules.h"
#include "NetworkError.h"
#include "NewAttachment.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QRegularExpression>
#include <QScopeGuard>
#include <algorithm>

namespace {

/// Adds `>` before each line.
QString quotedLines(QString text) {
    // All characters that other programs may show as a line break. Otherwise, a part of the quote could look
    // as if the user had written it.
    static const QRegularExpression lineBreak("\\r\\n|[\\n\\v\\f\\r\\x{85}\\x{2028}\\x{2029}]");
    return "> " + text.replace(lineBreak, "\n> ");
}

Task<Attachment> copyOf(QUrl file) {
    return NewAttachment::made([file] { return askAttachment(file); });
}

Task<Attachment> copyOf(std::shared_ptr<Conversation> conversation, MessagePart part) {
    const auto file = QUrl::fromLocalFile(co_await conversation->get<MediaCache>().exportFile(part));
    if (part.type == u"file")
        co_return co_await NewAttachment::copy(file, part.mimeType.value_or("application/octet-stream"));
    co_return co_await NewAttachment::copy(file);
}

[[noreturn]] void refuseChanged() {
    throw NetworkError::serverError(AskVynDraft::tr("The selection changed. Select the messages again."));
}

} // namespace

AskVynDraft::AskVynDraft(Session session, AskInput input)
    : session(std::move(session))
    , input(std::move(input)) {
    if (this->input.conversation)
        passages = this->input.conversation->history.openPassages();
    quotedText.setBinding([this] {
        static const QRegularExpression sign("^> ", QRegularExpression::MultilineOption);
        auto text = quote.value();
        return text.remove(sign);
    });
    hasPromptContext.setBinding(
        [this] { return !quote.value().isEmpty() || (!this->input.messages.empty() && files.count > 0); });
    canSend.setBinding([this] { return ready && !busy && !question.value().trimmed().isEmpty(); });
    canRemoveSelection.setBinding(
        [this] { return !this->input.selection.isEmpty() && !quote.value().isEmpty() && !busy; });
    question.onChange(this, [this] {
        if (question.value().trimmed().isEmpty())
            draftingReply = false;
    });
}

AskVynDraft::~AskVynDraft() = default;

QString AskVynDraft::replyPrompt() {
    return tr("Draft a reply");
}

ChatStore* AskVynDraft::readStore() const {
    return &session.get<ChatStore>();
}

/// Throws if the question can't be sent any more, for example because one of the messages has changed.
void AskVynDraft::check() const {
    checkCancelled();
    if (closed || !session.token())
        throw Interrupted();
    if (!input.conversation)
        return;
    if (input.conversation->accessDenied || !input.conversation->session.token())
        throw NetworkError(NetworkError::Kind::unavailable);
    for (const auto& message : input.messages) {
        const auto now = input.conversation->history.loadedMessage(message->messageId);
        if (!now || !matchesAskSelection(*message, **now))
            refuseChanged();
    }
}

Task<> AskVynDraft::work(std::function<Task<>()> step) {
    if (busy)
        co_return;
    busy = true;
    error = QString();
    const auto done = qScopeGuard([this] { busy = false; });
    try {
        co_await step();
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

void AskVynDraft::prepare() {
    if (!ready)
        scope.start(work([this] { return begin(); }));
}

Task<> AskVynDraft::begin() {
    check();
    address(co_await loadAskTarget(session));
    check();
    if (!input.selection.isEmpty())
        quote = quotedLines(input.selection);
    std::ranges::stable_sort(input.messages, {},
                             [](const SharedMessage& message) { return message->sequenceId; });
    std::vector<Load> loads;
    for (const auto& message : input.messages)
        for (const auto& part : message->content.attachments())
            loads.push_back([conversation = input.conversation, part] { return copyOf(conversation, part); });
    for (const auto& file : input.files)
        loads.push_back([file] { return copyOf(file); });
    for (const auto& file : input.library)
        loads.push_back([file, session = session] { return FileLibrary::attachment(file, session); });
    co_await stage(std::move(loads));
    if (!input.messages.empty())
        quote = quoted();
    ready = true;
}

/// Sets the agent that will get the question.
void AskVynDraft::address(const AskVynTarget& target) {
    recipient = target;
    name = target.name;
    avatar = target.avatar.value_or(QString());
}

QString AskVynDraft::quoted() const {
    QStringList lines;
    for (const auto& message : input.messages) {
        const auto text = bubbleText(*message).trimmed();
        if (text.isEmpty())
            continue;
        const auto author = message->isOwn(session.account.id) ? tr("Me") : message->author.name();
        lines.append(quotedLines(author + u" — "_qs + text));
    }
    return lines.join('\n');
}

Task<> AskVynDraft::stage(std::vector<Load> loads) {
    std::vector<Attachment> made;
    const auto dropped = qScopeGuard([&made] {
        for (const auto& file : made)
            file.discardOwnedFile();
    });
    for (const auto& load : loads) {
        made.push_back(co_await load());
        check();
        const auto& file = made.back();
        if (file.isImage())
            pictureSizes[file.id] = co_await onPictureThread(
                [path = file.url.toLocalFile()] { return PictureReader(path).size(); });
    }
    auto list = staged;
    list.insert(list.end(), made.begin(), made.end());
    made.clear();
    setStaged(std::move(list));
}

void AskVynDraft::setStaged(std::vector<Attachment> list) {
    staged = std::move(list);
    constexpr QSizeF room(178, 104);
    std::vector<File> rows;
    for (const auto& file : staged) {
        const QSizeF whole = pictureSizes[file.id];
        rows.push_back({.file = file.id,
                        .name = file.name(),
                        .path = file.url.toLocalFile(),
                        .image = !whole.isEmpty(),
                        .size = whole.scaled(whole.boundedTo(room), Qt::KeepAspectRatio)});
    }
    files.set(std::move(rows));
}

void AskVynDraft::choose(const QString& prompt) {
    question = prompt;
    draftingReply = prompt == replyPrompt();
}

void AskVynDraft::removeSelection() {
    if (canRemoveSelection)
        quote = QString();
}

void AskVynDraft::addFiles(const QList<QUrl>& added) {
    std::vector<Load> loads;
    for (const auto& file : added)
        loads.push_back([file] { return copyOf(file); });
    if (ready)
        scope.start(work([this, loads] { return stage(loads); }));
}

void AskVynDraft::addFromLibrary(const QVariantList& added) {
    std::vector<Load> loads;
    for (const auto& file : added)
        loads.push_back([file = file.value<LibraryFile>(), session = session] {
            return FileLibrary::attachment(file, session);
        });
    if (ready)
        scope.start(work([this, loads] { return stage(loads); }));
}

AskVynDraft::Receiver AskVynDraft::receiver() {
    return {.add = [this](const QList<QUrl>& chosenFiles) { addFiles(chosenFiles); },
            .attach = [this](QImage picture) { return attachPicture(std::move(picture)); },
            .fail = [this](const QString& reason) { error = reason; }};
}

/// If this throws, the editor shows the error and keeps the markup.
Task<> AskVynDraft::attachPicture(QImage picture) {
    co_await stage({[picture] { return NewAttachment::pasted(picture); }});
    error = QString();
}

void AskVynDraft::remove(const QUuid& file) {
    auto list = staged;
    const auto found = std::ranges::find(list, file, &Attachment::id);
    if (busy || found == list.end())
        return;
    found->discardOwnedFile();
    list.erase(found);
    setStaged(std::move(list));
}

void AskVynDraft::cancel() {
    if (std::exchange(closed, true))
        return;
    stopChoosing();
    scope.cancelAll();
    for (const auto& file : staged)
        file.discardOwnedFile();
    setStaged({});
}

// Sending

void AskVynDraft::send() {
    if (canSend)
        scope.start(work([this] { return deliver(); }));
}

/// Throws if the messages have changed on the service, even if this computer doesn't know it yet.
Task<> AskVynDraft::verifyMessages() {
    // The largest number of messages in a page.
    constexpr qint64 window = 100;
    auto open = input.messages;
    while (!open.empty()) {
        const auto top = open.back()->sequenceId;
        if (top < 1 || top == std::numeric_limits<qint64>::max())
            throw NetworkError(NetworkError::Kind::unavailable);
        const auto first = std::ranges::find_if(
            open, [&](const SharedMessage& message) { return message->sequenceId > top - window; });
        const std::vector<SharedMessage> batch(first, open.end());
        const int limit = int(top - batch.front()->sequenceId + 1);
        const auto page =
            co_await input.conversation->historySync.browseHistory(QString::number(top + 1), limit);
        check();
        for (const auto& message : batch)
            if (std::ranges::none_of(page.messages, [&](const SharedMessage& now) {
                    return matchesAskSelection(*message, *now);
                }))
                refuseChanged();
        open.erase(first, open.end());
    }
}

std::optional<AskReplyOrigin> AskVynDraft::originFor(const QString& request, const Chat& vyn) const {
    const bool wantsReply =
        draftingReply || question.value().trimmed().compare(replyPrompt(), Qt::CaseInsensitive) == 0;
    if (!input.conversation || input.conversation->id() == vyn.conversationId || !wantsReply)
        return std::nullopt;
    const auto& chat = input.conversation->chat.value();
    return AskReplyOrigin{.request = request,
                          .account = session.account.id,
                          .setup = recipient->setup,
                          .agent = recipient->agent,
                          .vynChat = vyn.conversationId,
                          .chat = chat.conversationId,
                          .name = chat.name(),
                          .membership = chat.historyMembershipId,
                          .cleared = std::max<qint64>(input.conversation->history.loaded().cleared,
                                                      chat.historyClearedSeq.value_or(0))};
}

Task<> AskVynDraft::deliver() {
    const UserAction userAction;
    check();
    Chat chat;
    try {
        chat = co_await askDestination(*recipient, session);
    } catch (const AskTargetChanged& change) {
        // Keep the question. The person sees the name of the new agent, and can send it again.
        address(change.now);
        throw;
    }
    check();
    co_await verifyMessages();
    check();
    auto text = question.value().trimmed();
    if (!quote.value().isEmpty())
        text += "\n\n" + quote;
    Outgoing message{.draft = {.text = text,
                               .files = staged,
                               .requestID = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper()},
                     .askingVyn = recipient->setup};
    const auto origin = originFor(message.id(), chat);
    session.get<AskReplies>().ask(std::move(message), chat, origin, userAction);
    // The files belong to the message now, so they must not be deleted with the draft.
    setStaged({});
    closed = true;
    Q_EMIT sent(userAction.isLatest());
}

#include "moc_AskVynDraft.cpp"
