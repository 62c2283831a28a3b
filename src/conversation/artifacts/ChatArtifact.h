#pragma once

#include <QString>
#include <QUuid>
#include <boost/describe.hpp>

struct APIRequest;
struct ArtifactSubmission;
struct Chat;

/// A page that an agent has built for a chat, as the service returns it.
struct ChatArtifact {
    QUuid id;
    QString conversationId;
    QString title;
    /// The version of the page, beginning with 1.
    qint64 revision = 0;
    /// The complete HTML document.
    QString runtimeHtml;
    bool operator==(const ChatArtifact&) const = default;

    /// The request that sends an action to the chat. The service answers with an `ArtifactReceipt`. Throws if
    /// the artifact belongs to another chat.
    APIRequest submission(const ArtifactSubmission& submission, const Chat& chat) const;
};
BOOST_DESCRIBE_STRUCT(ChatArtifact, (), (id, conversationId, title, revision, runtimeHtml))

/// The message that was created from an action.
struct ArtifactReceipt {
    QString messageId;
    QString conversationId;
};
BOOST_DESCRIBE_STRUCT(ArtifactReceipt, (), (messageId, conversationId))
