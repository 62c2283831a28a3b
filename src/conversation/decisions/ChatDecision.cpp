#include "ChatDecision.h"

#include <QCoreApplication>
#include <algorithm>

namespace {

QString translated(const char* text) {
    return QCoreApplication::translate("ChatDecision", text);
}

} // namespace

bool ChatDecision::ProtectedAction::isEmail() const {
    return action == u"agent_mail.send" || action == u"gmail.send" || action == u"gmail.reply";
}

QString ChatDecision::ProtectedAction::mailOutcome() const {
    if (runOnApproval != true)
        return translated("Allowed to send");
    const auto status = result ? result->status : std::nullopt;
    if (status == u"sent")
        return translated("Sent");
    return status == u"not_sent" ? translated("Couldn’t send") : translated("Not confirmed");
}

bool ChatDecision::approval() const {
    return kind == u"approval";
}

QString ChatDecision::heading() const {
    return title && !title->isEmpty() ? *title : question;
}

std::optional<QString> ChatDecision::result() const {
    if (answer)
        return answerText();
    if (status == u"pending")
        return std::nullopt;
    if (status == u"answered")
        return translated("Answered");
    if (status == u"expired")
        return translated("Expired");
    return status == u"cancelled" ? translated("Cancelled") : translated("Unavailable");
}

QString ChatDecision::answerText() const {
    if (answer->text)
        return *answer->text;

    QStringList chosen;
    for (const auto& option : options)
        if (answer->optionIds && answer->optionIds->contains(option.id))
            chosen += option.label;
    if (!chosen.isEmpty())
        return chosen.join(QStringLiteral(", "));

    if (answer->optionId == u"decline")
        return translated("Declined");
    if (answer->optionId == u"approve")
        return protectedAction && protectedAction->isEmail() ? protectedAction->mailOutcome()
                                                             : translated("Allowed");
    if (answer->optionId == u"approve_always")
        return translated("Always allowed");
    if (answer->label)
        return *answer->label;
    const auto option = std::ranges::find(options, answer->optionId, &Option::id);
    return option != options.end() ? option->label : translated("Answered");
}
