#pragma once

#include <QStringList>
#include <boost/describe.hpp>
#include <optional>

struct ChatDecision;

/// The mail that an agent asks to send, parsed from the request for approval. All texts are safe to show, see
/// `ChatDecision::visible`.
struct EmailDraft {
    std::optional<QString> sender;
    QString to;
    std::optional<QString> cc;
    std::optional<QString> bcc;
    std::optional<QString> subject;
    std::optional<QString> replyTo;
    std::optional<QString> thread;
    QString body;
    /// The names of the files.
    QStringList attachments;
    std::optional<QString> footer;
    /// The agent's text before the mail.
    std::optional<QString> context;
    /// What the agent will be allowed to send later.
    std::optional<QString> futureAccess;

    /// Returns nothing if the decision isn't about a mail, or if the mail can't be parsed.
    static std::optional<EmailDraft> from(const ChatDecision& decision);

    bool operator==(const EmailDraft&) const = default;
};
BOOST_DESCRIBE_STRUCT(EmailDraft, (),
                      (sender, to, cc, bcc, subject, replyTo, thread, body, attachments, footer, context,
                       futureAccess))
