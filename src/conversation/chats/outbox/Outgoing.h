#pragma once

#include "Boxed.h"
#include "Draft.h"

struct Chat;
struct SendRequest;
struct SharedPart;

/// A queued message, from sending it in the composer until it appears in the chat's history.
struct Outgoing {
    Draft draft;
    /// Parts that are forwarded unchanged.
    Boxed<std::vector<SharedPart>> copy;
    std::optional<QUuid> stickerId;
    std::optional<QUuid> quotedPost;
    /// The agent that is asked. Such a message can only be sent in that agent's direct chat.
    std::optional<QString> askingVyn;
    /// The error message of the last attempt; absent while the message is waiting or being sent.
    std::optional<QString> error;
    /// Trying again may succeed.
    bool retryable = false;
    std::optional<bool> uploadCancelled;
    /// The service has received the message, but the history doesn't contain it yet.
    bool accepted = false;

    bool operator==(const Outgoing&) const;

    const QString& id() const { return draft.requestID; }
    /// The service may change the case of an id.
    bool isSentAs(const QString& requestID) const {
        return id().compare(requestID, Qt::CaseInsensitive) == 0;
    }
    /// Splits a draft into messages: one with the text and the images at the beginning, and one for each
    /// other file.
    static std::vector<Outgoing> split(Draft draft, Boxed<std::vector<SharedPart>> copy = {});

    /// The message as a single line of text.
    QString preview() const;
    bool canMoveToComposer() const;
    /// Deletes the copies of its files.
    void cleanUp() const;
    /// Throws if the message can't be sent in this chat.
    SendRequest request(const Chat& chat) const;
};
BOOST_DESCRIBE_STRUCT(Outgoing, (),
                      (draft, copy, stickerId, quotedPost, askingVyn, error, retryable, uploadCancelled,
                       accepted))
