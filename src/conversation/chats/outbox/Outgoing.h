#pragma once

#include "Boxed.h"
#include "Draft.h"

struct Chat;
struct SendRequest;
struct SharedPart;

/// One queued send of a chat, from the moment the composer hands it over until the chat's history shows it.
struct Outgoing {
    Draft draft;
    /// Parts taken over from elsewhere, sent unchanged.
    Boxed<std::vector<SharedPart>> copy;
    std::optional<QUuid> stickerId;
    std::optional<QUuid> quotedPost;
    /// The agent that is asked; such a send belongs in its direct chat only.
    std::optional<QString> askingVyn;
    /// Why the last attempt failed; none while it waits or is under way.
    std::optional<QString> error;
    /// It may be sent again as it is.
    bool retryable = false;
    std::optional<bool> uploadCancelled;
    /// The service has it; only the history doesn't show it yet.
    bool accepted = false;

    bool operator==(const Outgoing&) const;

    const QString& id() const { return draft.requestID; }
    /// The service may write an id in other letters.
    bool isSentAs(const QString& requestID) const {
        return id().compare(requestID, Qt::CaseInsensitive) == 0;
    }
    /// Cuts a draft into the messages that carry it: text with the images that lead, and each other file
    /// alone.
    static std::vector<Outgoing> split(Draft draft, Boxed<std::vector<SharedPart>> copy = {});

    /// One line that stands for it.
    QString preview() const;
    bool canMoveToComposer() const;
    /// Deletes the files that were copied for it.
    void cleanUp() const;
    /// Throws when the chat can't take it.
    SendRequest request(const Chat& chat) const;
};
BOOST_DESCRIBE_STRUCT(Outgoing, (),
                      (draft, copy, stickerId, quotedPost, askingVyn, error, retryable, uploadCancelled,
                       accepted))
