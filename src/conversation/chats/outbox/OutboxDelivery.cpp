#include "Outbox.h"

#include "ChatTransfer.h"
#include "Clock.h"
#include "ConversationRequests.h"
#include "HistorySync.h"
#include "Log.h"
#include "LostReply.h"
#include "MediaPreviews.h"
#include "Membership.h"
#include "NetworkError.h"
#include "VynReplyRetries.h"
#include "Worker.h"

#include <QScopeGuard>
#include <algorithm>

// Sends the queued messages. The outbox may change during each request, so every step looks up its message by
// id again.

namespace {

const Log outgoingLog("Outgoing");

constexpr int maxAttempts = 4;
/// How many of the newest messages are searched for one whose response was lost.
constexpr int newestPage = 100;

/// The user has cancelled an upload.
class UploadCancelled final : public Failure {
public:
    QString description() const override { return Outbox::tr("Upload canceled"); }
};

/// Whether trying again may succeed. The message then gets a “Retry” button, and is also retried
/// automatically.
bool mayBeSentAgain(const std::exception& error) {
    return isOutage(error);
}

bool isNotConnected(const std::exception& error) {
    const auto* const failure = dynamic_cast<const TransportFailure*>(&error);
    return failure && failure->reason == TransportFailure::Reason::notConnected;
}

} // namespace

/// Describes the file like the message that the service will return, where only plain files have names.
void Outbox::keepSent(const Attachment& file) const {
    const auto& uploaded = *file.uploaded;
    const auto kind = file.fileContentType ? u"file"_qs : uploaded.kind();
    conversation.get<MediaPreviews>().keepSent(
        {.type = kind,
         .url = uploaded.url,
         .filename = kind == u"file" ? uploaded.filename : std::nullopt,
         .mimeType = uploaded.mimeType,
         .mediaId = uploaded.mediaId},
        file.url.toLocalFile());
}

Task<std::optional<QString>> Outbox::drain() {
    if (sending)
        co_return std::nullopt;
    sending = true;
    const auto done = qScopeGuard([this] {
        sending = false;
        sendingID = QString();
        progress = QString();
    });
    const auto hasNext = [this] { return nextOutgoing() && !nextOutgoing()->error; };
    std::optional<QString> interrupted;
    do {
        while (hasNext()) {
            checkCancelled();
            if (!conversation.session.token())
                co_return std::nullopt;
            const auto send = nextOutgoing()->id();
            sendingID = send;
            outgoingLog.info("Send started %1 with %2 attachments", send, nextOutgoing()->draft.files.size());
            try {
                co_await deliverOrExplain(send);
                outgoingLog.info("Send confirmed %1", send);
                accept(send);
            } catch (const UploadCancelled& error) {
                change(send, [&](Outgoing& send) {
                    send.uploadCancelled = true;
                    send.error = error.description();
                });
            } catch (const std::exception& error) {
                if (!conversation.session.token())
                    co_return std::nullopt;
                const bool retryable = mayBeSentAgain(error);
                outgoingLog.error("Send failed %1 code %2 retryable %3", send, codeOf(error), retryable);
                change(send, [&](Outgoing& send) {
                    send.error = describe(error);
                    send.retryable = retryable;
                });
                if (retryable)
                    interrupted = send;
            }
        }
        co_await conversation.historySync.load({});
    } while (hasNext());
    co_return interrupted;
}

/// If the user has blocked the recipient, the service refuses the message without a reason. Look it up for
/// the error message.
Task<> Outbox::deliverOrExplain(QString send) {
    std::exception_ptr refusal;
    try {
        co_await deliver(send);
        co_return;
    } catch (const NetworkError& error) {
        if (error.kind != NetworkError::Kind::unavailable)
            throw;
        refusal = std::current_exception();
    }
    if (const auto name = co_await conversation.membership.blockedPerson())
        throw NetworkError::serverError(tr("You blocked %1. Unblock them to send messages.").arg(*name));
    std::rethrow_exception(refusal);
}

Task<> Outbox::deliver(QString send) {
    for (int attempt = 1;; ++attempt) {
        const auto* const queued = find(send);
        if (!queued || queued->accepted)
            co_return;
        if (const auto restriction = conversation.membership.postingRestriction())
            throw NetworkError::serverError(*restriction);
        const auto delay = std::chrono::seconds(1 << (attempt - 1));
        try {
            co_await uploadAndSend(*queued);
            co_return;
        } catch (const std::exception& error) {
            // Without a network, waiting here is pointless: the delivery queue retries when the network is
            // back.
            if (attempt == maxAttempts || !mayBeSentAgain(error) || isNotConnected(error))
                throw;
            outgoingLog.info("Retry %1 in %2 seconds, code %3", send, delay.count(), codeOf(error));
        }
        progress = tr("Reconnecting…");
        co_await sleepFor(delay);
        // The service may have received the message although the response was lost.
        co_await checkInterruptedSend(send);
    }
}

Task<> Outbox::uploadAndSend(Outgoing send) {
    const auto count = send.draft.files.size();
    for (size_t index = 0; index < count; ++index) {
        auto& file = send.draft.files[index];
        if (file.uploaded)
            continue;
        const auto transfer = std::make_shared<ChatTransfer>();
        upload = transfer;
        const auto done = qScopeGuard([this] { upload = nullptr; });
        progress = count == 1 ? QString() : tr("%1 of %2").arg(index + 1).arg(count);
        outgoingLog.info("Upload %1 for %2", index + 1, send.id());
        try {
            auto uploaded = co_await transfer->run(uploadFile(file, transfer->progress()));
            if (file.recordedSeconds)
                uploaded.duration = file.recordedSeconds;
            file.uploaded = uploaded;
            keepSent(file);
        } catch (const std::exception&) {
            if (transfer->cancelled)
                throw UploadCancelled();
            throw;
        }
        // Save each upload immediately, so that it isn't repeated.
        if (!change(send.id(), [&](Outgoing& queued) { queued = send; }))
            co_return;
    }
    if (!find(send.id()))
        co_return;
    if (const auto restriction = conversation.membership.postingRestriction())
        throw NetworkError::serverError(*restriction);
    checkCancelled();
    progress = tr("Sending…");
    const auto request = send.request(conversation.chat.value());
    if (request.asksAgent)
        co_await conversation.session.get<VynReplyRetries>().send(request, send,
                                                                  conversation.shared_from_this());
    else
        co_await conversation.session.perform(request);
}

Task<UploadedFile> Outbox::uploadFile(Attachment file, std::function<void(qint64, qint64)> progress) {
    auto request = co_await inBackground([file, chat = conversation.id(), progress = std::move(progress)] {
        return ConversationRequests::upload(file.url.toLocalFile(), chat, file.fileContentType, progress);
    });
    co_return co_await conversation.session.read<UploadedFile>(std::move(request));
}

Task<> Outbox::checkInterruptedSend(QString send) {
    const auto* const next = nextOutgoing();
    if (!next || next->id() != send || !std::ranges::all_of(next->draft.files, [](const Attachment& file) {
            return file.uploaded.has_value();
        }))
        co_return;
    try {
        const auto page = co_await conversation.session.read<HistoryPage>(
            ConversationRequests::history(conversation.id(), std::nullopt, newestPage));
        const auto* const queued = find(send);
        if (!conversation.session.token() || conversation.accessDenied || !queued ||
            !shows(page.messages, *queued))
            co_return;
        accept(send);
        outgoingLog.info("Send confirmed from history %1", send);
    } catch (const std::exception& error) {
        outgoingLog.error("Send check %1 failed, code %2", send, codeOf(error));
    }
}
