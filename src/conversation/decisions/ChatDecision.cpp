#include "ChatDecision.h"

#include <QCoreApplication>
#include <algorithm>
#include <array>

namespace {

QString translated(const char* text) {
    return QCoreApplication::translate("ChatDecision", text);
}

bool isInvisible(char32_t character) {
    constexpr char32_t joiner = 0x200d; // of emoji
    // They fill the place of a letter with nothing.
    constexpr std::array<char32_t, 4> fillers = {0x115f, 0x1160, 0x3164, 0xffa0};
    if (character == '\t' || character == '\n' || character == joiner)
        return false;
    switch (QChar::category(character)) {
    case QChar::Other_Format:
    case QChar::Other_Control:
    case QChar::Other_PrivateUse:
    case QChar::Other_Surrogate:
    case QChar::Other_NotAssigned:
    case QChar::Separator_Line:
    case QChar::Separator_Paragraph:
        return true;
    default:
        return std::ranges::find(fillers, character) != fillers.end();
    }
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

QString ChatDecision::outcomeIcon() const {
    if (!answer)
        return QStringLiteral("clock");
    if (answer->optionId == u"decline")
        return QStringLiteral("nosign");
    if (!protectedAction || !protectedAction->isEmail() || protectedAction->runOnApproval != true)
        return QStringLiteral("checkmark.circle");
    const auto sent = protectedAction->result ? protectedAction->result->status : std::nullopt;
    return sent == u"sent"       ? QStringLiteral("checkmark.circle")
           : sent == u"not_sent" ? QStringLiteral("exclamationmark.circle")
                                 : QStringLiteral("questionmark.circle");
}

QString ChatDecision::visible(const QString& text) {
    QString shown;
    for (const char32_t character : text.toStdU32String()) {
        if (!isInvisible(character))
            shown += QString::fromUcs4(&character, 1);
        else if (character < 0x10000)
            shown += QStringLiteral("\\u%1").arg(uint(character), 4, 16, QChar('0'));
        else
            shown += QStringLiteral("\\U%1").arg(uint(character), 8, 16, QChar('0'));
    }
    return shown;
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
