#pragma once

#include "ChatFileRequest.h"
#include "ChatPart.h"

/// The files that the user has asked the chat's agents for, and how far each request has come.
class ChatFileRequests : public ChatPart {
    Q_OBJECT
public:
    struct State {
        enum class Kind {
            /// On its way, or sent: `id` is that of the send.
            queued,
            /// Sent, but it isn't known whether the agent has it: `id` is that of the message.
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
        /// The person can go on with it.
        bool isOpen() const { return kind == Kind::recheck || kind == Kind::failed; }
    };

    using ChatPart::ChatPart;

    /// None when nothing was asked, or when the send was given up.
    std::optional<State> state(const ChatFileRequest& request) const;
    /// The message whose way to the agent has to be asked for now.
    std::optional<QString> pendingReceipt(const ChatFileRequest& request) const;
    /// Asks the service whether the agent has it.
    void check(const ChatFileRequest& request);
    /// Asks the agent, or goes on where that stands.
    void ask(const ChatFileRequest& request, const ChatMessage& source);

private:
    using Requests = std::map<ChatFileRequest, State>;

    Task<> checkReceipt(ChatFileRequest request);
    Task<> send(ChatFileRequest request, ChatMessage source);
    State judge(const ChatMessage& message, const State& asked) const;
    /// The user still sees the message as it was.
    bool isCurrent(const ChatMessage& source) const;
    std::optional<State> stored(const ChatFileRequest& request) const;
    void store(const ChatFileRequest& request, const std::optional<State>& state);
    const ChatMessage* sentAs(const QString& send) const;

    QProperty<Requests> requests;
};
