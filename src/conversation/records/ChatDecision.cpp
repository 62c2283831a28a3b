#include "ChatDecision.h"

#include "Connector.h"
#include "Dates.h"
#include "Translated.h"

#include <algorithm>
#include <array>
#include <unicode/uchar.h>

namespace {

bool isInvisible(char32_t character) {
    constexpr char32_t joiner = 0x200d; // zero-width joiner, used in emoji
    // Hangul fillers, which are letters without a visible shape.
    constexpr std::array<char32_t, 4> fillers = {0x115f, 0x1160, 0x3164, 0xffa0};
    if (character == '\t' || character == '\n' || character == joiner)
        return false;
    // Ask ICU instead of Qt 6.4, which doesn't know recent emoji.
    switch (u_charType(UChar32(character))) {
    case U_FORMAT_CHAR:
    case U_CONTROL_CHAR:
    case U_PRIVATE_USE_CHAR:
    case U_SURROGATE:
    case U_UNASSIGNED:
    case U_LINE_SEPARATOR:
    case U_PARAGRAPH_SEPARATOR:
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

QString ChatDecision::price() const {
    return (amount.value_or(QString()) + ' ' + currency.value_or(QString())).trimmed();
}

QString ChatDecision::duration(const std::optional<QString>& option) const {
    // The agent's duration only applies to "approve", not to "approve_always".
    return access && option != u"approve_always" ? access->duration.value_or(QString()) : QString();
}

QStringList ChatDecision::information(const std::optional<QString>& option) const {
    QStringList lines;
    const auto add = [&](const QString& line) {
        if (!line.isEmpty() && line != heading() && !lines.contains(line))
            lines += line;
    };
    const auto text = [](const std::optional<QString>& value) { return value.value_or(QString()); };
    const auto list = [](const std::optional<QStringList>& values) {
        return values.value_or(QStringList()).join(QStringLiteral(", "));
    };
    const auto abilities = [&](const QString& prefix, const std::optional<QStringList>& values) {
        if (values && !values->isEmpty())
            add(prefix + list(values));
    };

    const auto wanted = access.value_or(Access());
    if (approval())
        add(question);
    add(text(wanted.dataLabel));
    add(text(wanted.reason));
    add(list(wanted.scopes));
    add(text(target));
    add(price());
    add(text(fundsSource));
    if (balance && !balance->isEmpty())
        add(translated("Balance %1").arg(*balance));
    add(text(details));
    const bool signsIn = connectorRequest().has_value();
    abilities(signsIn ? translated("Allowed · ") : translated("Can "), wanted.allowedAbilities);
    abilities(signsIn ? translated("Excluded · ") : translated("Cannot "), wanted.deniedAbilities);
    add(duration(option || !answer ? option : answer->optionId));
    return lines;
}

std::optional<ConnectorGrant> ChatDecision::connectorRequest() const {
    return integrationGrant && Connector::usesChatSignIn(integrationGrant->provider) ? integrationGrant
                                                                                     : std::nullopt;
}

std::optional<QDateTime> ChatDecision::expiry() const {
    return expiresAt ? dateFromIso(*expiresAt) : std::nullopt;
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
