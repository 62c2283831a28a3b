#include "ChatFeedbackModel.h"

#include "AppFeedback.h"
#include "ChatHistory.h"
#include "NetworkError.h"
#include "PendingWork.h"

ChatFeedbackModel::ChatFeedbackModel() {
    recipient = -1;
    reason = -1;
    recipient.onChange(this, [this] {
        reason = -1;
        sending.error = QString();
    });
    reporting.onChange(this, [this] { sending.error = QString(); });

    reportTitle.setBinding(
        [this] { return ProblemReport::title(kind().value_or(ProblemReport::Kind::safety)); });
    recipients.setBinding([this] {
        QStringList names;
        const auto& known = resolvedTarget.value();
        if (known && known->needsSelection())
            for (const auto& one : known->recipients)
                names += one.name;
        return names;
    });
    onlyRecipient.setBinding([this]() -> QString {
        const auto& known = resolvedTarget.value();
        const bool isNamed =
            known && !known->needsSelection() && !known->recipients.empty() && !conversation->isDirect();
        return isNamed ? known->recipients.front().name : QString();
    });
    reasons.setBinding([this] {
        QStringList labels;
        if (const auto known = kind())
            for (const auto& one : ProblemReport::reasons(*known))
                labels += one.label;
        return labels;
    });
    loading.setBinding([this] { return !lookupFailed && !ownership.value(); });
    unavailable.setBinding(
        [this] { return !kind() && (lookupFailed || (ownership.value() && !agent().isEmpty())); });
    tooLong.setBinding([this] { return ProblemReport::isTooLong(comment); });
    ready.setBinding([this] {
        return reporting ? kind() && reason >= 0 && !tooLong : !feedback.value().trimmed().isEmpty();
    });
}

void ChatFeedbackModel::begin() {
    const auto message =
        messageId.value().isEmpty() ? std::nullopt : conversation->history.loadedMessage(messageId);
    if (messageId.value().isEmpty() || message)
        target = ChatFeedback::about(*conversation.value(), message ? &**message : nullptr);
    preview = target ? target->preview : QString();
    if (!messageId.value().isEmpty())
        lookUp();
}

QString ChatFeedbackModel::agent() const {
    const auto& known = resolvedTarget.value();
    if (!known || known->recipients.empty())
        return {};
    const auto chosen = known->needsSelection() ? recipient.value() : 0;
    return chosen < 0 ? QString() : known->recipients[size_t(chosen)].id;
}

std::optional<ProblemReport::Kind> ChatFeedbackModel::kind() const {
    const auto& known = ownership.value();
    return known && !agent().isEmpty() ? known->kind(agent(), conversation->accountID()) : std::nullopt;
}

void ChatFeedbackModel::lookUp() {
    scope.start(find());
}

Task<> ChatFeedbackModel::find() {
    lookupFailed = false;
    try {
        if (!target)
            throw NetworkError(NetworkError::Kind::unavailable);
        const auto found = co_await resolved(*conversation.value(), *target);
        const auto agents = co_await conversation->session.read<ProblemReport::Ownership>(
            APIRequest("/users/me/agents", HTTPMethod::get));
        if (!found.isCurrent(*conversation.value()))
            throw NetworkError(NetworkError::Kind::unavailable);
        recipient = -1;
        reason = -1;
        resolvedTarget = found;
        ownership = agents;
    } catch (const std::exception&) {
        lookupFailed = true;
    }
}

void ChatFeedbackModel::send() {
    if (ready)
        sending.begin([this] { return submit(); });
}

APIRequest ChatFeedbackModel::request() const {
    const auto unavailable = NetworkError(NetworkError::Kind::unavailable);
    auto& chat = *conversation.value();
    if (!reporting) {
        if (!target || !target->isCurrent(chat))
            throw unavailable;
        return AppFeedback{.text = feedback, .chat = target->chat, .message = target->message}.request();
    }
    const auto& known = resolvedTarget.value();
    if (!kind() || !known || !known->isCurrent(chat, agent()))
        throw unavailable;
    return ProblemReport{.recipient = agent(),
                         .kind = *kind(),
                         .reason = ProblemReport::reasons(*kind())[size_t(reason.value())].value,
                         .comment = comment}
        .request(*known);
}

Task<> ChatFeedbackModel::submit() {
    co_await conversation->session.get<PendingWork>().finish(
        [request = request(), session = conversation->session] {
            return AppFeedback::send(request, session);
        });
    sent = true;
}

#include "moc_ChatFeedbackModel.cpp"
