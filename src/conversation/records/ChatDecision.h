#pragma once

#include <QDateTime>
#include <QString>
#include <QStringList>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

struct APIRequest;
struct DecisionReply;

/// A connector that an agent wants to use.
struct ConnectorGrant {
    QString provider;
    bool operator==(const ConnectorGrant&) const = default;
};
BOOST_DESCRIBE_STRUCT(ConnectorGrant, (), (provider))

/// An agent's question or request for approval, with its options and, once decided, its answer.
struct ChatDecision {
    struct Option {
        QString id;
        QString label;
        bool operator==(const Option&) const = default;
    };
    struct Answer {
        std::optional<QString> text;
        std::optional<QStringList> optionIds;
        std::optional<QString> optionId;
        std::optional<QString> label;
        bool operator==(const Answer&) const = default;
    };
    struct Access {
        std::optional<QString> dataLabel;
        std::optional<QStringList> scopes;
        std::optional<QString> reason;
        std::optional<QString> duration;
        std::optional<QStringList> allowedAbilities;
        std::optional<QStringList> deniedAbilities;
        bool operator==(const Access&) const = default;
    };
    struct Contact {
        QString action;
        bool operator==(const Contact&) const = default;
    };
    struct ProtectedAction {
        struct Result {
            std::optional<QString> status;
            bool operator==(const Result&) const = default;
        };

        std::optional<QString> action;
        std::optional<bool> runOnApproval;
        std::optional<Result> result;
        bool operator==(const ProtectedAction&) const = default;

        bool isEmail() const;
        QString mailOutcome() const;
    };

    std::optional<QString> creatorUserId;
    std::optional<QString> agentUserId;
    std::optional<QString> askId;
    std::optional<qint64> version;
    std::optional<bool> multiple;
    std::optional<QString> kind;
    std::optional<QString> via;
    std::optional<QString> action;
    QString question;
    std::optional<QString> title;
    std::optional<QString> details;
    std::optional<QString> target;
    std::optional<QString> fundsSource;
    std::optional<QString> balance;
    std::optional<QString> amount;
    std::optional<QString> currency;
    std::optional<QString> preview;
    std::optional<Access> access;
    std::optional<Contact> contactAction;
    std::optional<ProtectedAction> protectedAction;
    std::optional<ConnectorGrant> integrationGrant;
    std::vector<Option> options;
    QString status;
    std::optional<QString> expiresAt;
    std::optional<Answer> answer;
    std::optional<bool> statusOnly;
    std::optional<bool> legacyReadOnly;

    bool operator==(const ChatDecision&) const = default;

    bool approval() const;
    QString heading() const;
    /// The outcome; none while the decision is pending.
    std::optional<QString> result() const;
    /// The name of the icon that is shown beside the outcome.
    QString outcomeIcon() const;
    /// The amount and its currency, or empty.
    QString price() const;
    /// The lines of details below the heading. `option` decides about the duration; by default, the option
    /// that was chosen.
    QStringList information(const std::optional<QString>& option = {}) const;
    /// The connector that the user has to sign in to, if that is possible from the chat.
    std::optional<ConnectorGrant> connectorRequest() const;
    /// When the request expires. Returns nothing if it never does, or if the service's date is invalid.
    std::optional<QDateTime> expiry() const;

    // The answer to a request for approval
    /// The options of a request for approval, in the order of their buttons.
    std::vector<Option> actions() const;
    QString approvalLabel(const Option& option) const;
    /// The text that asks the user to confirm this option before it is sent.
    QString confirmation(const Option& option) const;

    bool canAnswer(const QString& user, const QString& message, const QDateTime& now) const;
    /// Throws if the user can't answer (any more), or if the reply is invalid.
    APIRequest request(const DecisionReply& reply, const QString& message, const QString& user) const;

    /// Escapes invisible characters in an agent's text, so that it can't hide or disguise anything.
    static QString visible(const QString& text);

private:
    QString answerText() const;
    /// How long the permission lasts that this option gives; empty if it never ends or if that is unknown.
    QString duration(const std::optional<QString>& option) const;
};
BOOST_DESCRIBE_STRUCT(ChatDecision::Option, (), (id, label))
BOOST_DESCRIBE_STRUCT(ChatDecision::Answer, (), (text, optionIds, optionId, label))
BOOST_DESCRIBE_STRUCT(ChatDecision::Access, (),
                      (dataLabel, scopes, reason, duration, allowedAbilities, deniedAbilities))
BOOST_DESCRIBE_STRUCT(ChatDecision::Contact, (), (action))
BOOST_DESCRIBE_STRUCT(ChatDecision::ProtectedAction::Result, (), (status))
BOOST_DESCRIBE_STRUCT(ChatDecision::ProtectedAction, (), (action, runOnApproval, result))
BOOST_DESCRIBE_STRUCT(ChatDecision, (),
                      (creatorUserId, agentUserId, askId, version, multiple, kind, via, action, question,
                       title, details, target, fundsSource, balance, amount, currency, preview, access,
                       contactAction, protectedAction, integrationGrant, options, status, expiresAt, answer,
                       statusOnly, legacyReadOnly))
