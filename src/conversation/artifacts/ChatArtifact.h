#pragma once

#include <QString>
#include <QUuid>
#include <boost/describe.hpp>

struct APIRequest;
struct ArtifactSubmission;
struct Chat;

/// A page that an agent has built for a chat, as the service has it.
struct ChatArtifact {
    QUuid id;
    QString conversationId;
    QString title;
    /// Counts the page's versions, from 1.
    qint64 revision = 0;
    /// The whole document.
    QString runtimeHtml;
    bool operator==(const ChatArtifact&) const = default;

    /// The service answers with an `ArtifactReceipt`. Throws when the chat is not that of the artifact.
    APIRequest submission(const ArtifactSubmission& submission, const Chat& chat) const;
};
BOOST_DESCRIBE_STRUCT(ChatArtifact, (), (id, conversationId, title, revision, runtimeHtml))

/// The message that an action has become.
struct ArtifactReceipt {
    QString messageId;
    QString conversationId;
};
BOOST_DESCRIBE_STRUCT(ArtifactReceipt, (), (messageId, conversationId))
