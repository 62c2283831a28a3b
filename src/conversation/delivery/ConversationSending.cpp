#include "APIRequest.h"
#include "AskReplyLinks.h"
#include "ChatTransfer.h"
#include "Clock.h"
#include "Conversation.h"
#include "Log.h"
#include "NetworkError.h"
#include "VynReplyRetries.h"
#include "Worker.h"

#include <QScopeGuard>
#include <algorithm>

// The way of a message from the composer to the service. Every step finds its send again by id, since the
// outbox may change while it waits.

namespace {

const Log outgoingLog("Outgoing");

constexpr int mostAttempts = 4;

/// The person stopped an upload.
class UploadCancelled final : public Failure {
public:
    QString description() const override { return Conversation::tr("Upload canceled"); }
};

bool isNotConnected(const std::exception& error) {
    const auto* const failure = dynamic_cast<const TransportFailure*>(&error);
    return failure && failure->reason == TransportFailure::Reason::notConnected;
}

} // namespace

const Outgoing* Conversation::queuedSend(const QString& send) const {
    const auto found = std::ranges::find(outbox(), send, &Outgoing::id);
    return found == outbox().end() ? nullptr : &*found;
}

bool Conversation::changeSend(const QString& send, const std::function<void(Outgoing&)>& change) {
    auto sends = outbox();
    const auto found = std::ranges::find(sends, send, &Outgoing::id);
    if (found == sends.end())
        return false;
    change(*found);
    setOutbox(std::move(sends));
    return true;
}

// Into and out of the outbox

bool Conversation::enqueue() {
    if (fileImports.running || !saved().canSend())
        return false;
    const auto refuse = [this](const QString& reason) {
        sendError = reason;
        return false;
    };
    if (!session.token())
        return refuse(NetworkError(NetworkError::Kind::unauthorized).description());
    if (const auto restriction = postingRestriction())
        return refuse(*restriction);
    if (chat.value().type == u"group" && ChatMentionDraft::containsAllMention(editor().text) &&
        !canMentionAll())
        return refuse(tr("You can’t mention everyone in this group."));

    editOutbox([this](std::vector<Outgoing>& outbox) {
        std::ranges::move(Outgoing::split(saved()), std::back_inserter(outbox));
    });
    setSaved({});
    setEditor({});
    sendError = QString();
    return true;
}

bool Conversation::canEditFailed() const {
    return saved().empty() && !fileImports.running;
}

void Conversation::editFailed(const QString& send) {
    const auto* const failed = queuedSend(send);
    if (!canEditFailed() || !failed || !failed->canMoveToComposer())
        return;
    auto draft = failed->draft;
    draft.requestID = Draft::newRequestID();
    setSaved(draft);
    setEditor(ChatMentionDraft::restoring(draft.text, draft.tokens));
    editOutbox([&](auto& outbox) {
        std::erase_if(outbox, [&](const Outgoing& item) { return item.id() == send; });
    });
    sendError = QString();
}

void Conversation::discard(const QString& send) {
    const auto* const failed = queuedSend(send);
    if (!failed || !failed->error)
        return;
    if (auto* const links = failed->askingVyn ? session.replyLinks() : nullptr)
        links->forget(send);
    failed->cleanUp();
    editOutbox([&](auto& outbox) {
        std::erase_if(outbox, [&](const Outgoing& item) { return item.id() == send; });
    });
}

void Conversation::retry(const QString& send) {
    changeSend(send, [](Outgoing& send) {
        if (send.error && send.retryable) {
            send.error.reset();
            send.retryable = false;
        }
    });
}

void Conversation::acceptSend(const QString& send) {
    const auto* const arrived = queuedSend(send);
    if (!arrived)
        return;
    const auto files = *arrived;
    changeSend(send, [](Outgoing& send) { send.accepted = true; });
    files.cleanUp();
}

const Outgoing* Conversation::nextOutgoing() const {
    const auto next = std::ranges::find_if(
        outbox(), [](const Outgoing& send) { return !send.accepted && (!send.error || send.retryable); });
    return next == outbox().end() ? nullptr : &*next;
}

// Delivery

Task<std::optional<QString>> Conversation::drain() {
    if (sending)
        co_return std::nullopt;
    sending = true;
    const auto done = qScopeGuard([this] {
        sending = false;
        sendingID = QString();
        sendProgress = QString();
    });
    const auto hasNext = [this] { return nextOutgoing() && !nextOutgoing()->error; };
    std::optional<QString> interrupted;
    do {
        while (hasNext()) {
            checkCancelled();
            if (!session.token())
                co_return std::nullopt;
            const auto send = nextOutgoing()->id();
            sendingID = send;
            outgoingLog.info("Send started %1 with %2 attachments", send, nextOutgoing()->draft.files.size());
            try {
                co_await deliver(send);
                outgoingLog.info("Send confirmed %1", send);
                acceptSend(send);
            } catch (const UploadCancelled& error) {
                changeSend(send, [&](Outgoing& send) {
                    send.uploadCancelled = true;
                    send.error = error.description();
                });
            } catch (const std::exception& error) {
                if (!session.token())
                    co_return std::nullopt;
                const bool retryable = retryableDelivery(error);
                outgoingLog.error("Send failed %1 code %2 retryable %3", send, codeOf(error), retryable);
                changeSend(send, [&](Outgoing& send) {
                    send.error = describe(error);
                    send.retryable = retryable;
                });
                if (retryable)
                    interrupted = send;
            }
        }
        co_await load({});
    } while (hasNext());
    co_return interrupted;
}

Task<> Conversation::deliver(QString send) {
    for (int attempt = 1;; ++attempt) {
        const auto* const queued = queuedSend(send);
        if (!queued || queued->accepted)
            co_return;
        if (const auto restriction = postingRestriction())
            throw NetworkError::serverError(*restriction);
        const auto delay = std::chrono::seconds(1 << (attempt - 1));
        try {
            co_await uploadAndSend(*queued);
            co_return;
        } catch (const std::exception& error) {
            // Without a network there is no use in waiting: the queue goes on when it is back.
            if (attempt == mostAttempts || !retryableDelivery(error) || isNotConnected(error))
                throw;
            outgoingLog.info("Retry %1 in %2 seconds, code %3", send, delay.count(), codeOf(error));
        }
        sendProgress = tr("Reconnecting…");
        co_await sleepFor(delay);
        // The service may have it, though its answer was lost.
        co_await checkInterruptedSend(send);
    }
}

Task<> Conversation::uploadAndSend(Outgoing send) {
    const auto count = send.draft.files.size();
    for (size_t index = 0; index < count; ++index) {
        auto& file = send.draft.files[index];
        if (file.uploaded)
            continue;
        const auto transfer = std::make_shared<ChatTransfer>();
        upload = transfer;
        const auto done = qScopeGuard([this] { upload = nullptr; });
        sendProgress = count == 1 ? QString() : tr("%1 of %2").arg(index + 1).arg(count);
        outgoingLog.info("Upload %1 for %2", index + 1, send.id());
        try {
            auto uploaded = co_await transfer->run(uploadFile(file, transfer->progress()));
            if (file.recordedSeconds)
                uploaded.duration = file.recordedSeconds;
            file.uploaded = uploaded;
        } catch (const Cancelled&) {
            if (transfer->cancelled)
                throw UploadCancelled();
            throw;
        }
        // Kept at once, so that it is never sent again.
        if (!changeSend(send.id(), [&](Outgoing& queued) { queued = send; }))
            co_return;
    }
    if (!queuedSend(send.id()))
        co_return;
    if (const auto restriction = postingRestriction())
        throw NetworkError::serverError(*restriction);
    checkCancelled();
    sendProgress = tr("Sending…");
    const auto request = send.request(chat.value());
    if (request.path.startsWith(u"/vyn/conversations/"))
        co_await session.vynRetries->send(request, send, shared_from_this());
    else
        co_await session.perform(request);
}

Task<UploadedFile> Conversation::uploadFile(Attachment file, std::function<void(qint64, qint64)> progress) {
    auto request = co_await inBackground([file, room = id(), progress = std::move(progress)] {
        return APIRequest::upload(file.url.toLocalFile(), room, file.fileContentType, progress);
    });
    co_return co_await session.read<UploadedFile>(std::move(request));
}
