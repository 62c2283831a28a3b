#include "EmailDraft.h"

#include "ChatDecision.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

using Text = std::optional<QString>;

/// Replaces the line ends of Windows, which `ChatDecision::visible` would mark as hidden characters.
QString plain(QString text) {
    return text.replace(QStringLiteral("\r\n"), QStringLiteral("\n"));
}

/// The last line that begins with `{` is the start of the mail. The lines before it are prose.
struct Details {
    QStringList prose;
    QJsonObject mail;

    explicit Details(const QString& text)
        : prose(plain(text).split('\n')) {
        auto line = prose.size() - 1;
        while (line >= 0 && !prose[line].startsWith('{'))
            --line;
        if (line < 0)
            return;
        mail = QJsonDocument::fromJson(prose.mid(line).join('\n').toUtf8()).object();
        prose = prose.mid(0, line);
    }

    Text context() const {
        auto lines = prose;
        // This line only introduces the mail.
        if (!lines.isEmpty() && (lines.last().endsWith(':') || lines.last().endsWith(u'：')))
            lines.removeLast();
        const auto text = lines.join('\n').trimmed();
        return text.isEmpty() ? Text() : ChatDecision::visible(text);
    }
};

Text writtenIn(const QJsonValue& value) {
    const auto text = plain(value.toString());
    return text.isEmpty() ? Text() : ChatDecision::visible(text);
}

Text firstOf(const std::initializer_list<Text>& texts) {
    const auto found = std::ranges::find_if(texts, [](const Text& text) { return text.has_value(); });
    return found == texts.end() ? Text() : *found;
}

/// Returns nothing if one of the texts is missing.
std::optional<QStringList> textsOf(const QJsonArray& values, const QString& key = {}) {
    QStringList texts;
    for (const auto& value : values) {
        const auto text = writtenIn(key.isEmpty() ? value : value.toObject()[key]);
        if (!text)
            return std::nullopt;
        texts += *text;
    }
    return texts;
}

Text addressesOf(const QJsonValue& value) {
    if (!value.isArray())
        return writtenIn(value);
    const auto addresses = textsOf(value.toArray());
    return addresses && !addresses->isEmpty() ? addresses->join(QStringLiteral(", ")) : Text();
}

/// Returns whether copies of the mail would go to recipients that can't be shown.
bool isUnreadable(const QJsonValue& copies) {
    const bool none = copies.isUndefined() || copies.isNull() || copies == QJsonValue("") ||
                      (copies.isArray() && copies.toArray().isEmpty());
    return !none && !addressesOf(copies);
}

std::optional<QStringList> filesOf(const QJsonValue& value) {
    if (value.isUndefined() || value.isNull())
        return QStringList();
    return value.isArray() ? textsOf(value.toArray(), QStringLiteral("filename")) : std::nullopt;
}

std::optional<QJsonObject> parametersOf(const QJsonObject& mail, const Text& action) {
    if (!mail["action"].isString())
        return mail;
    if (mail["action"].toString() != action || !mail["parameters"].isObject())
        return std::nullopt;
    return mail["parameters"].toObject();
}

Text senderOf(const QJsonObject& mail, const QJsonObject& parameters, const ChatDecision& decision) {
    const auto name = writtenIn(parameters["from_name"]);
    const auto address = firstOf({writtenIn(parameters["from"]), writtenIn(mail["account"]),
                                  writtenIn(parameters["connected_account"]),
                                  writtenIn(decision.fundsSource.value_or(QString()))});
    return name && address ? *name + " <" + *address + '>' : firstOf({name, address});
}

} // namespace

std::optional<EmailDraft> EmailDraft::from(const ChatDecision& decision) {
    const auto& request = decision.protectedAction;
    if (!decision.approval() || !request || !request->isEmail() || !decision.details)
        return std::nullopt;
    const Details details(*decision.details);
    const auto parameters = parametersOf(details.mail, request->action);
    if (!parameters)
        return std::nullopt;

    const auto text = [&](const char* key) { return writtenIn((*parameters)[QLatin1String(key)]); };
    const auto to = addressesOf((*parameters)["to"]);
    const auto body = text("body");
    const auto files = filesOf((*parameters)["attachments"]);
    if (!to || !body || !files || isUnreadable((*parameters)["cc"]) || isUnreadable((*parameters)["bcc"]))
        return std::nullopt;
    return EmailDraft{
        .sender = senderOf(details.mail, *parameters, decision),
        .to = *to,
        .cc = addressesOf((*parameters)["cc"]),
        .bcc = addressesOf((*parameters)["bcc"]),
        .subject = text("subject"),
        .replyTo = firstOf({text("in_reply_to"), text("message_id")}),
        .thread = text("thread_id"),
        .body = *body,
        .attachments = *files,
        .footer = text("footer"),
        .context = details.context(),
        .futureAccess = text("later_mail"),
    };
}
