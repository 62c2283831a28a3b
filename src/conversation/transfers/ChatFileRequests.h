#pragma once

#include "ChatFileRequest.h"
#include "ChatPart.h"

/// The files that the user has requested from the chat's agents, and the status of each request.
class ChatFileRequests : public ChatPart {
    Q_OBJECT
public:
    struct State {
        enum class Kind {
            /// Being sent, or sent. `id` is that of the outgoing message.
            queued,
            /// Sent, but it isn't known whether the agent has received it. `id` is that of the sent message.
            recheck,
            resolving,
            checking,
            requested,
            failed
        };

        Kind kind;
        QString id;
        std::optional<ChatFileRequest::Participant> recipient;

        bool operator==(const State&) const = default;
        /// The user can continue the request.
        bool isOpen() const { return kind == Kind::recheck || kind == Kind::failed; }
    };

    using ChatPart::ChatPart;

    /// Returns nothing if the file wasn't requested, or if the request was removed before it was sent.
    std::optional<State> state(const ChatFileRequest& request) const;
    /// The id of the message whose delivery to the agent has to be checked now.
    std::optional<QString> pendingReceipt(const ChatFileRequest& request) const;
    /// Asks the service whether the agent has received the request.
    void check(const ChatFileRequest& request);
    /// Sends the request to the agent, or continues an earlier one.
    void sendRequest(const ChatFileRequest& request, const ChatMessage& source);

private:
    using Requests = std::map<ChatFileRequest, State>;

    Task<> checkReceipt(ChatFileRequest request);
    Task<> send(ChatFileRequest request, ChatMessage source);
    State stateAfter(const ChatMessage& message, const State& asked) const;
    /// The chat is open, and the message hasn't changed in the meantime.
    bool isCurrent(const ChatMessage& source) const;
    std::optional<State> stored(const ChatFileRequest& request) const;
    void store(const ChatFileRequest& request, const std::optional<State>& state);
    const ChatMessage* sentAs(const QString& send) const;

    QProperty<Requests> requests;
};
