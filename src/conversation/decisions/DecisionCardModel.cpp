#include "DecisionCardModel.h"

#include "DecisionDrafts.h"

namespace {

QStringList detailsOf(const ChatDecision& card, const std::optional<EmailDraft>& mail) {
    if (mail && !card.connectorRequest())
        return {mail->body};
    QStringList lines = card.information();
    if (card.connectorRequest()) {
        const auto reason = card.access ? card.access->reason : std::nullopt;
        lines = reason && reason != card.heading() ? QStringList{*reason} : QStringList();
    }
    for (auto& line : lines)
        line = ChatDecision::visible(line);
    return lines;
}

} // namespace

DecisionCardModel::DecisionCardModel() {
    derive(mail, [](const ChatDecision& card) { return EmailDraft::from(card); });
    showHeading();
    showState();
    showAnswer();
    // The program may have ended before it received the response to the last answer.
    target.onChange(this, [this] {
        if (pending && !target.value().card.result())
            recheck();
    });
}

void DecisionCardModel::showHeading() {
    derive(kind, [this](const ChatDecision& card) {
        return isReviewed(card) ? QString() : card.approval() ? tr("Approval") : tr("Question");
    });
    derive(icon, [this](const ChatDecision& card) {
        return card.connectorRequest() ? "link"
               : mail.value()          ? "envelope"
               : card.approval()       ? "hand.raised"
                                       : "questionmark.bubble";
    });
    const auto subject = [this](const ChatDecision& card) {
        return mail.value() && !card.connectorRequest() ? mail.value()->subject : std::nullopt;
    };
    derive(title,
           [this, subject](const ChatDecision& card) { return subject(card).value_or(heading.value()); });
    derive(question, [this, subject](const ChatDecision& card) {
        return subject(card) && !card.result() ? heading.value() : QString();
    });
}

void DecisionCardModel::showState() {
    derive(outcome, [this](const ChatDecision& card) {
        const auto result = card.result();
        return result ? ChatDecision::visible(*result) : expired ? tr("Expired") : QString();
    });
    derive(outcomeIcon, [](const ChatDecision& card) { return card.outcomeIcon(); });
    derive(shortened, [this](const ChatDecision& card) { return isReviewed(card); });
    derive(details, [this](const ChatDecision& card) {
        return outcome.value().isEmpty() ? detailsOf(card, mail) : QStringList();
    });
    derive(preview, [this](const ChatDecision& card) {
        return outcome.value().isEmpty() && !isReviewed(card)
                   ? ChatDecision::visible(card.preview.value_or(QString()))
                   : QString();
    });
}

void DecisionCardModel::showAnswer() {
    const auto draft = [this] {
        const auto& shown = target.value();
        return shown.session->get<DecisionDrafts>().of(shown.pendingKey);
    };
    derive(action, [this](const ChatDecision& card) { return nextAction(card); });
    derive(options, [draft](const ChatDecision& card) {
        QVariantList options;
        for (const auto& option : card.options)
            options.append(QVariantMap{{"id", option.id},
                                       {"label", ChatDecision::visible(option.label)},
                                       {"chosen", draft().chosen.contains(option.id)}});
        return options;
    });
    derive(multiple, [](const ChatDecision& card) { return card.multiple == true; });
    derive(text, [draft](const ChatDecision&) { return draft().text; });
    derive(canReply, [draft](const ChatDecision&) {
        const auto begun = draft();
        return (!begun.chosen.isEmpty() || !begun.text.trimmed().isEmpty()) &&
               begun.text.toUcs4().size() <= DecisionReply::maxTextLength;
    });
}

DecisionCardModel::Action DecisionCardModel::nextAction(const ChatDecision& card) const {
    if (!outcome.value().isEmpty())
        return Nothing;
    if (waiting)
        return Wait;
    if (pending)
        return Recheck;
    if (isReviewed(card))
        return Review;
    if (open)
        return card.approval() ? Approve : Reply;
    return card.approval() ? Nothing : Options;
}

void DecisionCardModel::choose(const QString& option) {
    const auto& shown = target.value();
    shown.session->get<DecisionDrafts>().choose(shown, option);
}

void DecisionCardModel::write(const QString& text) {
    const auto& shown = target.value();
    if (!shown.isEmpty())
        shown.session->get<DecisionDrafts>().write(shown.pendingKey, text);
}

void DecisionCardModel::reply() {
    if (!canReply)
        return;
    const auto& shown = target.value();
    const auto draft = shown.session->get<DecisionDrafts>().of(shown.pendingKey);
    if (draft.chosen.isEmpty())
        send(DecisionReply{.text = draft.text});
    else
        send(DecisionReply{.selected = draft.chosen});
}

#include "moc_DecisionCardModel.cpp"
