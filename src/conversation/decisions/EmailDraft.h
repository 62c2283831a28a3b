#pragma once

#include <QStringList>
#include <boost/describe.hpp>
#include <optional>

struct ChatDecision;

/// The mail that an agent asks to send, as its request for approval tells it. All texts are fit to be shown:
/// see `ChatDecision::visible`.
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
    /// What the agent says before the mail.
    std::optional<QString> context;
    /// What the agent may send later.
    std::optional<QString> futureAccess;

    /// None when the decision asks for something else, or can't be read.
    static std::optional<EmailDraft> from(const ChatDecision& decision);

    bool operator==(const EmailDraft&) const = default;
};
BOOST_DESCRIBE_STRUCT(EmailDraft, (),
                      (sender, to, cc, bcc, subject, replyTo, thread, body, attachments, footer, context,
                       futureAccess))
