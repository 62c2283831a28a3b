#include "DecisionTarget.h"
#include "EmailDraft.h"
#include "MessageFeature.h"
#include "StyledText.h"
#include "Translated.h"

namespace {

/// Lists what the user has approved, because the card that showed it disappears.
QString agreedTo(const ChatDecision& decision, const std::optional<EmailDraft>& mail) {
    if (!decision.answer || decision.answer->optionId == u"decline")
        return {};
    return mail ? translated("To %1").arg(mail->to)
                : ChatDecision::visible(decision.information().join('\n'));
}

/// The line that replaces the card of a request for approval after the decision.
MessageFeature::Line outcomeLine(const ShownMessage& shown) {
    const auto& decision = shown.message->content.decision;
    if (!decision || !decision->approval() || !decision->result())
        return {};
    const auto mail = EmailDraft::from(*decision);
    const auto subject = mail && mail->subject ? *mail->subject : decision->heading();
    const auto outcome = ChatDecision::visible(*decision->result() + u" · "_qs + subject);
    StyledText text{{{.runs = {{.text = outcome}}}}};
    if (auto terms = agreedTo(*decision, mail); !terms.isEmpty())
        text.paragraphs.push_back({.runs = {{.text = terms.replace('\n', QChar::LineSeparator)}}});
    return {.text = outcome,
            .view = {{"kind", "outcome"},
                     {"iconName", decision->outcomeIcon()},
                     {"text", QVariant::fromValue(text)}}};
}

MessageFeature::Parts decisionParts(const ShownMessage& shown) {
    if (!shown.message->content.decision)
        return {};
    const DecisionTarget target(shown.message, shown.conversation);
    return {.replacement = {{"kind", "decision"}, {"target", QVariant::fromValue(target)}}};
}

} // namespace

extern const MessageFeature decisionFeature{.line = outcomeLine, .parts = decisionParts};
