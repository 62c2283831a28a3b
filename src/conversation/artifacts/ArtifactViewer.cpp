#include "ArtifactViewer.h"

#include "APIRequest.h"
#include "ChatDecision.h"
#include "ChatEvents.h"
#include "ChatHistory.h"
#include "FailureReporter.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "Membership.h"
#include "NetworkError.h"
#include "SharedPromise.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

/// Splits a long text, if possible at the end of a line.
QStringList inPieces(const QString& text) {
    constexpr qsizetype maxPieceLength = 20000;
    QStringList pieces;
    for (qsizetype start = 0; start < text.size();) {
        auto end = std::min(start + maxPieceLength, text.size());
        const auto line = end < text.size() ? text.lastIndexOf('\n', end) : -1;
        if (line > start)
            end = line;
        else if (end < text.size() && text[end].isLowSurrogate())
            --end;
        pieces += text.sliced(start, end - start);
        start = end < text.size() && text[end] == '\n' ? end + 1 : end;
    }
    return pieces;
}

} // namespace

ArtifactViewer::ArtifactViewer(ArtifactLink shown, std::shared_ptr<Conversation> chat, TaskScope& scope)
    : conversation(std::move(chat))
    , link(std::move(shown))
    , scope(scope) {
    title = link.title;
    choices.setBinding([this] {
        QStringList titles;
        for (const auto& known : links.value())
            titles += known.title;
        return titles;
    });
    loaded.setBinding([this] { return document.value().has_value(); });
    reviewing.setBinding([this] { return pending.value().has_value(); });
    question.setBinding([this] {
        const auto& action = pending.value();
        // Use a single line, because further lines could be hidden.
        return action ? tr("Send “%1” in %2?")
                            .arg(ChatDecision::visible(action->name.simplified()),
                                 conversation->chat.value().name())
                      : QString();
    });
    wholeQuestion.setBinding([this] { return inPieces(question); });
    audience.setBinding([this] {
        return conversation->chat.value().type == u"group"
                   ? tr("Everyone in this group can see these details.")
                   : tr("These details will be saved in this chat.");
    });
    details.setBinding([this] {
        const auto& action = pending.value();
        return action ? inPieces(ChatDecision::visible(action->details())) : QStringList();
    });

    connect(&conversation->session.get<ChatEvents>(), &ChatEvents::received, this,
            qOverload<const ChatEvent&>(&ArtifactViewer::receive));
    connect(conversation.get(), &Conversation::historyReset, this, &ArtifactViewer::invalidate);
    startLoading();
}

ArtifactViewer::~ArtifactViewer() = default;

bool ArtifactViewer::available() const {
    return !invalidated && conversation->session.token() && !conversation->accessDenied;
}

QString ArtifactViewer::path() const {
    return "/conversations/" + pathSegment(conversation->id()) + "/artifacts";
}

// Loading

void ArtifactViewer::startLoading() {
    loading.reset();
    loading = scope.start(load());
}

Task<> ArtifactViewer::load() {
    if (!available()) {
        invalidate();
        co_return;
    }
    try {
        const SharedTask listing(
            conversation->session.read<std::vector<ArtifactLink>>(APIRequest(path(), HTTPMethod::get)));
        const auto artifact = co_await fetch(link.id);
        const auto listed = co_await listing.value();
        checkCancelled();
        if (!available())
            co_return;
        if (std::ranges::find(listed, artifact.id, &ArtifactLink::id) == listed.end())
            throw NetworkError(NetworkError::Kind::unavailable);
        link = {artifact.id, artifact.title};
        title = artifact.title;
        links = listed;
        choice = placeOf(artifact.id);
        document = artifact;
    } catch (const std::exception& failure) {
        checkCancelled();
        if (!available())
            co_return;
        if (NetworkError::is(failure, NetworkError::Kind::unavailable))
            links = std::vector<ArtifactLink>();
        error = describe(failure);
    }
}

Task<ChatArtifact> ArtifactViewer::fetch(QUuid id) {
    const auto artifact = co_await conversation->session.read<ChatArtifact>(
        APIRequest(path() + '/' + id.toString(QUuid::WithoutBraces), HTTPMethod::get));
    if (artifact.id != id || artifact.conversationId != conversation->id() || artifact.revision < 1 ||
        artifact.runtimeHtml.isEmpty())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return artifact;
}

int ArtifactViewer::placeOf(QUuid id) const {
    const auto known = links.value();
    const auto place = std::ranges::find(known, id, &ArtifactLink::id);
    return place == known.end() ? -1 : int(place - known.begin());
}

void ArtifactViewer::choose(int next) {
    const auto known = links.value();
    if (next >= 0 && next < int(known.size()) && known[size_t(next)].id != link.id)
        select(known[size_t(next)]);
}

void ArtifactViewer::select(const ArtifactLink& next) {
    if (!available() || sending)
        return;
    if (pending.value())
        deliver(pending.value()->id, "error", "Cancelled");
    drop();
    link = next;
    title = next.title;
    choice = placeOf(next.id);
    document = std::nullopt;
    hasUpdate = false;
    startLoading();
}

// Newer versions

void ArtifactViewer::checkForUpdate() {
    if (!available())
        return;
    if (document.value()) {
        scope.start(check());
    } else if (error.value().isEmpty()) {
        startLoading();
    }
}

Task<> ArtifactViewer::fetchUpdate() {
    const auto id = link.id;
    // Another artifact may have been selected in the meantime.
    const auto isShown = [&] { return available() && document.value() && link.id == id; };
    if (!isShown())
        co_return;
    try {
        const auto now = co_await fetch(id);
        if (isShown())
            hasUpdate = now.revision != document.value()->revision;
    } catch (const std::exception& failure) {
        if (isShown() && NetworkError::is(failure, NetworkError::Kind::unavailable))
            invalidate();
    }
}

void ArtifactViewer::receive(const ChatEvent& event) {
    const auto& type = event.type;
    if (type == u"connected")
        checkForUpdate();
    if (event.conversation != conversation->id())
        return;
    if (type == u"artifact.updated") {
        if (QUuid(event.payload["artifact_id"].toString()) == link.id)
            checkForUpdate();
    } else if (type == u"conversation.deleted" ||
               (type == u"inbox.updated" &&
                conversation->history.loaded().cleared < event.historyClearedSeq.value_or(0))) {
        invalidate();
    } else if (type == u"message.deleted" || type == u"message.updated" || type == u"conversation.updated" ||
               type == u"member.removed") {
        checkForUpdate();
    }
}

// Actions of the page

void ArtifactViewer::receive(const QJsonObject& message) {
    if (!available() || !document.value() || message["channel"] != "vyn-artifact-v1")
        return;
    if (message["kind"] == "invalidated") {
        invalidate();
        return;
    }
    const auto action = ArtifactSubmission::from(message);
    if (!action)
        return;
    if (pending.value()) {
        deliver(action->id, "error", "Review the pending action first.");
        return;
    }
    pending = action;
    error = QString();
}

void ArtifactViewer::cancel() {
    if (sending || !pending.value())
        return;
    if (tried) {
        sending = true;
        scope.start(withdraw());
        return;
    }
    deliver(pending.value()->id, "error", "Cancelled");
    drop();
}

/// Returns the id of the message that was created from an action, if the chat's history contains it.
std::optional<QString> ArtifactViewer::savedMessage(const ArtifactSubmission& action) const {
    const auto& messages = conversation->history.loaded().messages;
    const auto found = std::ranges::find_if(messages, [&](const SharedMessage& message) {
        const auto sent = message->sendID();
        return sent && sent->compare(action.requestID, Qt::CaseInsensitive) == 0;
    });
    return found == messages.end() ? std::nullopt : std::optional((*found)->messageId);
}

/// Cancels an action that has already been sent. If only the response was lost, the action is in the chat.
/// The page must not be told that it was cancelled then, because it would post the action twice.
Task<> ArtifactViewer::withdraw() {
    const auto done = qScopeGuard([this] { sending = false; });
    co_await conversation->historySync.load({});
    if (!available())
        co_return;
    if (conversation->historySync.lastResult != HistorySync::LoadResult::current) {
        error = tr("This may not have been sent yet.");
        co_return;
    }
    if (const auto message = savedMessage(*pending.value()))
        deliver(pending.value()->id, "receipt", QJsonObject{{"message_id", *message}});
    else
        deliver(pending.value()->id, "error", "Cancelled");
    drop();
}

void ArtifactViewer::submit() {
    if (!available() || sending || !document.value() || !pending.value())
        return;
    if (const auto restriction = conversation->membership.postingRestriction()) {
        error = *restriction;
        return;
    }
    // Set immediately, so that a click on "Cancel" that follows has no effect.
    sending = true;
    scope.start(send(*document.value(), *pending.value()));
}

Task<> ArtifactViewer::send(ChatArtifact artifact, ArtifactSubmission action) {
    tried = true;
    const auto done = qScopeGuard([this] { sending = false; });
    error = QString();
    log.info("Submitting action %1", action.requestID);
    try {
        std::optional<QString> message;
        co_await changeAndVerify(
            [&]() -> Task<> {
                const auto receipt = co_await conversation->session.read<ArtifactReceipt>(
                    artifact.submission(action, conversation->chat.value()));
                if (receipt.conversationId != conversation->id() || receipt.messageId.isEmpty())
                    throw NetworkError(NetworkError::Kind::invalidResponse);
                message = receipt.messageId;
            },
            [&]() -> Task<bool> {
                co_await conversation->historySync.load({});
                message = savedMessage(action);
                co_return message.has_value();
            });
        if (!available())
            co_return;
        log.info("Action saved %1", action.requestID);
        deliver(action.id, "receipt", QJsonObject{{"message_id", *message}});
        drop();
        scope.start(conversation->historySync.load({}));
    } catch (const std::exception& failure) {
        log.error("Action failed %1 code %2", action.requestID, codeOf(failure));
        if (invalidated)
            conversation->session.get<FailureReporter>().reportInBackground(failure, artifact.title);
        if (!available())
            co_return;
        error = describe(failure);
        checkForUpdate();
    }
}

void ArtifactViewer::drop() {
    pending = std::nullopt;
    tried = false;
    error = QString();
}

void ArtifactViewer::deliver(const QString& action, const QString& key, const QJsonValue& value) {
    Q_EMIT replied({{"channel", "vyn-artifact-v1"}, {"kind", "receipt"}, {"id", action}, {key, value}});
}

void ArtifactViewer::invalidate() {
    if (invalidated)
        return;
    loading.reset();
    invalidated = true;
    error = tr("This result is no longer available.");
    document = std::nullopt;
    pending = std::nullopt;
    links = std::vector<ArtifactLink>();
}

#include "moc_ArtifactViewer.cpp"
